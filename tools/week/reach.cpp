/*
 * Runs the game with drawing switched off, its requests answered by a server inside the same
 * program. The constructor must load the tables before signIn can be used, and fights come after
 * that. fight sets up the default team, sends the start command and calls play; callers who have
 * done both themselves use play directly. The runtime data carries the stage, the team and the
 * battle record between these steps.
 */
#include "reach.h"

#include "engine/render/drawing.h"
#include "engine/scene/resources.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/tutor_flag.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/login_commands.h"
#include "game/net/commands/player_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"

#include <bit>

LanternReach::LanternReach()
{
    if (!Resources::open("build/packs/alone/Resources.pack"))
        throw std::runtime_error("The content is not packed: run ninja packs");
    Drawing::setSwitchedOn(false);
    m_Device.utc = std::chrono::sys_days(std::chrono::year(2026) / 3 / 2) + std::chrono::hours(4); // noon in China
    m_Engine.scenes().open("Tarvex_LoginScene");                                                   // loads the tables
    m_Engine.run(0.1);
    // The account object may not exist during the first rounds, so it is tested before its own
    // flag is read.
    if (!m_Engine.runUntil(
            [] { return StaticResManager::I()->loadFinished && InventoryNet::I() && InventoryNet::I()->loadFinished; },
            30))
        throw std::runtime_error("The tables don't load");
    m_Server.realm.newbies = true;
    // The handler keeps a pointer to this object, which must stay where it is while the device
    // serves requests.
    m_Device.server.serve([this](const Request& request) { return m_Server.play(request); });
    GameConfig::EnableOnlineMode = true;
    GameConfigManager::I()->EnableAIPlay = 1;
}

void LanternReach::signIn()
{
    if (!ask<CmdX72GLogin>([](auto& login) { login.uId = "newcomer", login.AutoCreatePlayer = 1; }))
        throw std::runtime_error("The sign-in fails");
    // Automatic play needs finished lessons.
    if (!InventoryNet::I()->IsTutorialPassed(SUPPRESS_ALL_TUTORIAL))
        ask<CmdMarkTutorial>([](auto& mark) { mark.StepId = SUPPRESS_ALL_TUTORIAL; });
}

Date LanternReach::now() const
{
    // The device clock stays in UTC and eight hours are added here, so the day turns at 16:00 UTC.
    return Date::fromUnix(std::chrono::duration<double>(m_Device.utc.time_since_epoch()).count() + 8 * 3600);
}

void LanternReach::putAwayMessage()
{
    const PopupPanel* popups = PopupPanel::Instance();
    auto* message = popups ? dynamic_cast<ConfirmPanel*>(popups->GetConfirmPanel()) : nullptr;
    if (message && message->IsDisplay()) message->OnButton(1);
}

template<class Command>
static bool start(LanternReach& reach, const StageInfo& stage)
{
    return reach.ask<Command>([&](auto& go) { go.StageId = stage.stageId, go.enlist(); });
}

bool LanternReach::begin(const StageInfo& stage)
{
    switch (stage.stageType) {
    case StageType::FortressStage: return start<CmdStartFortressStage>(*this, stage);
    case StageType::CashStage:
    case StageType::CharShardStage: return start<CmdStartEventStage>(*this, stage);
    default: return start<CmdStartStage>(*this, stage);
    }
}

LanternReach::Fight LanternReach::fight(StageInfo& stage)
{
    RuntimeDataManager& state = *RuntimeDataManager::I();
    state.battleStageInfo = &stage;
    // The command goes out only if a team could be set. Either failure returns an empty Fight,
    // with began unset.
    if (!state.SetDefaultBattleInfo() || !begin(stage)) return {};
    // Keeps the team of the first start at each stage; later tries don't replace it. The array
    // holds shared pointers, so machines and pilots are copied too, or later upgrades would alter
    // the record.
    if (const auto [team, isFirst] = teams.try_emplace(stage.stageId, state.battleUnitArray); isFirst)
        for (auto& [name, unit, pilot] : team->second) {
            if (unit) unit = std::make_shared<NetUnitInfo>(*unit);
            if (pilot) pilot = std::make_shared<NetPilotInfo>(*pilot);
        }
    return play(stage);
}

LanternReach::Fight LanternReach::play(StageInfo& stage)
{
    RuntimeDataManager& state = *RuntimeDataManager::I();
    state.battleStageInfo = &stage;
    m_Engine.scenes().open(stage.levelName);
    m_Engine.scenes().open(kindOf(stage.stageType).scene, Scenes::Mode::ADD);
    // Gives the new scenes a moment to create the battle manager that is asked for next.
    m_Engine.run(0.1);
    const Ref<BattleManager> battle = BattleManager::I();
    if (!battle) throw std::runtime_error("No battle begins");
    // This relies on the order of the states: those after PAUSED count as the end. A battle still
    // running at the limit of 600 is taken as not won.
    m_Engine.runUntil([&] { return battle->m_GameState > BattleState::PAUSED; }, 600);
    Fight fight{.began = true,
                .isWon =
                    battle->m_GameState == BattleState::PRE_WINNING || battle->m_GameState == BattleState::WINNING};
    // Read before the closing phase runs on.
    fight.seconds = battle->m_BattleDuration();
    m_Engine.runUntil(
        [&] { return battle->m_GameState == BattleState::WINNING || battle->m_GameState == BattleState::LOSING; }, 20);
    // Each set bit of the flag is a star: 5 is binary 101 and gives 2.
    if (fight.isWon) fight.stars = std::popcount(unsigned(state.battleRecord->starFlag));
    const auto isReported = [&] { return state.battleRecord->isFinished; };
    // Running out of time here is no error; a fight that isn't won gets only a short wait for its
    // report.
    m_Engine.runUntil(isReported, fight.isWon ? 10 : 0.5);
    return fight;
}
