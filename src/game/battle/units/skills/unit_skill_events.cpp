/*
 * Carries out skill events on a unit, for its actions and for skills played by themselves.
 * `perform` asks four groups in turn, for action, body, sound and camera; a group returns true if
 * it knows the kind, even when there was nothing to do. A lasting effect can end in two ways:
 * scheduleSkillEvent books its off event at a game time, or addEndSkillEvent stores it until
 * endSkillEvent runs the stored ones. Meanwhile `lean` turns the gun up or down towards the
 * target. Without an action, playSequence goes through a skill's events as a task.
 */
#include "game/battle/units/skills/unit_skill_events.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/time/clocks.h"
#include "game/battle/projectiles/bomb.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/units/actions/action.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/battle/units/looks/weapons.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_controller_base.h"
#include "game/core/config/game_config.h"
#include "game/core/util/vector3b.h"
#include "game/tables/units/trail_mesh.h"
#include "game/tables/units/unit_info.h"

using enum SkillEventEnum;

namespace {

// Events carry whole numbers: a duration of 1500 means 1.5 seconds, and a zoom of 150 means a
// level of 1.5.
constexpr float MILLISECOND = 0.001f;
constexpr float PER_CENT = 0.01f;

}

// Holds only as long as each UnitSkillEvents is the base part of a Unit; the cast doesn't check
// it.
Unit& UnitSkillEvents::unit() { return static_cast<Unit&>(*this); }

// ---- how a unit does what all performers do

IAttacker& UnitSkillEvents::performer() { return unit(); }

SceneObject& UnitSkillEvents::anchor(int bone, bool isUpToDate)
{
    if (isUpToDate) unit().updateBones();
    return unit().attachBone(bone);
}

void UnitSkillEvents::searchAll(const SearchArea& area, const Moment& moment,
                                const std::function<bool(IAttacked&)>& each)
{
    if (moment.skillInfo)
        unit().searchAllTargetInArea(area, moment.skillInfo->targetDead, moment.skillInfo->targetMask, each);
}

IAttacked* UnitSkillEvents::self() { return &unit(); }

void UnitSkillEvents::strike(IAttacked& target, const UnitBattleAttrib* attributes, AttackDamageEventArgs& args)
{
    unit().damageTarget(target, attributes, args);
}

const Bullet* UnitSkillEvents::weaponBullet(const SkillEvent& event)
{
    const auto* guns = dynamic_cast<const TwoGunOnHand*>(unit().MeleeWeapon());
    if (!guns) return nullptr;
    // Any bone but the two left ones takes the right gun, even a bone that has nothing to do with
    // a weapon.
    const bool isLeft = event.para2 == SkillInfo::LEFT_WEAPON_BONE || event.para2 == SkillInfo::LEFT_HAND_BONE;
    const BulletEmitter* emitter = isLeft ? guns->BulletEmitterLeft() : guns->BulletEmitterRight();
    if (!emitter) return nullptr;
    return GameConfig::EnableSpecialBullet && emitter->specialBulletPrefab ? emitter->specialBulletPrefab.get()
                                                                           : emitter->bulletPrefab.get();
}

float UnitSkillEvents::playSpeed() { return unit().CurActionPlaySpeed(); }

// ---- what only a unit can do

bool UnitSkillEvents::perform(const Moment& moment)
{
    // Stops at the first group that knows the kind. No kind is in two groups, so their order
    // doesn't matter; a kind added to a second one would never get there.
    return performForAction(moment) || performForBody(moment) || performForSound(moment) || performForCamera(moment);
}

