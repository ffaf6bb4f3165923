/*
 * Shows the player's current party with its machines, pilots, ship and helper, and changes it in
 * the local account data. Enabling the panel notes the present party number and draws everything;
 * after that the seats are redrawn whenever the followed party or player records change. The
 * buttons write to those records or to the ship id in the device's config, while pilots and ships
 * are picked in two other panels. When the screen starts to fade out, dirty parties and a changed
 * party number are sent to the server.
 */
#include "game/team/ui_party_panel.h"

#include "engine/text/format.h"
#include "engine/ui/toggle.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/party_commands.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/party.h"
#include "game/team/ui_char_detail_box.h"
#include "game/team/ui_select_party_pilot_panel.h"
#include "game/team/ui_select_party_ship_panel.h"
#include "game/team/ui_team_slot_3d_model_cam.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "texts/PopupText.h"

DESCRIBE(UIPartyPanel)
{
    FIELDS(m_PartyGroupToggle, m_DetailBoxArray, m_SelectGrid, m_TeamSlots, m_HelperIcon, m_HelperRare,
           m_SelectPilotPanel, m_SelectShipPanel, m_SelectedObj, m_SelectShipBtn, m_ShipSkillInfo, m_ShipIcon);
    OPERATIONS(OnSwichTeamBtnPress_1, OnSwichTeamBtnPress_2, OnSwichTeamBtnPress_3, OnSwichTeamBtnPress_4,
               OnSwichTeamBtnPress_5, OnBestTeamBtnPress, OnPilotBtnPress, OnSelectShipBtnPress, OnRemoveShipBtnPress,
               FadeInFinish, FadeOutStart);
}

// ---- coming and going

void UIPartyPanel::created() { follow(this, &UIPartyPanel::UpdateDetailBoxes, account().partyGroup, player()); }

void UIPartyPanel::enabled()
{
    m_TeamSlots->object().setOn(true);
    // Kept so that CheckUploadInfo can compare on leaving. Going from party 2 to 4 and back to 2
    // sends no change of party.
    m_OldPartyGroupId = player().PartyGroupId;
    // A negative number becomes huge as size_t, so this one test rejects it as well as a number
    // past the last toggle.
    if (size_t(m_OldPartyGroupId) < m_PartyGroupToggle.size())
        m_PartyGroupToggle[size_t(m_OldPartyGroupId)]->setOnQuietly(true);
    UpdateDetailBoxes();
    UpdateHelperBox();
}

void UIPartyPanel::disabled()
{
    // Each entry owns an AssetUse, so emptying the cache gives up this panel's hold on the
    // machines' assets.
    m_charInfoLoadResCache.clear();
    if (m_TeamSlots) {
        for (const Ref<UICharModelRTLoader>& model : m_TeamSlots->m_TeamSlotModel) model->DestroyCharModel();
        m_TeamSlots->object().setOn(false);
    }
}

void UIPartyPanel::FadeInFinish() { m_SelectGrid->setOn(true); }

void UIPartyPanel::FadeOutStart()
{
    // Once the inventory is destroyed nothing is uploaded; the grid is still hidden.
    if (!InventoryNet::IsDestroy()) CheckUploadInfo();
    m_SelectGrid->setOn(false);
}

void UIPartyPanel::CheckUploadInfo()
{
    // The dirty parties are gathered first, so the loops below work on this list and not on the
    // account's own while parties are uploaded.
    std::vector<std::shared_ptr<NetPartyInfo>> dirty;
    for (const auto& party : account().partyGroup.GetNetObjectList())
        if (party->IsDirty) dirty.push_back(party);
    for (const auto& party : dirty) {
        // The leader is settled before the pilots, because filling that seat can change which
        // seats have a machine. Then a seat with machine 0 and pilot 7 goes up with pilot 0.
        fillLeader(*party);
        for (const auto& [unit, pilot] : PARTY_SEATS)
            if (!((*party).*unit)) (*party).*pilot = 0;
    }
    for (const auto& party : dirty) uploadParty(party);
    if (player().PartyGroupId != m_OldPartyGroupId) UpdateBattlePartyGroup(player().PartyGroupId);
}

// ---- what is shown

void UIPartyPanel::UpdateDetailBoxes()
{
    const auto party = account().GetCurrentPartyInfo();
    // Without a party each seat is still drawn, as empty. The smaller of the two sizes keeps the
    // index inside both arrays.
    for (size_t seat = 0; seat < std::min(m_DetailBoxArray.size(), PARTY_SEATS.size()); ++seat) {
        UICharDetailBox& box = *m_DetailBoxArray[seat];
        const auto unit = party ? account().GetUnitInfo((*party).*PARTY_SEATS[seat].unit) : nullptr;
        box.UpdateDetails(unit.get());
        box.UpdatePilotDetails(party ? account().GetPilotInfo((*party).*PARTY_SEATS[seat].pilot).get() : nullptr);
        if (!unit) continue; // the empty seat hides the model of the last one
        m_TeamSlots->m_TeamSlotModel[seat]->SetCharAttrib(unit);
        AddCharInfoLoadResCache(unit->charInfo());
    }
    UpdateShip();
}

