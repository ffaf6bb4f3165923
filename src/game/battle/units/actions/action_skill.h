#pragma once
#include "game/battle/units/actions/action.h"

class SkillEventInfo;
struct SkillEvent;

// Plays a skill: its animation, timed events and movement.
class ActionSkill : public Action {
public:
    using Action::Action;
    void reinit_skill(SkillInfo* newSkill, float newEulerAngleY, int newSkilllevel);

    void release() override;
    void onPendingAction() override;
    void onStart() override;
    void onUpdate() override;
    bool isFinish() const override;
    void onEnd() override;
    void onCancel() override { finish(); }
    std::string getAnimationName() const override;
    bool isAcceptingAction() const override { return isAcceptingActionFlag; }
    void setAcceptingActionFlag(bool accepting) override { isAcceptingActionFlag = accepting; }
    void setEulerAngleY(float angle) override { eulerAngleY = angle; }
    int getSubStep() const override { return isEndingAnimation; }
    float curPlaySpeed() const override;
    bool willRestoreDisplayModel(UnitDisplayModelType& backup) const override;

    // The next hit or shot from that time on; null if there is none.
    virtual const SkillEvent* getNextAttackEvent(float minTime) const;

    Ref<SkillInfo> skillInfo;
    Ref<SkillEventInfo> skillEventInfo;
    float eulerAngleY = 0; // direction in degrees
    int skilllevel = 1;
    const SkillEvent* nextAttackEvent = nullptr;

protected:
    virtual void setSkillAnimatorParameters();
    void finish();
    NLPendingActionSnapShot facingSnapShot(int para) const; // with the direction

private:
    void move(float played, float playedDelta);
    void runEvents();

    float lastEventTime = 0;
    float nextSkillEventTime = 0;
    bool isAcceptingActionFlag = false;
    bool isEndingAnimation = false;
    UnitDisplayModelType backupDisplayModeType = UnitDisplayModelType::Normal;
    bool animatorTriggered = false;
};

// One blow of the combo.
class ActionMeleeAttack : public ActionSkill {
public:
    using ActionSkill::ActionSkill;
    int NormalAttackSeq() const override { return normalAttackSeq; }
    void setNormalAttackSeq(int seq) override { normalAttackSeq = seq; }
    NLPendingActionSnapShot GetActionSnapShot() const override { return facingSnapShot(normalAttackSeq); }

protected:
    void setSkillAnimatorParameters() override;

private:
    int normalAttackSeq = 0;
};

// A skill that costs points. For one fixed step after it was queued no hit can interrupt it.
class ActionPaidSkill : public ActionSkill {
public:
    static constexpr int NO_SLOT = -1;

    using ActionSkill::ActionSkill;
    void onPendingAction() override;
    bool canPaySkillCost() override;
    void paySkillCost() override;

    int charSkillId = NO_SLOT; // index among the unit's skills
};

class ActionSkillAttack : public ActionPaidSkill {
public:
    using ActionPaidSkill::ActionPaidSkill;
    void reinit(int newCharSkillId);
    void onPendingAction() override;
    float curPlaySpeed() const override { return actionPlaySpeed; }
    NLPendingActionSnapShot GetActionSnapShot() const override { return facingSnapShot(charSkillId); }

protected:
    void setSkillAnimatorParameters() override;

private:
    float actionPlaySpeed = 1;
};

// The wind-up that announces an enemy's skill; the skill follows.
class ActionSkillAttackAI : public ActionSkill {
public:
    using ActionSkill::ActionSkill;
    void reinit(SkillInfo* attack, int newCharSkillId, int attackLevel);
    void release() override;
    void onStart() override;
    void onCancel() override;
    NLPendingActionSnapShot GetActionSnapShot() const override { return facingSnapShot(charSkillId); }

    SkillInfo* announced() const { return attackSkillInfo.get(); }
    int announcedLevel() const { return attackSkilllevel; }
    float attackTime() const; // when the attack begins, on the clock of the wind-up

private:
    Ref<SkillInfo> attackSkillInfo;
    int charSkillId = 0;
    int attackSkilllevel = 1;
};

class ActionDashStep : public ActionPaidSkill {
public:
    using ActionPaidSkill::ActionPaidSkill;
    NLPendingActionSnapShot GetActionSnapShot() const override { return facingSnapShot(0); }
};

class ActionTransform : public ActionPaidSkill {
public:
    using ActionPaidSkill::ActionPaidSkill;
};
