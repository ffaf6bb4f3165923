/*
 * Prepares a team for a guild battle front boss, repairs fallen units for a price and starts the
 * fight. UpdateDetailBoxes comes first: it stores the stage, boss index and boss record that the
 * other steps read, then opens the team page, which reports back through callbacks. A repair runs
 * from ReviveTarvex through a confirmation to Revive, which renews the page's list of fallen
 * units. A start passes the event window, team and pilot checks before Send asks the server and
 * begins the sortie.
 */
#include "game/guild/ui_select_event_stage_tarvex_panel.h"

#include "engine/text/format.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/net/commands/guild_activity_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/sortie.h"
#include "game/team/team_list.h"
#include "game/team/team_page.h"
#include "game/team/ui_select_party_ship_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/AttributeText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UISelectEventStageTarvexPanel)
{
    FIELDS(m_Page, m_TotalPowerText);
    OPERATIONS(OnStartBattleBtnPress);
}

void UISelectEventStageTarvexPanel::UpdateDetailBoxes(Ref<StageInfo> stage, int bossIndex,
                                                      const GuildBattleFrontSingleBossRecord& record)
{
    m_StageInfo = std::move(stage);
    m_Index = bossIndex;
    // This is a copy, so repairs made here do not alter the caller's record. It must be set before
    // Open, because Down() reads it.
    m_BossRecord = record;
    m_Page->changed = {this, &UISelectEventStageTarvexPanel::ShowPower};
    m_Page->Open({.kind = SelectGridPanelType::EventBattle,
                  .ship = SelectShipType::GuildBf,
                  .down = Down(),
                  .wake = {this, &UISelectEventStageTarvexPanel::ReviveTarvex}});
}

void UISelectEventStageTarvexPanel::ShowPower()
{
    write(m_TotalPowerText, say(UIText::TOTAL_POWER, TeamList(m_Page->team).BattlePoint()));
}

// ---- machines that are down

std::vector<int> UISelectEventStageTarvexPanel::Down() const
{
    // Built afresh from the history at each call, so it has to be handed to the page again
    // whenever the history changes.
    std::vector<int> down;
    for (const GuildBattleFrontUnitHistory& unit : m_BossRecord.m_PlayerUnitHistory)
        if (unit.IsDead >= 1) down.push_back(unit.CharInfoId);
    return down;
}

void UISelectEventStageTarvexPanel::ReviveTarvex(int unitId)
{
    const auto& history = m_BossRecord.m_PlayerUnitHistory;
    const auto fallen = std::ranges::find(history, unitId, &GuildBattleFrontUnitHistory::CharInfoId);
    if (fallen == history.end()) return;
    // The repair count picks the currency: at 0 the price is in Cash, from 1 on in Pibocoin. The
    // same count selects the price.
    const bool isFirst = fallen->ResCount < 1;
    const int price = GameConfig::GetGuildEventStageReviveCost(fallen->ResCount);
    const std::string worth = say(UIText::PRICE, price, say(isFirst ? AttributeText::CASH : AttributeText::PIBO_COINS));
    const CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(unitId);
    // The answer comes later, so the callback captures plain values instead of the iterator, which
    // a replaced history would invalidate. The balance is compared on confirmation, not when the
    // question appears.
    popups().ConfirmOk(say(PopupText::REPAIR_UNIT, worth, unit ? unit->DisplayName() : ""),
                       {this, [this, unitId, isFirst, price] {
                            if (isFirst && player().Cash < price)
                                popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT));
                            else if (!isFirst && player().Pibocoin < price)
                                popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
                            else
                                start(Revive(unitId));
                        }});
}

Task UISelectEventStageTarvexPanel::Revive(int unitId)
{
    Sending<CmdGuildReviveBattleFrontUnit> revive{{.CharInfoId = unitId}};
    co_await revive.send([&] {
        // The assignment copies the history into the result, and `history` refers to that copy.
        // m_BossRecord stays untouched until the refusal check below has passed.
        auto& history = revive.result().m_PlayerUnitHistory = m_BossRecord.m_PlayerUnitHistory;
        // The result is used without a check for end(), so unitId must be in the history;
        // ReviveTarvex looks it up before asking.
        const auto fallen = std::ranges::find(history, unitId, &GuildBattleFrontUnitHistory::CharInfoId);
        const int price = GameConfig::GetGuildEventStageReviveCost(fallen->ResCount);
        (fallen->ResCount < 1 ? player().Cash : player().Pibocoin) -= price;
        fallen->IsDead = 0;
        player().infoUpdated();
    });
    if (revive.refused()) co_return;
    m_BossRecord.m_PlayerUnitHistory = revive.result().m_PlayerUnitHistory;
    m_Page->SetDown(Down());
}

// ---- into the fight

void UISelectEventStageTarvexPanel::OnStartBattleBtnPress()
{
    if (!m_StageInfo) return;
    const auto setting = GuildManager::I()->BattleFrontSetting;
    // Without a setting the event counts as over. Below, only WINDOW_AHEAD gets the "not started"
    // text; any other closed state gets the "over" text.
    const WindowState window = setting ? setting->IsEventOpen(serverTime()) : WINDOW_OVER;
    if (window != WINDOW_OPEN) {
        popups().Confirm(say(window == WINDOW_AHEAD ? PopupText::EVENT_NOT_STARTED : PopupText::EVENT_OVER));
        return;
    }
    state().battleStageInfo = m_StageInfo;
    // The order matters: SetGuildBattleInfo is called only for a team with units, and its failure
    // gives the same message as an empty team.
    if (TeamList(m_Page->team).Units().empty() || !state().SetGuildBattleInfo(m_Page->team, m_Page->ShipId())) {
        popups().Confirm(say(PopupText::NO_PARTY));
        return;
    }
    // StartGuildEvent is passed on as a continuation, so nothing is sent from here directly.
    m_Page->CheckPilots({this, &UISelectEventStageTarvexPanel::StartGuildEvent});
}

void UISelectEventStageTarvexPanel::StartGuildEvent() { start(Send()); }

Task UISelectEventStageTarvexPanel::Send()
{
    Sending<CmdGuildStartBattleFrontStage> go;
    go->BossIndex = m_Index;
    // Both lists grow together, so a unit and its pilot share the same position.
    for (const UnitPilotObj& member : m_Page->team) {
        go->CharInfoIds.push_back(member.tarvexId);
        go->PilotInfoIds.push_back(member.pilotId);
    }
    go->ShipInfoId = m_Page->ShipId();
    co_await go.send([] { state().battleRecord = std::make_shared<GuildBattleFrontResult>(); });
    if (go.failed()) {
        // Two refusals have their own wording here; other codes go to tellRefusal. Either way the
        // method ends before the sortie.
        if (go.code() == RefusalCode::FRONT_BOSS_DOWN)
            popups().Confirm(say(PopupText::BOSS_JUST_DOWN));
        else if (go.code() == RefusalCode::GUILD_EVENT_OVER)
            popups().Confirm(say(PopupText::EVENT_OVER));
        else
            tellRefusal(go.code());
        co_return;
    }
    // The index is set only if the stored record really is a battle front result.
    if (const auto battle = std::dynamic_pointer_cast<GuildBattleFrontResult>(state().battleRecord))
        battle->bossIndex = m_Index;
    // The reply may name another stage. It replaces the one set at the button press only if it is
    // found and has the battle front type; otherwise the earlier one stands.
    StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(go.result().StageId);
    if (stage && stage->stageType == StageType::GuildBattleFrontStage) state().battleStageInfo = stage;
    // Comes last, once the battle record and stage in the shared state are settled.
    Sortie::begin();
}
