#pragma once
#include "game/battle/units/unit_controller_base.h"
#include "game/tables/units/npc_ai_info.h"

#include <memory>
#include <span>

class CharBaseInfo;
struct AttackDamageEventArgs;

// The mind of a unit: an enemy's, a helper's, or a player's own while the game plays by itself. In each step it looks
// for somebody to fight, fights, follows or does what it was told. By file:
//
//     unit_ai.cpp            whom it fights
//     unit_ai_combat.cpp     when it strikes, with what
//     unit_ai_commands.cpp   what it was told: stand, go, patrol, attack
//     unit_ai_walking.cpp    how it gets there
//     unit_ai_detours.cpp    round whom it walks
//     unit_ai_senses.cpp     whether it can shoot, whether it will be hit
//     unit_ai_evasion.cpp    how it dodges
class UnitAI : public UnitControllerBase {
public:
    using Targets = std::vector<Ref<IAttacked>>;

    static constexpr float TURN_SPEED = 360;          // degrees a second
    static constexpr float PATROL_SPEED_RATE = 0.5f;  // of its walk
    static constexpr float FOLLOW_DISTANCE_INNER = 1; // between both bodies

    bool isAI() const override { return true; }
    bool isMind() const override { return true; }
    void onStart() override;
    void onUpdate() override;

    // ---- targets
    void setTarget(IAttacked* newTarget) override;
    IAttacked* getTarget() const override { return curTarget.get(); }
    void aiClearTarget(bool willFindTarget) override; // false: it stops looking, too
    void forceClearTarget() override { aiClearTarget(true); }
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) override;
    void onTargetLost(IAttacked* lostTarget) override;
    void onTargetSideChange(IAttacked* changeTarget) override;
    void setFollowUnit(Unit* followUnit) override;
    void clearFollowUnit();
    bool isValidTarget(IAttacked& candidate) const;
    bool isValidTargetNearFollowUnit(IAttacked& candidate) const;
    bool isHostileGuest(uint32_t targetInstanceID) const { return hostileGuestID == targetInstanceID; }
    void addHostileGuest(uint32_t targetInstanceID);

    // ---- temper
    void ChangeAiPara(const NPCAiInfo& npcAiInfo) { ChangeAiPara(npcAiInfo.paraRec); }
    void ChangeAiPara(const NPCAiPara& npcAiPara);
    bool enablePassiveAction() const { return !disablePassiveAction; }
    void setEnablePassiveAction(bool enable) { disablePassiveAction = !enable; }
    bool enableSkillAction() const { return !disableSkillAction; }
    void setEnableSkillAction(bool enable) { disableSkillAction = !enable; }
    bool disablePassiveAction = false; // neither dodges nor counts hits
    bool disableSkillAction = false;
    Event<> fullSkillLaunchEvent; // it lets all skills go, one after the other

    // ---- what it does while there is nobody to fight
    void setBackgroundCommand(CommandEnum commandType, IAttacked* commandTarget, const Vector3& commandPos,
                              std::shared_ptr<Targets> alternativeTargets, bool isAlternativeTargetReferer);
    void setBackgroundCommand(CommandEnum commandType)
    {
        setBackgroundCommand(commandType, nullptr, Vector3(0), nullptr, false);
    }
    void setBackgroundCommand(CommandEnum commandType, IAttacked* commandTarget,
                              std::shared_ptr<Targets> alternatives = nullptr, bool isAlternativeTargetReferer = false)
    {
        setBackgroundCommand(commandType, commandTarget, Vector3(0), std::move(alternatives),
                             isAlternativeTargetReferer);
    }
    void setBackgroundCommand(CommandEnum commandType, const Vector3& commandPos)
    {
        setBackgroundCommand(commandType, nullptr, commandPos, nullptr, false);
    }
    void clearBackgroundCommand();
    void clearBackgroundCommandTarget() { backgroundCommandTarget = nullptr; }

    void warnDamageLine(IAttacker* sourceUnit, const Vector3& startPos, const Vector3& lineDir, float lineDist,
                        bool isNearest) override;
    void disable() { setEnabled(false); } // a summoned one's time is over
    void onDie(IAttacker* attacker);
    void onDie() { onDie(nullptr); }

protected:
    void destroyed() override;
    const std::vector<Ref<SkillInfo>>& combo() const; // the blows of its weapon

