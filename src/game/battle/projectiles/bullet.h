#pragma once
#include "engine/math/layer_mask.h"
#include "engine/object/scene_object.h"
#include "engine/physics/contact.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/tables/skills/skill_event.h"

#include <optional>

class SkillEventInfo;
class SkillInfo;
struct SkillLevelInfo;

// A moving object that hits what it touches: a shot, a wave, the edge of a blade. In each step it collects the targets
// that it touches and applies its event to them.
//
//     Bullet& shot = Bullet::InstantiateFromCache(*prefab, place, rotation);
//     shot.object().setLayer(layer);
//     shot.init(unit, skill, level, event, attributes, {});
//
// Used bullets are reused for later shots. To keep a pointer to one, store its `flight()` as well: once that has
// changed, it is another shot.
class Bullet : public Component, public IContactHandler {
public:
    // ---- templates
    Vector3 initLocalVelocity{0, 0, 0};
    float lifeTime = 1;
    Vector3 initLocalAngularVelocity{0, 0, 0};
    bool penetrateUnit = false;
    bool penetrateObstacle = false;
    LayerMask landsOn{0}; // floors, which other shots fly over
    Ref<SceneObject> explodeParticlePrefab;
    int cacheSize = 0; // unused bullets that are kept at most; 0 keeps none

    // A velocity other than zero replaces the template's.
    void init(IAttacker* srcUnit, SkillInfo* srcSkillInfo, int srcSkilllevel, const SkillEvent* srcBulletEvent,
              const UnitBattleAttrib& battleAttrib, const Vector3& overrideLocalVelocity);
    void DestroyBeforeLifeEnd();
    void onHit(Collider& other);
    void onLifeEnd();

    uint32_t flight() const { return m_Flight; } // 0 while it is unused
    float blastRadius() const;                   // how far it hurts where it bursts; 0 if it has to touch

    static int BulletsLayerId();
    static int NpcBulletsLayerId();
    static LayerMask CollideLayerMask(); // layers that stop an enemy's shot

    // ---- the spare ones, while a battle has switched them on
    static void CacheEnable();
    static void CacheDisable();
    static void ClearCache();
    static Bullet& InstantiateFromCache(const Bullet& bulletPrefab, const Vector3& initPos, const Quaternion& initRot);
    static void DestroyToCache(Bullet& bulletInstance);
    void leaveCache() { m_CacheKey = nullptr; } // it is destroyed at its end instead of being kept

protected:
    void fixedStep() override;
    void destroyed() override;
    void contactBegan(const Contact& contact) override { onHit(contact.other); }

private:
    using Targets = std::vector<Ref<IAttacked>>;

    const SkillLevelInfo* level() const;
    void comeDown();
    bool fallsOnSomebody();
    void onUnitCollidedCollected();
    void reach(const std::function<void(IAttacked&)>& act, bool isSingle);
    IAttacked* searchSingleTargetInLine() const;
    void damageTarget(IAttacked& target, struct AttackDamageEventArgs& args);
    void playExplodeParticle();
    bool isKnown(uint32_t id) const;
    void noteTrails();
    void clearTrails();
    void restoreTrailTime();
    void forgetFlight();

    Ref<IAttacker> m_SourceAttacker;
    int m_SourceSideId = 0;
    Ref<SkillInfo> m_SourceSkillInfo;
    int m_SourceSkilllevel = 1;
    Ref<SkillEventInfo> m_SourceSkillEventInfo;
    std::optional<SkillEvent> m_BulletEvent;
    UnitBattleAttrib m_AttackerBattleAttrib;

    Targets m_UnitCollided;                // since the last step
    std::vector<uint32_t> m_UnitHittedIds; // already hit, or no valid target
    bool m_HitObstacle = false;
    bool m_HasNews = false; // something was touched since the last step
    double m_LastHitSoundTime = 0;
    Ref<const Bullet> m_CacheKey; // the template it was made from
    bool m_InCache = false;
    uint32_t m_Flight = 0;
    std::vector<std::pair<Ref<class RibbonTrail>, float>> m_Trails; // with their own length

    DESCRIBED(Bullet, Component)
};

// A gun that has bullets of its own.
class BulletEmitter : public Component {
public:
    Ref<Bullet> bulletPrefab;
    Ref<Bullet> specialBulletPrefab;

    DESCRIBED(BulletEmitter, Component)
};
