#pragma once
#include "engine/reflect/ref.h"

class StageInfo;
struct CoopBattleEventData;
struct NetPartyInfo;

// What all lobbies do on the way into a room and from there into the fight.
struct RoomEntry {
    static constexpr size_t ENOUGH_PLAYERS = 3;

    static const CoopBattleEventData* event(); // none: nobody fights together now
    static StageInfo* stage();                 // that the event is about

    static void callServer(); // that of the event
    static void sayWhoIAm();
    // Tells the room who leads this party, and asks the others for theirs.
    static void showParty(const NetPartyInfo* party);
    static void turnReady(); // or not ready
    static void leave();     // ends the room client, if there is one

    static void prepareBattle(); // the room has started
};
