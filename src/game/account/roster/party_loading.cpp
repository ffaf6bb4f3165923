/*
 * Compares the records whose resources are held with the current party and loads or frees the
 * difference. The Enum methods tell who belongs to the party now; the m_Party...Res lists tell
 * what has been loaded. StartLoadPartyRes switches the work on, frame() then drives it, and
 * EndLoadPartyRes gives everything back. Each list entry stands for one loadRes() that one
 * freeRes() must answer, so lists and calls have to change together.
 */
#include "game/account/inventory_net.h"
#include "game/assets/bundles/report_progress.h"
#include "game/core/config/game_config_manager.h"

#include <algorithm>

// Models and pictures of the party stay in memory while the player is in the hub, so that neither its screens nor the
// next battle wait for them. New members are loaded at once; former ones are freed when all others are loaded, so that
// what they share is not loaded twice.

// ---- who belongs to it

template<class T, size_t N>
static std::vector<std::shared_ptr<T>> held(const NetObjectGroup<T>& group, const std::array<int, N>& ids)
{
    // Ids without a record are skipped, so the list can be shorter than the party and a position
    // in it does not tell the seat.
    std::vector<std::shared_ptr<T>> records;
    for (int id : ids)
        if (const auto record = group.GetNetObject(id)) records.push_back(record);
    return records;
}

std::vector<std::shared_ptr<NetUnitInfo>> InventoryNet::EnumPartyUnitInfo() const
{
    const auto party = GetCurrentPartyInfo();
    return held(unitGroup, party ? party->EnumCharInfoId() : std::array<int, 3>());
}

std::vector<std::shared_ptr<NetPilotInfo>> InventoryNet::EnumPartyPilotInfo() const
{
    const auto party = GetCurrentPartyInfo();
    return held(pilotGroup, party ? party->EnumPilotInfoId() : std::array<int, 3>());
}

// GameConfigManager ends with its scene. Until the next scene has one, the last known ship counts.
int InventoryNet::partyShipId() const
{
    return GameConfigManager::IsValid() ? *GameConfigManager::I()->TeamShipId : m_PartyShipId;
}

std::vector<std::shared_ptr<NetShipInfo>> InventoryNet::EnumPartyShipInfo() const
{
    return held(shipGroup, std::array{partyShipId()});
}

std::vector<std::shared_ptr<NetShipCaptainInfo>> InventoryNet::EnumPartyShipCaptainInfo() const
{
    // The captain comes from the ship in use; without a ship, id 0 is looked up.
    const auto ship = GetShipInfo(partyShipId());
    return held(shipCaptainGroup, std::array{ship ? ship->EquippedShipCaptainInfoId : 0});
}

// ---- loading and freeing

template<class T>
static bool contains(const std::vector<std::shared_ptr<T>>& records, const T& wanted)
{
    // EqualRes decides, not the pointer, so a different record object can still count as the same
    // member.
    return std::ranges::any_of(records, [&](const auto& record) { return record->EqualRes(wanted); });
}

template<class T>
static bool isFinished(const std::vector<std::shared_ptr<T>>& records)
{
    // True for an empty list, so a party without a ship or captain does not hold up the freeing.
    return std::ranges::all_of(records, [](const auto& record) { return record->isLoadResFinish(); });
}

template<class T>
static void release(std::vector<std::shared_ptr<T>>& records)
{
    // The list is emptied before its records are freed, so a second call finds nothing to free
    // again.
    for (const auto& record : std::exchange(records, {})) record->freeRes();
}

// Calls act once per kind of record with the loaded list and the current party. The record types
// differ, so act must be generic.
template<class Act>
void InventoryNet::eachPartyList(Act act)
{
    act(m_PartyUnitRes, EnumPartyUnitInfo());
    act(m_PartyPilotRes, EnumPartyPilotInfo());
    act(m_PartyShipRes, EnumPartyShipInfo());
    act(m_PartyCaptainRes, EnumPartyShipCaptainInfo());
}

void InventoryNet::loadWhoJoined()
{
    // frame() tests the flag and the ship id. Unless both are updated here, it would call this
    // again on every frame.
    m_PartyChanged = false;
    m_PartyShipId = partyShipId();
    m_PartyResProgress->Clear();
    eachPartyList([this](auto& loaded, const auto& party) {
        for (const auto& member : party) {
            // Comes before the check for loaded members: the progress was cleared and has to cover
            // the whole party, not just the new ones.
            member->collectLoadResProgress(*m_PartyResProgress);
            if (contains(loaded, *member)) continue;
            // Listed at once, so a later member with equal resources is found by contains() and
            // not loaded twice.
            loaded.push_back(member);
            start(member->loadRes());
        }
    });
    // Set even if nobody left; releaseWhoLeft() finds that out by comparing.
    m_SomeMayHaveLeft = true;
}

void InventoryNet::releaseWhoLeft()
{
    m_SomeMayHaveLeft = false;
    eachPartyList([](auto& loaded, const auto& party) {
        // std::erase_if tests each element exactly once, so freeing inside the test runs once per
        // former member.
        std::erase_if(loaded, [&](const auto& member) {
            const bool isGone = !contains(party, *member);
            if (isGone) member->freeRes();
            return isGone;
        });
    });
}

void InventoryNet::frame()
{
    if (!m_LoadPartyRes) return;
    if (m_PartyChanged || partyShipId() != m_PartyShipId) loadWhoJoined();
    // IsLoadPartyResFinish() covers units and pilots only, so ships and captains are asked
    // separately.
    if (m_SomeMayHaveLeft && IsLoadPartyResFinish() && isFinished(m_PartyShipRes) && isFinished(m_PartyCaptainRes))
        releaseWhoLeft();
}

// ---- on and off

static std::array<Event<>*, 5> partyChanges(InventoryNet& account)
{
    return {&account.playerInfo.infoUpdated, &account.unitGroup.infoUpdated, &account.pilotGroup.infoUpdated,
            &account.shipGroup.infoUpdated, &account.partyGroup.infoUpdated};
}

void InventoryNet::StartLoadPartyRes()
{
    // A second start must not add the handlers again or load anew.
    if (std::exchange(m_LoadPartyRes, true)) return;
    // Must exist before loadWhoJoined(), which clears and fills it. Later starts reuse the same
    // object.
    if (!m_PartyResProgress) m_PartyResProgress = std::make_shared<ReportProgressResult>();
    for (Event<>* change : partyChanges(*this)) change->add(this, &InventoryNet::StartUpdatePartyRes);
    loadWhoJoined();
}

void InventoryNet::EndLoadPartyRes()
{
    // Does nothing unless started, so the progress object used below exists.
    if (!std::exchange(m_LoadPartyRes, false)) return;
    for (Event<>* change : partyChanges(*this)) change->remove(this, &InventoryNet::StartUpdatePartyRes);
    FreePartyRes();
    release(m_PartyShipRes);
    release(m_PartyCaptainRes);
    m_PartyResProgress->Clear();
}

// Ships and captains stay loaded. As the two lists are now empty, the next loadWhoJoined() loads
// units and pilots again.
void InventoryNet::FreePartyRes()
{
    release(m_PartyUnitRes);
    release(m_PartyPilotRes);
}

bool InventoryNet::IsLoadPartyResFinish() const { return isFinished(m_PartyUnitRes) && isFinished(m_PartyPilotRes); }
