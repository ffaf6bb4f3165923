/*
 * Ties a destructible turret together: the controller picks targets and calls Shoot(), the
 * attributes keep the hit points, and this code plays the actions and tells the others what
 * happened. Each fixed step runs the controller first, then either the events of the shot or the
 * turn towards the wanted heading. Destruction starts in the attributes, which send "onDie" here;
 * revival likewise comes back through onRevive(). In a room the owner's reports arrive through
 * UpdateServerHp().
 */
#include "game/battle/stage/cannon2.h"

#include "engine/animation/animator.h"
#include "engine/math/rotation.h"
#include "engine/physics/colliders.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/stage/cannon2_attrib_cpn.h"
#include "game/battle/stage/cannon2_controller.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/hits/unit_relationship.h"
#include "game/battle/units/looks/bone_name_define.h"
#include "game/battle/units/room_ids.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"

DESCRIBE(Cannon2)
{
    FIELDS(fireSkillInfo, sideId, turnSpeed);
    OPTIONAL_FIELDS(damageTextPrefab, controllerComponent, attribComponent, detachFoot, fireAnimationComponent);
    OVERLOAD(onDie, IAttacker*);
    OVERLOAD(onDie);
    NEEDS(Cannon2AttribCPN);
    NEEDS(Cannon2Controller);
}

// ---- its life

void Cannon2::created()
{
    // An authored reference wins; otherwise the component on the same object is taken.
    if (!controllerComponent) controllerComponent = get<Cannon2Controller>();
    if (!attribComponent) attribComponent = get<Cannon2AttribCPN>();
}

void Cannon2::started()
{
    // The attributes need this reference before onStart(), because setting the first hit points
    // raises an event that passes the turret along. The controller starts last, as it reads the
    // attributes and the skill.
    attribComponent->cannonComponent = this;
    attribComponent->onStart();
    IAttackedStatic::add(*this);
    targetable = true;
    // Once detached, the foot no longer turns with the turret, but it isn't removed with it
    // either, so destroyed() has to do that.
    if (detachFoot) detachFoot->setParent(nullptr, Keep::WORLD);
    startIdleAction();
    controllerComponent->onStart();
}

void Cannon2::destroyed()
{
    IAttackedStatic::remove(*this);
    IAttackedStatic::notifyTargetLost(*this);
    if (detachFoot) detachFoot->destroy();
}

// Reached through the message that Cannon2AttribCPN::setDead() sends after it has marked the
// turret dead, so IsDead() is already true on that path. The action changes to DIE, which stops
// both turning and firing.
void Cannon2::onDie(IAttacker* attacker)
{
    IAttackedStatic::remove(*this);
    targetable = !attribComponent->IsDead();
    if (!targetable) IAttackedStatic::notifyTargetLost(*this);
    startAction(ActionEnum::DIE);
    // The owner works out the winner from the attacker. Without one, a turret of the player's side
    // falls to the hostile side and any other to the player's. Elsewhere the side comes from the
    // owner's report, which must have been stored before this call.
    int winner = m_PendingChangeSideId;
    if (m_IsNetworkOwner)
        winner = attacker                        ? attacker->SideId()
                 : sideId == Unit::PLAYER_SIDEID ? Unit::HOSTILE_SIDEID
                                                 : Unit::PLAYER_SIDEID;
    dieEvent(this, winner);
}

// Cannon2AttribCPN::revive() calls this after it has cleared the dead mark, so the turret becomes
// targetable again.
void Cannon2::onRevive()
{
    startIdleAction();
    IAttackedStatic::add(*this);
    targetable = !attribComponent->IsDead();
    reviveEvent();
}

void Cannon2::ChangeSide(int newSideId, int)
{
    if (newSideId == sideId) return;
    // The new side must be in place before the attackers are told, because they judge by it
    // whether the turret is still a target.
    sideId = newSideId;
    controllerComponent->aiClearTarget(true);
    // Goes through a copy, since an attacker that gives up its aim may change the list during the
    // loop.
    for (const Ref<IAttacker>& attacker : std::vector(targetByList))
        if (attacker) attacker->onTargetSideChange(this);
    changeSideEvent();
}

