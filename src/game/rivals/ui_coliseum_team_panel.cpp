/*
 * Shows an arena team for editing, then either saves it as the defence or starts a fight with it.
 * SetupPanel stores the two shared teams and calls updateDisplay, which fills one of two layouts.
 * Seat edits go through a temporary TeamList built on the player's member vector and end in
 * updateDisplay again, so the screen follows the data. The team button checks the team first, and
 * CheckedTeam then picks the route: save, refill offer, local result or server fight. Either kind
 * of fight puts its result into the shared state before the loading scene opens.
 */
#include "game/rivals/ui_coliseum_team_panel.h"

#include "engine/render/text.h"
#include "engine/scene/scenes.h"
#include "engine/ui/image.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/pvp_commands.h"
#include "game/net/sending.h"
#include "game/rivals/refill.h"
#include "game/rivals/ui_coliseum_panel.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/party.h"
#include "game/team/team_list.h"
#include "game/team/ui_char_select_grid.h"
#include "game/team/ui_coliseum_unit_slot.h"
#include "game/team/ui_select_party_pilot_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PanelTitleText.h"

DESCRIBE(UIColiseumTeamPanel)
{
    FIELDS(m_SelectGrid, m_PilotPanel, m_AttackTeamPanel, m_DefendTeamPanel, m_AttackTeamBtnText, m_DefendTeamBtnText,
           m_EnemyRankText, m_EnemyNameText, m_EnemyBattlePointText, m_CurRankText, m_CurNameText, m_CurBattlePointText,
           m_CurBattlePointText_Defend, m_TeamSlotList, m_TeamUnitSlotList, m_AutoBtn, m_TeamBtn);
    // The pilot and remove handlers are absent here because Connect attaches them to the slots in
    // code.
    OPERATIONS(SelectTarvex, OnAutoSetTeamBtnPress, OnTeamBtnPress, FadeInFinish, FadeOutStart);
}
DESCRIBE(UIColiseumTeamSlot) { FIELDS(m_UnitSlotBlue, m_UnitSlotRed, m_RestraintIcon, m_DeRestrainedIconIcon); }

// Read anew at each use, so a change of player level takes effect with the next edit or redraw.
static size_t room() { return size_t(GameConfig::GetPvpLevelTeamUnitCount(player().Level)); }

// Gives null for a missing team and for a seat past its end, which is how the slots learn that a
// seat is empty.
static const PvpTeamUnitSlot* memberAt(const PvpTeamDetail* team, size_t place)
{
    return team && place < team->m_TeamList.size() ? &team->m_TeamList[place] : nullptr;
}

// ---- a pair

void UIColiseumTeamSlot::SetupSlot(int index, const PvpTeamUnitSlot* curUnit, const PvpTeamUnitSlot* enemyUnit)
{
    m_UnitSlotBlue->SetupSlot(false, curUnit, index, true);
    m_UnitSlotRed->SetupSlot(true, enemyUnit, index, false);
    // 0 stands for "no element": an empty seat, or a unit whose info can't be found.
    const auto elementOf = [](const PvpTeamUnitSlot* unit) {
        const CharInfo* info = unit ? unit->charInfo() : nullptr;
        return info ? int(info->defaultDamageElementType) : 0;
    };
    const int own = elementOf(curUnit), theirs = elementOf(enemyUnit);
    // With elements 1 to 3, adding 3 keeps the remainder from going negative. Own 2 against 1
    // gives 4 % 3 = 1, and own 1 against 3 gives 1 too, so the circle closes. Own 3 against 1
    // gives 5 % 3 = 2, the losing side, and equal elements give 0 and no arrow.
    const int ahead = own && theirs ? (own - theirs + 3) % 3 : 0; // each element beats the one before it
    show(m_RestraintIcon, ahead == 1);
    show(m_DeRestrainedIconIcon, ahead == 2);
}

// Lets the panel attach its edit handlers to the player's seat only; the opponent's seat has no
// such accessor.
UIColiseumUnitSlot& UIColiseumTeamSlot::OwnSlot() const { return *m_UnitSlotBlue; }

