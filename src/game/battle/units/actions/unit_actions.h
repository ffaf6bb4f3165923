#pragma once
#include "engine/event/event.h"
#include "engine/math/vector.h"
#include "game/battle/units/actions/action_enum.h"
#include "game/net/room/nl_packets.h"

#include <array>
#include <deque>
#include <memory>

class Action;
class IAttacker;
class SceneObject;
class SkillEventInfo;
class SkillInfo;
class Unit;
struct AttackHitData;
struct SkillEvent;

// Runs the actions of a unit, one at a time. Player, AI, hits and traps only queue actions here. See action.h for the
// life of an action.
class UnitActions {
public:
    static constexpr float UNKNOWN_ANIM_DURATION = 1;
    static constexpr int ALLOC_ACTION = 2; // unused objects that are kept for each kind

    // What becomes of input during an action: nothing, it waits for the right moment, or it is queued at once.
    enum class Buffering { CLOSED, WAITS, AT_ONCE };

    // ---- what it does
    ActionEnum LatestActionEnum() const; // the queued one if there is one, else the running one
    Action* LatestAction() const;
    Action* CurAction() const { return curAction.get(); }
    Action* PendingAction() const { return pendingAction.get(); }
    ActionEnum BufferedActionEnum() const;
    SkillInfo* CurActionSkillInfo() const;
    SkillEventInfo* CurActionSkillEventInfo() const;
    float CurActionPlaySpeed() const;
    float CurActionPlayedTime() const { return curActionPlayedTime; }
    float CurActionPlayedDeltaTime() const { return curActionPlayedDeltaTime; }
    float CurActionAnimationLength() const { return curActionAnimationLength; }
    int CurNormalAttackSeq() const; // the step of a melee combo, -1 otherwise
    bool isAcceptingAction() const;
    bool isAcceptingBufferedAction() const;
    bool isDyingFinish() const;
    bool isWakingUp() const;
    const SkillEvent* getNextAttackEvent() const;
    float getEventTimeFromNow(float eventTime) const;

    // ---- queueing: it begins in the next fixed step
    void setPendingAction(ActionEnum kind);
    void setPendingAction(ActionEnum kind, const Vector3& vector);
    void setPendingAction(ActionEnum kind, IAttacker* attacker, const AttackHitData& hitData,
                          const Vector3& impactVelocity);
    void setPendingAction(ActionEnum kind, SkillInfo* skillInfo, float eulerAngleY, int charSkillId,
                          int skilllevel = 1);
    // Waits until the running skill allows the next action.
    void setBufferedAction(ActionEnum kind, SkillInfo* skillInfo, float eulerAngleY, int charSkillId, int skilllevel,
                           SceneObject* movingTarget = nullptr, std::function<void()> onPendAction = {});
    void setBufferedAction(ActionEnum kind, const Vector3& vector);
    void setPendingActionFromBufferred();
    void setBuffering(Buffering buffering) { acceptingBufferedActionFlag = buffering; }
    void clearBufferedAction();
    bool canPaySkillCost(ActionEnum kind, SkillInfo* skillInfo, int charSkillId, int skilllevel);

    // ---- the freeze: neither acts, moves nor animates
    bool ControlDisabled() const { return controlDisabled; }
    void addControlDisabledTime(float seconds);
    void addControlDisabledCount();
    void decControlDisabledCount();
    void controlDisableOn();
    void updateControlDisabled();

    // Continues the running action with another animation. Its length is known once the animator has reached it.
    void playOn(const std::string& animationName);
    void endAnimationAt(float actionTime); // whatever its length

    // ---- for the other players of a room
    void EnqueuePendingActionSnapShot(const NLPendingActionSnapShot& snapShot);
    std::deque<NLPendingActionSnapShot> takeSnapShots() { return std::exchange(m_SnapShotQueue, {}); }

    // Advances the actions by one fixed step.
    void updateAction();

protected:
    UnitActions();
    ~UnitActions();

    bool forceAcceptActionAfterDisable = false;

private:
    Unit& unit();
    // An unused object, or a new one.
    std::unique_ptr<Action> allocAction(ActionEnum kind);
    void releaseAction(std::unique_ptr<Action> action);
    // Reuses the action in the slot if it is of that kind, else replaces it.
    Action& place(std::unique_ptr<Action>& slot, ActionEnum kind);
    void fill(Action& action, const Vector3& vector);
    void fill(Action& action, SkillInfo* skillInfo, float eulerAngleY, int charSkillId, int skilllevel);
    bool isRunningAlready(ActionEnum kind) const;
    void measureAnimation();
    void endCurrent();
    void handOver();
    void startActionSound();
    void dropCurrent();

    std::unique_ptr<Action> curAction, pendingAction, bufferedAction;
    Buffering acceptingBufferedActionFlag = Buffering::CLOSED;
    Ref<SceneObject> bufferedActionMovingTarget;
    std::function<void()> bufferedActionOnPendAction;
    std::string curActionAnimationName;
    float curActionAnimationLength = 0;
    bool curActionAnimationLengthUnknown = false;
    float curActionPlayedTime = 0;
    float curActionPlayedDeltaTime = 0;
    double lastUpdateCurActionTime = 0;
    bool controlDisabled = false;
    double controlDisabledExpireTime = 0;
    int controlDisabledCount = 0;
    std::deque<NLPendingActionSnapShot> m_SnapShotQueue;
    std::array<std::unique_ptr<Action>, ALLOC_ACTION * ActionEnumInfo::ACTION_COUNT> m_AllocActionArray;
};