// ---- its actions

void Cannon2::startAction(ActionEnum action)
{
    curActionType = action;
    curActionPlayedTime = 0;
    // Makes the first skill event due in the first step of a shot.
    nextSkillEventTime = -1;
    AnimatorParameter::SetActionEnum(fireAnimationComponent.get(), action);
}

void Cannon2::startIdleAction()
{
    clearActionParticle(-1, 0, MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE, true, true);
    startAction(ActionEnum::IDLE);
}

// Doesn't ask whether the turret is idle: a call during a shot starts the shot anew. The
// controller checks isAcceptingAction() first.
void Cannon2::Shoot()
{
    startAction(ActionEnum::MELEE_ATTACK);
    AnimatorParameter::TriggerSkill(fireAnimationComponent.get());
}

void Cannon2::fixedStep()
{
    // Comes before the action is advanced, so a shot or heading chosen here takes effect in the
    // same step.
    controllerComponent->onUpdate();
    const float step = float(clocks().step());
    curActionPlayedTime += step;
    if (curActionType == ActionEnum::MELEE_ATTACK) {
        if (curActionPlayedTime >= nextSkillEventTime)
            nextSkillEventTime = executeSkillEvent(fireSkillInfo.get(), 1, fireSkillInfo->getEventInfo(), false,
                                                   nextSkillEventTime, curActionPlayedTime);
        // Going back to idle is what lets the turret turn and accept the next shot.
        if (nextSkillEventTime == ::NEVER) startIdleAction();
    } else if (curActionType == ActionEnum::IDLE && m_TargetTargetDirection) {
        // With a turnSpeed of 90 and a step of 0.02 s it turns at most 1.8 degrees in a step.
        setShootDirection(moveTowardsAngle(ShootDirection(), *m_TargetTargetDirection, turnSpeed * step));
    }
}

float Cannon2::ShootDirection() const { return anglesOf(object().rotation()).y; }
void Cannon2::setShootDirection(float heading) { object().setRotation(Vector3B::EulerYQuaternion(heading)); }

// ---- its skill

SceneObject& Cannon2::anchor(int bone, bool)
{
    // A bone number out of range, no animated body, or a bone that isn't found all lead to the
    // turret's own object, so there is always an anchor.
    if (bone <= 0 || size_t(bone) >= SkillInfo::attachBoneNames.size() || !fireAnimationComponent) return object();
    SceneObject& body = fireAnimationComponent->object();
    const auto* define = body.get<BoneNameDefine>();
    SceneObject* root = define && define->rootBoneTransform ? define->rootBoneTransform.get()
                                                            : body.findChild(UnitModels::ROOT_BONE_NAME);
    SceneObject* found = root ? root->findBelow(SkillInfo::attachBoneNames[size_t(bone)]) : nullptr;
    return found ? *found : object();
}

int Cannon2::bulletLayer(const Moment& moment)
{
    const bool isEnemy = Unit::isHostileSide(sideId, Unit::PLAYER_SIDEID);
    const bool meansEnemies = moment.skillInfo && moment.skillInfo->targetMask == SkillTargetEnum::HOSTILE;
    // A hostile turret that shoots at its enemies uses the NPC layer, and one on the player's side
    // the other. For a skill not meant for enemies the two are swapped; a missing skill counts as
    // such.
    return isEnemy == meansEnemies ? Bullet::NpcBulletsLayerId() : Bullet::BulletsLayerId();
}

void Cannon2::fired(SceneObject& shot)
{
    auto *body = get<Collider>(), *its = shot.get<Collider>();
    // The shot may start inside the turret's own collider and would otherwise collide with it.
    if (body && its) its->ignore(*body);
}

// ---- being taken for a target