bool UnitSkillEvents::performForAction(const Moment& moment)
{
    using Buffering = Unit::Buffering;
    const SkillEvent& event = moment.event;
    const float duration = float(event.para3) * MILLISECOND;
    Unit& self = unit();
    switch (event.skillEventType) {
    case ACCEPT_ACTION_ON:
    case ACCEPT_ACTION_OFF:
        if (self.CurAction()) self.CurAction()->setAcceptingActionFlag(event.skillEventType == ACCEPT_ACTION_ON);
        return true;
    case ACCEPT_BUFFER_ACTION: self.setBuffering(Buffering::WAITS); return true;
    case ACCEPT_BUFFER_ACTION_OFF: self.setBuffering(Buffering::CLOSED); return true;
    case PEND_BUFFER_ACTION:
    case PEND_BUFFER_ACTION_BUFFER_OFF:
        self.setPendingActionFromBufferred();
        self.setBuffering(event.skillEventType == PEND_BUFFER_ACTION ? Buffering::AT_ONCE : Buffering::CLOSED);
        return true;
    case IGNORE_DAMAGE_PLAYER:
        if (self.isPlayer())
            self.addProtectFurtherDamage(duration);
        else
            self.addPainlessTime(duration);
        return true;
    case IGNORE_DAMAGE: self.addProtectFurtherDamage(duration); return true;
    case IGNORE_PAIN: self.addPainlessTime(duration); return true;
    case IGNORE_PAIN_PLAYER:
        if (self.isPlayer()) self.addPainlessTime(duration);
        return true;
    case UNTARGETABLE_ON:
        self.setUntargetableFlag(true);
        // With a time in para3, 500 being half a second, it ends by the clock and not with the
        // action. Without one it ends with the action, and outside an action it lasts until an
        // UNTARGETABLE_OFF is played.
        if (event.para3 >= 1)
            scheduleSkillEvent(UNTARGETABLE_OFF, 0, duration);
        else if (moment.postSkillOffEvent)
            addEndSkillEvent(UNTARGETABLE_OFF, 0);
        return true;
    case UNTARGETABLE_OFF: self.setUntargetableFlag(false); return true;
    case ALLOW_MOVE: {
        StrafeTurnLimit& limits = self.CurActionAllowMove();
        limits.reset();
        limits.allowStrafe = event.paraVelocity != Vector3(0);
        limits.strafeVelocityLimit = event.paraVelocity;
        limits.turningLimit = event.paraEulerAngles;
        limits.turningToTarget = event.para1 != 0;
        limits.lowerLayerEnable = event.para2 != 0;
        return true;
    }
    case ALLOW_MOVE_OFF:
        self.CurActionAllowMove().reset();
        AnimatorParameter::SetStrafeWeight(self.TargetAnimatorComponent(), Vector3(0), false);
        return true;
    case CLEAR_TEMP_TARGET:
        if (self.unitControllerComponent) self.unitControllerComponent->forceClearTarget();
        return true;
    case SUICIDE:
        if (!self.isPlayer()) self.attrib().setDead(nullptr);
        return true;
    case SUMMON_NPC: {
        const CharBaseInfo* info = self.charInfo();
        summon(moment, info ? info->bodyRadius : 0, dynamic_cast<NPCAttribCPN*>(&self.attrib()));
        return true;
    }
    case EMIT_BOMB: emitBomb(moment); return true;
    case WARN_DAMAGE_LINE: warnDamageLine(moment, self.object()); return true;
    default: return false;
    }
}

bool UnitSkillEvents::performForBody(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    Unit& self = unit();
    switch (event.skillEventType) {
    case WEAPON_DISPLAY: self.setWeaponDisplay(event.para1 >= 1); return true;
    case HIDE_RENDERER:
    case SHOW_RENDERER: self.setRendererDisplay(event.skillEventType == SHOW_RENDERER); return true;
    case SWITCH_MODEL_TYPE:
        if (self.isPlayer() && event.para1 >= 0 && event.para1 < int(UnitDisplayModelType::Count))
            self.switchDisplayModel(UnitDisplayModelType(event.para1));
        return true;
    case TRANSFORM_STATE:
        if (self.isPlayer()) transform(moment);
        return true;
    case MODEL_FEATURE_ON:
    case MODEL_FEATURE_OFF: changeFeature(moment, event.skillEventType == MODEL_FEATURE_ON); return true;
    case MODEL_FEATURE_RESTORE: restoreFeature(moment); return true;
    case BODY_TRAIL_ON:
    case BODY_TRAIL_OFF: trail(moment, event.skillEventType == BODY_TRAIL_ON); return true;
    default: return false;
    }
}

bool UnitSkillEvents::performForSound(const Moment& moment)
{
    using Use = UnitModels::SoundSourceUse;
    const SkillEventEnum type = moment.event.skillEventType;
    if (type != SOUND_ONESHOT && type != SOUND_ON && type != SOUND_OFF) return false;
    playSound(moment.event, unit().object().get<SoundSource>());
    // A single sound leaves the mark alone. SOUND_ON sets SKILL_EVENT, the same use that
    // endSkillEvent stops, so a sound left on ends there.
    if (type != SOUND_ONESHOT) unit().setAudioPlaying(type == SOUND_ON ? Use::SKILL_EVENT : Use::NONE);
    return true;
}

