/*
 * Prepares a team for one of five special fights and asks the server to start it. Open passes the
 * type through the panel navigation to UpdateDetailBoxes, which sets m_PanelType and fills the
 * team page; the later steps read that type, so it must run first. The start button goes through
 * isOpen, CheckTeam and the page's CheckPilots, which gets SendMsgToServer as its callback; that
 * runs the Start task of the type. Those tasks send the team, and all but the faction war go on to
 * Sortie::begin.
 */
#include "game/team/ui_event_bf_tarvex_panel.h"

#include "engine/text/format.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/team/event_energy.h"
#include "game/team/sortie.h"
#include "game/team/star_goals.h"
#include "game/team/team_page.h"
#include "game/team/ui_select_party_ship_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIEventBFTarvexPanel)
{
    FIELDS(m_Page, m_StartBtnText, m_Goals);
    OPERATIONS(UpdateDetailBoxes, OnStartBattleBtnPress);
}

// ---- what is special about each fight

// Machines with a bonus in this fight, the highest bonus first. A bonus is listed from the first one on that the player
// has.
static std::vector<TeamPage::Group> groupsOf(const auto* event, auto list, auto bonus, TextName<2> heading)
{
    std::map<int, std::vector<int>, std::greater<>> units;
    if (event)
        for (const auto& group : event->*list) {
            const auto unit = account().GetUnitInfo(group.CharInfoId);
            // Say units 11, 12 and 13 share a bonus and the player has unlocked just 12: 11 is
            // passed over, 12 opens the group, and 13 joins because the group exists.
            if (units.contains(group.*bonus) || (unit && unit->isUnlocked()))
                units[group.*bonus].push_back(group.CharInfoId);
        }
    std::vector<TeamPage::Group> groups;
    // A bonus of 99 has an orange heading, 100 a red one.
    for (const auto& [value, ids] : units)
        groups.push_back({say(heading, std::string(value < 100 ? "orange" : "red"), value), ids});
    return groups;
}

static std::vector<TeamPage::Group> bonusOf(EventBfTarvexPanelType type)
{
    using Type = EventBfTarvexPanelType;
    switch (type) {
    case Type::EventBf:
        return groupsOf(state().SpecialEventStageData.get(), &SpecialEventStageData::m_BonusUnitList,
                        &BonusUnitGroup::BonusDamage, UIText::DAMAGE_BONUS);
    case Type::WorldBoss:
        return groupsOf(state().WorldBossSeasonDetail.get(), &WorldBossSeasonDetail::m_BonusScoreUnitList,
                        &BonusScoreUnitGroup::BonusScore, UIText::DAMAGE_BONUS);
    case Type::ServerBoss:
        return groupsOf(state().XServerBossEventData.get(), &XServerBossEventData::m_BonusUnitList,
                        &BonusUnitGroup::BonusDamage, UIText::DAMAGE_BONUS);
    case Type::FactionWar:
        return groupsOf(state().FactionWarDetailData.get(), &FactionWarDetailData::m_BonusScoreUnitList,
                        &BonusScoreUnitGroup::BonusScore, UIText::SCORE_BONUS);
    default: return {};
    }
}

namespace {
struct Fight {
    std::optional<SavedTeamType> team; // saved on this device
    SelectShipType ship;
    SelectGridPanelType kind = SelectGridPanelType::EventBattle;
};
}
static const Fight& fightOf(EventBfTarvexPanelType type)
{
    // Indexed by the value of the type, so the rows must stand in the order of the enum.
    static constexpr Fight FIGHTS[] = {
        {SavedTeamType::EventBFTeam, SelectShipType::EventBf},
        {SavedTeamType::WorldBossTeam, SelectShipType::WorldBoss},
        {SavedTeamType::SeverBossTeam, SelectShipType::ServerBoss},
        {SavedTeamType::FactionWarTeam, SelectShipType::FactionWar},
        {std::nullopt, SelectShipType::Challenge, SelectGridPanelType::Challenge},
    };
    return FIGHTS[size_t(type)];
}

// ---- coming

void UIEventBFTarvexPanel::Open(EventBfTarvexPanelType type)
{
    // The type travels as the number at the end; the name before it must match an entry in
    // OPERATIONS.
    UIMiddlePanel::Instance()->GoTo("EventTeamPanel.UpdateDetailBoxes " + std::to_string(int(type)));
}

