/*
 * Lists the player's machines and turns taps and drags into changes of a team. Each update takes
 * the units by strength, drops some by id and passes the rest through Fill to ShowUnit, which sets
 * up one icon and its tap. For the story a tap or drop edits a copy of the current party and hands
 * it to replaceParty; otherwise m_SelectIconIDMethod gets the unit and the seat. OnBeginDrag
 * decides between scrolling and carrying a machine, and isScroll holds that choice until
 * OnEndDrag.
 */
#include "game/team/ui_char_select_grid.h"

#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/element.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/party_records.h"
#include "game/team/busy.h"
#include "game/team/party.h"
#include "game/team/ui_char_detail_box.h"
#include "game/team/ui_party_panel.h"
#include "game/ui/framework/row_list.h"

#include <algorithm>

DESCRIBE(UICharSelectGrid)
{
    FIELDS(m_PanelType, m_FaceIconList, m_SelectBoxPrefab, m_DropIconLayer, m_ScrollRect);
    OPTIONAL_FIELDS(m_SelectIconIDMethod);
}

static bool isAmong(const std::vector<int>& ids, int id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

// ---- what is shown

// The party's page also shows its helper and has less room.
Vector3 UICharSelectGrid::IconScale() const { return Vector3(isStory() ? 0.9f : 1.0f); }

void UICharSelectGrid::created()
{
    follow(this, &UICharSelectGrid::UpdateCharDragBoxEvent, account().partyGroup, player());
}

void UICharSelectGrid::enabled() { UpdateCharDragBoxEvent(); }

void UICharSelectGrid::UpdateCharDragBoxEvent()
{
    // Other kinds are not refilled here, as their marks and filters come from their owner.
    if (isStory()) UpdateResTarvexList();
}

void UICharSelectGrid::UpdateResTarvexList(const Ids* selected, const Ids& hidden)
{
    auto units = unitsByStrength();
    std::erase_if(units, [&](const auto& unit) { return isAmong(hidden, unit->CharInfoId); });
    Fill(units, selected);
}

void UICharSelectGrid::UpdateCharDragBoxByShowId(const Ids* selected, const Ids& shown)
{
    auto units = unitsByStrength();
    // The order stays that of strength, whatever the order of the shown ids, and an id the player
    // lacks adds nothing.
    std::erase_if(units, [&](const auto& unit) { return !isAmong(shown, unit->CharInfoId); });
    Fill(units, selected);
}

void UICharSelectGrid::Fill(const std::vector<std::shared_ptr<NetUnitInfo>>& units, const Ids* selected)
{
    const Ids busy = busyUnits(m_PanelType);
    m_FaceIconList->Fill<UIFaceIcon>(units, [&](UIFaceIcon& icon, const std::shared_ptr<NetUnitInfo>& unit) {
        ShowUnit(icon, *unit, busy, selected);
    });
}

void UICharSelectGrid::ShowUnit(UIFaceIcon& icon, const NetUnitInfo& unit, const Ids& busy, const Ids* selected)
{
    const int id = unit.CharInfoId;
    icon.object().setLocalScale(IconScale());
    icon.isTeamIcon = true;
    icon.SetUnitInfo(&unit);
    if (isStory()) {
        const auto party = account().GetCurrentPartyInfo();
        icon.setInParty(party && seatOfUnit(*party, id) >= 0);
    } else {
        const bool isRaid = m_PanelType == SelectGridPanelType::ExpeditionAttack;
        icon.m_CantSeletType = isRaid ? SelectGridPanelType::Expedition : m_PanelType;
        icon.setCanSelect(!isAmong(busy, id));
        icon.setDead(isAmong(m_Down, id));
        // A null list leaves the mark alone, and so does an icon that cannot be chosen, which is
        // why CanSelect is asked after the setters above.
        if (selected && icon.CanSelect()) icon.setSelected(isAmong(*selected, id));
    }
    // An icon that was filled before still has a handler for its former unit; left there, one tap
    // would act for both.
    icon.m_IconBtn->onClick->removeAll();
    icon.m_IconBtn->onClick->add(this, [this, &icon, id] { OnCharSelectChanged(icon, id); });
}

std::vector<UIFaceIcon*> UICharSelectGrid::GetFaceIconList() const
{
    auto icons = object().getBelow<UIFaceIcon>();
    std::erase_if(icons, [](const UIFaceIcon* icon) { return !icon->object().isOn(); });
    return icons;
}

// ---- choosing

void UICharSelectGrid::OnCharSelectChanged(UIFaceIcon& icon, int unitId)
{
    if (!isStory()) {
        if (icon.CanSelect()) m_SelectIconIDMethod(unitId, BY_TAP);
        return;
    }
    const auto party = account().GetCurrentPartyInfo();
    if (!party) return;
    const auto edited = cloneOf(*party);
    // Looked for before a free seat, so that a unit already in the party is taken out and not
    // seated twice.
    if (const int seat = seatOfUnit(*edited, unitId); seat >= 0) {
        clearSeat(*edited, seat);
        return replaceParty(edited);
    }
    for (const auto& [unit, pilot] : PARTY_SEATS) {
        if ((*edited).*unit) continue;
        (*edited).*unit = unitId;
        // A pilot left in the free seat stays; the best one is sought just for an id below 1, with
        // the unit already in place.
        if ((*edited).*pilot < 1) (*edited).*pilot = bestPilotFor(*edited, unitId);
        return replaceParty(edited);
    }
    if (const auto* team = object().getAbove<UIPartyPanel>()) // the team is full, and a tap replaces nobody
        for (UICharDetailBox* seat : team->object().getBelow<UICharDetailBox>()) seat->Nod();
}

// A machine that is dropped onto its own seat leaves it. One whose seat is taken leaves the party; its pilot stays.
void UICharSelectGrid::OnDropCharDetail(int seat, int unitId)
{
    const auto party = account().GetCurrentPartyInfo();
    if (!party || seat < 0 || size_t(seat) >= PARTY_SEATS.size()) return;
    const auto edited = cloneOf(*party);
    const int before = seatOfUnit(*edited, unitId);
    // A unit in seat 0 that is dropped on seat 2 clears 0 and then takes 2. Dropped on 0 it is
    // cleared and the block below is skipped, so it ends up outside the party.
    if (before >= 0) clearSeat(*edited, before);
    if (before != seat) {
        const auto& [unit, pilot] = PARTY_SEATS[size_t(seat)];
        (*edited).*unit = unitId;
        if ((*edited).*pilot < 1) (*edited).*pilot = bestPilotFor(*edited, unitId);
    }
    replaceParty(edited);
}

// ---- dragging: the list, or the machine that a finger has lifted

void UICharSelectGrid::OnBeginDrag(PointerEvent& event)
{
    const UIFaceIcon* icon = event.pressed ? event.pressed->getAbove<UIFaceIcon>() : nullptr;
    const bool isLifted = icon && icon->m_CanDrag && icon->CanSelect();
    const auto unit = isLifted ? account().GetUnitInfo(icon->GetCharInfoId()) : nullptr;
    // Without a lifted icon, or without a record for its unit, the gesture scrolls the list.
    isScroll = !unit;
    if (isScroll) return m_ScrollRect->OnBeginDrag(event);
    if (!m_DropIcon) {
        m_DropIcon = &SceneObject::copy(*m_SelectBoxPrefab, m_DropIconLayer->object());
        m_DropIcon->object().setLocalScale(IconScale());
        // The icon lies under the finger, where Aim looks for a seat; if its elements caught the
        // pointer, the hit would find them first.
        for (UIElement* element : m_DropIcon->object().getBelow<UIElement>()) element->setCatchesPointer(false);
    }
    m_DropIcon->SetUnitInfo(unit.get());
    m_DropIcon->object().setOn(true);
    Follow(event);
}

void UICharSelectGrid::Follow(const PointerEvent& event)
{
    Vector2 place;
    if (UICanvas::toLocal(*m_DropIconLayer, event.position, place))
        m_DropIcon->object().setLocalPosition(Vector3(place, 0));
    Aim(&event.position);
}

// The seat there, which lights up; the one before goes dark.
ITeamSeat* UICharSelectGrid::Aim(const Vector2* place)
{
    const UIElement* under = place ? UICanvas::hit(*place) : nullptr;
    ITeamSeat* seat = under ? under->object().getAbove<ITeamSeat>() : nullptr;
    if (ITeamSeat* before = m_Seat ? m_Seat->get<ITeamSeat>() : nullptr; before && before != seat)
        before->ShowAim(false);
    if (seat) seat->ShowAim(true);
    // ITeamSeat is no Component, so this casts across to the other base. A seat class must
    // therefore derive from both, or the pointer taken here would be null.
    m_Seat = seat ? &dynamic_cast<Component*>(seat)->object() : nullptr;
    return seat;
}

void UICharSelectGrid::OnDrag(PointerEvent& event)
{
    if (isScroll)
        m_ScrollRect->OnDrag(event);
    else
        Follow(event);
}

void UICharSelectGrid::OnEndDrag(PointerEvent& event)
{
    if (isScroll) return m_ScrollRect->OnEndDrag(event);
    isScroll = true;
    const int unitId = m_DropIcon->GetCharInfoId();
    m_DropIcon->object().setOn(false);
    // The first call finds the seat under the finger at release; the second darkens it again and
    // empties m_Seat.
    ITeamSeat* seat = Aim(&event.position);
    Aim(nullptr);
    if (!seat) return;
    seat->Land();
    if (isStory())
        OnDropCharDetail(seat->seatIndex(), unitId);
    else
        m_SelectIconIDMethod(unitId, seat->seatIndex());
}

DESCRIBE(UICharSelectGrid_Coliseum) {}

void UICharSelectGrid_Coliseum::UpdateCharDragBox(const std::vector<PvpTeamUnitSlot>& team)
{
    // Comes first, because the ticks below go onto the icons that it fills.
    UpdateResTarvexList();
    for (UIFaceIcon* icon : GetFaceIconList())
        icon->setInParty(std::ranges::count(team, icon->GetCharInfoId(), &PvpTeamUnitSlot::CharInfoId) > 0);
}
