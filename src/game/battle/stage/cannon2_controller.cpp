/*
 * Gives a turret its AI and keeps its hit points in step with the room. onUpdate(), called by the
 * turret in each fixed step, looks for a target when the search time has come, aims and fires at
 * it, and on the owner sends changed points. Incoming reports take another path: they are cached
 * on receipt, sorted by CleanUpQueue() and applied in frame order by the task
 * ProcessSnapShotQueue(). The search time and the frame counter are shared by many of the methods,
 * so their order matters.
 */
#include "game/battle/stage/cannon2_controller.h"

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/collider.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/stage/cannon2_attrib_cpn.h"
#include "game/battle/units/skills/attack_range.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"

#include <algorithm>

DESCRIBE(Cannon2Controller)
{
    OPTIONAL_FIELDS(cannonComponent);
    OVERLOAD(onDie, IAttacker*);
    OVERLOAD(onDie);
}

namespace {

constexpr double SOON = 0.5;

// Takes the wider horizontal half of the collider's bounds, and 0 without a collider.
float bodyRadiusOf(const IAttacked& target)
{
    const auto* body = target.object().get<Collider>();
    if (!body) return 0;
    const Vector3 half = body->bounds().extents;
    return std::max(half.x, half.z);
}

}

void Cannon2Controller::onStart()
{
    if (!cannonComponent) cannonComponent = get<Cannon2>();
    const Cannon2AttribCPN& attrib = *cannonComponent->attribComponent;
    aiPara = attrib.npcAiInfo ? attrib.npcAiInfo->paraRec : NPCAiPara::defaultPara;
    // Distances are measured from the centre, so the turret's own radius is added to the reach of
    // its skill.
    normalAttackRange = attrib.bodyRadius;
    if (const SkillEventInfo* events = cannonComponent->fireSkillInfo->getEventInfo()) {
        bool isBulletRange;
        float attackDelay;
        normalAttackRange += calcAttackRange(*events, isBulletRange, attackDelay);
    }
    cannonComponent->reviveEvent.add(this, &Cannon2Controller::onRevive);
    if (const ITurretRoom* room = ITurretRoom::current()) m_FrameIndex = room->FrameIndex();
    start(ProcessSnapShotQueue());
    // Without a room this client owns the turret; in a room the host does.
    SwitchToHostControlAI();
}

void Cannon2Controller::onUpdate()
{
    // Counts on while the turret is destroyed, because the timing of the reports depends on it.
    ++m_FrameIndex;
    if (cannonComponent->attribComponent->IsDead()) return;
    if (aiPara.activeSearchAttackTarget && clocks().game() >= searchTargetTime && cannonComponent->isAcceptingAction())
        findNewTarget();
    if (curTarget) onUpdateTarget();
    // Comes after the check for death, so a destroyed turret doesn't send its 0 points.
    if (cannonComponent->IsNetworkOwner()) SyncNetworkHp();
}

void Cannon2Controller::onRevive() { searchTargetTime = clocks().game() + SOON; }

void Cannon2Controller::ChangeAiPara(const NPCAiPara& npcAiPara)
{
    aiPara = npcAiPara;
    if (aiPara.activeSearchAttackTarget)
        searchTargetTime = std::min(searchTargetTime, clocks().game() + SOON);
    else
        aiClearTarget(false);
}

// ---- looking for somebody

void Cannon2Controller::searchIn(float least, float most)
{
    searchTargetTime = clocks().game() + double(chance().real(least, most));
}

void Cannon2Controller::findNewTarget()
{
    constexpr double HARDLY_EVER = 10000;
    constexpr float FAR = 32;
    constexpr int LOOKS_FAR_EVERY = 4, MOST_DELAYS = 16;
    // A negative initiative means that the turret doesn't look for targets by itself. The search
    // is put off by a long time instead of being tested again in each step.
    if (aiPara.attackInitiative < 0) {
        searchTargetTime = clocks().game() + HARDLY_EVER;
        return;
    }
    if (curTarget && curTarget->Targetable()) {
        const float distance = Vector3B::HDistance(curTarget->object().position(), object().position());
        // The radius is the distance to the present target, so somebody farther away isn't
        // considered.
        if (distance > normalAttackRange + curTargetBodyRadius)
            return searchAround(distance); // somebody nearer, perhaps
        searchTargetCount = 0;
        return searchIn(0.5f, 1);
    }
    const int tries = searchTargetCount;
    // The fourth, eighth and each further fourth try in a row looks as far as 32; the others only
    // as far as the turret can shoot.
    searchAround(tries % LOOKS_FAR_EVERY == LOOKS_FAR_EVERY - 1 ? FAR : normalAttackRange);
    if (searchTargetCount == 0) return;
    // Replaces the 2 to 3 seconds that searchAround() has set, and waits longer with each failure:
    // after 5 failures 1.2 to 1.3 s, and from 16 on 3.4 to 3.5 s.
    searchIn(0.2f, 0.3f);
    searchTargetTime += std::min(searchTargetCount, MOST_DELAYS) * 0.2;
}