bool UnitSkillEvents::performForCamera(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    // Null for all but players: the camera events of others count as handled and do nothing.
    UnitControllerBase* hands = unit().isPlayer() ? unit().unitControllerComponent.get() : nullptr;
    switch (event.skillEventType) {
    case CAMERA_VIBRATE:
        if (hands) hands->cameraVibrate();
        return true;
    case CAMERA_ZOOM_IN:
        if (hands) hands->cameraZoomIn();
        return true;
    case CAMERA_ZOOM_OUT:
        if (hands) hands->cameraZoomOut();
        return true;
    case CAMERA_ZOOM_LEVEL:
        if (hands) hands->cameraZoomLevel(float(event.para1) * PER_CENT);
        return true;
    case CAMERA_RETURN:
        if (hands) hands->cameraZoomReturn();
        return true;
    case CAMERA_CURVE_ON:
        if (hands && moment.skillEventInfo)
            hands->cameraZoomCurveOn(moment.skillEventInfo->cameraZoomLevel, event.eventTime);
        return true;
    case CAMERA_CURVE_OFF:
        if (hands) hands->cameraZoomCurveOff();
        return true;
    default: return false;
    }
}

// ---- aiming up and down

static bool isShot(const SkillEvent& event)
{
    constexpr int MUZZLE = 10;
    const bool isFromBone = event.skillEventType == FIRE_BULLET || event.skillEventType == PARTICLE_EMIT_ON;
    return isFromBone && event.para2 == MUZZLE;
}

// Giants hold their guns above everybody's head, and others stand on a ledge.
void UnitSkillEvents::lean()
{
    constexpr float SPEED = 240; // degrees a second
    const SkillEventInfo* skill = unit().CurActionSkillEventInfo();
    // Looks at all events of the skill, not only at those to come, so the gun is raised before the
    // first shot and stays up after the last. When the action no longer turns to the target, the
    // aim goes back to 0.
    const bool aims =
        skill && unit().CurActionAllowMove().turningToTarget && std::ranges::any_of(skill->events, isShot);
    const float aim = aims ? pitchToTarget() : 0;
    if (m_Lean == aim) return;
    // With a step of 0.02 this is 4.8 degrees at a time, so a lean of 22.5 takes five steps.
    m_Lean = moveTowards(m_Lean, aim, SPEED * float(clocks().step()));
    AnimatorParameter::SetAimEulerAngles(unit().TargetAnimatorComponent(), {m_Lean, 0, 0});
}

IAttacked* UnitSkillEvents::aimedAt()
{
    constexpr float SIDEWAYS_COUNTS = 8;
    const SearchArea ahead{.searchEAngles = {45, 20, 30}};
    // Whom another player moves has no target here, nor has a player who aims by himself. Both are turned to it.
    if (IAttacked* target = unit().IsNetworkOwner() ? unit().getTarget() : nullptr) return target;
    return unit().searchSingleTargetFacing(ahead, SIDEWAYS_COUNTS, false, SkillTargetEnum::HOSTILE);
}

float UnitSkillEvents::pitchToTarget()
{
    constexpr float GUN = 0.72f;   // as high as this share of the body, whatever the arms do just now
    constexpr float INSIDE = 0.5f; // metres from the target's feet or head, as some hold their guns lower or higher
    constexpr float MOST = 22.5f;
    const IAttacked* target = aimedAt();
    if (!target || !unit().charInfo()) return 0;
    const Vector3 own = unit().object().position(), feet = target->object().position();
    const float gun = own.y + GUN * unit().charInfo()->bodyHeight;
    // The point of the bounds nearest to one 100 metres above the feet is their top.
    const float head = target->ClosestPointOnBounds(feet + 100.f * UP).y, middle = (feet.y + head) / 2;
    // From level ground, someone 1.8 high who stands 2 higher is aimed at 2.9, his middle, and not
    // at 2.5, close to his feet.
    const float ledge = std::max(feet.y - own.y, 0.0f); // over its edge, since he may stand further back
    // std::clamp needs a lower limit that isn't above the upper one. The middle sees to that for
    // small targets: at 0.6 high, the limits 0.5 and 0.1 both become 0.3.
    const float aim = std::clamp(gun, std::min(feet.y + INSIDE + ledge, middle), std::max(head - INSIDE, middle));
    // At least 1, as the angle would grow far too steep when the two stand almost on the same
    // spot.
    const float away = std::max(Vector3B::HDistance(own, feet), 1.0f);
    // Positive if the gun is above the aim. A giant 5 high has it at 3.6, and a target 1.8 high on
    // the same ground is aimed at 1.3: those 2.3 metres make about 13 degrees from 10 metres away,
    // while the 24.7 from 5 metres are cut to 22.5.
    return std::clamp(glm::degrees(std::atan2(gun - aim, away)), -MOST, MOST);
}

