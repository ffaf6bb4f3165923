/*
 * Decides whom a unit fights and when it looks again. onStart reads the settings and measures the
 * reach; onUpdate runs a search when one is due and then gives the step to the target, the leader
 * or the command, in that order. searchTarget picks the search that fits the situation, and its
 * outcome sets searchTargetTime for the next one. setTarget and aiClearTarget keep the target
 * informed of who aims at it, while clearCurTarget changes only this side, for targets whose lists
 * must be left alone.
 */
#include "game/battle/minds/unit_ai.h"

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/collider.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/skills/attack_range.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(UnitAI)
{
    OVERLOAD(onDie, IAttacker*);
    OVERLOAD(onDie);
}

namespace {

constexpr float SAFE_WALK_SPEED = 6;
constexpr float SELF_SKILL_USE_DISTANCE = 12;
constexpr double NEVER_AGAIN = 10000;
constexpr int WHOLE_FIELD_EVERY = 4; // one search of so many covers the whole field
constexpr float FOLLOW_DISTANCE_OUTER = 10;

}

// Distances are divided by this to get waiting times. The lower limit keeps a unit that can't move
// from dividing by zero: at 6, a distance of 12 counts as 2 seconds.
float UnitAI::walkSpeed() const { return std::max(unit().CurMoveSpeedW(), SAFE_WALK_SPEED); }

void UnitAI::onStart()
{
    m_HasStarted = true;
    unitCharInfo = unit().charInfo();
    const auto* npc = get<NPCAttribCPN>();
    // The settings of the spawn come before those on the object itself. With neither, aiPara keeps
    // its values.
    const NPCAiInfo* info = npc && npc->npcSpawnInfo ? npc->npcSpawnInfo->aiInfo.get() : get<NPCAiInfo>();
    if (info) aiPara = info->paraRec;

    bodyRadius = unitCharInfo ? unitCharInfo->bodyRadius : 0;
    // Also fills isNormalAttackBullet and normalAttackDelay, so it must come before armsLength,
    // which reads the delay.
    normalAttackRange = bodyRadius + unit().calcNormalAttackRange(isNormalAttackBullet, normalAttackDelay);
    const SkillEventInfo* blow = combo().empty() || !combo()[0] ? nullptr : combo()[0]->getEventInfo();
    // A blow may carry the unit forward before it lands. With a range of 3 and 1 covered by then,
    // the arms reach 2.
    armsLength = normalAttackRange - (blow && blow->locomotionEnable ? blow->locomotionZ.at(normalAttackDelay) : 0);
    skillAttackRange.clear();
    // Stays -1 without skills, and 0 if none of them is aimed at enemies.
    maxSkillAttackRange = unitCharInfo && !unitCharInfo->skillAttacks.empty() ? 0 : -1;
    if (unitCharInfo)
        for (const Ref<SkillInfo>& skill : unitCharInfo->skillAttacks) {
            // An empty entry counts as help, so that skillAttackRange still gets one value per
            // skill and both lists share their indexes.
            const bool isHelp = !skill || !(int(skill->targetMask) & int(SkillTargetEnum::HOSTILE));
            const SkillEventInfo* events = isHelp ? nullptr : skill->getEventInfo();
            bool isBullet;
            float delay, range = events ? calcAttackRange(*events, isBullet, delay) : 0;
            if (events && range == 0) range = calcEffectRange(*events);
            skillAttackRange.push_back(isHelp ? SELF_SKILL_USE_DISTANCE : bodyRadius + range);
            if (!isHelp) maxSkillAttackRange = std::max(maxSkillAttackRange, skillAttackRange.back());
        }

    const double now = clocks().game();
    searchTargetTime = now + 1;
    regularAttackTime = now - double(aiPara.regularAttackPeriod);
    lastAttackingTime = now;
    // A command given before the start is not overwritten by the settings.
    if (!hasBackgroundCommand) backgroundCommandType = aiPara.backgroundCommandType;
    spawnPosition = object().position();
    unit().beforeHitEvent.add(this, &UnitAI::onBeforeHit);
    unit().beingHitEvent.add(this, &UnitAI::onBeingHit);
    unit().reviveEvent.add(this, &UnitAI::onRevive);
}

