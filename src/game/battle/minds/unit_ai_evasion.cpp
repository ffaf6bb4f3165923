/*
 * Lets the unit evade in two ways. Before a hit, onBeforeHit may pend a dash with a short
 * protection, either soon after getting up or with a chance that grows with the hits counted by
 * onBeingHit. Against a shot, warnDamageLine fills the lastDispersed fields that planDetour also
 * uses, so getDispersedPos hands out the dodge like any other detour.
 */
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"

// How the AI dodges attacks.

namespace {

constexpr double WAKEUP_DASH_TIME_LIMIT = 0.1;
constexpr float WAKEUP_DASH_INVINCIBLE_TIME = 0.6f;
constexpr float HIT_COUNTER_DASH_INVINCIBLE_TIME = 0.3f;
constexpr double DODGE_PAUSE = 0.6;
constexpr float SHOT_SPEED = 15; // assumed speed of shots
constexpr float SHOT_WARNING = 0.35f;
constexpr float SHOT_RADIUS = 0.25f;
constexpr float SPARE_LOW = 2, EVADE_PROB_LOW = 0.4f;
constexpr float SPARE_HIGH = 5, EVADE_PROB_HIGH = 0.8f;

bool happens(float probability) { return probability > 0 && chance().real(0, 1) < probability; }

}

bool UnitAI::canDash() const
{
    // A dash may cut into a melee attack but not follow directly on another dash.
    const ActionEnum latest = unit().LatestActionEnum();
    return latest != ActionEnum::DASH_STEP && stepSkillInfo &&
           (unit().isAcceptingAction() || latest == ActionEnum::MELEE_ATTACK) &&
           unit().canPaySkillCost(ActionEnum::DASH_STEP, stepSkillInfo.get(), -1, 1);
}

void UnitAI::onBeforeHit(Unit*, AttackDamageEventArgs* attackArgs)
{
    IAttacker* attacker = attackArgs ? attackArgs->attacker.get() : nullptr;
    if (!disablePassiveAction) {
        // With a wakeup at 10 and a normalAttackDelay of 0.5 this dash is possible until 10.6.
        const bool justGotUp = clocks().game() < lastWakeupTime + double(normalAttackDelay) + WAKEUP_DASH_TIME_LIMIT;
        if (aiPara.wakeupDashProb > 0 && justGotUp && canDash() && happens(aiPara.wakeupDashProb)) {
            pendEcapeDamageDashStep(attacker);
            unit().addProtectFurtherDamage(WAKEUP_DASH_INVINCIBLE_TIME);
        }
        const SkillLevelInfo* level =
            attackArgs && attackArgs->skillInfo ? attackArgs->skillInfo->levelInfo(attackArgs->skilllevel) : nullptr;
        const bool isOrdinary = level && level->spCost == 0; // it dodges only normal attacks
        // Each counted hit raises the chance up to a ceiling: with 0.1 per hit and at most 0.35,
        // three hits give 0.3 and five give 0.35. The dash sets the count back to 0.
        const float probability =
            std::min(aiPara.hitCounterDashProbInc * float(hitCounterBetweenDash), aiPara.hitCounterDashMaxProb);
        if (aiPara.hitCounterDashProbInc > 0 && isOrdinary && canDash() && happens(probability)) {
            pendEcapeDamageDashStep(attacker);
            unit().addProtectFurtherDamage(HIT_COUNTER_DASH_INVINCIBLE_TIME);
            hitCounterBetweenDash = 0;
        }
    }
    // Stands outside the check of disablePassiveAction, so a guest is noted even by a unit that
    // does not dodge.
    const auto* guest = dynamic_cast<const IAttacked*>(attacker);
    if (guest && guest->IsGuestTarget()) addHostileGuest(guest->GetInstanceID());
}

void UnitAI::onBeingHit(Unit*, AttackDamageEventArgs*)
{
    if (!disablePassiveAction) ++hitCounterBetweenDash;
}

// Dashes towards the enemy and past it.
void UnitAI::pendEcapeDamageDashStep(IAttacker* attacker)
{
    Vector3 way(0);
    if (curTarget)
        way = curTarget->object().position() - object().position();
    else if (attacker)
        way = attacker->object().position() - object().position();
    const float close = normalAttackRange + DASH_STEP_DIST;
    // The scatter varies the line past a close enemy. With neither target nor attacker `way` is
    // zero, which counts as close, so the scatter alone gives the direction.
    if (Vector3B::HSqrMagnitude(way) <= close * close) {
        const Vector2 scatter = chance().inCircle() * (curTargetBodyRadius + bodyRadius);
        way += Vector3(scatter.x, 0, scatter.y);
    }
    unit().setPendingAction(ActionEnum::DASH_STEP, stepSkillInfo.get(), Vector3B::EulerY(way), 0);
}

void UnitAI::warnDamageLine(IAttacker* sourceUnit, const Vector3& startPos, const Vector3& lineDir, float, bool)
{
    if (!sourceUnit || !aiPara.analyzeAction || !Unit::isHostileSide(sourceUnit->SideId(), unit().sideId)) return;
    const double now = clocks().game();
    const float speed = unit().CurMoveSpeedW(), clear = bodyRadius + SHOT_RADIUS;
    const Vector3 seen = object().position() - startPos;
    float aside = Vector3B::HCrossProduct(seen, lineDir);
    Vector3 escape{-lineDir.z, 0, lineDir.x};
    if (aside < 0) {
        escape = -escape;
        aside = -aside;
    }
    // lineDir must have length 1, as the dot product serves as a distance. With clear 0.75, a unit
    // 6 along the line, 0.375 beside it and at speed 4 has 6 / 15 + 0.35 = 0.75 seconds and a
    // spare of 0.375 + 3 - 0.75 = 2.625. That is halfway between 2 and 5 times clear, so it dodges
    // with probability 0.6.
    const float time = glm::dot(seen, lineDir) / SHOT_SPEED + SHOT_WARNING;
    float spare = aside + time * speed - clear;
    if (spare < 0) return; // too late
    if (!happens(blend(EVADE_PROB_LOW, EVADE_PROB_HIGH, inverseBlend(SPARE_LOW * clear, SPARE_HIGH * clear, spare))))
        return;

    lastDispersedPosFlag = true;
    lastDispersedNeedDash = false;
    if (unit().LatestActionEnum() == ActionEnum::MELEE_ATTACK) {
        spare = 0;
        if (happens(aiPara.dashOnArrowProb)) {
            unit().clearBufferedAction();
            delayAttackFlag = AttackDelay::PAUSE;
            delayAttackTime = now + DODGE_PAUSE;
            lastDispersedNeedDash = true;
        }
    }
    // Added to the present distance this gives clear + aside / 2 from the line, never less than
    // clear.
    lastDispersedPos = object().position() + escape * (clear - aside / 2);
    if (curTarget) {
        const Vector3 toTarget = curTarget->object().position() - object().position();
        lastDispersedPos += lineDir * (sign(glm::dot(toTarget, lineDir)) * spare * speed / SHOT_SPEED) +
                            escape * std::max(Vector3B::HDotProduct(toTarget, escape), 0.0f);
    }
    lastDispersedMyPos = object().position();
    lastDispersedTargetPos = sourceUnit->object().position();
    // Keeps getDispersedPos from planning another detour over the dodge for the next second.
    lastDispersedDetectTime = now;
    lastDispersedExpireTime = now + double(time);
}