// The first change in an action stores the old state, which is restored when the action ends.
void UnitSkillEvents::changeFeature(const Moment& moment, bool on)
{
    ModelFeature* features = unit().ModelFeatureComponent();
    if (!features) return;
    const int part = moment.event.para2;
    const auto feature = ModelFeatureEnum(part);
    // A nonzero para3 makes the change last: the stored state is dropped, so the end of the action
    // puts nothing back.
    if (moment.postSkillOffEvent && moment.event.para3 != 0) {
        removeEndSkillEvent(MODEL_FEATURE_ON, part);
        removeEndSkillEvent(MODEL_FEATURE_OFF, part);
    } else if (moment.postSkillOffEvent && !hasEndSkillEvent(MODEL_FEATURE_ON, part) &&
               !hasEndSkillEvent(MODEL_FEATURE_OFF, part)) {
        // Has to read the state before it is changed below. If a feature that was off goes on, off
        // and on again in one action, MODEL_FEATURE_OFF is stored the first time, and the later
        // changes find it and store nothing.
        addEndSkillEvent(features->GetFeatureState(feature) ? MODEL_FEATURE_ON : MODEL_FEATURE_OFF, part);
    }
    features->ChangeFeatureState(feature, on);
}

void UnitSkillEvents::restoreFeature(const Moment& moment)
{
    ModelFeature* features = unit().ModelFeatureComponent();
    if (!features || !moment.postSkillOffEvent) return;
    const int part = moment.event.para2;
    // Puts back at once what changeFeature stored; without a stored state nothing changes.
    if (hasEndSkillEvent(MODEL_FEATURE_ON, part))
        features->ChangeFeatureState(ModelFeatureEnum(part), true);
    else if (hasEndSkillEvent(MODEL_FEATURE_OFF, part))
        features->ChangeFeatureState(ModelFeatureEnum(part), false);
    // Forgotten now, so that the end of the action doesn't restore it a second time and the next
    // change stores the state afresh.
    removeEndSkillEvent(MODEL_FEATURE_ON, part);
    removeEndSkillEvent(MODEL_FEATURE_OFF, part);
}

void UnitSkillEvents::trail(const Moment& moment, bool on)
{
    const SkillEvent& event = moment.event;
    if (unit().BodyTrailMeshes().empty()) return;
    if (on) {
        for (const Ref<TrailMesh>& mesh : unit().BodyTrailMeshes())
            if (mesh) mesh->takeSamples(std::max(event.para1, 1), float(event.para3) * MILLISECOND);
        if (event.para2 >= 1)
            scheduleSkillEvent(BODY_TRAIL_OFF, 0, float(event.para2) * MILLISECOND);
        else if (moment.postSkillOffEvent)
            addEndSkillEvent(BODY_TRAIL_OFF, 0);
        return;
    }
    if (moment.postSkillOffEvent) removeEndSkillEvent(BODY_TRAIL_OFF, 0);
    if (hasAnyScheduledSkillEvent(BODY_TRAIL_OFF, 0)) return; // it ends at its own time
    for (const Ref<TrailMesh>& mesh : unit().BodyTrailMeshes())
        if (mesh) mesh->stopSamples();
}

void UnitSkillEvents::transform(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    Unit& self = unit();
    self.setTransformState(true);
    self.setTransformStateParticle(nullptr);
    if (!event.paraPrefab) return;
    SceneObject& from = anchor(event.para2, false);
    SceneObject& effect = spawnAt(from, event);
    // Follows the bone from the spot where it was spawned; with para3 at 0 it stays where it is in
    // the world.
    if (event.para3 != 0) effect.setParent(&from, Keep::WORLD);
    self.setTransformStateParticle(&effect);
}

void UnitSkillEvents::emitBomb(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    // Leaves before anything is spawned, since neither a bomb nor an emitter can be set up without
    // the skill.
    if (!moment.skillInfo) return;
    SceneObject& made = spawnAt(unit().object(), event);
    const float delay = float(event.para1) * MILLISECOND;
    if (auto* bomb = made.get<Bomb>())
        bomb->init(unit(), *moment.skillInfo, moment.skilllevel, delay);
    else if (auto* emitter = made.get<BombEmitter>())
        emitter->init(unit(), *moment.skillInfo, moment.skilllevel, delay);
}