void UnitAI::onUpdate()
{
    clearExpectMove();
    // Enters the AI in the leader's list again. onTargetLost leaves this to the next step, as it
    // must not change that list itself.
    if (std::exchange(m_MustRejoinLeader, false) && curFollowUnit) setFollowUnit(Ref(curFollowUnit).get());
    const double now = clocks().game();
    if (aiPara.activeSearchAttackTarget && now >= searchTargetTime && unit().isAcceptingAction()) searchTarget();
    if (lastDispersedPosFlag && now > lastDispersedExpireTime) lastDispersedPosFlag = false;
    if (curTarget)
        onUpdateTarget();
    else if (curFollowUnit)
        onUpdateFollow();
    else if (hasBackgroundCommand)
        onUpdateCommand();
    else if (isMoving() && searchTargetTime > now + 1)
        standStill(); // else it would walk on without end
}

// ---- looking for somebody

void UnitAI::searchTarget()
{
    if (curFollowUnit) return findNewTargetHasFollow();
    if (aiPara.attackInitiative < 0) {
        // A unit without initiative looks for nobody by itself. ChangeAiPara can bring the search
        // forward again.
        searchTargetTime = clocks().game() + NEVER_AGAIN;
        return;
    }
    if (hasBackgroundCommand && backgroundCommandType == CommandEnum::NORMAL_ATTACK && backgroundCommandTarget)
        return findNewTargetHasTarget();
    findNewTarget();
}

Unit* UnitAI::searchUnit(float maxDist, bool nearFollowUnit)
{
    return searchNearestTargetUnit(maxDist, [&](Unit& other) {
        return nearFollowUnit ? isValidTargetNearFollowUnit(other) : isValidTarget(other);
    });
}

void UnitAI::searchAgainIn(float from, float to)
{
    // The random part spreads the searches of many units over different steps.
    searchTargetTime = clocks().game() + double(chance().real(from, to));
}

void UnitAI::adopt(Unit& found)
{
    setTargetUnit(found);
    searchTargetCount = 0;
    // Must follow setTargetUnit, which clears the old target and may thereby pull the next search
    // to within 0.2 seconds.
    searchAgainIn(1.5f, 2);
}

void UnitAI::rest()
{
    searchTargetCount = 0;
    searchAgainIn(0.5f, 1);
}

void UnitAI::idleWait()
{
    constexpr int LONGEST = 16;
    standStill();
    ++searchTargetCount;
    // Waits longer after each failure: 0.4 to 0.5 seconds after the first, up to 3.4 to 3.5 from
    // the sixteenth on. adopt and rest set the count back.
    searchTargetTime =
        clocks().game() + double(chance().real(0.2f, 0.3f) + 0.2f * float(std::min(searchTargetCount, LONGEST)));
}

// Changes its target only for one that is clearly nearer, or that is reachable while a wall hides the present one.
void UnitAI::lookForNearer(bool nearFollowUnit, float soonestAgain)
{
    const float away = Vector3B::HDistance(object().position(), curTarget->object().position());
    // Near means within reach after a quarter of a second's walk. With speed 6, range 2 and a
    // target radius of 0.5 that is 1.5 + 2 + 0.5 = 4.
    const bool isNear = away <= walkSpeed() * 0.25f + normalAttackRange + curTargetBodyRadius;
    if (isNear && isOpenToBlows(away)) return rest();
    const float head = isNear ? 0 : walkSpeed() * 0.25f; // metres by which the new target must be nearer
    // For a target 10 away at speed 6, another must be within 8.5. This margin keeps the unit from
    // switching between two at a similar distance.
    Unit* nearer = searchUnit(away - head, nearFollowUnit);
    if (nearer && nearer != curTargetUnit.get()) return adopt(*nearer);
    ++searchTargetCount;
    // Looks again about when it would arrive, within limits: 30 away at speed 6 takes 5 seconds,
    // which a lower limit of 2 cuts to 3.
    searchTargetTime = clocks().game() + double(std::clamp(away / walkSpeed(), soonestAgain, soonestAgain + 1));
}

Unit* UnitAI::lookAround(bool nearFollowUnit)
{
    // True for counts of 3, 7, 11 and so on, so three searches nearby come before the first of the
    // whole field.
    const bool everywhere = searchTargetCount % WHOLE_FIELD_EVERY == WHOLE_FIELD_EVERY - 1;
    return searchUnit(everywhere ? ::NEVER : NEAR_DISTANCE, nearFollowUnit);
}

void UnitAI::findNewTarget()
{
    if (curTarget && curTarget->Targetable()) return lookForNearer(false, 2);
    if (Unit* found = lookAround(false)) return adopt(*found);
    idleWait();
}

