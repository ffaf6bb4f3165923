#pragma once
#include "engine/reflect/kind.h"

#include <array>

// What a unit can be doing. The numbers are on the wire and in the records of sounds.
enum class ActionEnum {
    NONE,
    IDLE,
    DIE,
    BEING_HIT,
    WALK,
    MELEE_ATTACK,
    SKILL_ATTACK,
    DASH_STEP,
    SKILL_ATTACK_AI,
    TRANSFORM,
    RUN,
    SPECIAL_IDLE,
    LANDING,
    ACTION_COUNT,
};
ENUM_NAMES(ActionEnum, NONE, IDLE, DIE, BEING_HIT, WALK, MELEE_ATTACK, SKILL_ATTACK, DASH_STEP, SKILL_ATTACK_AI,
           TRANSFORM, RUN, SPECIAL_IDLE, LANDING, ACTION_COUNT)

constexpr bool isMove(ActionEnum action) { return action == ActionEnum::WALK || action == ActionEnum::RUN; }

struct ActionEnumInfo {
    ActionEnum actionId;
    const char* animationName; // tag of the state that shows it
    bool isRetriggering;       // a new one of the same kind starts it anew
    bool isAcceptingAction;    // something else may follow at any time

    static constexpr int ACTION_COUNT = int(ActionEnum::ACTION_COUNT);
    static const std::array<ActionEnumInfo, ACTION_COUNT> table;
    static const ActionEnumInfo& of(ActionEnum action) { return table[size_t(action)]; }
};