// ---- what is shown

void UIColiseumTeamPanel::SetupPanel(TeamType type, std::shared_ptr<const PvpTeamDetail> enemyTeam,
                                     std::shared_ptr<PvpTeamDetail> curTeam)
{
    m_PanelType = type;
    m_DummyTeamInfo_Enemy = std::move(enemyTeam);
    m_DummyTeamInfo = std::move(curTeam);
    updateDisplay();
}

// SetupPanel may run while the panel is inactive, when the title is skipped. Drawing again here
// sets it.
void UIColiseumTeamPanel::enabled() { updateDisplay(); }
// The grid is visible only between the end of the fade-in and the start of the fade-out.
void UIColiseumTeamPanel::FadeInFinish() { show(m_SelectGrid, true); }
void UIColiseumTeamPanel::FadeOutStart() { show(m_SelectGrid, false); }

void UIColiseumTeamPanel::updateDisplay()
{
    // The panel can be enabled before SetupPanel has supplied a team.
    if (!m_DummyTeamInfo) return;
    const bool isAttack = m_PanelType == Attack;
    for (const Ref<SceneObject>& part : {m_AttackTeamPanel, m_AttackTeamBtnText}) show(part, isAttack);
    for (const Ref<SceneObject>& part : {m_DefendTeamPanel, m_DefendTeamBtnText}) show(part, !isAttack);
    if (object().isActive()) // the change to this screen may have been refused
        UIMiddlePanel::ShowPanelTitle(true,
                                      isAttack ? say(PanelTitleText::ATTACK_TEAM) : say(PanelTitleText::DEFENCE_TEAM));
    std::vector<PvpTeamUnitSlot>& members = m_DummyTeamInfo->m_TeamList;
    // Computed from the current members instead of the stored total, so the number follows each
    // edit.
    const int power = TeamList(members).BattlePoint();
    if (isAttack) {
        const PvpTeamDetail* enemy = m_DummyTeamInfo_Enemy.get();
        write(m_EnemyRankText, enemy ? enemy->PlayerRank : 0);
        write(m_EnemyNameText, enemy ? literalText(enemy->PlayerName) : "");
        write(m_EnemyBattlePointText, enemy ? enemy->PlayerTeamTotalBattlePoint : 0);
        write(m_CurRankText, m_DummyTeamInfo->PlayerRank);
        write(m_CurNameText, literalText(m_DummyTeamInfo->PlayerName));
        write(m_CurBattlePointText, power);
        SetupList();
    } else {
        write(m_CurBattlePointText_Defend, power);
        SetupDefendList();
    }
    // The accent moves from the auto button to the team button as soon as the team has its first
    // member.
    m_AutoBtn->setStyle(members.empty() ? "accent" : "");
    m_TeamBtn->setStyle(members.empty() ? "" : "accent");
    m_SelectGrid->UpdateCharDragBox(members);
}

// Both layouts use the same two handlers, which receive the seat index given to SetupSlot.
void UIColiseumTeamPanel::Connect(UIColiseumUnitSlot& slot)
{
    slot.m_SlotFunc = {this, &UIColiseumTeamPanel::OnPilotBtnPress};
    slot.m_RemoveFunc = {this, &UIColiseumTeamPanel::OnRemoveBtnPress};
}

// Shows at least as many pairs as the player has seats, and more when the opponent's team is longer.
void UIColiseumTeamPanel::SetupList()
{
    // An opponent with 5 units against a player with room for 3 gives 5 rows, provided the maximum
    // allows it. Rows past the player's room still show the enemy unit.
    const size_t theirs = m_DummyTeamInfo_Enemy ? m_DummyTeamInfo_Enemy->m_TeamList.size() : 0;
    size_t place = 0;
    // The chars carry no data; their number sets the number of rows. The seat comes from `place`,
    // a local captured by reference, so the rows must be set up in order before Fill returns.
    m_TeamSlotList->Fill<UIColiseumTeamSlot>(
        std::vector<char>(std::min<size_t>(std::max(theirs, room()), GameConfig::MAX_PVP_TEAM_UNIT_COUNT)),
        [&](UIColiseumTeamSlot& row, char) {
            Connect(row.OwnSlot());
            row.SetupSlot(int(place), memberAt(m_DummyTeamInfo.get(), place),
                          memberAt(m_DummyTeamInfo_Enemy.get(), place));
            ++place;
        });
}

