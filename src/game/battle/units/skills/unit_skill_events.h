#pragma once
#include "game/battle/units/skills/skill_performer.h"

class Unit;

// The side of a unit that plays skills: what only a unit can do, such as letting the next action in, changing its body,
// hiding or shaking the player's camera.
class UnitSkillEvents : public SkillPerformer {
public:
    // The end of an action: everything that it switched on for its own time.
    void endSkillEvent();

    // A whole skill beside the actions: from a chest, or on show.
    void PlaySkillEventSequence(SkillInfo& skillInfo, int skillLevel);
    void PlaySkillEventSequenceRealtime(SkillInfo& skillInfo, int skillLevel);

    // Ends something of this kind and slot after so many seconds of game time.
    void scheduleSkillEvent(SkillEventEnum type, int slot, float duration);
    bool hasAnyScheduledSkillEvent(SkillEventEnum type, int slot) const
    {
        return skillEventScheduler.IsUnexecutedSkillOffEvent(type, slot);
    }
    void addPainlessTime(float painlessDuration);

protected:
    void updateScheduledSkillEvent(); // when something of it is due

    IAttacker& performer() override;
    SceneObject& anchor(int bone, bool isUpToDate) override;
    void searchAll(const SearchArea& area, const Moment& moment, const std::function<bool(IAttacked&)>& each) override;
    IAttacked* self() override;
    void strike(IAttacked& target, const UnitBattleAttrib* attributes, AttackDamageEventArgs& args) override;
    bool perform(const Moment& moment) override;
    const Bullet* weaponBullet(const SkillEvent& event) override;
    float playSpeed() override;
    void forgetTarget() override;

private:
    Unit& unit();
    Task playSequence(Ref<SkillInfo> skillInfo, int skillLevel, bool isRealTime);

    bool performForAction(const Moment& moment);
    bool performForCamera(const Moment& moment);
    bool performForBody(const Moment& moment);
    bool performForSound(const Moment& moment);
    void changeFeature(const Moment& moment, bool on);
    void restoreFeature(const Moment& moment);
    void trail(const Moment& moment, bool on);
    void transform(const Moment& moment);
    void emitBomb(const Moment& moment);

    double m_InvokeScheduledEndSkillEventTime = NEVER;
};
