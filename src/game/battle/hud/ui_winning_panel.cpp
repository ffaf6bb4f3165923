/*
 * Shows the rewards of a won battle and lets its earned stars appear in turn. created() prepares
 * the labels, fill() writes the figures once the result is there, and play() starts the music and
 * either the stars or a view without them.
 */
#include "game/battle/hud/ui_winning_panel.h"

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_clip.h"
#include "engine/ui/button.h"
#include "game/battle/hud/battle_end_panel.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/tables/stages/battle_kind.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_resource_item_slot.h"

DESCRIBE(UIWinningPanel)
{
    FIELDS(m_ExpGain, m_CashGain, m_NormalStar, m_EmptyStar, m_RetryBtn, m_RightPanel, m_NormalStar_StarInfo,
           m_EmptyStar_StarInfo, m_StarInfoText);
    OPTIONAL_FIELDS(m_CompleteAnim, m_StarSound, m_WinSound, m_WinBgMusic);
}

void UIWinningPanel::created()
{
    const BattleKind::Again again = state().battleKind().again;
    show(m_RetryBtn, again == BattleKind::Again::AS_STAGE || again == BattleKind::Again::AS_EVENT);
    // Zeros stand here until fill() has a result.
    write(m_ExpGain, 0);
    write(m_CashGain, 0);
    BattleEndPanel::created();
}

bool UIWinningPanel::fill()
{
    addSample();
    const auto record = finished<ClientBattleResult>();
    // Without a finished result nothing is written, and false tells the caller so.
    if (!record) return false;
    addRewards(*record);
    write(m_CashGain, record->rewardCash);
    write(m_ExpGain, record->rewardExp);
    return true;
}

void UIWinningPanel::play()
{
    const RuntimeDataManager& battle = state();
    if (BattleAudioController* audio = BattleAudioController::findInstance()) {
        audio->PlayMusic(m_WinBgMusic, true);
        audio->PlaySFX(m_WinSound);
    }
    const bool hasStars = battle.battleKind().stars != BattleKind::Stars::NONE;
    show(m_RightPanel, hasStars);
    if (hasStars) {
        ShowConditions();
        start(PlayAnim(battle.battleRecord->starFlag));
        return;
    }
    // A battle without stars also loses the empty frames and the texts of the conditions.
    for (const auto* frames : {&m_EmptyStar, &m_EmptyStar_StarInfo})
        for (const Ref<SceneObject>& frame : *frames) show(frame, false);
    for (const Ref<UILabel>& text : m_StarInfoText) write(text, "");
}

void UIWinningPanel::ShowConditions()
{
    const StageInfo* stage = state().battleStageInfo.get();
    // The shorter of the two lists sets the limit, and without a stage nothing is written.
    for (size_t i = 0; stage && i < std::min(m_StarInfoText.size(), stage->stageStarArray.size()); ++i)
        write(m_StarInfoText[i], stage->stageStarArray[i].DisplayName());
}

void UIWinningPanel::LandStar(size_t star)
{
    // A star without an object of its own still makes its sound.
    if (star < m_NormalStar.size()) show(m_NormalStar[star], true);
    if (BattleAudioController* audio = BattleAudioController::findInstance()) audio->PlaySFX(m_StarSound);
}

Task UIWinningPanel::PlayAnim(int star)
{
    constexpr size_t STARS = 3;
    constexpr double BETWEEN = 0.3;
    // The shift binds before the &, so bit i stands for star i: a flag of 5 means stars 0 and 2.
    const auto isMet = [star](size_t i) { return bool(star & 1 << i); };
    // The list of conditions shows its stars at once; the large ones wait for the opening
    // animation below.
    for (size_t i = 0; i < std::min(STARS, m_NormalStar_StarInfo.size()); ++i) show(m_NormalStar_StarInfo[i], isMet(i));
    while (m_CompleteAnim && m_CompleteAnim->isPlaying()) co_await nextFrame();
    for (size_t i = 0; i < STARS; ++i) {
        // A missed star takes no time. With a flag of 5, star 0 lands, 0.3 seconds pass, then star
        // 2 lands with no wait after it.
        if (!isMet(i)) continue;
        LandStar(i);
        if (i + 1 < STARS) co_await seconds(BETWEEN);
    }
}