void UIColiseumTeamPanel::SetupDefendList()
{
    // Unlike the attack list, this one shows the maximum number of seats whatever the player's
    // level. The level limit is applied by the edits, through room().
    size_t place = 0;
    m_TeamUnitSlotList->Fill<UIColiseumUnitSlot>(
        std::vector<char>(GameConfig::MAX_PVP_TEAM_UNIT_COUNT), [&](UIColiseumUnitSlot& slot, char) {
            Connect(slot);
            slot.SetupSlot(false, memberAt(m_DummyTeamInfo.get(), place), int(place), true);
            ++place;
        });
}

// ---- editing

void UIColiseumTeamPanel::SelectTarvex(int tarvexId, int index)
{
    if (!m_DummyTeamInfo) return;
    // TeamList works on the member vector itself, so the choice is already in the shared team when
    // the display is redrawn.
    TeamList(m_DummyTeamInfo->m_TeamList, room()).Choose(tarvexId, index);
    updateDisplay();
}

void UIColiseumTeamPanel::OnRemoveBtnPress(int index)
{
    TeamList(m_DummyTeamInfo->m_TeamList, room()).Remove(index);
    updateDisplay();
}

void UIColiseumTeamPanel::OnPilotBtnPress(int index)
{
    // A negative index turns into a huge size_t and so fails the range check like any empty seat.
    const PvpTeamUnitSlot* member = memberAt(m_DummyTeamInfo.get(), size_t(index));
    if (!member) return;
    // The pilots already in the team are passed along with the unit. The answer comes later, so it
    // captures the seat number and not `member`, a pointer into a vector that other edits may
    // reallocate.
    m_PilotPanel->Ask(
        {index, account().GetUnitInfo(member->CharInfoId), TeamList(m_DummyTeamInfo->m_TeamList).Pilots()},
        {this, [this, index](int pilot) {
             TeamList(m_DummyTeamInfo->m_TeamList, room()).GivePilot(index, pilot);
             updateDisplay();
         }});
}

void UIColiseumTeamPanel::AutoSetTeam()
{
    if (!m_DummyTeamInfo) return;
    std::vector<int> units;
    for (const auto& unit : unitsForDuels()) units.push_back(unit->CharInfoId);
    // Only ids are handed over; the choice among them and the limit of room() are left to
    // TeamList.
    TeamList(m_DummyTeamInfo->m_TeamList, room()).ChooseBest(units);
    updateDisplay();
}

// ---- going

void UIColiseumTeamPanel::OnTeamBtnPress()
{
    // An empty team stops here, and missing pilots need a confirmation that leads to CheckedTeam.
    // A complete team goes there directly.
    if (!m_DummyTeamInfo) return;
    const TeamList team(m_DummyTeamInfo->m_TeamList, room());
    if (team.Units().empty())
        popups().Confirm(say(PopupText::NO_PARTY));
    else if (team.LacksPilots() && !UITutorSystem::InTutorMode) // lessons don't wait for an answer
        popups().ConfirmOk(say(m_PanelType == Attack ? PopupText::GO_WITHOUT_PILOTS : PopupText::DEFEND_WITHOUT_PILOTS),
                           {this, &UIColiseumTeamPanel::CheckedTeam});
    else
        CheckedTeam();
}

