/*
 * Defines the elements, terrains, weapons, gems and commands that units share, each enum with a
 * list of its names. Some code works with the numbers: a passive skill stores an element minus 1,
 * and weapons are compared by their order. Changing a value therefore changes more than a name.
 */
#pragma once
#include "engine/reflect/kind.h"

// Paper beats rock, shear beats paper, rock beats shear.
enum class DamageElementType { NONE, PAPER, SHEAR, ROCK };
ENUM_NAMES(DamageElementType, NONE, PAPER, SHEAR, ROCK)

// A set of bits.
enum class TerrainMask { NONE = 0, ALL_LANDS = 255, SEA = 256, AIR = 512, SEA_AIR = 768, ALL = 65535 };
// ALL_LANDS fills the low eight bits, so SEA begins at 256, and SEA_AIR is 256 + 512 = 768.
ENUM_NAMES(TerrainMask, NONE, ALL_LANDS, SEA, AIR, SEA_AIR, ALL)

enum class WeaponType {
    NONE,
    SWORD,
    SPEAR,
    BOW,
    HEAVY,
    KNIFE,
    WSWORD_1H,
    WSWORD_2H,
    CLAW_1H,
    // getWeaponDamageType uses this as a border, so a weapon inserted before it deals PHY_MELEE
    // unless it has a case there.
    CLAW_2H,
    GUN_1H,
    GUN_2H,
    PISTOL_1H = 14, // 12 and 13 were never given out
    PISTOL_2H,
    BAZOOKA_1H,
    BAZOOKA_2H,
    ROCKET_GUN,
    LASER_CANNON,
};
ENUM_NAMES(WeaponType, NONE, SWORD, SPEAR, BOW, HEAVY, KNIFE, WSWORD_1H, WSWORD_2H, CLAW_1H, CLAW_2H, GUN_1H, GUN_2H,
           PISTOL_1H, PISTOL_2H, BAZOOKA_1H, BAZOOKA_2H, ROCKET_GUN, LASER_CANNON)

enum class DamageType { NONE, PHY_MELEE, SP_MELEE };
ENUM_NAMES(DamageType, NONE, PHY_MELEE, SP_MELEE)

enum class CharType { Normal };
ENUM_NAMES(CharType, Normal)

enum class CharGemType { GEM_HP, GEM_LUK, GEM_ATK, GEM_DEF, GEM_SATK, GEM_SDEF, GEM_COUNT };
ENUM_NAMES(CharGemType, GEM_HP, GEM_LUK, GEM_ATK, GEM_DEF, GEM_SATK, GEM_SDEF, GEM_COUNT)

// What a unit can be told to do.
enum class CommandEnum {
    STOP,
    STAND,
    PATROL,
    MOVE_POS,
    CHASE_TARGET,
    PLAYER_MOVE,
    NORMAL_ATTACK,
    SKILL,
    INTERACT,
    PATROL_WORLD
};
ENUM_NAMES(CommandEnum, STOP, STAND, PATROL, MOVE_POS, CHASE_TARGET, PLAYER_MOVE, NORMAL_ATTACK, SKILL, INTERACT,
           PATROL_WORLD)
