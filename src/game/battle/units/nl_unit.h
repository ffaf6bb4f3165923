#pragma once
#include "game/battle/units/room_ids.h"
#include "game/battle/units/unit.h"

// A unit in a room in which players fight together. One client moves it, its owner; on all others it repeats what the
// owner tells.
class NLUnit : public Unit {
public:
    void InitPlayerDetail(int roomUniqueId, const std::string& playerName);      // of the player at this device
    void InitGuestPlayerDetail(int roomUniqueId, const std::string& playerName); // of another player
    void InitEnemyDetail(int roomUniqueId, bool isHostAI);                       // a helper or an enemy

    int m_RoomUnitUniqueId = 0;
    std::string m_RoomUnitName; // the player's
    bool isOfPlayer() const { return m_RoomUnitUniqueId < RoomIds::FIRST_HELPER; }

    bool IsNetworkUnit() const override { return true; }
    bool IsNetworkOwner() const override { return m_IsNetworkOwner; } // this client moves it
    void SetNetworkOwner(bool isOwner);
    bool HostControlOnly() const { return m_IsHostControl; } // no other player can take it over
    void SetHostControlOnly() { m_IsHostControl = true; }

    // What its owner says it has left. That brings a player's unit back to life, too.
    void UpdateServerHp(int updatedHP);
    void sufferElsewhere(IAttacker* attacker, int damage) override;

    int m_CurHP = 999999; // what the owner said last
    bool m_IsDead = false;

private:
    bool m_IsHostControl = false;
    bool m_IsNetworkOwner = false;

    DESCRIBED(NLUnit, Unit)
};
