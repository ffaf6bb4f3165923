#pragma once
#include "game/core/text/say.h"
#include "game/tables/stages/stage_info.h"

#include <string>

// What differs between kinds of battle. The rows stand together in battle_kind.cpp; a mode asks its row and never for
// its own name.
struct BattleKind {
    enum class Stars { NONE, GIVEN, EARNED, EARNED_WITH_HELPERS };
    enum class Again { NEVER, AS_STAGE, AS_EVENT, AFTER_DEFEAT }; // how a fight begins anew from its end

    StageType type;
    const char* scene;     // its course and its glass, on top of the stage's map
    const char* next = ""; // the screen of the hub that goes on from here, and what it is told
    const char* nextParam = "";
    bool isLeftForHome = false; // else back to that screen

    Stars stars = Stars::NONE;
    bool isOnRoad = false; // its limit of time stands with the stage, and its stars are told during the fight
    Again again = Again::AS_STAGE;
    int seconds = 0;       // for each fight of this kind
    bool isLesson = false; // it is not announced and cannot be lost
    bool hasWaves = true;

    // ---- where several players fight
    bool isFoughtInRoom = false;
    bool fallenWait = false;           // a team that lies on the ground has not lost
    bool goesOnWithoutEnemies = false; // there is something else to win
    bool limitIsForWave = false;
    TextName<> title = {}, goal = {};
};

const BattleKind& kindOf(StageType type);
