#pragma once
#include "game/battle/units/unit_controller_base.h"
#include "game/tables/units/npc_ai_info.h"

#include <memory>
#include <optional>
#include <span>

class CharBaseInfo;
struct AttackDamageEventArgs;

// The AI of enemies and helpers, and of the player's unit in automatic play. In each step it searches a target,
// fights, follows its leader or carries out a command. By file:
//
//     unit_ai.cpp            choice of its target
//     unit_ai_combat.cpp     attacks and skills
//     unit_ai_commands.cpp   commands: stand, go, patrol, attack
//     unit_ai_walking.cpp    walking and paths
//     unit_ai_detours.cpp    walking around other units
//     unit_ai_senses.cpp     line of fire, danger of being hit
//     unit_ai_evasion.cpp    dodging
class UnitAI : public UnitControllerBase {
public:
    using Targets = std::vector<Ref<IAttacked>>;

    static constexpr float TURN_SPEED = 360;          // degrees a second
    static constexpr float PATROL_SPEED_RATE = 0.5f;  // times its walking speed
    static constexpr float FOLLOW_DISTANCE_INNER = 1; // metres between both bodies

    bool isAI() const override { return true; }
    bool isMind() const override { return true; }
    void onStart() override;
    void onUpdate() override;

    // ---- targets
    void setTarget(IAttacked* newTarget) override;
    IAttacked* getTarget() const override { return curTarget.get(); }
    void aiClearTarget(bool willFindTarget) override; // with false it does not search a new target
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
    bool disablePassiveAction = false; // switches off dodging
    bool disableSkillAction = false;
    Event<> fullSkillLaunchEvent; // a burst begins: it uses all its skills, one after the other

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
    void disable() { setEnabled(false); } // the time of a summoned unit is over
    void onDie(IAttacker* attacker);
    void onDie() { onDie(nullptr); }

protected:
    void destroyed() override;
    const std::vector<Ref<SkillInfo>>& combo() const; // normal attacks of its weapon

private:
    // ---- whom it fights
    void searchTarget();
    void findNewTarget();
    void findNewTargetHasTarget();
    void findNewTargetHasFollow();
    Unit* searchUnit(float maxDist, bool nearFollowUnit);
    Unit* lookAround(bool nearFollowUnit);                       // sometimes searches the whole field
    void lookForNearer(bool nearFollowUnit, float soonestAgain); // seconds until the next search, plus up to one
    void adopt(Unit& found);
    void rest();
    void idleWait();
    void searchAgainIn(float from, float to);
    void setTargetUnit(Unit& newTarget);
    void measure(IAttacked& target);
    void clearCurTarget();
    void onRevive();
    float walkSpeed() const; // for planning; slow units count as faster

    // ---- when it strikes
    void onUpdateTarget();
    void continueCombo(const Vector3& toTarget, float away);
    struct Threat { // the next attack of its target
        float distance;
        float hitTime;
        bool isPredicted = false;
        float advance = 0; // how far the target comes closer meanwhile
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
    bool pathMoveBegin(const Vector3& newDestPos); // false if there is no path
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

    // ---- detours around others; none if the straight way is free
    std::optional<Vector3> getDispersedPos(const Vector3& targetPos, const IAttacked* moveTarget);
    void planDetour(const Vector3& targetPos, const IAttacked* moveTarget);
    void beginDetour(const Vector3& corner, const Vector3& targetPos, double seconds);
    void stepBackFromPile(const Vector3& toTarget);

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
    float armsLength = 0; // reach without the movement of the attack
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

    // What it waits for until delayAttackTime: its own reaction, or a pause after a combo or before a dodge.
    enum class AttackDelay { NONE, REACTION, PAUSE } delayAttackFlag = AttackDelay::NONE;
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
    bool m_MustRejoinLeader = false; // it must enter the leader's list of followers again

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
