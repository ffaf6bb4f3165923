#pragma once
#include "game/battle/units/actions/action_enum.h"
#include "game/net/room/nl_packets.h"
#include "game/tables/skills/skill_info.h"

class Unit;

// One action of a unit, from the moment it is queued until it ends or is replaced. The unit reuses the
// objects.
class Action {
public:
    Action(Unit& unit, ActionEnum kind) : srcUnit(unit), actionEnum(kind) {}
    virtual ~Action() = default;

    Unit& srcUnit;
    const ActionEnum actionEnum;

    // ---- what it lets happen
    virtual bool IsRetriggering() const { return ActionEnumInfo::of(actionEnum).isRetriggering; }
    virtual bool isAcceptingAction() const { return ActionEnumInfo::of(actionEnum).isAcceptingAction; }
    virtual void setAcceptingActionFlag(bool) {}
    virtual bool canSufferDamage() const { return true; }

    // ---- its life
    virtual bool canPaySkillCost() { return true; }
    virtual void paySkillCost() {}
    virtual void onPendingAction(); // called when it is queued; starts the animation
    virtual void onStart() {}
    virtual void onUpdate() {}
    virtual bool isFinish() const; // the animation has ended
    virtual void onEnd() {}
    virtual void onCancel() {}
    virtual void release() {} // called before the object is kept for reuse

    // ---- how it looks
    virtual std::string getAnimationName() const { return ActionEnumInfo::of(actionEnum).animationName; }
    virtual float curPlaySpeed() const { return 1; }
    virtual int getSubStep() const { return 0; }
    virtual void setEulerAngleY(float) {}
    virtual int NormalAttackSeq() const { return -1; }
    virtual void setNormalAttackSeq(int) {}
    // Whether its end restores another model, and which.
    virtual bool willRestoreDisplayModel(UnitDisplayModelType& backupDisplayModeType) const;
    virtual NLPendingActionSnapShot GetActionSnapShot() const;
};