void UIEventBFTarvexPanel::UpdateDetailBoxes(int type)
{
    // The number comes out of a text, so one beyond the range is moved to the nearest end: -1
    // becomes 0. FIGHTS has no row past Challenge, which must stay the highest value.
    m_PanelType = Type(std::clamp(type, 0, int(Type::Challenge)));
    const Fight& fight = fightOf(m_PanelType);
    GameConfigManager& device = *GameConfigManager::I();
    TeamPage::Errand errand{.kind = fight.kind, .groups = bonusOf(m_PanelType), .ship = fight.ship};
    if (fight.team) errand.team = device.GetSavedTeamList(*fight.team);
    const size_t size = errand.team.size();
    m_Page->Open(errand);
    // Open can leave fewer members than were saved, and then the saved team is emptied. For a
    // challenge nothing was loaded, size is 0 and the condition fails, so the empty optional is
    // not read.
    if (m_Page->team.size() < size) device.SaveTeam({}, *fight.team); // one of them is gone

    write(m_StartBtnText, say(m_PanelType == Type::FactionWar ? UIText::TAKE_THIS_TEAM : UIText::LAUNCH));
    const StageInfo* stage = m_PanelType == Type::Challenge ? state().battleStageInfo.get() : nullptr;
    const auto won = stage ? account().GetChallengeStageInfo(stage->stageId) : nullptr;
    show(m_Goals, stage);
    // A stage without a record of the player shows three goals as not reached.
    m_Goals->Show(stage, won ? won->Stars() : std::array<bool, 3>{});
}

// ---- going

static bool refuse(TextName<> why)
{
    // The result is false every time, so a check can return the call itself or put it after an
    // "or".
    popups().Confirm(say(why));
    return false;
}

// An event without an end time counts as not started.
static bool isOn(const std::string& startTime, const std::string& endTime)
{
    if (startTime.empty()) return true;
    const auto start = readServerDate(startTime), end = readServerDate(endTime);
    if (!start || *start > serverTime() || !end) return refuse(PopupText::EVENT_NOT_STARTED);
    // The last moment still counts: with an end at 12:00 the event is on at 12:00 and over right
    // after.
    return *end >= serverTime() || refuse(PopupText::EVENT_OVER);
}

bool UIEventBFTarvexPanel::isOpen() const
{
    // Where the event's data is absent the answer is false without a popup. isOn and the boss
    // window tell the player why they refuse.
    switch (m_PanelType) {
    case Type::EventBf: {
        const auto event = state().SpecialEventStageData;
        // Energy comes last, so it is checked just for an event that is on.
        return event && isOn(event->StartTime, event->EndTime) && EventEnergy::check();
    }
    case Type::WorldBoss: {
        const auto season = state().WorldBossSeasonDetail;
        return season && isOn(season->StartTime, season->EndTime);
    }
    case Type::ServerBoss: {
        const auto event = state().XServerBossEventData;
        // WINDOW_OVER merely fills the variable; without an event the next line ends at its first
        // operand and shows no message.
        const WindowState window = event ? event->isEventOpen(serverTime()) : WINDOW_OVER;
        return event && (window == WINDOW_OPEN ||
                         refuse(window == WINDOW_OVER ? PopupText::EVENT_OVER : PopupText::EVENT_NOT_STARTED));
    }
    case Type::Challenge: {
        const StageInfo* stage = state().battleStageInfo.get();
        return stage && stage->stageType == StageType::ChallengeStage &&
               std::ranges::any_of(state().EventStageDataList,
                                   [&](const auto& open) { return open.EventStageId == stage->stageId; });
    }
    default: return true;
    }
}

void UIEventBFTarvexPanel::OnStartBattleBtnPress()
{
    if (isOpen()) CheckTeam();
}

void UIEventBFTarvexPanel::CheckTeam()
{
    const auto machines =
        std::ranges::count_if(m_Page->team, [](const UnitPilotObj& member) { return member.tarvexId > 0; });
    // The order picks the message: an empty team gets the first, a challenge with fewer than three
    // machines the second, and another fight the third when no member has a machine.
    if (m_Page->team.empty())
        refuse(PopupText::CHOOSE_UNIT_FIRST);
    else if (machines < 3 && m_PanelType == Type::Challenge)
        refuse(PopupText::CHALLENGE_NEEDS_THREE);
    else if (machines == 0)
        refuse(PopupText::NO_PARTY);
    else
        m_Page->CheckPilots({this, &UIEventBFTarvexPanel::SendMsgToServer});
}

