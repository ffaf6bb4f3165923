/*
 * Holds one constant row for each kind of battle and finds the row that belongs to a stage type. A
 * row names only the fields in which its kind departs from the defaults in the struct, so what a
 * row leaves out matters as much as what it sets. Callers get a reference into a constant array
 * that lives as long as the program, so they may keep it, and no setup has to come before the
 * first call.
 */
#include "game/tables/stages/battle_kind.h"

#include <algorithm>
#include <iterator>

namespace {

using enum StageType;
using Stars = BattleKind::Stars;
using Again = BattleKind::Again;
using Strength = BattleKind::Strength;
using Bonus = BattleKind::Bonus;

// Scenes that several rows share. Kinds with the same scene differ only in the other fields of
// their rows.
constexpr const char *STORY = "Tarvex_StoryBattleScene", *BOSS = "Tarvex_WorldBossBattleScene",
                     *ROOM = "Tarvex_NetBattleScene";

// Normal has to stay first, because kindOf falls back on element 0. The order of the other rows is
// free, but inside a row the fields must follow the order of the members in the struct, or it does
// not compile.
constexpr BattleKind KINDS[] = {
    // ---- alone, or with helpers
    {.type = Normal,
     .scene = STORY,
     .next = "StagePanel",
     .nextParam = "NextStage",
     .isLeftForHome = true, // where lessons and news wait
     .leadsOn = true,
     .stars = Stars::EARNED,
     .isOnRoad = true},
    {.type = CashStage,
     .scene = STORY,
     .next = "EventStagePanel",
     .stars = Stars::EARNED,
     .isOnRoad = true,
     .again = Again::AS_EVENT,
     .takesTry = true},
    {.type = CharShardStage,
     .scene = STORY,
     .next = "EventStagePanel",
     .stars = Stars::EARNED,
     .isOnRoad = true,
     .again = Again::AS_EVENT,
     .takesTry = true},
    {.type = Tutorial, .scene = STORY, .leadsOn = true, .stars = Stars::GIVEN, .isLesson = true},
    {.type = FortressStage,
     .scene = STORY,
     .next = "FortressPanel",
     .leadsOn = true,
     .again = Again::AFTER_DEFEAT,
     .seconds = 90},
    {.type = ChallengeStage,
     .scene = STORY,
     .next = "EventStageDetail",
     .nextParam = "Challenge",
     .stars = Stars::EARNED_WITH_HELPERS,
     .again = Again::NEVER,
     .takesTry = true},
    {.type = StarWarStage, .scene = "Tarvex_StarWarBattleScene", .takesTry = true},
    {.type = GuildBattleFrontStage,
     .scene = "Tarvex_GBFBattleScene",
     .enemyStrength = Strength::OF_TARGET,
     .enemySpecial = -90,
     .bonus = Bonus::GUILD_FRONT},
    {.type = SpecialEventStage,
     .scene = "Tarvex_SpecialEventBattleScene",
     .takesTry = true,
     .enemyStrength = Strength::OF_TARGET,
     .enemyPhysical = -90,
     .enemySpecial = -90,
     .bossScale = 30,
     .smallScale = -30,
     .bonus = Bonus::SPECIAL_EVENT},
    {.type = PVPStage, .scene = "Tarvex_PvpBattleScene"},
    {.type = WorldBossStage, .scene = BOSS, .takesTry = true, .hasWaves = false},
    {.type = XServerBossStage,
     .scene = BOSS,
     .takesTry = true,
     .enemyStrength = Strength::OF_TARGET_IF_BOSS,
     .enemyPhysical = -90,
     .enemySpecial = -90,
     .bonus = Bonus::SERVER_BOSS},
    {.type = FactionWarStage, .scene = BOSS, .takesTry = true, .hasWaves = false},

    // ---- together with others, in a room
    {.type = NetworkInfiniteStage,
     .scene = ROOM,
     .takesTry = true,
     .isFoughtInRoom = true,
     .limitIsForWave = true,
     .goal = UIText::COOP_GOAL_WAVES},
    {.type = NetworkProtectStage,
     .scene = ROOM,
     .takesTry = true,
     .isFoughtInRoom = true,
     .title = UIText::COOP_TITLE_PROTECT,
     .goal = UIText::COOP_GOAL_PROTECT},
    {.type = NetworkOccupyStage,
     .scene = ROOM,
     .takesTry = true,
     .isFoughtInRoom = true,
     .fallenWait = true,
     .goesOnWithoutEnemies = true,
     .goal = UIText::COOP_GOAL_POINTS},
    {.type = NetworkTargetStage, .scene = ROOM, .takesTry = true, .isFoughtInRoom = true, .fallenWait = true},
};

}

const BattleKind& kindOf(StageType type)
{
    // Compares the type member of one row after the other. PVPStage, for example, passes nine rows
    // and stops at the tenth.
    const auto* found = std::ranges::find(KINDS, type, &BattleKind::type);
    // The end of the array must not be read, so a type without a row is treated as Normal.
    return found == std::end(KINDS) ? KINDS[0] : *found;
}
