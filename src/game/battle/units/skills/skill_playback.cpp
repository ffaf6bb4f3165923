/*
 * Plays the timed events of one skill on an object that has no unit. Init hands over the side and
 * the skill; then each fixedStep moves a clock on and passes the events that have come due to
 * executeSkillEvent. The overrides supply what those events need: where an effect starts, whom it
 * reaches and how a hit lands, with a SelfAttacker on the same object as the one who strikes.
 * After the last event the effects are ended once, and the object is destroyed a little later.
 */
#include "game/battle/units/skills/skill_playback.h"

#include "engine/audio/sound_source.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/area_search.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attack/hit_delivery.h"
#include "game/battle/attack/plain_attrib.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/units/hits/unit_hits.h"
#include "game/battle/units/looks/unit_models.h"
#include "game/tables/units/safe_mod_vector.h"

// Sits on the playback's own object. Its setTarget tells both the old and the new target about a
// change; damage does nothing to it and it is never dead.
class SkillPlayback::SelfAttacker : public Component, public IAttacker, public PlainAttrib {
public:
    int sideId = 0;
    UnitAttrib baseAttrib;

    SceneObject& object() const override { return Component::object(); }
    IUnitAttribCPN* UnitAttribComponent() const override { return const_cast<SelfAttacker*>(this); }
    bool isPlayer() const override { return false; }
    int SideId() const override { return sideId; }
    void setTarget(IAttacked* newTarget) override;
    IAttacked* getTarget() const override { return m_CurTarget.get(); }
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) override;
    void onTargetLost(IAttacked* lostTarget) override;
    void onTargetSideChange(IAttacked* changedTarget) override;
    void onMakeDamage(IAttacked*, int) override {}
    void onKill(IAttacked*) override {}

    bool IsDead() const override { return false; }
    UnitBattleAttrib calcBattleAttrib(DamageType skillDamageType) override;
    DamageResult sufferAttackDamage(IAttacker*, DamageType, const UnitBattleAttrib&, const HitStrength&) override
    {
        return DamageResult::NOEFFECT;
    }

protected:
    void destroyed() override { setTarget(nullptr); }

private:
    Ref<IAttacked> m_CurTarget;

    DESCRIBED(SelfAttacker, Component)
};

DESCRIBE(SkillPlayback) { FIELDS(extendLifeTime); }

DESCRIBE(ShipSkillPlayback) {}
DESCRIBE_AS(SkillPlayback::SelfAttacker, "SelfAttacker", __COUNTER__) {}

// ---- who strikes

void SkillPlayback::SelfAttacker::setTarget(IAttacked* newTarget)
{
    // The old target is let go first, so setting the same one again leaves it aimed at once, not
    // twice. Null only lets go.
    if (m_CurTarget) IAttackedStatic::dropAim(*m_CurTarget, *this);
    m_CurTarget = newTarget;
    if (newTarget) IAttackedStatic::takeAim(*newTarget, *this);
}

void SkillPlayback::SelfAttacker::replaceTarget(IAttacked* oldTarget, IAttacked* newTarget)
{
    if (m_CurTarget == oldTarget) setTarget(newTarget);
}

void SkillPlayback::SelfAttacker::onTargetLost(IAttacked* lostTarget)
{
    if (m_CurTarget == lostTarget) m_CurTarget = nullptr; // it is being destroyed, so its lists are not touched
}

void SkillPlayback::SelfAttacker::onTargetSideChange(IAttacked* changedTarget)
{
    if (m_CurTarget == changedTarget) setTarget(nullptr);
}

UnitBattleAttrib SkillPlayback::SelfAttacker::calcBattleAttrib(DamageType skillDamageType)
{
    UnitBattleAttrib battle;
    battle.applyModifier(baseAttrib, SafeModVector(), skillDamageType, skillDamageType, damageElementType());
    return battle;
}

SkillPlayback::SelfAttacker& SkillPlayback::selfAttacker()
{
    // Made on first use, so that Init and the overrides can ask for it in any order.
    if (!m_SelfAttacker) m_SelfAttacker = &object().add<SelfAttacker>();
    return *m_SelfAttacker;
}

// ---- its course

void SkillPlayback::Init(int sideId, SkillInfo& newSkillInfo, int newSkilllevel)
{
    selfAttacker().sideId = sideId;
    m_CurEventTime = 0;
    m_SkillInfo = &newSkillInfo;
    m_Skilllevel = newSkilllevel;
}

void SkillPlayback::fixedStep()
{
    // The first step leaves the clock alone, so that events at time 0 are played at 0: with steps
    // of 0.02 it reads 0, 0.02, 0.04.
    if (m_FirstUpdateDone) m_CurEventTime += float(clocks().step());
    m_FirstUpdateDone = true;
    if (!m_SkillInfo) return;
    // One call plays everything that is due. If the next event is at 0.5 and the clock goes from
    // 0.49 to 0.51, the window is 0.5 to 0.51, and the time of the event after it comes back.
    if (m_NextSkillEventTime <= m_CurEventTime)
        m_NextSkillEventTime = executeSkillEvent(m_SkillInfo.get(), m_Skilllevel, m_SkillInfo->getEventInfo(), false,
                                                 m_NextSkillEventTime, m_CurEventTime);
    // The object stays for extendLifeTime and is still stepped, so m_FinishDone keeps the end from
    // running again.
    if (m_FinishDone || m_NextSkillEventTime < ::NEVER) return;
    m_FinishDone = true;
    endSkillEvent();
    object().destroy(double(extendLifeTime));
}

