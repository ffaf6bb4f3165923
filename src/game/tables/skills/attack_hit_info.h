#pragma once
#include "engine/object/component.h"

// One way to take a hit.
struct AttackHitData {
    int painGrade = 1; // what must be left of the attack's own for it
    std::string beingHitAnimName = "Hitted";
    std::string endAnimName;       // getting up again, once it lies on the ground
    float minEndAnimStartTime = 0; // and not before
    int beingHitLevel = 0;         // a stronger hit breaks into a weaker one
    float minActionTime = 0.3f;    // as long one of the same strength does not
    // Seconds in which a player's unit can't be hit again, by the same attacker and by others; then those after the
    // action.
    float protectPlayerTime = 0;
    float protectPlayerFromOtherTime = 0;
    bool protectPlayerAction = false; // all the while that it lasts
    float protectPlayerExtendTime = 0;
    float protectPlayerFromOtherExtendTime = 0;
    bool playHitGroundEffect = false;
    bool faceEnemyDirection = false;
    bool ignoreHitLevelDuringAction = false; // no other of the same strength breaks in at all

    DESCRIBED(AttackHitData)
};

// How an attack throws about those whom it hits.
class AttackHitInfo : public Component {
public:
    int painGrade = 1;
    std::vector<AttackHitData> hitDataArray; // the first that fits is taken

    // None: whoever is hit shrugs it off.
    const AttackHitData* getHitData(int painDef) const;

    DESCRIBED(AttackHitInfo, Component)
};
