#include "engine/math/rotation.h"
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/collider.h"
#include "engine/render/ground_mark.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/target_effects.h"
#include "game/battle/projectiles/rotate_towards.h"
#include "game/battle/units/actions/action_skill.h"
#include "game/battle/units/skills/attack_range.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>

// Shows on the ground whom an announced skill will reach, from the moment its machine winds up until the last blow. The
// mark fills up: when it is full, the first blow lands or the first shot is fired. Shots that follow their target have
// no way that one could leave: their mark lies around him, until the last one is there.
class DangerMark : public Component {
protected:
    void started() override;
    void lateFrame() override;

private:
    void measure(const SkillInfo& skill, int level);
    float freeWay(float way) const;
    void put(const Vector3& place);
    float flight() const; // seconds until a shot is where its target stands

    Ref<GroundMark> mark;
    Ref<Unit> m_Unit;
    Ref<SkillInfo> m_Skill; // none while nothing is announced
    float m_Reach = 0;      // from the machine, where the first blow lands
    float m_WindUp = 0;     // seconds before the skill begins
    float m_FirstBlow = 0;  // seconds on the clock of the skill
    float m_LastBlow = 0;
    float m_Arrival = 0;    // until then it gets ahead itself
    bool m_Follows = false; // its shots follow their target
    float m_ShotSpeed = 0;  // 0 if it fires none, or such as mark the place where they come down
    double m_Over = 0;      // when the last shot arrives

    DESCRIBED(DangerMark, Component)
};

DESCRIBE(DangerMark) { FIELDS(mark); }

void DangerMark::started()
{
    m_Unit = get<Unit>();
    mark->object().setOn(false);
}

void DangerMark::lateFrame()
{
    Unit* unit = m_Unit.get();
    const bool isDangerous =
        unit && !unit->ControlDisabled() && Unit::isHostileSide(unit->SideId(), Unit::PLAYER_SIDEID);
    const Action* action = isDangerous ? unit->CurAction() : nullptr;
    float untilSkill = 0, played = 0; // seconds
    if (const auto* windUp = dynamic_cast<const ActionSkillAttackAI*>(action)) {
        if (windUp->announced() != m_Skill.get() && windUp->announced()) {
            measure(*windUp->announced(), windUp->announcedLevel());
            m_WindUp = windUp->attackTime();
        }
        m_Skill = windUp->announced();
        untilSkill = std::max(m_WindUp - unit->CurActionPlayedTime(), 0.0f);
    } else if (action && action->actionEnum == ActionEnum::SKILL_ATTACK && m_Skill == unit->CurActionSkillInfo()) {
        played = unit->CurActionPlayedTime();
        if (played <= m_LastBlow) m_Over = clocks().game() + double(m_LastBlow - played + flight());
    } else if (!isDangerous || !m_Follows || clocks().game() >= m_Over) {
        m_Skill = nullptr;
    }
    const IAttacked* followed = m_Skill && m_Follows ? unit->aimedAt() : nullptr;
    const bool isOver = played > m_LastBlow && clocks().game() >= m_Over;
    const bool isShown = m_Skill && m_LastBlow > 0 && !isOver && (followed || !m_Follows);
    mark->object().setOn(isShown);
    if (!isShown) return;
    const float rest = untilSkill + std::max(m_FirstBlow - played, 0.0f);
    mark->filled = followed ? 0 : 1 - rest / (m_WindUp + m_FirstBlow);

    if (followed) {
        mark->halfSize.y = m_Reach;
        return put(unit->object().world().pointToLocal(followed->object().position()));
    }

    // On its way it still moves, unless somebody stands before it.
    const SkillEventInfo& events = *m_Skill->getEventInfo();
    float way = 0;
    if (events.locomotionEnable && played < m_Arrival)
        way = (events.locomotion(m_Arrival) - events.locomotion(played)).z * unit->locomotionShare(*m_Skill);
    const bool isRound = mark->opening >= GroundMark::ALL_ROUND;
    if (isRound) way = freeWay(way);
    const float length = isRound ? m_Reach : m_Reach + way;
    mark->halfSize.y = mark->opening > 0 ? length : length / 2;
    put({0, 0, isRound ? way : mark->opening > 0 ? 0 : length / 2});
}

