#pragma once
#include "engine/reflect/ref.h"

class StageInfo;
struct CoopBattleEventData;
struct NetPartyInfo;

// Steps that all lobbies need to enter a room and to start a battle from there.
struct RoomEntry {
    static constexpr size_t ENOUGH_PLAYERS = 3;

    static const CoopBattleEventData* event(); // null when there is no co-op event
    static StageInfo* stage();                 // of the event

    static void callServer(); // connects to the event's room server
    static void sayWhoIAm();
    // Sends the party's leader to the room, and asks the other players for theirs.
    static void showParty(const NetPartyInfo* party);
    static void turnReady(); // switches between ready and not ready
    static void leave();     // closes the connection, if there is one

    static void prepareBattle(); // the room has started
};