private:
    // ---- whom it fights
    void searchTarget();
    void findNewTarget();
    void findNewTargetHasTarget();
    void findNewTargetHasFollow();
    Unit* searchUnit(float maxDist, bool nearFollowUnit);
    Unit* lookAround(bool nearFollowUnit);                       // now and then over the whole field
    void lookForNearer(bool nearFollowUnit, float soonestAgain); // in seconds, or up to one later
    void adopt(Unit& found);
    void rest();
    void idleWait();
    void searchAgainIn(float from, float to);
    void setTargetUnit(Unit& newTarget);
    void measure(IAttacked& target);
    void clearCurTarget();
    void onRevive();
    float walkSpeed() const; // a sluggish one plans as if it were faster

    // ---- when it strikes
    void onUpdateTarget();
    void continueCombo(const Vector3& toTarget, float away);
    struct Threat { // what its target is about to do
        float distance;
        float hitTime;
        bool isPredicted = false;
        float advance = 0; // it comes closer by itself
    };
    Threat readTarget(Vector3& toTarget, float& away) const;
    void startBurst(float away);
    void chooseSkill(float away);
    bool healsNobody(const SkillInfo& skill) const;
    void waitBeforeAttack(bool& normal, bool& skill);
    bool launch(bool normal, bool burst, const Vector3& toTarget);
    void moveInFight(const Threat& threat, const Vector3& toTarget, float away);
    void closeIn(const Vector3& toTarget);
    float skillRange(int slot) const
    {
        return size_t(slot) < skillAttackRange.size() ? skillAttackRange[size_t(slot)] : 0;
    }

    // ---- commands
    void onUpdateCommand();
    void onUpdateStop();
    void onUpdateStand();
    void onUpdateMovePos();
    void onUpdatePatrolWorld();
    void findPatrolWorldPosition();
    enum class Way { WALKING, STRAIGHT, ENDED };
    Way walkTo(const Vector3& goal, Vector3& toGoal, float& away);
    void walkStraight(const Vector3& way, float away, float speedRate);
    void idleTurn(const Vector3& direction);
    float reachDistance() const;

    // ---- walking
    using WalkStep = void (UnitAI::*)(const Vector3& point);
    void clearExpectMove();
    void setExpectMove(const Vector3& deltaPos);
    bool isExpectMoveAndFail() const;
    bool pathMoveBegin(const Vector3& newDestPos); // false: there is no way
    void pathMoveUpdateTarget(const Vector3& newDestPos);
    void pathMoveEnd() { pathMoveEnable = false; }
    bool onUpdatePathMove(float maxMoveDist, WalkStep moveAction);
    void chooseWay(const Vector3& goal, const IAttacked* moveTarget, Vector3& way);
    void walkWayPointAction(const Vector3& wayPoint);
    void patrolWalkWayPointAction(const Vector3& wayPoint);
    void followRunWaypointAction(const Vector3& wayPoint);
    void walkBy(const Vector3& way, float away, float speed);
    void onUpdateFollow();
    void standStill();
    void noteReeling();
    void turnTowards(const Vector3& direction, float degreesASecond);
    void turnOrSnap(const Vector3& direction);
    float heading() const;
    bool isMoving() const;

    // ---- detours: 0 none, 1 on the way round somebody, 2 past him
    Vector3 getDispersedPos(const Vector3& targetPos, const IAttacked* moveTarget, int& dispersingType);
    void planDetour(const Vector3& targetPos, const IAttacked* moveTarget);

    // ---- senses
    bool lineOfSightTest();
    bool isOpenToBlows(float away);
    bool insideLightOfSightVol(const Vector3& unitPos, int intervalType) const;
    float getDistFromAttackEvent(const Unit& sourceUnit, const struct SkillEvent& event,
                                 Vector3& targetAttackDir) const;

    // ---- dodging
    void onBeforeHit(Unit* victim, AttackDamageEventArgs* attackArgs);
    void onBeingHit(Unit* victim, AttackDamageEventArgs* damageArgs);
    bool canDash() const;
    void pendEcapeDamageDashStep(IAttacker* attacker);

    bool m_HasStarted = false;
    NPCAiPara aiPara = NPCAiPara::defaultPara;
    Ref<CharBaseInfo> unitCharInfo;
    float bodyRadius = 0;
    float normalAttackRange = 0;
    float armsLength = 0; // without the lunge that goes before the blow
    float normalAttackDelay = 0;
    bool isNormalAttackBullet = false;
    float maxSkillAttackRange = -1;
    std::vector<float> skillAttackRange;

    Ref<IAttacked> curTarget;
    Ref<Unit> curTargetUnit;
    float curTargetBodyRadius = 0;
    float curTargetNormalAttackDelay = 0;
    float curTargetNormalAttackRange = 0;
    int searchTargetCount = 0;
    double searchTargetTime = 0;
    uint32_t hostileGuestID = 0;

    int delayAttackFlag = 0; // 0 none, 1 a reaction takes its time, 2 a pause after a blow
    double delayAttackTime = 0;
    int nextSkillId = -1;
    double nextSkillIdExpireTime = 0;
    int fullSkillLaunchStep = 0;
    int fullSkillLaunchUseSkillCount = 0;
    double regularAttackTime = 0;
    double lastAttackingTime = 0;
    bool allowWakeupTurn = false;
    double lastWakeupTime = 0;
    int hitCounterBetweenDash = 0;

    Ref<Unit> curFollowUnit;
    float curFollowBodyRadius = 0;
    bool m_MustRejoinLeader = false; // his list was emptied while he hid

    bool hasBackgroundCommand = false;
    CommandEnum backgroundCommandType = CommandEnum::STOP;
    Ref<IAttacked> backgroundCommandTarget;
    std::shared_ptr<Targets> backgroundCommandAlternativeTargets;
    bool backgroundCommandAlternativeTargetsManageReferer = false;
    Vector3 backgroundCommandPosition{0, 0, 0};
    Vector3 backgroundCommandGiveupPosition{0, 0, 0};
    bool hasPatrolPosition = false;
    Vector3 spawnPosition{0, 0, 0};

    struct ExpectedMove {
        bool isSet = false;
        Vector3 from{0, 0, 0}, delta{0, 0, 0};
    };
    ExpectedMove expectMove, prevExpectMove;
    bool pathMoveEnable = false;
    std::vector<Vector3> pathMoveWayPoints;
    size_t pathMoveStepHeading = 0;

    bool lastDispersedPosFlag = false;
    bool lastDispersedNeedDash = false;
    Vector3 lastDispersedMyPos{0, 0, 0};
    Vector3 lastDispersedTargetPos{0, 0, 0};
    Vector3 lastDispersedPos{0, 0, 0};
    double lastDispersedDetectTime = 0;
    double lastDispersedExpireTime = 0;
    Vector3 latestDispersedDeltaPos{0, 0, 0};

    bool lastLOSTest = false;
    bool lastLOSResult = false;
    Vector3 lastLOSSourcePos{0, 0, 0};
    Vector3 lastLOSTargetPos{0, 0, 0};
    Vector3 lastLOSCollidePos{0, 0, 0};

    DESCRIBED(UnitAI, UnitControllerBase)
};