void Cannon2Controller::searchAround(float radius)
{
    IAttacked* found =
        IAttackedStatic::searchNearestTarget(object().position(), radius, cannonComponent.get(),
                                             [this](IAttacked& target) { return isValidTarget(target); });
    // Finding the present target again counts as a failure too.
    if (!found || found == curTarget) {
        ++searchTargetCount;
    } else {
        setTarget(found);
        searchTargetCount = 0;
    }
    // Must follow setTarget(), which brings the search time forward through aiClearTarget().
    searchIn(2, 3);
}

bool Cannon2Controller::defaultValidTarget(IAttacked& candTarget) const
{
    return candTarget.isTargetType(cannonComponent.get(), cannonComponent->sideId, SkillTargetEnum::HOSTILE);
}

bool Cannon2Controller::isValidTarget(IAttacked& candTarget) const
{
    // A guest is a target only once it has been noted as hostile.
    return defaultValidTarget(candTarget) &&
           (!candTarget.IsGuestTarget() || isHostileGuest(candTarget.GetInstanceID()));
}

void Cannon2Controller::addHostileGuest(uint32_t targetInstanceID)
{
    // Only the first guest is remembered, as 0 means that there is none yet.
    if (hostileGuestID == 0) hostileGuestID = targetInstanceID;
}

void Cannon2Controller::onBeforeHit(Cannon2*, AttackDamageEventArgs* attackArgs)
{
    const auto* attacker = dynamic_cast<IAttacked*>(attackArgs->attacker.get());
    if (attacker && attacker->IsGuestTarget()) addHostileGuest(attacker->GetInstanceID());
}

// ---- aiming at him

void Cannon2Controller::onUpdateTarget()
{
    constexpr float TOO_NEAR = 0.001f; // to tell a direction
    Cannon2& cannon = *cannonComponent;
    if (!curTarget->Targetable() || !cannon.isAcceptingAction()) return;
    const float heading =
        Vector3B::EulerY(object().position(), curTarget->object().position(), cannon.ShootDirection(), TOO_NEAR);
    // Updated while the turret is idle, so it follows a moving target; the turret itself does the
    // turning.
    cannon.setTargetShootDirection(heading);
    if (clocks().game() <= lastShootTime + double(aiPara.regularAttackPeriod) || !aimsAt(*curTarget, heading)) return;
    const auto* unit = dynamic_cast<Unit*>(curTarget.get());
    // A unit still reacting to a hit is spared unless the settings allow it. The shot time isn't
    // touched, so the turret can fire as soon as the reaction ends.
    if (!aiPara.attackKnockDown && unit && unit->LatestActionEnum() == ActionEnum::BEING_HIT) return;
    cannon.Shoot();
    lastShootTime = clocks().game();
}

// Whether the target is in range and in the line of fire.
bool Cannon2Controller::aimsAt(const IAttacked& target, float heading) const
{
    constexpr float MARGIN = 0.1f;
    const float distance = Vector3B::HDistance(target.object().position(), object().position());
    // Turns the angle that is still missing into a sideways distance at the target. At 10 units, 3
    // degrees are about 0.52, which is enough for a radius of 0.5 with the margin; at 20 units
    // they are 1.05, which is not.
    const float miss =
        std::abs(angleDifference(heading, cannonComponent->ShootDirection())) * DEGREES_TO_RADIANS * distance;
    return distance <= normalAttackRange && miss <= curTargetBodyRadius + MARGIN;
}

void Cannon2Controller::takeTarget(IAttacked& newTarget)
{
    curTarget = &newTarget;
    curTargetBodyRadius = bodyRadiusOf(newTarget);
    IAttackedStatic::takeAim(newTarget, *cannonComponent);
}

void Cannon2Controller::setTarget(IAttacked* newTarget)
{
    if (curTarget == newTarget) return;
    // The old target must be released before the new one is stored, since aiClearTarget() works on
    // curTarget. With a null target this also plans a search soon.
    aiClearTarget(true);
    if (newTarget) takeTarget(*newTarget);
}

void Cannon2Controller::replaceTarget(IAttacked* oldTarget, IAttacked* newTarget)
{
    if (oldTarget && curTarget == oldTarget && newTarget) takeTarget(*newTarget);
}

void Cannon2Controller::onTargetLost(IAttacked* lostTarget)
{
    // Only forgets the target, without dropAim(); the search time stays as it was.
    if (lostTarget && curTarget == lostTarget) curTarget = nullptr;
}

