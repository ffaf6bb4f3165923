#pragma once
#include "game/battle/units/skills/skill_performer.h"

class Unit;

// The skill events that only units have, such as allowing the next action, changing the model, hiding it, or shaking
// the player's camera.
class UnitSkillEvents : public SkillPerformer {
public:
    // Called when an action ends: ends the effects that belong to it.
    void endSkillEvent();

    // Plays a whole skill independently of actions, for chests and in screens.
    void PlaySkillEventSequence(SkillInfo& skillInfo, int skillLevel);
    void PlaySkillEventSequenceRealtime(SkillInfo& skillInfo, int skillLevel);

    // Executes an event that ends an effect, after `duration` seconds of game time.
    void scheduleSkillEvent(SkillEventEnum type, int slot, float duration);
    bool hasAnyScheduledSkillEvent(SkillEventEnum type, int slot) const
    {
        return skillEventScheduler.IsUnexecutedSkillOffEvent(type, slot);
    }

    // Whom its shots are meant for; none if it has nobody before it.
    IAttacked* aimedAt();

protected:
    void updateScheduledSkillEvent(); // executes the scheduled events that are due
    void lean();                      // up or down to whom it shoots at; in each step

    IAttacker& performer() override;
    SceneObject& anchor(int bone, bool isUpToDate) override;
    void searchAll(const SearchArea& area, const Moment& moment, const std::function<bool(IAttacked&)>& each) override;
    IAttacked* self() override;
    void strike(IAttacked& target, const UnitBattleAttrib* attributes, AttackDamageEventArgs& args) override;
    bool perform(const Moment& moment) override;
    const Bullet* weaponBullet(const SkillEvent& event) override;
    float playSpeed() override;

private:
    Unit& unit();
    Task playSequence(Ref<SkillInfo> skillInfo, int skillLevel, bool isRealTime);

    bool performForAction(const Moment& moment);
    bool performForCamera(const Moment& moment);
    bool performForBody(const Moment& moment);
    bool performForSound(const Moment& moment);
    float pitchToTarget();
    void changeFeature(const Moment& moment, bool on);
    void restoreFeature(const Moment& moment);
    void trail(const Moment& moment, bool on);
    void transform(const Moment& moment);
    void emitBomb(const Moment& moment);

    double m_InvokeScheduledEndSkillEventTime = NEVER;
    float m_Lean = 0; // degrees down
};
