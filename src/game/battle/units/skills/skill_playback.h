#pragma once
#include "game/battle/units/skills/skill_performer.h"
#include "game/tables/units/unit_attrib.h"

// Plays one skill without a unit, such as the ship's, and destroys itself afterwards.
class SkillPlayback : public Component, public SkillPerformer {
public:
    // The attacker of such a skill. It can't be a target.
    class SelfAttacker;

    float extendLifeTime = 1; // seconds that its object stays after the end

    void Init(int sideId, SkillInfo& newSkillInfo, int newSkilllevel);
    bool finished() const { return m_FinishDone || (m_FirstUpdateDone && m_NextSkillEventTime >= ::NEVER); }

    // Whose skill it is: he and his team count as its own side.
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

    SelfAttacker& selfAttacker();
    std::vector<int> m_SkillModifierList; // bonuses: seconds, then damage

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

// A skill of the ship; its strength depends on the ship's level.
class ShipSkillPlayback : public SkillPlayback {
public:
    void Init(int sideId, int shipLevel, SkillInfo& skillInfo, int skilllevel, std::vector<int> modifierList);

    DESCRIBED(ShipSkillPlayback, SkillPlayback)
};
