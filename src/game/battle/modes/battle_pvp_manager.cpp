/*
 * Plays back a stored battle result as a chain of duels. One coroutine, AutoFightMainLoop, walks
 * the turn list and awaits a duel for each turn, which animates the models, lowers the counters
 * and brings in the next member. Each side keeps `entered` as the index of the member to come, so
 * the one on stage sits at entered - 1. The next member loads beside the duel, and that load is
 * awaited before the following turn. Battle points are subtracted in the result's own members, so
 * a later turn works with what the earlier ones left.
 */
#include "game/battle/modes/battle_pvp_manager.h"

#include "engine/device/log.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/battle/modes/displays.h"
#include "game/battle/modes/versus_battle.h"
#include "game/battle/units/unit.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"

#include <algorithm>

DESCRIBE(BattlePvpManager)
{
    OPTIONAL_FIELDS(m_AttackerSide, m_DefenderSide, m_CutinPanel, m_FaceIconPrefab, m_CurTeamIconPos,
                    m_EnemyTeamIconPos, m_BlueTeamName, m_RedTeamName, m_BlueCurBP, m_RedCurBP, m_PvpResultPanel);
    OPERATIONS(OnSkipBtnPressed, OnFastForwardBtnPressed);
}

static constexpr double BREATH = 2; // seconds between two steps of the show

Unit* BattlePvpManager::Side::unit() const
{
    // Gives null while the member's load is running or after it has failed, even if the view holds
    // a model. Callers therefore have to test the unit and go on without it.
    const SceneObject* model = view && current && current->isLoadResSuccess() ? view->m_UnitTransform() : nullptr;
    return model ? model->get<Unit>() : nullptr;
}

// A replay needs none of the usual preparation.
void BattlePvpManager::started()
{
    m_AudioControl = BattleAudioController::findInstance();
    m_CameraControl = BattleCameraController::findInstance();
    state().battleStageInfo = nullptr;
    // Moves the result out of the shared state, so it is shown only once. If none was left there,
    // a sample battle is played.
    m_BattleResult =
        state().PvpShowBattleResult ? std::exchange(state().PvpShowBattleResult, nullptr) : sampleVersusBattle();
    start(AutoFightMainLoop());
}

// ---- the show

Task BattlePvpManager::AutoFightMainLoop()
{
    // The whole struct is replaced, so the fields not named here go back to their defaults:
    // `entered` to 0 and `current` to null.
    m_Attacker = {
        .team = &m_BattleResult->m_AttackTeam, .view = m_AttackerSide, .counter = m_BlueCurBP, .unitSideId = 2};
    m_Defender = {
        .team = &m_BattleResult->m_DefendTeam, .view = m_DefenderSide, .counter = m_RedCurBP, .unitSideId = 4};
    m_Attacker.icons = showTeamFaces(m_Attacker.team->m_TeamList, m_FaceIconPrefab, m_CurTeamIconPos);
    m_Defender.icons = showTeamFaces(m_Defender.team->m_TeamList, m_FaceIconPrefab, m_EnemyTeamIconPos);
    write(m_BlueTeamName, literalText(m_Attacker.team->PlayerName));
    write(m_RedTeamName, literalText(m_Defender.team->PlayerName));
    for (Side* side : {&m_Attacker, &m_Defender}) {
        if (!side->hasNext()) continue;
        preloadNext(*side);
        while (!side->preload.done()) co_await nextFrame();
        // next() reads `entered`, so the member has to be taken before the increment.
        side->current = &side->next();
        ++side->entered;
    }
    if (!m_Attacker.current || !m_Defender.current) co_return;
    co_await SetupPvpUnit(&m_Attacker);
    co_await SetupPvpUnit(&m_Defender);
    co_await seconds(BREATH);
    playSound(m_BattleStartSound);
    battleStartEvent();
    co_await seconds(BREATH);

    int number = 0;
    for (const PvpBattleTurn& turn : m_BattleResult->m_BattleTurnList) {
        if (!m_Attacker.current || !m_Defender.current) break; // a team has no unit left for this duel
        logDuel(++number);
        const bool attackerWins = turn.WinSide == 0;
        const PvpTeamUnitSlot& winner = attackerWins ? *m_Attacker.current : *m_Defender.current;
        Log::info(format(attackerWins ? "攻擊方勝利 受到傷害 {0} 剩餘血量 {1}" : "防守方勝利 受到傷害 {0} 剩餘血量 {1}",
                         turn.DamageReceive, winner.BattlePoint - turn.DamageReceive));
        // The defender's successor is needed in either outcome, as he can fall even in a turn
        // counted as his win. The attacker falls only when the turn isn't his, so his successor is
        // loaded only then.
        preloadNext(m_Defender);
        if (!attackerWins) preloadNext(m_Attacker);
        ShowPlayerSkillCutIn(winner);
        if (attackerWins)
            co_await Duel(&m_Attacker, &m_Defender, turn.DamageReceive);
        else if (m_Defender.current->BattlePoint == turn.DamageReceive)
            co_await FallTogether(turn.DamageReceive);
        else
            co_await Duel(&m_Defender, &m_Attacker, turn.DamageReceive);
        while (!m_Attacker.preload.done() || !m_Defender.preload.done()) co_await nextFrame();
    }
    Log::info(m_BattleResult->m_WinSide == PvpBattleResult::SideFlag::ATTACK_TEAM
                  ? "<color=green>攻擊方 最後勝利</color>"
                  : "<color=green>防守方 最後勝利</color>");
    ShowExitPanel();
}

