#pragma once
#include "game/battle/units/skills/skill_performer.h"
#include "game/tables/units/unit_attrib.h"

// Plays one skill without a unit, such as a ship's from above, and goes when it is over.
class SkillPlayback : public Component, public SkillPerformer {
public:
    // Strikes in place of a unit. Nothing can aim at it and nothing happens to it.
    class SelfAttacker;

    float extendLifeTime = 1; // seconds that its object stays after the end

    void Init(int sideId, SkillInfo& newSkillInfo, int newSkilllevel);
    bool finished() const { return m_FinishDone || (m_FirstUpdateDone && m_NextSkillEventTime >= ::NEVER); }

    // For whom it counts as played: his own side of the skill and his team's.
    void setSkillTargetSelf(IAttacked* self) { m_SkillTargetSelf = self; }
    void setSkillTargetTeam(std::vector<Ref<IAttacked>> team) { m_SkillTargetTeam = std::move(team); }

protected:
    void fixedStep() override;

    IAttacker& performer() override;
    SceneObject& anchor(int bone, bool isUpToDate) override;
    void searchAll(const SearchArea& area, const Moment& moment, const std::function<bool(IAttacked&)>& each) override;
    IAttacked* self() override { return m_SkillTargetSelf.get(); }
    void strike(IAttacked& target, const UnitBattleAttrib* attributes, AttackDamageEventArgs& args) override;
    bool perform(const Moment& moment) override;
    float extraDuration() const override { return m_SkillModifierList.size() > 0 ? float(m_SkillModifierList[0]) : 0; }
    void forgetTarget() override;

    SelfAttacker& selfAttacker();
    std::vector<int> m_SkillModifierList; // seconds and damage on top

private:
    void endSkillEvent();

    Ref<SkillInfo> m_SkillInfo;
    int m_Skilllevel = 1;
    Ref<IAttacked> m_SkillTargetSelf;
    std::vector<Ref<IAttacked>> m_SkillTargetTeam;
    float m_CurEventTime = 0;
    float m_NextSkillEventTime = 0;
    bool m_FirstUpdateDone = false;
    bool m_FinishDone = false;
    double m_LastHitSoundTime = 0;
    Ref<SelfAttacker> m_SelfAttacker;

    DESCRIBED(SkillPlayback, Component)
};

// A skill of the ship overhead; it grows with the ship.
class ShipSkillPlayback : public SkillPlayback {
public:
    void Init(int sideId, int shipLevel, SkillInfo& skillInfo, int skilllevel, std::vector<int> modifierList);

    DESCRIBED(ShipSkillPlayback, SkillPlayback)
};