void UIPartyPanel::UpdateShip()
{
    // A ship that the account lacks and one without a table record both count as no ship. The old
    // text and icon are then left alone, and the select button takes the place of the chosen ship.
    const auto ship = account().GetShipInfo(GameConfigManager::I()->TeamShipId);
    const ShipInfo* info = ship ? ship->shipInfo() : nullptr;
    if (info) {
        write(m_ShipSkillInfo, format("<color=lime>{0}:</color> <color=cyan>{1}</color>", info->SkillDisplayName(),
                                      info->GetSkillEffectDesc(ship->Level)));
        m_ShipIcon->Show(info->headIconRef);
    }
    show(m_SelectedObj, info);
    show(m_SelectShipBtn, !info);
}

void UIPartyPanel::UpdateHelperBox()
{
    const CharInfo* helper = StaticResManager::GetInfoByID<CharInfo>(player().HelperId);
    show(m_HelperRare, helper);
    if (!helper) return;
    m_HelperIcon->Show(helper->headIconRef);
    m_HelperRare->SetByRare(CharInfo::GetDisplayQualityIndex(helper->initQuality));
}

void UIPartyPanel::AddCharInfoLoadResCache(CharInfo* info)
{
    // Keeps the machines shown last loaded, so switching between parties need not load them again.
    // With 20 entries held, showing one of them moves it to the back and the count stays 20; a new
    // one pushes out the front entry, the longest unused.
    if (!info) return;
    auto& cache = m_charInfoLoadResCache;
    const auto held = std::find_if(cache.begin(), cache.end(), [&](const auto& entry) { return entry.first == info; });
    // The held use is moved out before its entry is erased. Erasing first would release the assets
    // and leave the iterator invalid.
    std::pair<CharInfo*, AssetUse> entry{info, held == cache.end() ? AssetUse(*info) : std::move(held->second)};
    if (held != cache.end())
        cache.erase(held);
    else if (cache.size() >= MAX_CHARINFO_LOAD_RES_CACHE_SIZE)
        cache.pop_front();
    cache.push_back(std::move(entry));
}

// ---- choosing

void UIPartyPanel::OnSwicthTeamBtnPress(int index)
{
    NetPlayerInfo& player = account().playerInfo;
    // A press on the present party, or on a number for which the account has no party, changes
    // nothing.
    if (index == player.PartyGroupId || !account().GetPartyInfo(index)) return;
    player.PartyGroupId = index;
    // Tells the followers of the player record, which redraws the seats. The server hears of the
    // new number in CheckUploadInfo.
    player.infoUpdated();
}

void UIPartyPanel::OnBestTeamBtnPress()
{
    const auto party = account().GetCurrentPartyInfo();
    if (!party) return;
    // The seats are filled in a copy, so the account's party stays as it is until replaceParty
    // takes the result.
    const auto best = cloneOf(*party);
    seatTheBest(*best);
    replaceParty(best);
}

void UIPartyPanel::OnPilotBtnPress(int index)
{
    const auto party = account().GetCurrentPartyInfo();
    if (!party) return;
    // The sign is tested before the cast. An index outside the seats ends in the same message as
    // an empty seat.
    const bool isSeat = index >= 0 && size_t(index) < PARTY_SEATS.size();
    const auto unit = isSeat ? account().GetUnitInfo((*party).*PARTY_SEATS[size_t(index)].unit) : nullptr;
    if (!unit) {
        popups().Confirm(say(PopupText::UNIT_BEFORE_PILOT));
        return;
    }
    // Without a leader this machine will lead: see fillLeader.
    const int seat = party->LeaderCharInfoId ? index : 0;
    // The seat is set before the panel is shown: while hidden, that panel skips its drawing, and
    // then draws this seat when it is enabled.
    m_SelectPilotPanel->OnSelectPilotBtn(seat, unit);
    UIMiddlePanel::Instance()->ShowPanel(m_SelectPilotPanel->object().getAbove<UIFadePanel>());
}

void UIPartyPanel::OnSelectShipBtnPress()
{
    UIMiddlePanel::Instance()->ShowPanel(m_SelectShipPanel->object().getAbove<UIFadePanel>());
    // Set after showing, so a list drawn for the type of the last use is filled again for this
    // team.
    m_SelectShipPanel->SetPanelType(SelectShipType::NormalTeam);
}

void UIPartyPanel::OnRemoveShipBtnPress()
{
    GameConfigManager::I()->TeamShipId = 0;
    // The ship id lives in the device's config, which created() does not follow, so the redraw is
    // asked for here.
    UpdateDetailBoxes();
}