// Plays one duel that a single side survives. The winner's counter starts to drop at once, the
// loser's at the first hit on his model. The points themselves change only after the attack is
// over, because both animations take their start values from them.
Task BattlePvpManager::Duel(Side* winner, Side* loser, int damage)
{
    HandlerToken hit;
    Unit* victim = loser->unit();
    // An attack can hit more than once. The flag, shared with the handler, lets only the first hit
    // start the drop; a second one would send the counter back to its full value.
    const auto isHit = std::make_shared<bool>(false);
    if (victim)
        hit = victim->beingHitEvent.add(this, [this, loser, isHit](Unit*, AttackDamageEventArgs*) {
            if (!std::exchange(*isHit, true)) start(DropBattlePointAnimation(loser, loser->current->BattlePoint, 0));
        });
    if (winner->unit()) winner->view->ModelAnimation();
    // With 500 points and 120 damage the counter runs from 500 to 380.
    start(DropBattlePointAnimation(winner, winner->current->BattlePoint, winner->current->BattlePoint - damage));
    co_await WaitForAttack(winner->view);
    winner->current->BattlePoint -= damage;
    loser->current->BattlePoint -= damage;
    // Looks the unit up again, since the model may have changed during the wait. Without a unit
    // there is no handler to take off.
    if (victim = loser->unit(); victim) victim->beingHitEvent.remove(hit);
    fall(*loser);
    co_await BringNext(loser);
    co_await seconds(BREATH);
}

// Plays the turn in which the damage equals the defending winner's points, say 300 against 300, so
// neither side is left standing. Both attacks start before either is awaited and run at the same
// time.
Task BattlePvpManager::FallTogether(int damage)
{
    for (Side* side : {&m_Attacker, &m_Defender}) {
        if (side->unit()) side->view->ModelAnimation();
        start(DropBattlePointAnimation(side, side->current->BattlePoint, 0));
    }
    // Waiting for one after the other takes only as long as the longer attack; a view that is
    // already done returns at once.
    co_await WaitForAttack(m_Attacker.view);
    co_await WaitForAttack(m_Defender.view);
    for (Side* side : {&m_Attacker, &m_Defender}) {
        side->current->BattlePoint -= damage;
        fall(*side);
    }
    co_await BringNext(&m_Defender);
    co_await BringNext(&m_Attacker);
    co_await seconds(BREATH);
}

// Polls once a frame until the view accepts an action again, and returns at once if the view is
// null or not ready, so a missing model can't hold up the show. The view is passed by value, which
// keeps the reference alive while the coroutine is suspended.
Task BattlePvpManager::WaitForAttack(Ref<UICharModelRTLoader> view)
{
    while (view && view->IsReady() && !view->m_CanAcceptAction()) co_await nextFrame();
}

// Must run before BringNext, which raises `entered` and would shift the mask to the next member's
// icon. The check covers a team with more members than icons: with five icons, a sixth member
// falls without a mask.
void BattlePvpManager::fall(Side& side)
{
    if (Unit* unit = side.unit()) unit->onDie();
    if (side.entered <= side.icons.size()) side.icons[side.entered - 1]->ShowMask(true, false);
}

// Leaves `current` null if the team is used up, which ends the main loop at its next turn.
// Otherwise the member's load should have been begun by preloadNext, as SetupPvpUnit only waits
// for it.
Task BattlePvpManager::BringNext(Side* side)
{
    if (!side->hasNext()) {
        side->current = nullptr;
        co_return;
    }
    side->current = &side->next();
    ++side->entered;
    co_await seconds(BREATH);
    co_await SetupPvpUnit(side);
}

