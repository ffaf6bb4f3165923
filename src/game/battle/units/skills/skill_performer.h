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

// Plays the events of skills. What units, ships and turrets do alike stands here; each adds its own kinds and says
// where things start, whom it finds and how it strikes.
class SkillPerformer {
public:
    static constexpr int ACTION_PARTICLE_SLOT_COUNT = 8;
    static constexpr float MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE = 3;

    // One event of a skill, now.
    struct Moment {
        const SkillEvent& event;
        SkillInfo* skillInfo; // none for what only ends something
        int skilllevel;
        SkillEventInfo* skillEventInfo;
        bool postSkillOffEvent; // an action plays it: what it switches on ends with the action
        const SkillLevelInfo& level() const;
        const SkillEventLevelInfo* eventLevel() const
        {
            return skillEventInfo ? skillEventInfo->levelInfo(skilllevel) : nullptr;
        }
    };

    // Runs the events from `startTime` up to `endTime` in the order in which they are written; answers when the next
    // one is due, or NEVER.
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

    // Lets go of what stands in a slot; below 0 all of them. With `emitOff` it fades, for as long as its particles live
    // but at most `maxRemainLife`.
    void clearActionParticle(int fxSlot, float minRemainLife, float maxRemainLife, bool detachParent, bool emitOff);
    SceneObject* actionParticle(int fxSlot) const;

    SkillEventScheduler skillEventScheduler;

protected:
    // ---- how each of them does it
    virtual IAttacker& performer() = 0;
    virtual SceneObject& anchor(int bone, bool isUpToDate) = 0; // bones that are not there are the performer itself
    virtual void searchAll(const SearchArea& area, const Moment& moment,
                           const std::function<bool(IAttacked&)>& each) = 0;
    // `self` is whom a skill for oneself means; others are found by `searchAll`: the nearest, or the one most straight
    // ahead.
    virtual IAttacked* self() = 0;
    IAttacked* searchSingle(const SearchArea& area, const Moment& moment);
    IAttacked* searchFacing(const SearchArea& area, const Moment& moment);
    virtual void strike(IAttacked& target, const UnitBattleAttrib* attributes, AttackDamageEventArgs& args) = 0;
    virtual bool perform(const Moment& moment) = 0; // its own kinds; false: it has nothing of its own for this one
    virtual const Bullet* weaponBullet(const SkillEvent&) { return nullptr; } // in place of the event's own
    virtual float playSpeed() { return 1; }
    virtual float extraDuration() const { return 0; }
    virtual void forgetTarget() {}
    virtual int bulletLayer(const Moment& moment); // whom its shots can meet
    virtual void fired(SceneObject& shot) { (void)shot; }

    // A copy of the event's template, placed as it says.
    static SceneObject& spawnAt(const SceneObject& anchor, const SkillEvent& event);
    static void playSound(const SkillEvent& event, class SoundSource* source);
    // Tells everybody who stands in its line of fire, the nearest one last.
    void warnDamageLine(const Moment& moment, const SceneObject& from);
    // The end-of-action events, last to first.
    void runEndEvents();
    void run(const SkillEventExecuteParam& param);
    // Calls the summon handler of the battle, if there is one.
    void summon(const Moment& moment, float ownRadius, bool isNPCAttrib);

private:
    struct Slot {
        Ref<SceneObject> object;
        uint32_t flight = 0; // of a bullet; it may fly for somebody else by now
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