// While it goes for a primary target, it fights only those who stand in its way.
void UnitAI::findNewTargetHasTarget()
{
    const bool hasTarget = curTarget && curTarget->Targetable(),
               isGoal = hasTarget && curTarget == backgroundCommandTarget;
    const float away = hasTarget ? Vector3B::HDistance(object().position(), curTarget->object().position()) : 0;
    // An opponent in the way is kept as long as normal attacks reach it, without a new search.
    if (hasTarget && !isGoal && away <= normalAttackRange + curTargetBodyRadius) return rest();
    Unit* near = searchUnit(normalAttackRange, false);
    if (near && near != curTargetUnit.get()) return adopt(*near);
    if (!hasTarget) return idleWait();
    if (isGoal) {
        ++searchTargetCount;
        searchAgainIn(0.5f, 1);
    } else if (near) {
        ++searchTargetCount;
        searchTargetTime = clocks().game() + double(std::clamp(away / walkSpeed(), 2.0f, 3.0f));
    } else {
        rest();
        // Comes after rest, so that the next search is pulled forward to within 0.2 seconds.
        aiClearTarget(true); // returns to its goal
    }
}

void UnitAI::findNewTargetHasFollow()
{
    if (Vector3B::HSqrDistance(object().position(), curFollowUnit->object().position()) >
        FOLLOW_DISTANCE_OUTER * FOLLOW_DISTANCE_OUTER) {
        // Too far from its leader, it drops its target so that onUpdate goes on to following.
        rest();
        return aiClearTarget(true);
    }
    if (curTarget && curTarget->Targetable() && isValidTargetNearFollowUnit(*curTarget)) return lookForNearer(true, 1);
    if (Unit* found = lookAround(true)) return adopt(*found);
    ++searchTargetCount;
    searchAgainIn(0.2f, 0.5f);
    aiClearTarget(true);
}

bool UnitAI::isValidTarget(IAttacked& candidate) const
{
    // Guests are attacked only after they have attacked.
    return defaultValidTarget(candidate) && (!candidate.IsGuestTarget() || isHostileGuest(candidate.GetInstanceID()));
}

bool UnitAI::isValidTargetNearFollowUnit(IAttacked& candidate) const
{
    if (!curFollowUnit || !isValidTarget(candidate)) return false;
    const float away = Vector3B::HDistance(candidate.object().position(), curFollowUnit->object().position());
    // Accepts those it can hit without leaving the outer circle around the leader. With a range of
    // 2, the distance from the leader plus the inner distance may be up to 12.
    return away + FOLLOW_DISTANCE_INNER <= normalAttackRange + FOLLOW_DISTANCE_OUTER;
}

void UnitAI::addHostileGuest(uint32_t targetInstanceID)
{
    if (hostileGuestID == 0) hostileGuestID = targetInstanceID;
}

// ---- having somebody

void UnitAI::measure(IAttacked& target)
{
    curTargetUnit = dynamic_cast<Unit*>(&target);
    // Set to 0 first, since a target that is not a unit has no attack of its own to measure.
    curTargetNormalAttackRange = 0;
    curTargetNormalAttackDelay = 0;
    if (curTargetUnit) {
        const CharBaseInfo* info = curTargetUnit->charInfo();
        bool isBullet;
        curTargetBodyRadius = info ? info->bodyRadius : 0;
        curTargetNormalAttackRange =
            curTargetBodyRadius + curTargetUnit->calcNormalAttackRange(isBullet, curTargetNormalAttackDelay);
        return;
    }
    const auto* body = target.object().get<Collider>();
    const Vector3 extents = body ? body->bounds().extents : Vector3(0);
    // The mean of both horizontal extents stands in for a radius: 1 and 3 give 2. Without a
    // collider it is 0.
    curTargetBodyRadius = (extents.x + extents.z) / 2;
}

void UnitAI::setTargetUnit(Unit& newTarget)
{
    if (curTargetUnit != &newTarget) setTarget(&newTarget);
}

void UnitAI::setTarget(IAttacked* newTarget)
{
    // Null does not clear the target here; aiClearTarget does that.
    if (!newTarget || curTarget == newTarget) return;
    // Must run while curTarget is still the old one, because it tells that one that the aim is
    // dropped.
    aiClearTarget(true);
    curTarget = newTarget;
    measure(*newTarget);
    IAttackedStatic::takeAim(*newTarget, unit());
    pathMoveEnable = false;
    lastDispersedPosFlag = false;
}

// Leaves the target's own lists as they are. Where the target lives on, the caller has to call
// dropAim before this, as the pointer is gone afterwards.
void UnitAI::clearCurTarget()
{
    if (!curTarget && !curTargetUnit) return;
    curTarget = nullptr;
    curTargetUnit = nullptr;
    nextSkillId = -1;
    nextSkillIdExpireTime = clocks().game();
    pathMoveEnable = false;
}

