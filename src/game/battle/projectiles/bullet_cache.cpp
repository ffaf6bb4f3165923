/*
 * Hands out bullets for shots and takes them back, so that a template's used bullets fly again.
 * Spare ones lie in lists in one shared cache, under the id of the template at the root of their
 * copy chain. InstantiateFromCache takes a spare or makes a copy and gives it a new flight number;
 * DestroyToCache strips it and stores it, or destroys it if the cache is off or the list is full.
 * m_InCache tells whether a bullet lies in a list.
 */
#include "engine/object/static.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/projectiles/rotate_towards.h"
#include "game/tables/skills/skill_event_info.h"

#include <unordered_map>

// Keeps used bullets to reuse them for the next shots of the same template.

namespace {

using Idle = std::vector<Ref<Bullet>>;

struct Cache {
    bool isOn = false;
    std::unordered_map<uint32_t, Idle> idle; // by template
    uint32_t flights = 0;
};

Cache& cache()
{
    static Static<Cache> s_BulletCache;
    return *s_BulletCache;
}

}

void Bullet::CacheEnable() { cache().isOn = true; }

void Bullet::CacheDisable()
{
    ClearCache();
    cache().isOn = false;
}

void Bullet::ClearCache()
{
    // The map is emptied before the bullets go: `destroyed()` erases from that same map, which
    // mustn't happen while it is being walked.
    const auto idle = std::exchange(cache().idle, {});
    for (const auto& [key, bullets] : idle)
        for (const Ref<Bullet>& bullet : bullets)
            if (bullet) {
                bullet->m_InCache = false;
                bullet->object().destroy();
            }
}

Bullet& Bullet::InstantiateFromCache(const Bullet& bulletPrefab, const Vector3& initPos, const Quaternion& initRot)
{
    // The template may itself be a bullet made from another one. Following the keys to the end
    // lets all its descendants share one list.
    const Bullet* root = &bulletPrefab;
    while (root->m_CacheKey) root = root->m_CacheKey.get();

    Bullet* taken = nullptr;
    // Taken from the back, and entries whose bullet no longer exists are dropped on the way.
    if (const auto found = cache().idle.find(root->instance()); found != cache().idle.end())
        while (!taken && !found->second.empty()) {
            taken = found->second.back().get();
            found->second.pop_back();
        }
    if (!taken) {
        taken = &SceneObject::copy(bulletPrefab, initPos, initRot);
        taken->noteTrails();
        taken->m_CacheKey = root;
        taken->m_Flight = ++cache().flights;
        return *taken;
    }
    Bullet& bullet = *taken;
    SceneObject& object = bullet.object();
    bullet.m_InCache = false;
    object.setPosition(initPos);
    object.setRotation(initRot);
    object.setLayer(bulletPrefab.object().layer());
    // The spare may have been made from another template of the same root, so these values come
    // from the one passed in.
    bullet.initLocalVelocity = bulletPrefab.initLocalVelocity;
    bullet.lifeTime = bulletPrefab.lifeTime;
    bullet.penetrateUnit = bulletPrefab.penetrateUnit;
    bullet.penetrateObstacle = bulletPrefab.penetrateObstacle;
    Body* body = bullet.get<Body>();
    if (const Body* source = bulletPrefab.get<Body>(); source && body) {
        body->setKinematic(source->isKinematic());
        body->setUseGravity(source->usesGravity());
        body->setVelocity(Vector3(0));
        body->setSpin(Vector3(0));
    }
    auto* turner = bullet.get<RotateTowardsTransform>();
    if (const auto* source = bulletPrefab.get<RotateTowardsTransform>(); source && turner)
        turner->maxSpeed = source->maxSpeed;
    bullet.clearTrails();
    object.setOn(true);
    // A new number for each shot: a bullet that flew as 1 and is reused next flies as 2, so
    // whoever stored 1 can tell that its shot is over.
    bullet.m_Flight = ++cache().flights;
    return bullet;
}

void Bullet::forgetFlight()
{
    m_Flight = 0;
    m_SourceAttacker = nullptr;
    m_SourceSkillInfo = nullptr;
    m_SourceSkillEventInfo = nullptr;
    m_BulletEvent.reset();
    m_UnitCollided.clear();
    m_UnitHittedIds.clear();
    m_HitObstacle = false;
    m_HasNews = false;
    cancelAllCalls();
    if (auto* turner = get<RotateTowardsTransform>()) turner->ClearTarget();
    for (Collider* collider : object().getBelow<Collider>()) collider->ignoreNobody();
}

void Bullet::DestroyToCache(Bullet& bullet)
{
    // A bullet that is handed back twice must not enter the list twice, or two shots would share
    // it.
    if (bullet.m_InCache) return;
    const Bullet* root = bullet.m_CacheKey.get();
    SceneObject& object = bullet.object();
    if (!root && !object.isActive()) return;
    Idle* idle = root && root->cacheSize > 0 && cache().isOn ? &cache().idle[root->instance()] : nullptr;
    // With a cacheSize of 2 and two spares in the list, a third bullet is destroyed.
    if (!idle || int(idle->size()) >= root->cacheSize) {
        bullet.m_Flight = 0;
        object.destroy();
        return;
    }
    bullet.forgetFlight();
    object.setOn(false);
    object.setParent(nullptr, Keep::WORLD);
    idle->push_back(&bullet);
    bullet.m_InCache = true;
}

void Bullet::destroyed()
{
    // Only a bullet that lies in a list has to be taken out of it; ClearCache resets the flag
    // first and so skips this.
    if (!m_InCache || !m_CacheKey) return;
    if (const auto found = cache().idle.find(m_CacheKey.instance()); found != cache().idle.end())
        std::erase(found->second, this);
}
