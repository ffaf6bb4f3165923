/*
 * Fills one list with either ships or captains, depending on the panel type, and stores a press
 * where that type keeps its choice. For a team this is a value in the device's config, and the
 * panel closes at once. When a captain and a ship are joined, the choice lies in the runtime state
 * and a request goes to the server; the panel closes when it is accepted and restores the earlier
 * choice when it is refused. The boxes hold only an id and pass each press up to the panel.
 */
#include "game/team/ui_select_party_ship_panel.h"

#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/team/unlocked_by.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"
#include "texts/PanelTitleText.h"

DESCRIBE(UIShipSelectBox)
{
    FIELDS(m_Picture, m_UnitFace, m_Name, m_ShipSkillName, m_About, m_Selected);
    OPERATIONS(OnPress);
}
DESCRIBE(UISelectPartyShipPanel) { FIELDS(m_SelectBoxList, m_Nothing); }

static void close() { UIMiddlePanel::Instance()->BackToLastPanel(); }

// ---- a box

void UIShipSelectBox::Show(const NetShipInfo& ship, bool isSelected)
{
    const ShipInfo* info = ship.shipInfo();
    m_Id = ship.ShipInfoId;
    // Without a table record the texts below become empty, but the picture keeps what it had.
    if (info) m_Picture->Show(info->cardGraphicRef);
    m_UnitFace->SetShipInfo(&ship);
    m_Name->SetShipName(info ? info->DisplayName() : "", ship.Quality);
    write(m_ShipSkillName, info ? info->SkillDisplayName() : "");
    write(m_About, info ? info->GetSkillEffectDesc(ship.Level) : "");
    show(m_Selected, isSelected);
}

static std::string effectsOf(const ShipCaptainInfo& captain, int star)
{
    std::string effects;
    for (size_t place = 0; place < captain.passiveSkillInfo.size(); ++place)
        if (const int level = captain.SkillLevel(place, star))
            effects += captain.passiveSkillInfo[place]->GetEffectDesc(level) + "\n";
    return effects;
}

// Shows a captain with the ship that he commands now.
void UIShipSelectBox::Show(const NetShipCaptainInfo& captain, bool isSelected)
{
    const ShipCaptainInfo* info = captain.shipCaptainInfo();
    m_Id = captain.ShipCaptainInfoId;
    if (info) m_Picture->Show(info->cardGraphicRef);
    m_UnitFace->SetShipCaptainInfo(&captain);
    m_Name->SetShipCaptainName(info ? info->DisplayName() : "", captain.Star);
    const auto& ships = account().shipGroup.GetNetObjectList();
    // The link is stored in the ship, not in the captain, so his ship is found by searching for
    // his id. A captain without a ship gets an empty name here.
    const auto ship =
        std::ranges::find(ships, m_Id, [](const auto& other) { return other->EquippedShipCaptainInfoId; });
    write(m_ShipSkillName, ship != ships.end() && (*ship)->shipInfo() ? (*ship)->shipInfo()->DisplayName() : "");
    write(m_About, info ? effectsOf(*info, captain.Star) : "");
    show(m_Selected, isSelected);
}

// The box has no pointer to its panel; it has to stand somewhere below one in the scene.
void UIShipSelectBox::OnPress() { object().getAbove<UISelectPartyShipPanel>()->OnCharSelectChanged(m_Id); }

// ---- the list

void UISelectPartyShipPanel::created() { follow(this, &UISelectPartyShipPanel::UpdateCharData, account().shipGroup); }

void UISelectPartyShipPanel::enabled() { UpdateCharData(); }

void UISelectPartyShipPanel::SetPanelType(SelectShipType type)
{
    m_PanelType = type;
    UpdateCharData();
}

void UISelectPartyShipPanel::UpdateCharData()
{
    // Also guards the title: a hidden panel that hears of a ship update must not write its title
    // over that of the panel on show.
    if (!object().isActive()) return;
    const int current = GetShipId();
    const bool isCaptains = m_PanelType == SelectShipType::Ship;
    UIMiddlePanel::ShowPanelTitle(true, say(isCaptains ? PanelTitleText::CHOOSE_CAPTAIN : PanelTitleText::CHOOSE_SHIP));
    if (isCaptains) {
        const auto captains = unlockedBy(account().shipCaptainGroup, [](const NetShipCaptainInfo& captain) {
            const ShipCaptainInfo* info = captain.shipCaptainInfo();
            // Compared from left to right: stars now, then stars at the start, then the negated
            // id. Between {5, 3, -12} and {5, 3, -20} the first is greater, so the lower id wins a
            // tie.
            return std::array{captain.Star, info ? info->initStar : 0, -captain.ShipCaptainInfoId};
        });
        m_SelectBoxList->Fill<UIShipSelectBox>(captains, [&](UIShipSelectBox& box, const auto& captain) {
            box.Show(*captain, captain->ShipCaptainInfoId == current);
        });
        show(m_Nothing, captains.empty());
    } else {
        const auto ships = unlockedBy(account().shipGroup, [](const NetShipInfo& ship) {
            const ShipInfo* info = ship.shipInfo();
            // The same order for ships, by quality, then rarity, then the lower id. A missing
            // record counts as rarity 0.
            return std::array{ship.Quality, info ? int(info->rare) : 0, -ship.ShipInfoId};
        });
        m_SelectBoxList->Fill<UIShipSelectBox>(
            ships, [&](UIShipSelectBox& box, const auto& ship) { box.Show(*ship, ship->ShipInfoId == current); });
        show(m_Nothing, ships.empty());
    }
}