void UnitAI::aiClearTarget(bool willFindTarget)
{
    if (curTarget) IAttackedStatic::dropAim(*curTarget, unit());
    clearCurTarget();
    const double now = clocks().game();
    if (!willFindTarget)
        searchTargetTime = double(::NEVER);
    else if (searchTargetTime > now + 0.1)
        searchTargetTime = std::min(searchTargetTime, now + double(chance().real(0.1f, 0.2f)));
}

void UnitAI::replaceTarget(IAttacked* oldTarget, IAttacked* newTarget)
{
    if (!newTarget) return;
    if (curTarget == oldTarget) {
        curTarget = newTarget;
        // The ranges and the radius belong to the old target, so they are measured anew for its
        // replacement.
        measure(*newTarget);
        IAttackedStatic::takeAim(*newTarget, unit());
    }
    if (curFollowUnit && curFollowUnit.get() == dynamic_cast<Unit*>(oldTarget))
        setFollowUnit(dynamic_cast<Unit*>(newTarget));
    if (backgroundCommandTarget && backgroundCommandTarget == oldTarget) {
        IAttackedStatic::leaveReferers(*oldTarget, unit());
        backgroundCommandTarget = newTarget;
        newTarget->RefererList().push_back(static_cast<IAttackedReferer*>(&unit()));
    }
    if (!backgroundCommandAlternativeTargetsManageReferer || !backgroundCommandAlternativeTargets) return;
    // The new target joins the list only if the old one was in it, and goes to its end.
    if (std::erase(*backgroundCommandAlternativeTargets, oldTarget))
        backgroundCommandAlternativeTargets->push_back(newTarget);
}

// The target is being destroyed, so its lists must not be changed.
void UnitAI::onTargetLost(IAttacked* lostTarget)
{
    if (curTarget == lostTarget) clearCurTarget();
    if (backgroundCommandTarget == lostTarget) backgroundCommandTarget = nullptr;
    if (backgroundCommandAlternativeTargetsManageReferer && backgroundCommandAlternativeTargets)
        std::erase(*backgroundCommandAlternativeTargets, lostTarget);
    // A leader that is only hidden for a moment is followed again.
    if (Unit* leader = curFollowUnit.get(); leader && leader == dynamic_cast<Unit*>(lostTarget)) {
        // A leader that is dead or inactive is forgotten for good.
        if (leader->attrib().IsDead() || !leader->object().isActive())
            curFollowUnit = nullptr;
        else
            m_MustRejoinLeader = true;
    }
}

void UnitAI::onTargetSideChange(IAttacked* changeTarget)
{
    if (!curTarget || curTarget != changeTarget) return;
    // Unlike a lost target, this one lives on, so it is told that the aim is dropped.
    IAttackedStatic::dropAim(*changeTarget, unit());
    clearCurTarget();
}

void UnitAI::setFollowUnit(Unit* followUnit)
{
    // Leaving the old leader first avoids a second entry in the list when the same one is set
    // again. With null, following simply ends.
    clearFollowUnit();
    if (!followUnit) return;
    curFollowUnit = followUnit;
    curFollowBodyRadius = followUnit->charInfo() ? followUnit->charInfo()->bodyRadius : 0;
    followUnit->RefererList().push_back(static_cast<IAttackedReferer*>(&unit()));
    if (curTarget) lastDispersedPosFlag = false;
}

void UnitAI::clearFollowUnit()
{
    if (curFollowUnit) IAttackedStatic::leaveReferers(*curFollowUnit, unit());
    curFollowUnit = nullptr;
}

void UnitAI::ChangeAiPara(const NPCAiPara& npcAiPara)
{
    aiPara = npcAiPara;
    if (!aiPara.activeSearchAttackTarget) return aiClearTarget(false);
    // An earlier search keeps its time; a later one, even one put off without end, is brought to
    // half a second from now.
    searchTargetTime = std::min(searchTargetTime, clocks().game() + 0.5);
}

// ---- its life

void UnitAI::onDie(IAttacker*) { aiClearTarget(false); }
// Undoes the endless wait that onDie has set, otherwise a revived unit would not search again.
void UnitAI::onRevive() { searchTargetTime = clocks().game() + 0.5; }

// Takes the unit off the lists of its target, its leader and its goal, which would otherwise still
// name it after its end.
void UnitAI::destroyed()
{
    if (!unitComponent) return;
    aiClearTarget(false);
    clearFollowUnit();
    if (backgroundCommandTarget) IAttackedStatic::leaveReferers(*backgroundCommandTarget, unit());
    backgroundCommandTarget = nullptr;
}
