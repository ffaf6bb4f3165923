/*
 * Runs the page on which a team is put together for one errand. Open stores the errand and takes
 * over its team; after that the controls change `team` through short-lived TeamList objects, which
 * edit it in place. Refresh then redraws seats, machines and ship from that state and tells the
 * owner through `changed`. The ship is not kept here but in the saved choice that the errand
 * points to, so ShipId reads it anew each time.
 */
#include "game/team/team_page.h"

#include "engine/text/format.h"
#include "game/account/inventory_net.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/ships/ship_info.h"
#include "game/team/busy.h"
#include "game/team/team_list.h"
#include "game/team/ui_char_detail_box.h"
#include "game/team/ui_char_select_grid.h"
#include "game/team/ui_select_party_pilot_panel.h"
#include "game/team/ui_select_party_ship_panel.h"
#include "game/team/ui_team_slot_3d_model_cam.h"
#include "game/team/unlocked_by.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// Some of the machines, under their heading.
class TeamPageGroup : public Component {
public:
    Ref<UILabel> m_Heading;
    Ref<UICharSelectGrid> m_Grid;

    DESCRIBED(TeamPageGroup, Component)
};
DESCRIBE(TeamPageGroup) { FIELDS(m_Heading, m_Grid); }

DESCRIBE(TeamPage)
{
    FIELDS(m_DetailBoxArray, m_TeamSlots, m_Groups, m_SelectPilotPanel);
    OPTIONAL_FIELDS(m_SelectShipPanel, m_SelectedObj, m_SelectShipBtn, m_ShipSkillInfo, m_ShipIcon, m_TotalPowerText);
    OPERATIONS(SelectTarvex, OnRemoveBtnPress, OnPilotBtnPress, OnAutoSelectBtnSelect, OnSelectShipBtnPress,
               OnRemoveShipBtnPress);
}

// ---- coming and going

void TeamPage::enabled()
{
    m_TeamSlots->object().setOn(true);
    Refresh(); // also runs when the player comes back from choosing a pilot or a ship
}

// Undoes what enabled has set up: the models are destroyed, and ShowSeats sets them again when the
// page comes back.
void TeamPage::disabled()
{
    if (!m_TeamSlots) return;
    for (const Ref<UICharModelRTLoader>& model : m_TeamSlots->m_TeamSlotModel) model->DestroyCharModel();
    m_TeamSlots->object().setOn(false);
}

void TeamPage::Open(Errand errand)
{
    m_Errand = std::move(errand);
    team = m_Errand.team;
    // Drops machines that are gone or locked before anything is drawn. The members behind them
    // move up, so another one may lead.
    std::erase_if(team, [](const UnitPilotObj& member) {
        const auto unit = account().GetUnitInfo(member.tarvexId);
        return !unit || !unit->isUnlocked();
    });
    Refresh();
}

// ---- what is shown

void TeamPage::Refresh()
{
    // While the page is off, the state is only stored and `changed` stays silent; enabled makes up
    // for both.
    if (!isActiveAndEnabled()) return;
    ShowSeats();
    ShowMachines();
    ShowShip();
    changed();
}

void TeamPage::ShowSeats()
{
    for (size_t seat = 0; seat < m_DetailBoxArray.size(); ++seat) {
        // Seats beyond the team get a default member, so their boxes are updated as well and do
        // not keep a removed machine.
        const UnitPilotObj member = seat < team.size() ? team[seat] : UnitPilotObj();
        const auto unit = account().GetUnitInfo(member.tarvexId);
        m_DetailBoxArray[seat]->UpdateDetails(unit.get());
        m_DetailBoxArray[seat]->UpdatePilotDetails(unit ? account().GetPilotInfo(member.pilotId).get() : nullptr);
        if (unit) m_TeamSlots->m_TeamSlotModel[seat]->SetCharAttrib(unit); // else the empty seat hides the old one
    }
    write(m_TotalPowerText, TeamList(team).BattlePoint());
}

// Each machine stands in one place only.
void TeamPage::ShowMachines()
{
    const std::vector<int> chosen = TeamList(team).Units();
    std::vector<int> elsewhere;
    std::vector<Group> groups = m_Errand.groups;
    for (const Group& group : groups) elsewhere.insert(elsewhere.end(), group.units.begin(), group.units.end());
    // The last group takes the machines that no other group names. Its heading is needed only to
    // set it apart, so it stays empty when it is the sole group. With one group of 4 and 7, the
    // rest is told that 4 and 7 stand elsewhere.
    groups.push_back({groups.empty() ? "" : say(UIText::MY_UNITS), {}});

    m_Groups->Fill<TeamPageGroup>(groups, [&](TeamPageGroup& row, const Group& group) {
        // Compares addresses, so Fill has to pass the elements of `groups` themselves and not
        // copies.
        const bool isRest = &group == &groups.back();
        show(row.m_Heading, !group.heading.empty());
        write(row.m_Heading, group.heading);
        row.m_Grid->SetKind(m_Errand.kind);
        row.m_Grid->SetDown(m_Errand.down);
        if (isRest)
            row.m_Grid->UpdateResTarvexList(&chosen, elsewhere);
        else
            row.m_Grid->UpdateCharDragBoxByShowId(&chosen, group.units);
    });
}

void TeamPage::SetDown(std::vector<int> down)
{
    m_Errand.down = std::move(down);
    Refresh();
}