float DangerMark::flight() const
{
    constexpr float DETOUR = 0.6f; // seconds for which those that follow somebody fly aside first
    const IAttacked* target = m_ShotSpeed > 0 ? m_Unit->aimedAt() : nullptr;
    if (!target) return 0;
    return distance(target->object().position(), m_Unit->object().position()) / m_ShotSpeed + (m_Follows ? DETOUR : 0);
}

// Keeps its height above the machine.
void DangerMark::put(const Vector3& place)
{
    mark->object().setLocalPosition({place.x, mark->object().localPosition().y, place.z});
}

// How far the machine gets ahead before it runs into somebody.
float DangerMark::freeWay(float way) const
{
    const SceneObject& self = m_Unit->object();
    for (const Ref<Unit>& other : Unit::livingUnits()) {
        if (!other || other == m_Unit || !other->characterController || !m_Unit->characterController) continue;
        const float bodies = m_Unit->characterController->radius() + other->characterController->radius();
        const Vector3 place = inverse(self.rotation()) * (other->object().position() - self.position());
        if (place.z > 0 && std::abs(place.x) < bodies / 2) way = std::min(way, std::max(place.z - bodies, 0.0f));
    }
    return way;
}

// The farthest of all areas in which the skill strikes. Both bodies count: whose middle is outside is safe.
void DangerMark::measure(const SkillInfo& skill, int level)
{
    constexpr float SHOT = 0.3f, AROUND = 1;
    m_Reach = m_FirstBlow = m_LastBlow = m_ShotSpeed = 0;
    m_Over = 0;
    m_Follows = false;
    const SkillEventInfo* info = skill.getEventInfo();
    const SkillLevelInfo* numbers = skill.levelInfo(level);
    if (!info || !numbers || (int(skill.targetMask) & int(SkillTargetEnum::HOSTILE)) == 0) return;
    const auto radius = [](const Unit* unit) { return unit && unit->charInfo() ? unit->charInfo()->bodyRadius : 0; };
    const float victim = radius(Unit::controlUnit()), bodies = radius(m_Unit.get()) + victim;
    bool isShot, pushes = false;
    float delay;
    const float range = calcAttackRange(*info, isShot, delay);
    for (const SkillEvent& event : info->events) {
        const SceneObject* made = event.paraPrefab.get();
        float reach, opening = 0, halfWidth = 0;
        if (event.skillEventType == SkillEventEnum::FIRE_BULLET) {
            const auto* turner = made ? made->get<RotateTowardsIAttacked>() : nullptr;
            const SkillEvent* hit = info->bulletEvent(event.para1);
            m_Follows = hit && turner && turner->limitAngle >= GroundMark::ALL_ROUND;
            reach = m_Follows ? std::max(numbers->adjustDamageEulerAngles(*hit).z, AROUND) + victim : range;
            opening = m_Follows ? GroundMark::ALL_ROUND : 0;
            halfWidth = SHOT + victim;
            m_ShotSpeed = made && made->getFirstBelow<GroundMark>() ? 0 : event.paraVelocity.z;
        } else if (event.skillEventType == SkillEventEnum::ATTACH_BULLET && made && made->get<Collider>()) {
            const Vector3 front = made->get<Collider>()->bounds().highest();
            reach = front.z + victim;
            halfWidth = front.x + victim;
            pushes = true;
        } else if (event.skillEventType == SkillEventEnum::DETACH_BULLET && pushes) {
            m_LastBlow = event.eventTime;
            continue;
        } else if (event.skillEventType == SkillEventEnum::EMIT_BOMB) {
            if (!made || made->getFirstBelow<GroundMark>()) continue; // marks its own place
            reach = calcBombReach(*made) + victim;
            opening = GroundMark::ALL_ROUND;
        } else if (TargetEffect(event)) {
            const Vector3 box = numbers->adjustDamageRect(event), sector = numbers->adjustDamageEulerAngles(event);
            reach = std::max(box.z, sector.z) + bodies;
            opening = sector.z > 0 ? sector.y : 0;
            halfWidth = box.x + bodies;
        } else {
            continue;
        }
        if (m_LastBlow <= 0) m_FirstBlow = event.eventTime;
        m_LastBlow = std::max(m_LastBlow, event.eventTime);
        if (reach <= m_Reach) continue;
        m_Reach = reach;
        mark->opening = opening;
        mark->halfSize.x = halfWidth;
    }
    m_Arrival = pushes ? m_LastBlow : m_FirstBlow;
}
