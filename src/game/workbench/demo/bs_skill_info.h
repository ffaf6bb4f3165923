#pragma once
#include "engine/object/component.h"

class AttackHitInfo;

enum class SideIndex { PLAYER_SIDE, ENEMY_SIDE };
ENUM_NAMES(SideIndex, PLAYER_SIDE, ENEMY_SIDE)

// Where a machine stands in its team: three rows of three, the front one first, each from left to right.
enum class PositionIndex {
    LEFT_FRONT,
    CENTER_FRONT,
    RIGHT_FRONT,
    LEFT_MIDDLE,
    CENTER_MIDDLE,
    RIGHT_MIDDLE,
    LEFT_BACK,
    CENTER_BACK,
    RIGHT_BACK,
    POSITION_COUNT,
};
ENUM_NAMES(PositionIndex, LEFT_FRONT, CENTER_FRONT, RIGHT_FRONT, LEFT_MIDDLE, CENTER_MIDDLE, RIGHT_MIDDLE, LEFT_BACK,
           CENTER_BACK, RIGHT_BACK, POSITION_COUNT)
inline constexpr int POSITIONS = int(PositionIndex::POSITION_COUNT);
constexpr int rowOf(PositionIndex position) { return int(position) / 3; }
constexpr int columnOf(PositionIndex position) { return int(position) % 3; }

enum class BSSkillTargetType { SINGLE, ROW, COLUMN, ALL };
ENUM_NAMES(BSSkillTargetType, SINGLE, ROW, COLUMN, ALL)
enum class BSSkillTargetLimit { NONE, FRONT_ONLY, BACK_ONLY, OWN_TEAM };
ENUM_NAMES(BSSkillTargetLimit, NONE, FRONT_ONLY, BACK_ONLY, OWN_TEAM)
enum class BSSkillPositionType { NONE, MELEE, RANGED, CUTSCENE };
ENUM_NAMES(BSSkillPositionType, NONE, MELEE, RANGED, CUTSCENE)
enum class BSSkillEventReaction { NONE, HITTED, KNOCK_BACK, KNOCK_DOWN, ATTACH, DETACH };
ENUM_NAMES(BSSkillEventReaction, NONE, HITTED, KNOCK_BACK, KNOCK_DOWN, ATTACH, DETACH)

// One blow of a skill.
struct BSSkillEvent {
    float EventTime = 0;    // seconds, from the end of the skill's EventStartDelay
    int DamageModifier = 0; // percent of what the victim has at most
    BSSkillEventReaction VictimReactionType = BSSkillEventReaction::NONE;
    Ref<AttackHitInfo> ReactionData; // how the victim takes it

    DESCRIBED(BSSkillEvent)
};

// What a machine of the turn-based battle can do in its turn.
class BSSkillInfo : public Component {
public:
    // All places that it reaches when it is aimed at this one.
    std::vector<PositionIndex> GetSkillEffectPosition(PositionIndex targetPos) const;

    int ActionPointCost = 0;
    BSSkillTargetType TargetType = BSSkillTargetType::SINGLE;
    BSSkillTargetLimit TargetLimit = BSSkillTargetLimit::NONE;
    BSSkillPositionType AnimationPosition = BSSkillPositionType::NONE;
    std::string AnimationName; // the number of one of the machine's own skills; empty: its first blow
    float TurnDuration = 0;    // seconds
    float EventStartDelay = 0;
    std::vector<BSSkillEvent> SkillEventList;

private:
    DESCRIBED(BSSkillInfo, Component)
};

// One machine of a line-up.
class BSUnitInfo : public Component {
public:
    // None for a skill that it does not have.
    BSSkillInfo* skill(int index) const;

    int UnitInfoId = 0;
    int CharInfoId = 0;                          // whose body and movements it borrows
    int Speed = 0;                               // what each turn costs it: the more, the later the next one comes
    std::vector<Ref<BSSkillInfo>> SkillInfoList; // the first one is what it does by itself

private:
    DESCRIBED(BSUnitInfo, Component)
};
