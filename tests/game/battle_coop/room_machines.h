/*
 * Puts machines on a field and hands them what the room says. `standOwn` makes the battle and adds
 * one handler to both of the room's events; `standGuest` and `standEnemy` put their machines into
 * `remote`, where that handler looks for the id in `Para1`. The own machine is not in that list,
 * so messages about it reach nobody through this handler.
 */
#pragma once
#include "game/battle/battle_stand_in.h"
#include "game/battle/recruits.h"

#include "game/battle/minds/nl_unit_ai.h"
#include "game/battle/units/nl_unit.h"
#include "game/net/room/nl_room_manager.h"

// Machines of a room on a flat field, and the way from the room's messages to them.
class RoomMachines {
protected:
    RoomMachines(Engine& engine, Content& content) : m_Recruits(engine, content) {}

    static NLRoomManager& room() { return *NLRoomManager::I(); }

    // Adds the player's own machine, which the battle must know.
    void standOwn(int id, const Vector3& at)
    {
        battle = &BattleStandIn::make();
        battle->m_ControlUnit = &player("RoomOwn", at, [id](NLUnit& unit) { unit.InitPlayerDetail(id, "Anna"); });
        const auto route = [this](const NLMessagePack& pack) {
            // An id is meant to stand once in the list: two machines with the same one would both
            // get the message. Empty references are passed over.
            for (const Ref<NLUnit>& unit : remote)
                if (unit && unit->m_RoomUnitUniqueId == pack.Para1) unit->get<NLUnitAI>()->ReceiveMessagePack(pack);
        };
        room().syncHandlerEvent.add(route);
        room().syncActionHandlerEvent.add(route);
    }
    NLUnit& own() const { return dynamic_cast<NLUnit&>(*battle->m_ControlUnit); }
    NLUnit& standGuest(int id, const Vector3& at)
    {
        return *remote.emplace_back(
            &player("RoomGuest", at, [id](NLUnit& unit) { unit.InitGuestPlayerDetail(id, "Ben"); }));
    }
    // `isOwned` decides whether this game starts as the enemy's network owner. If not, its deeds
    // are told by messages.
    NLUnit& standEnemy(int id, bool isOwned, const Vector3& at, int kind = 2001)
    {
        const auto prepare = [&](Unit& unit) { dynamic_cast<NLUnit&>(unit).InitEnemyDetail(id, isOwned); };
        Unit& unit = m_Recruits.enemy(kind, at, {.hpMax = 2000, .phyAtk = 1, .spAtk = 1, .moveSpeed = 25},
                                      "battle/units/RoomEnemy", prepare);
        return *remote.emplace_back(&dynamic_cast<NLUnit&>(unit));
    }

    // Null until `standOwn`, and `own` does not check it.
    BattleManager* battle = nullptr;
    std::vector<Ref<NLUnit>> remote; // all but the own one

private:
    NLUnit& player(const std::string& file, const Vector3& at, const std::function<void(NLUnit&)>& prepare)
    {
        const auto prepareUnit = [&](Unit& unit) { prepare(dynamic_cast<NLUnit&>(unit)); };
        return dynamic_cast<NLUnit&>(m_Recruits.player(1003, at, 20, "battle/units/" + file, prepareUnit));
    }

    Recruits m_Recruits;
};
