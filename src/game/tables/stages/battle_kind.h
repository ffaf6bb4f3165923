#pragma once
#include "game/core/text/say.h"
#include "game/tables/stages/stage_info.h"
#include "texts/UIText.h"

#include <string>

// What differs between kinds of battle; battle_kind.cpp has the table. Code asks for these fields, not for the
// StageType.
struct BattleKind {
    enum class Stars { NONE, GIVEN, EARNED, EARNED_WITH_HELPERS };
    enum class Again { NEVER, AS_STAGE, AS_EVENT, AFTER_DEFEAT }; // what "again" does at the end of a fight

    StageType type;
    const char* scene;     // with its rules and controls, opened in addition to the map
    const char* next = ""; // the screen of the hub after the fight, and its parameter
    const char* nextParam = "";
    bool isLeftForHome = false; // "back" opens the hub itself, not that screen
    bool leadsOn = false;       // that screen shows the stage that comes next

    Stars stars = Stars::NONE;
    bool isOnRoad = false; // the stage has its own time limit, and the fight shows its stars
    Again again = Again::AS_STAGE;
    bool takesTry = false; // of this day, round or event; whoever leaves the fight has lost it
    int seconds = 0;       // time limit, where the stage has none
    bool isLesson = false; // without an announcement; can't be lost
    bool hasWaves = true;

    // ---- changes of the damage, in per cent
    enum class Strength { OWN, OF_TARGET, OF_TARGET_IF_BOSS };
    enum class Bonus { NONE, GUILD_FRONT, SPECIAL_EVENT, SERVER_BOSS };
    Strength enemyStrength = Strength::OWN; // whose attack counts when an enemy hits
    int enemyPhysical = 0;                  // for enemies with another's strength
    int enemySpecial = 0;
    int bossScale = 0; // on top of the multipliers
    int smallScale = 0;
    Bonus bonus = Bonus::NONE; // which record gives the player's machines more

    // ---- where several players fight
    bool isFoughtInRoom = false;
    bool fallenWait = false;           // the fight goes on when the whole team is down
    bool goesOnWithoutEnemies = false; // it can be won by something else
    bool limitIsForWave = false;
    TextName<> title = UIText::COOP_TITLE, goal = UIText::COOP_GOAL_TARGETS;
};

const BattleKind& kindOf(StageType type);