void UIColiseumTeamPanel::CheckedTeam()
{
    if (m_PanelType != Attack) {
        // Without a server there is nothing to send: the edits are already in the shared team.
        if (!GameConfig::EnableOnlineMode) return UIMiddlePanel::Instance()->BackToLastPanel();
        start(SaveDefenders());
        return;
    }
    // Stored before the count is checked, so the team is remembered even when this press ends in
    // the refill offer. The pointer is shared, so later edits show through it.
    state().PvpAttackTeam = m_DummyTeamInfo;
    if (today().PvpBattleRemainCount < 1)
        return offerRefill<CmdPvpRechargeCount>(*this, GameConfig::RESET_PVP_COUNT_COST,
                                                &NetDailyStatusInfo::PvpBattleRemainCount, ARENA_FIGHTS_A_DAY);
    // Tested before the online mode, so a lesson gets a local result even in a game with a server.
    // Its damage grows by 100 each turn, while the offline fight below deals 1000 every turn.
    if (UITutorSystem::InTutorMode) return DecideHere(100, 100);
    if (!GameConfig::EnableOnlineMode) return DecideHere(1000, 0);
    start(Fight());
}

// Copies the team into the request. False for an empty team.
template<class Data>
static bool enlist(const PvpTeamDetail& team, Data& data)
{
    // Stops at the shorter of the two lists, so a long team can't write past the request's arrays.
    // Places beyond the team keep the values of the new request.
    for (size_t place = 0; place < std::min(team.m_TeamList.size(), data.CharInfoIds.size()); ++place) {
        data.CharInfoIds[place] = team.m_TeamList[place].CharInfoId;
        data.PilotInfoIds[place] = team.m_TeamList[place].PilotInfoId;
    }
    // Only the first place is tested, which relies on a new request holding 0 there.
    return data.CharInfoIds[0] != 0;
}

Task UIColiseumTeamPanel::SaveDefenders()
{
    Sending<CmdPvpSetDefendTeam> save;
    // Returns before anything is sent, so an empty team never reaches the server from here.
    if (!enlist(*m_DummyTeamInfo, *save)) co_return;
    co_await save.send();
    if (!save.refused()) UIMiddlePanel::Instance()->BackToLastPanel();
}

Task UIColiseumTeamPanel::Fight()
{
    Sending<CmdPvpActionAttack> attack;
    attack->TargetFriendCode = m_DummyTeamInfo_Enemy ? m_DummyTeamInfo_Enemy->PlayerFriendCode : 0;
    if (!enlist(*m_DummyTeamInfo, *attack)) co_return;
    co_await attack.send();
    if (!attack.failed()) {
        // The result must be in place before the scene changes.
        state().PvpShowBattleResult = attack.result().m_BattleResult;
        StartBattle();
    } else if (attack.code()) {
        // Shown only for a failure with a nonzero code; closing it leaves the panel, since this
        // opponent can't be fought any more.
        popups().Confirm(say(PopupText::OPPONENT_MOVED_ON),
                         {this, [] { UIMiddlePanel::Instance()->BackToLastPanel(); }});
    }
}

// Makes the result of a fight without a server: the player always wins.
void UIColiseumTeamPanel::DecideHere(int firstDamage, int more)
{
    // The teams are copied by value, so later edits to the panel's team don't alter the recorded
    // fight.
    auto fight = std::make_shared<PvpBattleResult>();
    fight->m_AttackTeam = *m_DummyTeamInfo;
    if (m_DummyTeamInfo_Enemy) fight->m_DefendTeam = *m_DummyTeamInfo_Enemy;
    fight->m_WinSide = PvpBattleResult::SideFlag::ATTACK_TEAM;
    fight->NewRank = 1;
    // One turn for each enemy: against three, DecideHere(100, 100) records damage of 100, 200 and
    // 300. Without an opponent the defending team is empty and no turns are added.
    for (size_t turn = 0; turn < fight->m_DefendTeam.m_TeamList.size(); ++turn)
        fight->m_BattleTurnList.push_back({0, firstDamage + int(turn) * more});
    state().PvpShowBattleResult = fight;
    StartBattle();
}

void UIColiseumTeamPanel::StartBattle()
{
    // Both kinds of fight end here, so they share one stage, which is set before the loading scene
    // is opened.
    state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(GameConfig::PVP_STAGE_ID);
    Scenes::current().open("Tarvex_LoadingScene");
}