// ---- what ends later

void UnitSkillEvents::endSkillEvent()
{
    // Ends whatever a skill may have left on, without asking whether it did, and runs the stored
    // end events last.
    Unit& self = unit();
    if (self.MeleeWeapon()) {
        self.MeleeWeapon()->stopSwing();
        self.MeleeWeapon()->trailOff(AbstractWeaponOnHand::ALL);
    }
    clearActionParticle(-1, 0, MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE, true, true);
    self.StopSound(UnitModels::SoundSourceUse::SKILL_EVENT);
    self.CurActionAllowMove().reset();
    AnimatorParameter::SetStrafeWeight(self.TargetAnimatorComponent(), Vector3(0), false);
    if (self.isPlayer() && self.unitControllerComponent) self.unitControllerComponent->cameraZoomReturn();
    runEndEvents();
}

void UnitSkillEvents::scheduleSkillEvent(SkillEventEnum type, int slot, float duration)
{
    const double end = clocks().game() + double(duration);
    // A call is booked only if this end comes before the one already booked. With 5.0 booked, an
    // end at 7.0 needs no call, as updateScheduledSkillEvent finds it later; one at 3.0 gets its
    // own, after which 5.0 is booked again.
    if (!skillEventScheduler.AddSkillOffEventAtTime(type, slot, end) || end >= m_InvokeScheduledEndSkillEventTime)
        return;
    m_InvokeScheduledEndSkillEventTime = end;
    unit().callLater(&Unit::updateScheduledSkillEvent, double(duration));
}

void UnitSkillEvents::updateScheduledSkillEvent()
{
    constexpr double SOONEST = 0.02;
    const double now = clocks().game();
    // Run before the next time is read, so that ends which these events schedule are counted too.
    for (const SkillEventExecuteParam& param : skillEventScheduler.GetExpiredSkillEventAtTime(now, true)) run(param);
    const std::optional<double> next = skillEventScheduler.GetFirstExecuteTime();
    // NEVER when nothing is left, which lets the next scheduleSkillEvent book its call.
    m_InvokeScheduledEndSkillEventTime = next.value_or(double(NEVER));
    if (next) unit().callLater(&Unit::updateScheduledSkillEvent, std::max(*next - now, SOONEST));
}

// ---- a skill by itself

namespace {

// Tasks don't run on a hidden unit, so only the events at time 0 are played there.
void play(Unit& unit, SkillInfo& skillInfo, int skillLevel, Task sequence)
{
    // On a hidden unit the task is dropped unstarted and the returned time is ignored, so later
    // events are not made up for when the unit shows again.
    if (unit.object().isActive())
        unit.start(std::move(sequence));
    else
        unit.executeSkillEvent(&skillInfo, skillLevel, skillInfo.getEventInfo(), false, -1, 0);
}

}

void UnitSkillEvents::PlaySkillEventSequence(SkillInfo& skillInfo, int skillLevel)
{
    play(unit(), skillInfo, skillLevel, playSequence(&skillInfo, skillLevel, false));
}

void UnitSkillEvents::PlaySkillEventSequenceRealtime(SkillInfo& skillInfo, int skillLevel)
{
    play(unit(), skillInfo, skillLevel, playSequence(&skillInfo, skillLevel, true));
}

// Takes the skill as a Ref by value, because the task outlives the call that made it; the loop
// checks it again after each wait.
Task UnitSkillEvents::playSequence(Ref<SkillInfo> skillInfo, int skillLevel, bool isRealTime)
{
    const auto now = [isRealTime] { return isRealTime ? clocks().real() : clocks().game(); };
    const double start = now();
    // Starts below 0, so that the first window, from -1 to 0, takes in the events at time 0.
    float next = -1, elapsed = 0;
    while (skillInfo) {
        next = executeSkillEvent(skillInfo.get(), skillLevel, skillInfo->getEventInfo(), false, next, elapsed);
        if (next >= NEVER) co_return;
        const double rest = double(next - elapsed);
        if (isRealTime)
            co_await realSeconds(rest);
        else
            co_await seconds(rest);
        // Waking a hair early, at 0.499 for an event at 0.5, would give a window that ends before
        // it starts; the larger value prevents that. Time is measured from the start, so late
        // wakings don't add up.
        elapsed = std::max(float(now() - start), next);
    }
}
