/*
 * Adds, expires and removes the buffs and damage shields of a unit, together with the effects
 * attached to it. Colliding buffs displace one another by strength, while shields may coexist and
 * each absorb the same hit. After a change the earliest end is stored again, which tells onUpdate
 * when to look next. A change of buffs also outdates the modifiers, so the attributes follow at
 * the next read.
 */
#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/buff_info.h"

#include <limits>

// Buffs and shields of a unit.

namespace {

constexpr float SHIELDED_HEIGHT = 2.6f; // of the machine for which the effects of shields are made

template<class List>
double earliestEnd(const List& list)
{
    // An empty list ends NEVER, so no recheck falls due.
    double end = NEVER;
    for (const auto& entry : list) end = std::min(end, entry.expireTime);
    return end;
}

void drop(const Ref<SceneObject>& attachment)
{
    if (attachment) attachment->destroy();
}

}

// ---- buffs

void UnitAttribCPN::removeBuff(int index)
{
    // The cast turns a negative index into a huge one, so this test covers both ends.
    if (size_t(index) >= m_BuffArray.size()) return;
    drop(m_BuffArray[size_t(index)].attachment);
    m_BuffArray.erase(m_BuffArray.begin() + index);
    // Without this the removed buff would go on counting in the cached modifiers.
    setModifierVectorOutdate();
}

// Removes the buffs that fit the condition and raises one event. Returns whether there were any.
template<class Condition>
bool UnitAttribCPN::removeBuffsIf(const Condition& condition)
{
    bool any = false;
    // Runs backwards, because removing an entry shifts only those behind it, which have been
    // checked already.
    for (int index = int(m_BuffArray.size()) - 1; index >= 0; --index)
        if (condition(m_BuffArray[size_t(index)])) {
            removeBuff(index);
            any = true;
        }
    m_BuffRecheckTime = earliestEnd(m_BuffArray);
    if (any) onBuffChanged();
    return any;
}

void UnitAttribCPN::updateBuff()
{
    const double now = clocks().game();
    removeBuffsIf([&](const Buff& buff) { return buff.expireTime <= now; });
}

bool UnitAttribCPN::addBuff(BuffInfo& newBuffInfo, int modifierAdd, float durationAdd, bool realOrTest)
{
    // Clears expired buffs first, so that none of them can turn the new one away.
    updateBuff();
    Buff buff{.buffInfo = &newBuffInfo,
              .modifierValue = newBuffInfo.modifierValue + modifierAdd,
              .duration = newBuffInfo.duration + durationAdd};
    buff.expireTime = clocks().game() + double(buff.duration);
    // Of buffs in the same group only the strongest stays; of equal ones, the longest.
    const auto collides = [&](const Buff& other) { return other.buffInfo && other.buffInfo->isColliding(newBuffInfo); };
    // Compares absolute values, so a running -30 holds against a new +20. At equal strength a
    // running buff that ends at 15 gives way to one that ends at 18, and with equal ends the
    // running one stays.
    const auto isNoWeaker = [&](const Buff& other) {
        const int strength = std::abs(other.modifierValue), newStrength = std::abs(buff.modifierValue);
        return strength != newStrength ? strength > newStrength : other.expireTime >= buff.expireTime;
    };
    for (const Buff& other : m_BuffArray)
        if (collides(other) && isNoWeaker(other)) return false;
    if (!realOrTest) return true;

    // Whatever still collides here is weaker, or equally strong and shorter, since the loop above
    // returned otherwise.
    for (int index = int(m_BuffArray.size()) - 1; index >= 0; --index)
        if (collides(m_BuffArray[size_t(index)])) removeBuff(index);
    buff.attachment = hang(newBuffInfo.attachmentPrefab.get(), newBuffInfo.attachBoneName, false);
    m_BuffArray.push_back(buff);
    m_BuffRecheckTime = earliestEnd(m_BuffArray);
    setModifierVectorOutdate();
    onBuffChanged();
    return true;
}

bool UnitAttribCPN::cleanBuff(int minCleanLevel, int maxCleanLevel, bool realOrTest)
{
    const auto isCleaned = [&](const Buff& buff) {
        const BuffInfo* info = buff.buffInfo.get();
        // Both level limits are included. Buffs marked keepAtDead cannot be cleaned, and entries
        // without a record are removed at any level.
        return !info || (!info->keepAtDead && info->cleanLevel >= minCleanLevel && info->cleanLevel <= maxCleanLevel);
    };
    if (!realOrTest) return std::any_of(m_BuffArray.begin(), m_BuffArray.end(), isCleaned);
    return removeBuffsIf(isCleaned);
}

void UnitAttribCPN::clearBuff(bool keepAtDeadEnable)
{
    // With false, all buffs go; with true, as at death, those marked keepAtDead stay.
    removeBuffsIf([&](const Buff& buff) { return !keepAtDeadEnable || !buff.buffInfo || !buff.buffInfo->keepAtDead; });
}

// ---- shields

