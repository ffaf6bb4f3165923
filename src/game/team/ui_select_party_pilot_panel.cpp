/*
 * Lists the unlocked pilots for one seat and serves two kinds of caller, told apart by m_Party.
 * OnSelectPilotBtn sets it, and a tap then edits a copy of the player's party and uploads it. Ask
 * clears it, and a tap then hands the pilot's id to the callback. Both fill m_Seat before drawing,
 * since sorting, marks and the busy check read it.
 */
#include "game/team/ui_select_party_pilot_panel.h"

#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/team/busy.h"
#include "game/team/party.h"
#include "game/team/unlocked_by.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(UISelectPartyPilotPanel)
{
    FIELDS(m_SelectBoxList, m_Nothing);
    OPERATIONS(FadeInFinish);
}

void UISelectPartyPilotPanel::created()
{
    follow(this, &UISelectPartyPilotPanel::UpdateCharData, account().pilotGroup, account().partyGroup,
           account().expeditionHistoryGroup, account().challengePilotGroup);
}

void UISelectPartyPilotPanel::enabled() { UpdateCharData(); }

void UISelectPartyPilotPanel::Ask(Seat seat, Callback<int> chosen)
{
    m_Party = nullptr;
    m_Seat = std::move(seat);
    m_Chosen = std::move(chosen);
    // Draws only if the panel is already active; otherwise enabled() does it once the panel is
    // shown.
    UpdateCharData();
    UIMiddlePanel::Instance()->ShowPanel(object().getAbove<UIFadePanel>());
}

void UISelectPartyPilotPanel::OnSelectPilotBtn(int index, std::shared_ptr<NetUnitInfo> unit)
{
    m_Party = account().GetCurrentPartyInfo();
    // The pilots stay empty here, because UpdateCharData reads them from the party.
    m_Seat = {index, std::move(unit), {}, SelectGridPanelType::Normal};
    if (m_Party) CheckUploadInfo();
    UpdateCharData();
}

// The player's party has to be fit for a fight: somebody leads, and no pilot sits without a machine.
void UISelectPartyPilotPanel::CheckUploadInfo()
{
    NetPartyInfo& party = *m_Party;
    if (fillLeader(party)) m_Seat.index = 0;
    for (size_t seat = 1; seat < PARTY_SEATS.size(); ++seat) {
        const auto& [unit, pilot] = PARTY_SEATS[seat];
        if (party.*unit || !(party.*pilot)) continue;
        m_Seat.index = 0;
        // The exchange empties the old seat in the same step, so he never sits twice. With no
        // leading pilot and pilot 7 in a seat without a machine, 7 moves to the lead and his old
        // seat becomes 0.
        if (!party.LeaderPilotInfoId) party.LeaderPilotInfoId = std::exchange(party.*pilot, 0);
    }
    // Seat 0 may have been chosen just above, so its machine is looked up again to match.
    if (m_Seat.index == 0) m_Seat.unit = account().GetUnitInfo(party.LeaderCharInfoId);
}

// ---- the list

void UISelectPartyPilotPanel::UpdateCharData()
{
    if (!object().isActive()) return;
    if (m_Party) {
        // Fetched anew by its number, since an update may have put another object in the place of
        // the one held.
        m_Party = account().GetPartyInfo(m_Party->PartyGroupId);
        const auto pilots = m_Party->EnumPilotInfoId();
        m_Seat.pilots.assign(pilots.begin(), pilots.end());
    }
    const auto pilots = unlockedBy(account().pilotGroup, [this](const NetPilotInfo& pilot) { // by their worth here
        // Equal worth is settled by the negated id: pilot 3 has -3, which is more than the -8 of
        // pilot 8.
        return std::pair(m_Seat.unit ? m_Seat.unit->GetBattlePoint(&pilot) : pilot.GetBattlePoint(),
                         -pilot.PilotInfoId);
    });
    const auto busy = busyPilots(m_Seat.kind);
    m_SelectBoxList->Fill<UIFaceIcon>(pilots, [&](UIFaceIcon& icon, const auto& pilot) {
        ShowPilot(icon, *pilot, std::ranges::find(busy, pilot->PilotInfoId) != busy.end());
    });
    show(m_Nothing, pilots.empty());
}

void UISelectPartyPilotPanel::ShowPilot(UIFaceIcon& icon, const NetPilotInfo& pilot, bool isBusy)
{
    icon.SetPilotInfo(&pilot, true);
    const auto seat = std::ranges::find(m_Seat.pilots, pilot.PilotInfoId);
    icon.setSelected(seat != m_Seat.pilots.end());
    // The place in the list is the seat number. With pilots {5, 0, 9} and seat 2, pilot 9 is
    // marked as sitting here and pilot 5 as sitting elsewhere.
    if (seat != m_Seat.pilots.end()) icon.UpdateSelectedBtn(seat - m_Seat.pilots.begin() == m_Seat.index);
    icon.m_CantSeletType = m_Seat.kind;
    icon.setCanSelect(!isBusy);
    show(icon.m_RecommendIcon, m_Seat.unit && isTrainedWith(pilot, m_Seat.unit->CharInfoId));
    if (m_Seat.unit) {
        // The machine's power with this pilot less its power without one: 1300 and 1200 show as
        // +100.
        const int gain = m_Seat.unit->GetBattlePoint(&pilot) - m_Seat.unit->GetBattlePoint();
        icon.SetPilotBuff(format("+{0}{1}", gain, say(UIText::POWER_GAIN)));
    }
    icon.m_IconBtn->onClick->removeAll();
    icon.m_IconBtn->onClick->add(this, [this, &icon] { OnCharSelectChanged(icon); });
}

// ---- choosing

static void leavePilots() { UIMiddlePanel::Instance()->BackToLastPanel(); }

void UISelectPartyPilotPanel::OnCharSelectChanged(const UIFaceIcon& icon)
{
    if (!icon.CanSelect()) return;
    if (m_Party) return ChangeParty(icon.GetCharInfoId());
    leavePilots();
    // The callback is taken out before it runs, so it is used once and may itself call Ask without
    // its new callback being lost.
    std::exchange(m_Chosen, {})(icon.GetCharInfoId());
}

// A pilot who sits here already leaves the seat; one from another seat moves here. The party changes once the server
// has agreed.
void UISelectPartyPilotPanel::ChangeParty(int pilotId)
{
    if (m_Seat.index < 0 || size_t(m_Seat.index) >= PARTY_SEATS.size()) return;
    const auto edited = cloneOf(*m_Party);
    const int before = seatOfPilot(*edited, pilotId);
    // With pilots {5, 0, 9} and seat 2, tapping 9 finds him here and leaves {5, 0, 0}; tapping 5
    // clears seat 0 and gives {0, 0, 5}.
    if (before >= 0) (*edited).*PARTY_SEATS[size_t(before)].pilot = 0;
    if (before != m_Seat.index) (*edited).*PARTY_SEATS[size_t(m_Seat.index)].pilot = pilotId;
    uploadParty(edited, {this, leavePilots});
}
