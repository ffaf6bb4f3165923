/*
 * Fills the two popups that compare the player before and after a change of level or rank. The
 * callers pass both levels or ranks; energy comes from the account and missions from the game
 * configuration. Neither SetupPanel switches its own popup on, so whoever calls it has to see to
 * that.
 */
#include "game/ui/framework/player_popups.h"

#include "engine/audio/sound_clip.h"
#include "engine/object/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "game/account/energy.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/text/text_res_lang.h"
#include "game/core/util/audio_mixer_group_manager.h"

DESCRIBE(UIPlayerLevelUpPopup)
{
    FIELDS(m_OldLevelText, m_NewLevelText, m_OldEnergyText, m_NewEnergyText, m_OldMaxEnergyText, m_NewMaxEnergyText);
    OPTIONAL_FIELDS(m_SoundManager, m_LevelUpSound);
}
DESCRIBE(UIPlayerRankUpPopup)
{
    FIELDS(m_OldRankText, m_NewRankText, m_OldMissionText, m_NewMissionText, m_RankUpTitle, m_RankDownTitle);
    OPTIONAL_FIELDS(m_SoundManager, m_LevelUpSound);
}

static void play(const Ref<AudioMixerGroupManager>& manager, const Ref<SoundClip>& sound)
{
    // Both are optional fields, so a popup that lacks either one stays silent.
    if (manager && sound) manager->PlaySFX(sound);
}

bool UIPlayerLevelUpPopup::IsDisplay() const { return object().isActive(); }
bool UIPlayerRankUpPopup::IsDisplay() const { return object().isActive(); }

void UIPlayerLevelUpPopup::SetupPanel(int oldLv, int newLv)
{
    // The account must already hold the values after the level-up, because the old ones are worked
    // out backwards from it.
    const NetPlayerInfo& player = account().playerInfo;
    const int energy = player.DisplayEnergy();
    // From level 10 to 12, the old maximum is MaxEnergy less two times MAX_ENERGY_OF_LEVEL, but at
    // least FIRST_MAX_ENERGY; the old energy can't drop below 0.
    const std::pair<UILabel*, int> texts[] = {
        {m_OldLevelText.get(), oldLv},
        {m_NewLevelText.get(), newLv},
        {m_OldEnergyText.get(), std::max(0, energy - ENERGY_OF_LEVEL)},
        {m_NewEnergyText.get(), energy},
        {m_OldMaxEnergyText.get(),
         std::max(FIRST_MAX_ENERGY, player.MaxEnergy - (newLv - oldLv) * MAX_ENERGY_OF_LEVEL)},
        {m_NewMaxEnergyText.get(), player.MaxEnergy},
    };
    for (const auto& [label, number] : texts) label->setText(std::to_string(number));
    play(m_SoundManager, m_LevelUpSound);
}

void UIPlayerRankUpPopup::SetupPanel(int oldRank, int newRank)
{
    // Equal ranks count as no rise and get the look of a fall.
    const bool isRise = oldRank < newRank;
    const auto title = [](int rank) { return TextResLang::get(TextResGroupEnum::PlayerRank, rank); };
    const auto missions = [](int rank) { return std::to_string(GameConfig::GetRankMissionCount(rank)); };
    // Only the new title and mission count pass through here, so a fall turns them red while the
    // old values keep their colour.
    const auto told = [&](const std::string& text) { return isRise ? text : format("<color=red>{0}</color>", text); };
    m_OldRankText->setText(title(oldRank));
    m_NewRankText->setText(told(title(newRank)));
    m_OldMissionText->setText(missions(oldRank));
    m_NewMissionText->setText(told(missions(newRank)));
    play(m_SoundManager, m_LevelUpSound);
    m_RankUpTitle->setOn(isRise);
    m_RankDownTitle->setOn(!isRise);
}