void UnitAttribCPN::removeDamageShield(int index)
{
    // A negative index becomes huge and is refused as well.
    if (size_t(index) >= m_DamageShieldArray.size()) return;
    drop(m_DamageShieldArray[size_t(index)].attachment);
    m_DamageShieldArray.erase(m_DamageShieldArray.begin() + index);
}

void UnitAttribCPN::updateDamageShield()
{
    const double now = clocks().game();
    const size_t before = m_DamageShieldArray.size();
    for (int index = int(before) - 1; index >= 0; --index)
        if (m_DamageShieldArray[size_t(index)].expireTime <= now) removeDamageShield(index);
    m_DamageShieldRecheckTime = earliestEnd(m_DamageShieldArray);
    // One event, however many shields ran out, and none if nothing did.
    if (m_DamageShieldArray.size() < before) onDamageShieldChanged();
}

bool UnitAttribCPN::addDamageShield(int damageRemain, int damagePerMax, float duration, SceneObject* attachmentPrefab,
                                    const std::string& attachBoneName, bool realOrTest)
{
    updateDamageShield();
    // Example: 100 plus 20 per cent of 2000 is 500. The 64-bit sum is capped, so a large
    // percentage cannot overflow the int.
    const int amount = int(std::min(damageRemain + int64_t(CurAttrib().hpMax) * damagePerMax / 100,
                                    int64_t(std::numeric_limits<int>::max())));
    const double end = clocks().game() + double(duration);
    // Refused only if a single shield both lasts at least as long and holds at least as much.
    for (const DamageShield& shield : m_DamageShieldArray)
        if (shield.expireTime >= end && shield.damageRemain >= amount) return false;
    if (!realOrTest) return true;

    for (int index = int(m_DamageShieldArray.size()) - 1; index >= 0; --index) {
        const DamageShield& shield = m_DamageShieldArray[size_t(index)];
        // Drops only shields that are worse in both respects. One of 500 until 10 and one of 200
        // until 20 stay side by side, as each is better in one way.
        if (shield.expireTime < end && shield.damageRemain < amount) removeDamageShield(index);
    }
    const Ref<SceneObject> look = hang(attachmentPrefab, attachBoneName, true);
    // Fits the effect to the body: a height of 5.2 doubles its size.
    if (const CharBaseInfo* body = m_Unit ? m_Unit->charInfo() : nullptr; look && body && body->bodyHeight > 0)
        look->setLocalScale(look->local().scale * (body->bodyHeight / SHIELDED_HEIGHT));
    m_DamageShieldArray.push_back({amount, amount, duration, end, look});
    m_DamageShieldRecheckTime = earliestEnd(m_DamageShieldArray);
    onDamageShieldChanged();
    return true;
}

// Every shield is reduced by the whole hit; the largest one decides how much is absorbed.
int UnitAttribCPN::absorbByShields(int damage)
{
    // Example with shields of 300 and 200: a hit of 250 leaves 50 on the first, removes the second
    // and lets nothing through. A hit of 400 removes both, and 100 gets through, measured against
    // the larger one.
    int through = damage;
    for (int index = int(m_DamageShieldArray.size()) - 1; index >= 0; --index) {
        DamageShield& shield = m_DamageShieldArray[size_t(index)];
        if (damage < shield.damageRemain) {
            shield.damageRemain -= damage;
            through = 0;
        } else {
            // A hit exactly as large as the shield uses it up and lets 0 through.
            through = std::min(through, damage - shield.damageRemain);
            removeDamageShield(index);
        }
    }
    return through;
}

int UnitAttribCPN::DamageShieldRemain() const
{
    int most = 0;
    for (const DamageShield& shield : m_DamageShieldArray) most = std::max(most, shield.damageRemain);
    return most;
}

float UnitAttribCPN::DamageShieldRemainRatio() const
{
    // The two maxima may come from different shields: 100 left of 500 beside a full 300 gives 300
    // / 500 = 0.6.
    int initial = 0;
    for (const DamageShield& shield : m_DamageShieldArray) initial = std::max(initial, shield.damageRemainInitial);
    const int remain = DamageShieldRemain();
    return remain < 1 || initial < 1 ? 0 : float(remain) / float(initial);
}

// The effect of a buff or shield, attached to a bone or to the unit itself.
Ref<SceneObject> UnitAttribCPN::hang(SceneObject* prefab, const std::string& boneName, bool followsAlways) const
{
    if (!prefab) return nullptr;
    SceneObject* root = m_Unit ? m_Unit->findRootBone(UnitDisplayModelType::Normal) : nullptr;
    SceneObject* bone = root && !boneName.empty() ? UnitModels::FindTransformRecursive(*root, boneName) : nullptr;
    // An effect that need not follow always is attached to the unit's own object when the bone is
    // not found.
    if (root && !bone && !followsAlways) bone = &object();
    if (bone) return &SceneObject::copy(*prefab, *bone);
    // Reached with no bone to attach to: the copy starts upright at the unit's position. With
    // followsAlways it then moves along with the unit; otherwise, on a unit without a root bone,
    // it stays where it was put.
    SceneObject& look = SceneObject::copy(*prefab, object().position(), NO_ROTATION);
    if (followsAlways) look.setParent(&object(), Keep::WORLD);
    return &look;
}