void Cannon2Controller::onTargetSideChange(IAttacked* changeTarget)
{
    // A target that changed sides but is still hostile is kept.
    if (changeTarget && curTarget == changeTarget && !defaultValidTarget(*changeTarget)) aiClearTarget(true);
}

void Cannon2Controller::aiClearTarget(bool willFindTarget)
{
    if (IAttacked* old = curTarget.get()) {
        IAttackedStatic::dropAim(*old, *cannonComponent);
        curTarget = nullptr;
        cannonComponent->ClearTargetShootDirection();
    }
    if (willFindTarget)
        searchTargetTime = std::min(searchTargetTime, clocks().game() + double(chance().real(0.1f, 0.2f)));
    else
        searchTargetTime = double(::NEVER);
}

// ---- in a room

void Cannon2Controller::SwitchToHostControlAI()
{
    const ITurretRoom* room = ITurretRoom::current();
    cannonComponent->SetNetworkOwner(!room || room->IsHost());
}

void Cannon2Controller::SyncNetworkHp()
{
    const int hp = cannonComponent->attribComponent->CurHp();
    ITurretRoom* room = ITurretRoom::current();
    if (hp == m_LastSyncHp) return;
    // Noted even without a room, so each value is handled once.
    m_LastSyncHp = hp;
    if (room) room->sendTurretHp(cannonComponent->RoomUnitUniqueId(), hp);
}

void Cannon2Controller::ReceiveMessagePack(const TurretNews& news)
{
    // Only stores the report. It is worked on in the fixed step, so it can't change the turret in
    // the middle of something else.
    if (cannonComponent) m_CachedQueue.push_back(news);
}

// Sorts the received reports. True if there are hit points to take over.
bool Cannon2Controller::CleanUpQueue()
{
    constexpr int DELAY = 15; // frames behind the newest news, at most
    constexpr int SIDES = 4;
    if (m_CachedQueue.empty()) return false;
    int newest = 0;
    // Empties the queue at once; what remains of the batch is dropped when a destruction ends the
    // loop early.
    for (const TurretNews& news : std::exchange(m_CachedQueue, {})) {
        newest = std::max(newest, news.FrameIndex);
        if (!news.value) continue; // invalid or not needed
        if (news.kind == TurretNews::Kind::HIT_POINTS) m_SnapShotQueue.push_back(news);
        if (news.kind != TurretNews::Kind::DESTROYED || *news.value < 0 || *news.value >= SIDES) continue;
        // The side must be set before setDead(), whose message leads to onDie(), where it is read.
        // Older hit points are cleared so that they can't be applied afterwards.
        cannonComponent->setPendingChangeSideId(*news.value);
        m_SnapShotQueue.clear();
        cannonComponent->attribComponent->setDead(nullptr);
        return false;
    }
    // Brings the frame counter back in line when it is ahead of the news or more than 15 behind.
    // With news of frame 100, a counter at 120 or at 80 becomes 85, while 90 stays. The wider type
    // keeps the difference from overflowing.
    if (newest < m_FrameIndex || int64_t(newest) - m_FrameIndex > DELAY) {
        m_LastExecuteFrame = m_FrameIndex = newest - DELAY;
        m_WaitFrame = true;
    }
    // The owner counts the points itself and ignores those of others.
    if (cannonComponent->IsNetworkOwner()) {
        m_SnapShotQueue.clear();
        return false;
    }
    // Stable, so reports of the same frame keep the order in which they came.
    std::ranges::stable_sort(m_SnapShotQueue, {}, &TurretNews::FrameIndex);
    return true;
}

// Runs on as a task beside onUpdate(). If sorting leaves nothing to apply, the next CleanUpQueue()
// finds an empty cache and the task waits for a step, so it doesn't spin.
Task Cannon2Controller::ProcessSnapShotQueue()
{
    while (true) {
        while (!CleanUpQueue()) co_await nextFixedStep();
        while (!m_SnapShotQueue.empty()) {
            const TurretNews news = m_SnapShotQueue.front();
            // A report older than the last one applied is dropped, so late news can't undo a newer
            // value.
            if (news.FrameIndex >= m_LastExecuteFrame) {
                m_LastExecuteFrame = news.FrameIndex;
                while (m_WaitFrame && m_FrameIndex < news.FrameIndex) co_await nextFixedStep();
                cannonComponent->UpdateServerHp(*news.value);
                // Only the first report after a correction of the counter waits for its frame.
                // With the counter at 85 and reports for 90 and 95, the first waits until 90 and
                // the second follows at once.
                m_WaitFrame = false;
            }
            m_SnapShotQueue.erase(m_SnapShotQueue.begin());
        }
    }
}