void TeamPage::ShowShip()
{
    const auto ship = account().GetShipInfo(ShipId());
    const ShipInfo* info = ship ? ship->shipInfo() : nullptr;
    // Clears a saved ship that cannot be found any more. ShipId is above 0 only if the errand
    // names a ship choice, so there is one to write to.
    if (!info && ShipId()) *shipChoiceOf(*m_Errand.ship) = 0;
    show(m_SelectedObj, info);
    show(m_SelectShipBtn, !info && m_Errand.ship);
    if (!info || !m_ShipIcon) return;
    write(m_ShipSkillInfo, format("<color=lime>{0}:</color> <color=cyan>{1}</color>", info->SkillDisplayName(),
                                  info->GetSkillEffectDesc(ship->Level)));
    m_ShipIcon->Show(info->headIconRef);
}

int TeamPage::ShipId() const
{
    const GCValue<int>* choice = m_Errand.ship ? shipChoiceOf(*m_Errand.ship) : nullptr;
    return choice ? **choice : 0;
}

// ---- choosing machines

void TeamPage::SelectTarvex(int unitId, int seat)
{
    // Machines that are down come first: a tap on one wakes it and leaves the team alone, even if
    // it is busy too.
    if (std::ranges::find(m_Errand.down, unitId) != m_Errand.down.end()) return m_Errand.wake(unitId);
    const std::vector<int> busy = busyUnits(m_Errand.kind); // a finger can drag these, too
    if (std::ranges::find(busy, unitId) != busy.end()) return;
    const auto before = TeamList(team).Units();
    TeamList(team).Choose(unitId, seat);
    // A tap that changed nothing, as with a full team, makes the boxes nod. A drop without effect
    // gets no such answer.
    if (TeamList(team).Units() == before && seat < 0)
        for (const Ref<UICharDetailBox>& box : m_DetailBoxArray) box->Nod();
    Refresh();
}

void TeamPage::OnRemoveBtnPress(int seat)
{
    TeamList(team).Remove(seat);
    Refresh();
}

// Reads the icons as they stand in the grids, group by group, so the result follows the last
// ShowMachines.
std::vector<const UIFaceIcon*> TeamPage::Choices() const
{
    std::vector<const UIFaceIcon*> choices;
    for (const TeamPageGroup* group : m_Groups->object().getBelow<TeamPageGroup>(false))
        for (const UIFaceIcon* icon : group->m_Grid->GetFaceIconList())
            if (icon->CanSelect() && !icon->IsDead()) choices.push_back(icon);
    return choices;
}

void TeamPage::OnAutoSelectBtnSelect()
{
    // Collects plain ids first, because ChooseBest ends in a Refresh that fills the grids again
    // while the icons are still pointed to.
    std::vector<int> units;
    for (const UIFaceIcon* icon : Choices()) units.push_back(icon->GetCharInfoId());
    ChooseBest(units);
}

void TeamPage::ChooseBest(const std::vector<int>& units)
{
    TeamList(team).ChooseBest(units, busyPilots(m_Errand.kind));
    if (m_Errand.ship) {
        const auto ships = unlockedBy(account().shipGroup, [](const NetShipInfo& ship) {
            const ShipInfo* info = ship.shipInfo();
            // Arrays compare from the front: level decides, then quality, then rarity. The id is
            // negated to run against the others, so where the higher level wins, a full tie goes
            // to the lower id.
            return std::array{ship.Level, ship.Quality, info ? int(info->rare) : 0, -ship.ShipInfoId};
        });
        if (!ships.empty()) *shipChoiceOf(*m_Errand.ship) = ships.front()->ShipInfoId;
    }
    Refresh();
}

// ---- pilots and ships

void TeamPage::CheckPilots(Callback<> go)
{
    // `go` runs at once or is handed to the popup, so callers must not count on it having run when
    // this returns.
    if (TeamList(team).LacksPilots(busyPilots(m_Errand.kind)) && !UITutorSystem::InTutorMode) // lessons don't wait
        popups().ConfirmOk(say(PopupText::GO_WITHOUT_PILOTS), std::move(go));
    else
        go();
}

void TeamPage::OnPilotBtnPress(int seat)
{
    const auto unit =
        seat >= 0 && size_t(seat) < team.size() ? account().GetUnitInfo(team[size_t(seat)].tarvexId) : nullptr;
    if (!unit) return;
    // The answer comes later, so it keeps the seat number and works on `team` as it is by then.
    // The picker also gets the pilots of all seats, with 0 for the empty ones.
    m_SelectPilotPanel->Ask({seat, unit, TeamList(team).Pilots(), m_Errand.kind},
                            {this, [this, seat](int pilotId) {
                                 TeamList(team).GivePilot(seat, pilotId);
                                 Refresh();
                             }});
}

void TeamPage::OnSelectShipBtnPress()
{
    UIMiddlePanel::Instance()->ShowPanel(m_SelectShipPanel->object().getAbove<UIFadePanel>());
    // Relies on the errand having a ship choice; ShowShip shows the button for this only in that
    // case.
    m_SelectShipPanel->SetPanelType(*m_Errand.ship);
}

void TeamPage::OnRemoveShipBtnPress()
{
    *shipChoiceOf(*m_Errand.ship) = 0;
    ShowShip();
}
