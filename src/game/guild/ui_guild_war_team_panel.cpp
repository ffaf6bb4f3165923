/*
 * Lets the player edit the guild war team and save it to the server. Each edit wraps the shared
 * record's m_TeamList in a short-lived TeamList, changes it in place and then calls updateDisplay,
 * which redraws slots, battle points and grid from that same list. The server hears of it only
 * through OnTeamBtnPress, which checks the team and may ask about missing pilots before Save sends
 * it.
 */
#include "game/guild/ui_guild_war_team_panel.h"

#include "game/account/guild/guild_war_records.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/guild_war_commands.h"
#include "game/net/sending.h"
#include "game/team/party.h"
#include "game/team/team_list.h"
#include "game/team/ui_char_select_grid.h"
#include "game/team/ui_coliseum_unit_slot.h"
#include "game/team/ui_select_party_pilot_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

DESCRIBE(UIGuildWarTeamPanel)
{
    FIELDS(m_SelectGrid, m_TeamUnitSlotList, m_CurBattlePointText_Defend, m_PilotPanel);
    OPERATIONS(SelectTarvex, OnAutoSetTeamBtnPress, OnTeamBtnPress, FadeInFinish, FadeOutStart);
}

// The seat limit handed to TeamList, the number of slots drawn and the upper bound of the loop in
// Save.
static constexpr size_t ROOM = GameConfig::GUILD_WAR_TEAM_COUNT;

void UIGuildWarTeamPanel::SetupPanel(std::shared_ptr<XServerGuildWarPlayerDetail> curTeam)
{
    // The record is shared, not copied, so later edits show up for every other holder of the
    // pointer.
    m_DummyTeamInfo = std::move(curTeam);
    updateDisplay();
}

void UIGuildWarTeamPanel::FadeInFinish() { show(m_SelectGrid, true); }
void UIGuildWarTeamPanel::FadeOutStart() { show(m_SelectGrid, false); }

void UIGuildWarTeamPanel::updateDisplay()
{
    // enabled() also leads here and may run before SetupPanel has supplied a record.
    if (!m_DummyTeamInfo) return;
    std::vector<PvpTeamUnitSlot>& members = m_DummyTeamInfo->m_TeamList;
    write(m_CurBattlePointText_Defend, TeamList(members, ROOM).BattlePoint());
    size_t place = 0;
    // The ROOM chars only set the number of rows; their values are ignored and `place` does the
    // counting. With two members, places 0 and 1 get a pointer into the vector and later places
    // get null, so empty seats are drawn as well.
    m_TeamUnitSlotList->Fill<UIColiseumUnitSlot>(std::vector<char>(ROOM), [&](UIColiseumUnitSlot& slot, char) {
        slot.m_SlotFunc = {this, &UIGuildWarTeamPanel::OnPilotBtnPress};
        slot.m_RemoveFunc = {this, &UIGuildWarTeamPanel::OnRemoveBtnPress};
        slot.SetupSlot(false, place < members.size() ? &members[place] : nullptr, int(place), true);
        ++place;
    });
    m_SelectGrid->UpdateCharDragBox(members);
}

// ---- editing

void UIGuildWarTeamPanel::SelectTarvex(int tarvexId, int index)
{
    if (!m_DummyTeamInfo) return;
    TeamList(m_DummyTeamInfo->m_TeamList, ROOM).Choose(tarvexId, index);
    updateDisplay();
}

void UIGuildWarTeamPanel::OnRemoveBtnPress(int index)
{
    if (!m_DummyTeamInfo) return;
    TeamList(m_DummyTeamInfo->m_TeamList, ROOM).Remove(index);
    updateDisplay();
}

void UIGuildWarTeamPanel::OnPilotBtnPress(int index)
{
    // The cast turns a negative index into a huge one, so this single comparison rejects -1 as
    // well as a seat past the end.
    if (!m_DummyTeamInfo || size_t(index) >= m_DummyTeamInfo->m_TeamList.size()) return;
    std::vector<PvpTeamUnitSlot>& members = m_DummyTeamInfo->m_TeamList;
    m_PilotPanel->Ask(
        {index, account().GetUnitInfo(members[size_t(index)].CharInfoId), TeamList(members, ROOM).Pilots()},
        {this, [this, index](int pilot) {
             TeamList(m_DummyTeamInfo->m_TeamList, ROOM).GivePilot(index, pilot);
             updateDisplay();
         }});
}

void UIGuildWarTeamPanel::OnAutoSetTeamBtnPress()
{
    // Unlike the other edits, this one can start with no record; the new one belongs to this panel
    // alone.
    if (!m_DummyTeamInfo) m_DummyTeamInfo = std::make_shared<XServerGuildWarPlayerDetail>();
    std::vector<int> units;
    for (const auto& unit : unitsForDuels()) units.push_back(unit->CharInfoId);
    TeamList(m_DummyTeamInfo->m_TeamList, ROOM).ChooseBest(units);
    updateDisplay();
}

// ---- saving

void UIGuildWarTeamPanel::OnTeamBtnPress()
{
    // CheckedTeam is reached only past this test, and Save relies on that when it dereferences the
    // record.
    if (!m_DummyTeamInfo || TeamList(m_DummyTeamInfo->m_TeamList, ROOM).Units().empty())
        popups().Confirm(say(PopupText::NO_PARTY));
    else if (TeamList(m_DummyTeamInfo->m_TeamList, ROOM).LacksPilots())
        popups().ConfirmOk(say(PopupText::GO_WITHOUT_PILOTS), {this, &UIGuildWarTeamPanel::CheckedTeam});
    else
        CheckedTeam();
}

void UIGuildWarTeamPanel::CheckedTeam() { start(Save()); }

Task UIGuildWarTeamPanel::Save()
{
    const std::vector<PvpTeamUnitSlot>& members = m_DummyTeamInfo->m_TeamList;
    Sending<CmdGuildXServerWarSetTeam> save;
    // Bounded by both the list and ROOM, so a short team leaves the remaining seats of the command
    // as they were.
    for (size_t place = 0; place < std::min(members.size(), ROOM); ++place) {
        save->CharInfoIds[place] = members[place].CharInfoId;
        save->PilotInfoIds[place] = members[place].PilotInfoId;
    }
    if (!save->CharInfoIds[0]) co_return;
    // The edits are already in the record, so there is nothing left for the callback to apply.
    co_await save.send([] {});
    // After a refusal the panel stays open with the edits still in place.
    if (!save.refused()) UIMiddlePanel::Instance()->BackToLastPanel();
}
