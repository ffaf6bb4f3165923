/*
 * Adds to the common battle what surrounds a story fight: its timers, playing it again, the ways
 * to other screens and the revival of a beaten team. The kind of battle in the shared state
 * decides the time limit, whether a replay is allowed and which screen comes next. A replay checks
 * its conditions here first, then asks the server and reloads the scene on its consent. ResAllUnit
 * turns a defeat back into a running battle.
 */
#include "game/battle/modes/battle_story_manager.h"

#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/http_command_executer.h"
#include "game/tables/stages/battle_kind.h"
#include "game/ui/framework/night_stage.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

DESCRIBE(BattleStoryManager)
{
    OPTIONAL_FIELDS(WaveTimer, CountDownTimer);
    OPERATIONS(ReplayGame, PlayNextStageGame, OnBackBtnPress, OnTarvexUpgradeBtnPress, OnPilotUpgradeBtnPress);
}

void BattleStoryManager::started()
{
    BattleManager::started();
    const Ref<StageInfo> stage = state().battleStageInfo;
    const BattleKind& kind = state().battleKind();
    show(WaveTimer, kind.seconds == 0);
    // Fights on the road take the limit from their stage, the others from their kind. With 0 the
    // countdown stays hidden.
    battleLimitDuration = stage && kind.isOnRoad ? stage->timeLimit : kind.seconds;
    show(CountDownTimer, battleLimitDuration > 0);
}

// ---- once more

void BattleStoryManager::ReplayGame()
{
    // The buttons work only once the battle is decided; before that, the running battle would lose
    // its record.
    if (m_GameState != BattleState::WINNING && m_GameState != BattleState::LOSING) return;
    // A fresh record keeps the rewards of the last fight out of the next one.
    state().battleRecord = std::make_shared<ClientBattleResult>();
    // Offline there is no server to ask, so the scene is reloaded without the checks for energy
    // and plays.
    if (!GameConfig::EnableOnlineMode) {
        Scenes::current().open(SceneNames::Loading);
        return;
    }
    const Ref<StageInfo> stage = state().battleStageInfo;
    if (!stage) return;
    const BattleKind::Again again = state().battleKind().again;
    // Hard stages are judged by NightStage alone at this point; the kind's ban on replays applies
    // to the others.
    if (stage->hardMode == 1) {
        if (!NightStage::mayPlay(*stage, 1)) return;
    } else if (again == BattleKind::Again::NEVER) {
        return PlayNextStageGame();
    }
    if (player().DisplayEnergy() < stage->energyCost) {
        popups().Confirm(say(PopupText::NO_ENERGY_FOR_FIGHT), {this, &BattleStoryManager::ExitGame});
        return;
    }
    if (isSpentToday(*stage)) {
        popups().Confirm(say(PopupText::NO_PLAYS_LEFT_ON_STAGE), {this, &BattleStoryManager::ExitGame});
        return;
    }
    // Such a battle may be repeated only until it is won; after a victory the button leads on to
    // the next screen.
    if (again == BattleKind::Again::AFTER_DEFEAT && m_GameState == BattleState::WINNING) return PlayNextStageGame();
    if (again == BattleKind::Again::AS_STAGE) return beginAgain<CmdStartStage>(*stage);
    beginAgain<CmdStartEventStage>(*stage);
}

// Works for any start command whose data has StageId and enlist() and whose result has
// BattleRecordId.
template<class Command>
void BattleStoryManager::beginAgain(const StageInfo& stage)
{
    const auto cmd = std::make_shared<Command>();
    cmd->Data().StageId = stage.stageId;
    cmd->Data().enlist();
    const Callback<> ok{this, [cmd] {
                            // The id belongs in the new record before the scene changes, so that
                            // the next battle runs under it.
                            if (const auto record = state().battleRecord)
                                record->battleRecordId = cmd->Result().BattleRecordId;
                            Scenes::current().open(SceneNames::Loading);
                        }};
    const Callback<int> refused{
        this, [this](int) {
            popups().Confirm(say(PopupText::CANT_DO_THAT), {this, &BattleStoryManager::ExitGame});
        }};
    HttpCommandExecuter::ExcuteCmd(cmd, ok, refused);
}

// ---- on to a screen of the hub

void BattleStoryManager::PlayNextStageGame() { leaveTo(state().battleKind().next, state().battleKind().nextParam); }

void BattleStoryManager::OnBackBtnPress()
{
    if (state().battleKind().isLeftForHome)
        ExitGame();
    else
        PlayNextStageGame();
}

void BattleStoryManager::OnTarvexUpgradeBtnPress() { leaveTo("TarvexListPanel"); }
void BattleStoryManager::OnPilotUpgradeBtnPress() { leaveTo("PilotListPanel"); }

// ---- getting up again

static bool revive(Unit& unit)
{
    // Seconds without further damage, so a revived unit isn't struck down again at once.
    constexpr float PROTECTED_FOR = 5;
    // The living are left alone, and the result tells the caller whether the unit got up.
    if (!unit.attrib().IsDead()) return false;
    unit.attrib().revive(true);
    unit.addProtectFurtherDamage(PROTECTED_FOR);
    return true;
}

static void refill(Unit& unit)
{
    unit.attrib().initializeHpSp(unit.attrib().CurAttrib().hpMax, UnitAttribCPN::SP_MAX, UnitAttribCPN::DASH_PT_MAX);
}

// No revival after the time limit.
bool BattleStoryManager::ResAllUnit()
{
    constexpr float BREATH = 1.5f;
    // Only a defeat can be undone; in any other state nothing is touched.
    if (m_GameState != BattleState::LOSING) return false;
    if (isPastLimit()) return false;
    // Loops over a copy, so the team may change during a revival. Only those who were dead are
    // refilled here, while guests below are refilled even if they were still alive.
    for (const Ref<Unit>& unit : std::vector(*m_PlayerTeam))
        if (unit && revive(*unit)) refill(*unit);
    for (const Ref<Unit>& unit : std::vector(m_GuestUnits)) {
        if (!unit) continue;
        revive(*unit);
        refill(*unit);
    }
    // Without a unit under control, the player is switched to another one instead.
    if (m_ControlUnit) {
        m_ControlUnit->addProtectFurtherDamage(BREATH);
        showSwitchEffect(*m_ControlUnit);
    } else {
        ForceSwitchPlayer();
    }
    EnemySpawnEnable(true);
    UnitAIEnable(true);
    show(m_BattleUICam, true); // it went with the defeat
    // Set last, when the units, the enemies and the display are ready for the fight to go on.
    m_GameState = BattleState::RUNNING;
    return true;
}