// The server says which stage it is and how strong its boss: without one there is no fight.
void UIEventBFTarvexPanel::SendMsgToServer()
{
    if (!GameConfig::EnableOnlineMode) return;
    state().SetGuildBattleInfo(m_Page->team, m_Page->ShipId());
    // Saved before the answer arrives, so the team is kept even when the server refuses the fight.
    if (const auto team = fightOf(m_PanelType).team) GameConfigManager::I()->SaveTeam(m_Page->team, *team);
    switch (m_PanelType) {
    case Type::EventBf: start(StartEventBf()); break;
    case Type::WorldBoss: start(StartWorldBoss()); break;
    case Type::ServerBoss: start(StartServerBoss()); break;
    case Type::FactionWar: start(StartFactionWar()); break;
    case Type::Challenge: start(StartChallenge()); break;
    }
}

static void enlist(const TeamPage& page, std::vector<int>& units, std::vector<int>& pilots, int& ship)
{
    for (const auto& [unit, pilot] : page.team) {
        // Both lists get an entry for each member, so equal positions belong together. A member
        // with unit 0 and pilot 7 goes out as 0 and 0.
        units.push_back(std::max(unit, 0));
        pilots.push_back(unit > 0 ? pilot : 0);
    }
    ship = page.ShipId();
}

static void fight(int stageId)
{
    state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(stageId);
    Sortie::begin();
}

static void goBack() { UIMiddlePanel::Instance()->BackToLastPanel(); }

Task UIEventBFTarvexPanel::StartEventBf()
{
    Sending<CmdStartSpecialEventStageBattle> go;
    go->EventId = state().SpecialEventStageData->Id;
    enlist(*m_Page, go->CharInfoIds, go->PilotInfoIds, go->ShipInfoId);
    co_await go.send();
    if (!go.refused()) fight(go.result().StageId);
}

Task UIEventBFTarvexPanel::StartWorldBoss()
{
    Sending<CmdStartWorldBossFight> go;
    enlist(*m_Page, go->CharInfoIds, go->PilotInfoIds, go->ShipInfoId);
    co_await go.send();
    if (!go.failed()) co_return fight(go.result().StageId);
    // The codes listed here leave the player on the page; an unlisted one hands goBack to the
    // popup.
    switch (go.code()) {
    case 0: break; // the player has been told
    case RefusalCode::BOSS_AWAY: refuse(PopupText::WORLD_BOSS_AWAY); break;
    case RefusalCode::NOT_OUT_YET: refuse(PopupText::WORLD_BOSS_NOT_OUT); break;
    case RefusalCode::ROUND_OVER: refuse(PopupText::WORLD_BOSS_ROUND_OVER); break;
    case RefusalCode::BOSS_DOWN: refuse(PopupText::WORLD_BOSS_JUST_DOWN); break;
    case RefusalCode::NO_SCORE: refuse(PopupText::FULL_POWER_NEEDS_SCORE); break;
    default: popups().Confirm(say(PopupText::LAUNCH_FAILED), goBack);
    }
}

Task UIEventBFTarvexPanel::StartServerBoss()
{
    Sending<CmdStartXServerBossFight> go;
    enlist(*m_Page, go->CharInfoIds, go->PilotInfoIds, go->ShipInfoId);
    // Held across the wait, since state() may have other data when the answer comes; the message
    // and the stage below belong to the event that was asked about.
    const auto event = state().XServerBossEventData;
    co_await go.send();
    if (go.code() == RefusalCode::ROUND_OVER)
        refuse(event->isBossDead(serverTime()) ? PopupText::CROSS_BOSS_DOWN : PopupText::CROSS_BOSS_LEFT);
    else if (!go.refused())
        fight(event->StageId);
}

Task UIEventBFTarvexPanel::StartFactionWar()
{
    Sending<CmdPrepareFactionWar> go;
    enlist(*m_Page, go->CharInfoIds, go->PilotInfoIds, go->ShipId);
    co_await go.send();
    // This just hands in the team; no battle begins, and the player returns to the panel before.
    if (!go.refused()) goBack();
}

Task UIEventBFTarvexPanel::StartChallenge()
{
    Sending<CmdStartChallengeStage> go;
    go->StageId = state().battleStageInfo->stageId;
    enlist(*m_Page, go->CharInfoIds, go->PilotInfoIds, go->ShipInfoId);
    co_await go.send();
    // battleStageInfo already holds this stage, so the sortie begins without going through fight.
    if (!go.refused()) Sortie::begin();
}
