#pragma once
#include "engine/object/component.h"

// How a unit reacts to a hit.
struct AttackHitData {
    int painGrade = 1; // the attack's painGrade minus the unit's painDef must reach this
    std::string beingHitAnimName = "Hitted";
    std::string endAnimName;       // for getting up from the ground
    float minEndAnimStartTime = 0; // seconds after the hit, at the earliest
    int beingHitLevel = 0;         // a hit with a higher level interrupts the reaction to a lower one
    float minActionTime = 0.3f;    // until then a hit of the same level doesn't interrupt it
    // Seconds in which a player's unit can't be hit again: by the same attacker, and by others. The two with "Extend"
    // count from the end of the reaction.
    float protectPlayerTime = 0;
    float protectPlayerFromOtherTime = 0;
    bool protectPlayerAction = false; // nor during the whole reaction
    float protectPlayerExtendTime = 0;
    float protectPlayerFromOtherExtendTime = 0;
    bool playHitGroundEffect = false;
    bool faceEnemyDirection = false;
    bool ignoreHitLevelDuringAction = false; // a hit of the same level never interrupts it

    DESCRIBED(AttackHitData)
};

// How units react to an attack, depending on their painDef.
class AttackHitInfo : public Component {
public:
    int painGrade = 1;
    std::vector<AttackHitData> hitDataArray; // the first one that fits counts

    // None if the unit doesn't react at all.
    const AttackHitData* getHitData(int painDef) const;

    DESCRIBED(AttackHitInfo, Component)
};