IUnitAttribCPN* Cannon2::UnitAttribComponent() const { return attribComponent.get(); }
void Cannon2::setTarget(IAttacked* newTarget) { controllerComponent->setTarget(newTarget); }
IAttacked* Cannon2::getTarget() const { return controllerComponent->getTarget(); }
void Cannon2::replaceTarget(IAttacked* oldTarget, IAttacked* newTarget)
{
    controllerComponent->replaceTarget(oldTarget, newTarget);
}
void Cannon2::onTargetLost(IAttacked* lostTarget) { controllerComponent->onTargetLost(lostTarget); }
void Cannon2::onTargetSideChange(IAttacked* changedTarget) { controllerComponent->onTargetSideChange(changedTarget); }

bool Cannon2::isTargetType(const IAttacker* attacker, int sourceSideId, SkillTargetEnum targetType) const
{
    // Hostility depends on the two sides alone, so it also works for attackers that are no Unit.
    // For the other relationships such an attacker is passed as null.
    if (targetType == SkillTargetEnum::HOSTILE) return Unit::isHostileSide(sideId, sourceSideId);
    return isUnitRelationship(nullptr, sideId, dynamic_cast<const Unit*>(attacker), sourceSideId, targetType);
}

bool Cannon2::inUnitSearchArea(const Searcher& searcher, const SearchArea& area) const
{
    // Without a capsule collider the turret is never found in an area. The size that counts is the
    // one in the attributes, not the collider's.
    return get<CapsuleCollider>() && IAttackedStatic::isCapsuleInUnitSearchArea(
                                         attribComponent->bodyRadius, attribComponent->bodyHeight, searcher, area);
}

Vector3 Cannon2::ClosestPointOnBounds(const Vector3& testPos) const
{
    return IAttackedStatic::closestPointOnBody(object().position(), attribComponent->bodyRadius,
                                               attribComponent->bodyHeight, testPos);
}

DamageResult Cannon2::sufferAttackDamage(IAttacker* attacker, DamageType damageType,
                                         const UnitBattleAttrib& attackerBattleAttrib, const HitStrength& strength)
{
    return attribComponent->sufferAttackDamage(attacker, damageType, attackerBattleAttrib, strength);
}

void Cannon2::onSufferDamage(AttackDamageEventArgs& args)
{
    constexpr int PLACES = 2; // positions that each number takes
    // A hit without effect shows no number, but still plays the reaction and raises the event.
    if (args.damageResult != DamageResult::NOEFFECT)
        damageTexts.show(damageTextPrefab.get(), object().position() + UP * attribComponent->bodyHeight,
                         attribComponent->bodyRadius, object().rotation(), args.damageResult, PLACES);
    // The direction is turned from world space into the turret's own, as its heading varies.
    AnimatorParameter::TriggerBeingHit(fireAnimationComponent.get(), 0,
                                       inverse(object().rotation()) * args.impactDirection);
    beingHitEvent(this, &args);
}

// ---- in a room

void Cannon2::InitCannonDetail(int roomUniqueId, bool isHostAI)
{
    m_RoomUnitUniqueId = roomUniqueId;
    // The controller's onStart() sets the ownership again from the room.
    m_IsNetworkOwner = isHostAI;
}

// A report with 0 hit points does not destroy it; its end is reported separately.
void Cannon2::UpdateServerHp(int updatedHP)
{
    updatedHP = std::max(updatedHP, 0);
    // Only units numbered below FIRST_HELPER take over the points; the others just note whether 0
    // was reported.
    if (m_RoomUnitUniqueId < RoomIds::FIRST_HELPER) {
        // After a report of 0, one of 40 first revives the turret, which leaves it with at least 1
        // point, and then sets exactly 40. If it had not been destroyed here yet, revive() changes
        // nothing.
        if (updatedHP >= 1 && m_IsDead) attribComponent->revive(true);
        attribComponent->initializeHpSp(updatedHP);
    }
    m_IsDead = updatedHP == 0;
}
