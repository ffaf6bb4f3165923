#pragma once
#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/units/skills/skill_event_scheduler.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_level_info.h"

#include <array>
#include <functional>

class Bullet;
struct AttackDamageEventArgs;

// Plays the events of skills. Base of units, ships and turrets: they add their own kinds of events and define where
// effects start, which targets are found and how a hit is delivered.
class SkillPerformer {
public:
    static constexpr int ACTION_PARTICLE_SLOT_COUNT = 8;
    static constexpr float MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE = 3;

    // A skill event that is being executed.
    struct Moment {
        const SkillEvent& event;
        SkillInfo* skillInfo; // null if the event only ends an effect
        int skilllevel;
        SkillEventInfo* skillEventInfo;
        bool postSkillOffEvent; // played by an action: its effects end with the action
        const SkillLevelInfo& level() const;
        const SkillEventLevelInfo* eventLevel() const
        {
            return skillEventInfo ? skillEventInfo->levelInfo(skilllevel) : nullptr;
        }
    };

    // Executes the events from `startTime` to `endTime` in their written order. Returns the time of the next one, or
    // NEVER.
    float executeSkillEvent(SkillInfo* skillInfo, int skilllevel, SkillEventInfo* skillEventInfo,
                            bool postSkillOffEvent, float startTime, float endTime);
    void executeSkillEvent(const Moment& moment);

    void addEndSkillEvent(SkillEventEnum type, int slot)
    {
        skillEventScheduler.AddSkillOffEventAtActionEnd(type, slot);
    }
    void removeEndSkillEvent(SkillEventEnum type, int slot)
    {
        skillEventScheduler.RemoveSkillOffEventAtActionEnd(type, slot);
    }
    bool hasEndSkillEvent(SkillEventEnum type, int slot) const
    {
        return skillEventScheduler.IsSkillOffEventAtActionEnd(type, slot);
    }

    // Removes the effect in a slot; a negative slot means all. With `emitOff` its particles fade out first, for at
    // most `maxRemainLife` seconds.
    void clearActionParticle(int fxSlot, float minRemainLife, float maxRemainLife, bool detachParent, bool emitOff);
    SceneObject* actionParticle(int fxSlot) const;

protected:
    // ---- how each of them does it
    virtual IAttacker& performer() = 0;
    virtual SceneObject& anchor(int bone, bool isUpToDate) = 0; // the performer itself if the bone is missing
    virtual void searchAll(const SearchArea& area, const Moment& moment,
                           const std::function<bool(IAttacked&)>& each) = 0;
    // `self` is the target of skills for oneself. `searchAll` finds all others, of whom one is chosen: the nearest, or
    // the one most straight ahead.
    virtual IAttacked* self() = 0;
    IAttacked* searchSingle(const SearchArea& area, const Moment& moment);
    IAttacked* searchFacing(const SearchArea& area, const Moment& moment);
    virtual void strike(IAttacked& target, const UnitBattleAttrib* attributes, AttackDamageEventArgs& args) = 0;
    virtual bool perform(const Moment& moment) = 0; // handles kinds of its own; false for all others
    virtual const Bullet* weaponBullet(const SkillEvent&) { return nullptr; } // replaces the event's bullet
    virtual float playSpeed() { return 1; }
    virtual float extraDuration() const { return 0; }
    virtual int bulletLayer(const Moment& moment); // decides whom its shots can hit
    virtual void fired(SceneObject& shot) { (void)shot; }

    // A copy of the event's template, placed as it says.
    static SceneObject& spawnAt(const SceneObject& anchor, const SkillEvent& event);
    static void playSound(const SkillEvent& event, class SoundSource* source);
    // Warns all enemies in the line of fire, the nearest one last.
    void warnDamageLine(const Moment& moment, const SceneObject& from);
    // Runs the events that end with the action, in reverse order.
    void runEndEvents();
    void run(const SkillEventExecuteParam& param);
    // Calls the summon handler of the battle, if there is one.
    void summon(const Moment& moment, float ownRadius, bool isNPCAttrib);

    SkillEventScheduler skillEventScheduler;

private:
    struct Slot {
        Ref<SceneObject> object;
        uint32_t flight = 0; // of a bullet, which is reused: a different number means another shot
    };
    void affectTargets(const Moment& moment, const class TargetEffect& effect);
    void fireBullet(const Moment& moment);
    void attachBullet(const Moment& moment);
    void emitParticle(const Moment& moment);
    void fireParticle(const Moment& moment);
    void aim(SceneObject& shot, const Moment& moment, const Bullet* prefab);
    Bullet& shoot(const Bullet& prefab, const Vector3& place, const Quaternion& rotation, const Moment& moment,
                  const SkillEvent* hit);
    Slot* slot(int fxSlot);

    std::array<Slot, ACTION_PARTICLE_SLOT_COUNT> m_CurActionParticles;
};
