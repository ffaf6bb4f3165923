#pragma once
#include "game/battle/units/room_ids.h"
#include "game/battle/units/unit.h"

// A unit in a cooperative battle. The client that owns it controls it; all other clients repeat the actions that the
// owner reports.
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
    bool HostControlOnly() const { return m_IsHostControl; } // only the host may own it
    void SetHostControlOnly() { m_IsHostControl = true; }

    // Hit points as the owner reports them. This can also revive a player's unit.
    void UpdateServerHp(int updatedHP);
    void sufferElsewhere(IAttacker* attacker, int damage) override;

    int m_CurHP = 999999; // last report of the owner
    bool m_IsDead = false;

private:
    bool m_IsHostControl = false;
    bool m_IsNetworkOwner = false;

    DESCRIBED(NLUnit, Unit)
};
