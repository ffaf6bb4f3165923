/*
 * Holds the fixed properties of every action kind, which ActionEnumInfo::of looks up by number.
 */
#include "game/battle/units/actions/action_enum.h"

// The rows must stand in the order of ActionEnum, since the lookup uses the number as index and
// doesn't compare actionId: RUN is 10 and finds row 10. A forgotten last row would still compile,
// with a null animation name.
const std::array<ActionEnumInfo, ActionEnumInfo::ACTION_COUNT> ActionEnumInfo::table{{
    // kind                      animation      retriggers  accepts
    // clang-format off
    {ActionEnum::NONE,            "Take 001",    false,      true },
    {ActionEnum::IDLE,            "Idle",        false,      true },
    {ActionEnum::DIE,             "Die",         false,      false},
    {ActionEnum::BEING_HIT,       "Hitted",      true,       false},
    {ActionEnum::WALK,            "Walk",        false,      true },
    {ActionEnum::MELEE_ATTACK,    "Melee_A",     true,       false},
    {ActionEnum::SKILL_ATTACK,    "Skill1",      true,       false},
    {ActionEnum::DASH_STEP,       "Dash",        false,      false},
    {ActionEnum::SKILL_ATTACK_AI, "Ready",       false,      false},
    {ActionEnum::TRANSFORM,       "Transform",   false,      false},
    {ActionEnum::RUN,             "Run",         false,      true },
    {ActionEnum::SPECIAL_IDLE,    "SpecialIdle", true,       true },
    {ActionEnum::LANDING,         "Landing",     true,       false},
    // clang-format on
}};
