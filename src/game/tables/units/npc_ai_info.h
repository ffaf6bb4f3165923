#pragma once
#include "engine/object/component.h"
#include "game/tables/units/unit_enums.h"

// How an enemy behaves: how often it attacks, and how well it protects itself.
struct NPCAiPara {
    bool disperseMoveDisable = false; // does not spread away from its allies
    float attackInitiative = 0.1f;    // a negative one changes the search for targets
    std::vector<float> comboProbArray{1.0f, 0.4f, 0.3f, 0.2f};
    int canUseSkillCount = 99; // from the first slot on
    float skillAttackProb = 0.1f;
    float regularAttackPeriod = 0; // seconds
    float wakeupDashProb = 0;
    float hitCounterDashProbInc = 0;
    float hitCounterDashMaxProb = 0;
    bool analyzeAction = false;
    float attackingAngularSpeed = 0;
    float dashOnArrowProb = 0;
    bool noDelayAttack = false;
    bool attackKnockDown = false;
    bool activeSearchAttackTarget = true;
    std::vector<int> fullSkillLaunchHpPercent; // one skill after the other, as its hit points sink below these
    CommandEnum backgroundCommandType = CommandEnum::STOP;

    static const NPCAiPara defaultPara;

    DESCRIBED(NPCAiPara)
};

class NPCAiInfo : public Component {
public:
    NPCAiPara paraRec;

    DESCRIBED(NPCAiInfo, Component)
};
