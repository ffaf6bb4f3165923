/*
 * Fills the panel at the end of a battle fought in a room. fill() takes the finished
 * NetBattleResult, chooses between waves and turrets, adds the reward cells and calls ShowRanking,
 * which reads the damage from the room's manager rather than from the result. play() only changes
 * the word beside the number of waves.
 */
#include "engine/audio/sound_clip.h"
#include "game/battle/hud/battle_end_panel.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/tables/stages/battle_kind.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_resource_item_slot.h"
#include "texts/UILabelText.h"

// The end of a battle in a room: the waves or turrets that were won, the player's rank, the rewards.
class UINetBattleWinningPanel : public BattleEndPanel {
protected:
    bool fill() override;
    void play() override;

private:
    void ShowRanking();

    Ref<SceneObject> m_Spoils, m_Ranking; // hidden while they are empty, as in games without a server
    std::vector<Ref<SceneObject>> m_RankObj;
    std::vector<Ref<UILabel>> m_RankScores;
    std::vector<Ref<SceneObject>> m_CurRankIcon; // first place first
    Ref<SceneObject> m_ClearWaveTitle;
    Ref<UILabel> m_ClearWaveWord, m_ClearWaveCount;
    Ref<SceneObject> m_OccupyTitle;
    Ref<UILabel> m_OccupyCount;
    Ref<UILabel> m_WhyOver;
    Ref<SoundClip> m_WinSound;

    DESCRIBED(UINetBattleWinningPanel, BattleEndPanel)
};

DESCRIBE(UINetBattleWinningPanel)
{
    FIELDS(m_Spoils, m_Ranking, m_RankObj, m_RankScores, m_CurRankIcon, m_ClearWaveTitle, m_ClearWaveWord,
           m_ClearWaveCount, m_OccupyTitle, m_OccupyCount);
    OPTIONAL_FIELDS(m_WinSound, m_WhyOver);
}

bool UINetBattleWinningPanel::fill()
{
    constexpr float FIRST_BOX = 0.8f, NEXT_BOX = 0.2f;
    const auto record = finished<NetBattleResult>();
    // Returns before anything on the panel has been touched.
    if (!record || !state().battleKind().isFoughtInRoom) return false;

    // A negative OccupyCount marks a battle that counts waves. Zero still belongs to the turrets:
    // none was taken.
    const bool countsWaves = record->OccupyCount < 0;
    show(m_ClearWaveTitle, countsWaves);
    show(m_OccupyTitle, !countsWaves);
    write(countsWaves ? m_ClearWaveCount : m_OccupyCount, countsWaves ? record->waveClear : record->OccupyCount);
    // Ranks start at 1 and icons at 0, so rank 2 lights the icon at index 1. A rank of 0 lights
    // none.
    for (size_t i = 0; i < m_CurRankIcon.size(); ++i) show(m_CurRankIcon[i], record->rankNumber == int(i) + 1);
    // Set only while it is empty, and before the first cell gets its delay.
    if (!*UIResourceItemSlot::BoxOpener) UIResourceItemSlot::BoxOpener = Ref<Component>(BattleManager::I());
    show(m_Spoils, !record->rewardData.empty());
    float delay = FIRST_BOX;
    for (const ResourceData& reward : record->rewardData) {
        // The boxes open one after another, at 0.8, 1.0 and 1.2 seconds for three rewards. First
        // place has its rewards marked as doubled.
        addRewardCell(*m_ItemPrefab, *m_RewardItemGroup, reward, record->rankNumber == 1, delay);
        delay += NEXT_BOX;
    }
    ShowRanking();
    // Under any other manager the cast gives null and the label keeps its text. Without a rank the
    // reason gets an addition.
    if (const auto* room = dynamic_cast<BattleCoopManager*>(BattleManager::I()))
        write(m_WhyOver, say(room->WhyOver()) + (record->rankNumber > 0 ? "" : say(UILabelText::FINISHED_ALONE)));
    if (BattleAudioController* audio = BattleAudioController::findInstance(); audio && m_WinSound)
        audio->PlaySFX(m_WinSound);
    return true;
}

// Against one boss the waves that came are counted, also the last one, in which he may still stand.
void UINetBattleWinningPanel::play()
{
    if (state().battleStageType() == StageType::NetworkTargetStage) write(m_ClearWaveWord, say(UILabelText::WAVES_MET));
}

void UINetBattleWinningPanel::ShowRanking()
{
    std::vector<int> damage;
    if (const auto* room = dynamic_cast<BattleCoopManager*>(BattleManager::I()))
        for (const auto& [player, dealt] : room->m_NetUnitDamageMap) damage.push_back(dealt);
    // Highest damage first, without the players it belongs to: 300, 900 and 500 become 900, 500
    // and 300, one for each row.
    std::sort(damage.begin(), damage.end(), std::greater());
    show(m_Ranking, !damage.empty());
    for (size_t i = 0; i < m_RankObj.size(); ++i) {
        show(m_RankObj[i], i < damage.size());
        // There may be fewer labels than rows, so the index is checked against both lists.
        if (i < std::min(damage.size(), m_RankScores.size())) write(m_RankScores[i], damage[i]);
    }
}