void SkillPlayback::endSkillEvent()
{
    // All slots, and detached: particles may fade for up to 3 seconds, while the object itself
    // stays for only 1 by default.
    clearActionParticle(-1, 0, MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE, true, true);
    if (auto* source = get<SoundSource>()) source->stop();
    runEndEvents();
}

// ---- how it does what all performers do

IAttacker& SkillPlayback::performer() { return selfAttacker(); }

SceneObject& SkillPlayback::anchor(int bone, bool)
{
    // Bone 0, a negative one, one past the names and one that the model lacks all lead to the
    // object itself.
    if (bone >= 1 && size_t(bone) < SkillInfo::attachBoneNames.size())
        if (SceneObject* found = UnitModels::FindTransformRecursive(object(), SkillInfo::attachBoneNames[size_t(bone)]))
            return *found;
    return object();
}

// Own targets are affected at any distance, all others only inside the area.
void SkillPlayback::searchAll(const SearchArea& area, const Moment& moment, const std::function<bool(IAttacked&)>& each)
{
    if (!moment.skillInfo) return;
    const int mask = int(moment.skillInfo->targetMask);
    const auto meansOnly = [&](SkillTargetEnum wanted, SkillTargetEnum unwanted) {
        return (mask & int(wanted)) && !(mask & int(unwanted));
    };
    // Ids of those already given out, so a teammate who also stands in the area is affected once.
    // A repeat returns true, which lets the search go on; only `each` can stop it.
    std::vector<uint32_t> met;
    const auto give = [&](IAttacked& target) {
        const uint32_t id = target.GetInstanceID();
        if (std::find(met.begin(), met.end(), id) != met.end()) return true;
        met.push_back(id);
        return each(target);
    };
    if (m_SkillTargetSelf && (mask & int(SkillTargetEnum::SELF)) && !give(*m_SkillTargetSelf)) return;
    // If the friend bit is set too, the team isn't gone through here and the area search decides.
    // The loop runs over a copy, so `each` may change the team meanwhile.
    if (meansOnly(SkillTargetEnum::TEAMMATE_EXCLUSIVE, SkillTargetEnum::FRIEND_EXCLUSIVE))
        for (const Ref<IAttacked>& mate : std::vector(m_SkillTargetTeam))
            if (mate && mate != m_SkillTargetSelf && !give(*mate)) return;
    const AreaSearch search{.searcher = &selfAttacker(),
                            .sideId = selfAttacker().sideId,
                            .from = object(),
                            .targetDead = moment.skillInfo->targetDead,
                            .targetType = moment.skillInfo->targetMask,
                            .findsSelf = false};
    search(area, give);
}

void SkillPlayback::strike(IAttacked& target, const UnitBattleAttrib* attributes, AttackDamageEventArgs& args)
{
    // The second modifier adds damage; a list with one entry only lengthens effects through
    // extraDuration. The sound time is passed by address so that it lasts from hit to hit.
    const HitDelivery deliver{.attacker = &selfAttacker(),
                              .sideId = selfAttacker().sideId,
                              .from = object(),
                              .attackerBattleAttrib = attributes,
                              .extraDamageAdd = m_SkillModifierList.size() > 1 ? m_SkillModifierList[1] : 0,
                              .sparkMargin = UnitHits::HITTED_PARTICLE_MARGIN,
                              .pushesAway = true,
                              .lastHitSoundTime = &m_LastHitSoundTime};
    deliver(target, args);
}

bool SkillPlayback::perform(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    auto* source = get<SoundSource>();
    switch (event.skillEventType) {
    case SkillEventEnum::SOUND_ONESHOT:
    case SkillEventEnum::SOUND_ON:
    case SkillEventEnum::SOUND_OFF: playSound(event, source); return true;
    case SkillEventEnum::CAMERA_VIBRATE:
        if (auto* camera = BattleCameraController::findInstance()) camera->CameraVibrate();
        return true;
    case SkillEventEnum::SUMMON_NPC: summon(moment, 0, false); return true;
    default: return false;
    }
}

// ---- ships

void ShipSkillPlayback::Init(int sideId, int shipLevel, SkillInfo& skillInfo, int skilllevel,
                             std::vector<int> modifierList)
{
    // At level 3 this is 300, which gives 800 hpMax and 500 for each attack and defence; the two
    // speeds don't grow.
    const int grown = 100 * shipLevel;
    selfAttacker().baseAttrib = {.hpMax = grown + 500,
                                 .luck = grown + 200,
                                 .phyAtk = grown + 200,
                                 .phyDef = grown + 200,
                                 .spAtk = grown + 200,
                                 .spDef = grown + 200,
                                 .moveSpeed = 40,
                                 .orderSpeed = 10};
    m_SkillModifierList = std::move(modifierList);
    SkillPlayback::Init(sideId, skillInfo, skilllevel);
}