Task BattlePvpManager::SetupPvpUnit(Side* side)
{
    co_await nextFrame();
    write(side->counter, side->current->BattlePoint);
    if (!side->view) co_return;
    side->view->SetCharInfo(side->current->charInfo());
    // A model that can't be loaded never gets ready, so a failed load ends the wait.
    while (!side->view->IsReady() && (!side->current->isLoadResFinish() || side->current->isLoadResSuccess()))
        co_await nextFrame();
    // unit() gives null until the load has succeeded, so the side can be set only after the wait.
    if (Unit* unit = side->unit()) unit->sideId = side->unitSideId;
}

// Runs the counter in a straight line over two seconds, beside the duel that started it. From 500
// to 380, after half a second it shows 500 - 120 * 0.5 / 2 = 470. The label is written only when
// the whole number changes.
Task BattlePvpManager::DropBattlePointAnimation(Side* side, int oldBattlePoint, int finalValue)
{
    constexpr double DURATION = 2;
    write(side->counter, oldBattlePoint);
    co_await nextFrame();
    int shown = oldBattlePoint;
    for (double passed = 0; passed < DURATION; passed += clocks().step()) {
        const int value = int(oldBattlePoint + (finalValue - oldBattlePoint) * passed / DURATION);
        if (value != shown) write(side->counter, shown = value);
        co_await nextFrame();
    }
    // The loop stops short of the end value, so it is written here.
    write(side->counter, finalValue);
    co_await nextFrame();
}

// Does nothing if the team has no further member or the side's last load is still running, so a
// side never has two loads at once.
void BattlePvpManager::preloadNext(Side& side)
{
    if (!side.hasNext() || !side.preload.done()) return;
    // Listed before the load begins, so DestroyTeamMember also reaches a member whose load was cut
    // short by the end of the battle.
    m_pvpUnitToFree.push_back(&side.next());
    side.preload = start(side.next().loadRes());
}

// Not in fast playback.
void BattlePvpManager::ShowPlayerSkillCutIn(const PvpTeamUnitSlot& member)
{
    // The same speed that OnFastForwardBtnPressed sets, so the cut-in is left out as soon as that
    // button is on.
    constexpr double FAST = 1.5;
    if (m_CutinPanel && clocks().scale() < FAST)
        m_CutinPanel->ForceShowPlayerSkill(member.charInfo(), member.pilotInfo());
}

void BattlePvpManager::logDuel(int number) const
{
    const PvpTeamUnitSlot &attacker = *m_Attacker.current, &defender = *m_Defender.current;
    const auto name = [](const PvpTeamUnitSlot& member) {
        return member.charInfo() ? member.charInfo()->DisplayName() : std::string();
    };
    Log::info(format("<color=white>第 {0} 回合</color>", number));
    Log::info(format("攻擊方 {0}:{1} VS 防守方 {2}:{3}", name(attacker), attacker.BattlePoint, name(defender),
                     defender.BattlePoint));
    // Advantage goes round in a ring of three: element 2 against 1 gives 1, and 1 against 3 gives
    // -2, both in the attacker's favour. The lowered points are only logged, rounded down: 205
    // becomes 184.
    const int lead = attacker.Element - defender.Element;
    if (lead == 1 || lead == -2)
        Log::info(format("<color=red>攻擊方優勢: 防守方戰力下降到 {0}</color>", defender.BattlePoint * 9 / 10));
    if (lead == 2 || lead == -1)
        Log::info(format("<color=red>防守方優勢: 攻擊方戰力下降到 {0}</color>", attacker.BattlePoint * 9 / 10));
}

// ---- the end

void BattlePvpManager::ShowExitPanel()
{
    const bool isWin = m_BattleResult->m_WinSide == PvpBattleResult::SideFlag::ATTACK_TEAM;
    // The skip button can lead here in the middle of a duel, so the main loop and the running
    // counters are stopped before the result is shown.
    stopAllTasks();
    // Ends fast playback, so that its speed doesn't outlast the battle.
    clocks().setScale(1);
    playSound(isWin ? m_WinningAudioClip : m_LosingAudioClip);
    if (m_PvpResultPanel)
        m_PvpResultPanel->ShowEnd({.isWin = isWin,
                                   .rank = m_BattleResult->NewRank,
                                   .rankDifference = m_BattleResult->RankDifference,
                                   .team = m_BattleResult->m_AttackTeam.m_TeamList});
}

void BattlePvpManager::OnFastForwardBtnPressed()
{
    constexpr double FAST = 1.5;
    clocks().setScale(clocks().scale() > 1 ? 1 : FAST);
}

void BattlePvpManager::DestroyTeamMember()
{
    // The list is emptied as it is taken, so a second call finds nothing to free.
    for (PvpTeamUnitSlot* member : std::exchange(m_pvpUnitToFree, {})) member->freeRes();
}