// ---- where the choice is kept

GCValue<int>* shipChoiceOf(SelectShipType type)
{
    GameConfigManager& choices = *GameConfigManager::I();
    switch (type) {
    case SelectShipType::WorldBoss: return &choices.WorldBossTeamShipId;
    case SelectShipType::EventBf: return &choices.EventBFTeamShipId;
    case SelectShipType::ServerBoss: return &choices.ServerBossTeamShipId;
    case SelectShipType::GuildBf: return &choices.GuildBFTeamShipId;
    case SelectShipType::NormalTeam: return &choices.TeamShipId;
    case SelectShipType::FactionWar: return &choices.FactionWarShipId;
    case SelectShipType::Challenge: return &choices.ChallengeShipId;
    // Ship and ShipCaptain end here. Callers take the null as the sign that the choice lies in the
    // runtime state and has to go to the server.
    default: return nullptr;
    }
}

int UISelectPartyShipPanel::GetShipId() const
{
    if (const GCValue<int>* kept = shipChoiceOf(m_PanelType)) return *kept;
    // The names cross over: the type Ship chooses a captain for a ship, so its present choice is
    // SelectShipCaptain, and ShipCaptain reads SelectShipId.
    return m_PanelType == SelectShipType::Ship ? state().SelectShipCaptain : state().SelectShipId;
}

void UISelectPartyShipPanel::SaveShipId(int id) const
{
    // Has to pick the same place as GetShipId, or the list would mark another entry than the one
    // saved.
    if (GCValue<int>* kept = shipChoiceOf(m_PanelType))
        *kept = id;
    else
        (m_PanelType == SelectShipType::Ship ? state().SelectShipCaptain : state().SelectShipId) = id;
}

// ---- choosing

void UISelectPartyShipPanel::OnCharSelectChanged(int shipID)
{
    // Read before saving, both to notice a second press on the same entry and to restore it after
    // a refusal.
    const int before = GetShipId();
    SaveShipId(shipID == before ? 0 : shipID);
    if (shipChoiceOf(m_PanelType)) return close();

    // Otherwise the server assigns a captain to a ship, or removes him from it.
    const int ship = state().SelectShipId, captain = state().SelectShipCaptain;
    const auto board = [&](int where, int who) { start(SendMsgToServer(where, who, before)); };
    // Undoing a ship has just set SelectShipId to 0, so the request needs the old number. With
    // captain 9 on ship 4, pressing 4 sends ship 4 with captain 0. Undoing a captain needs no such
    // case, as the ship is still known and the captain is already 0.
    if (m_PanelType == SelectShipType::ShipCaptain && before > 0 && shipID == before) return board(before, 0);
    board(ship, captain);
}

// Without a server. Also removes the captain from his old ship.
static void setCaptain(int shipId, int captainId)
{
    const auto& ships = account().shipGroup.GetNetObjectList();
    const auto old =
        std::ranges::find_if(ships, [&](const auto& ship) { return ship->EquippedShipCaptainInfoId == captainId; });
    // Captain 0 is left out because it would match a ship that has none. Moving captain 9 from
    // ship 4 to ship 6 first sets ship 4 to 0, then ship 6 to 9; without this step he would
    // command both.
    if (captainId && old != ships.end() && (*old)->ShipInfoId != shipId) {
        // A pointer of its own keeps the ship at hand while the group that the iterator points
        // into is updated.
        const auto left = *old;
        left->EquippedShipCaptainInfoId = 0;
        account().shipGroup.UpdateNetObject(left);
    }
    if (const auto ship = account().GetShipInfo(shipId)) {
        ship->EquippedShipCaptainInfoId = captainId;
        account().shipGroup.UpdateNetObject(ship);
    }
}

// If the server refuses, the old choice is restored. Else a second press would count as undoing the choice.
Task UISelectPartyShipPanel::SendMsgToServer(int shipId, int captainId, int before)
{
    Sending<CmdUpgradeShip> board{
        {.Type = UpgradeShipData::UpgradeType::EquipCaptain, .ShipInfoId = shipId, .ShipCaptainInfoId = captainId}};
    co_await board.send([&] { setCaptain(shipId, captainId); });
    if (board.refused())
        SaveShipId(before);
    else
        close();
}
