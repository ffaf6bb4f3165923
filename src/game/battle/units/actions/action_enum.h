#pragma once
#include "engine/reflect/kind.h"

#include <array>

// Kinds of actions. The numbers are sent to other players and stored in sound records, so they must not change.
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
    const char* animationName; // tag of its animator state
    bool isRetriggering;       // another one of the same kind restarts it
    bool isAcceptingAction;    // other actions may interrupt it

    static constexpr int ACTION_COUNT = int(ActionEnum::ACTION_COUNT);
    static const std::array<ActionEnumInfo, ACTION_COUNT> table;
    static const ActionEnumInfo& of(ActionEnum action) { return table[size_t(action)]; }
};
