#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/type.h"
#include "game/tables/units/unit_enums.h"

class AttackHitInfo;
class BuffInfo;
class SceneObject;
class SoundClip;

// What can happen in a skill.
enum class SkillEventEnum {
    NONE,
    // ---- hits: para1 gain of the attack in per cent, para2 added to it, para3 gain of the damage in per cent
    DAMAGE_SINGLE,
    DAMAGE_MULTIPLE,
    DAMAGE_SHAPE_3, // this one, the weapon trails and the control locks do nothing any more
    WEAPON_TRAIL_ON,
    WEAPON_TRAIL_OFF,
    // ---- bullets and particles
    FIRE_BULLET,   // para1 place in `bulletEvents`, para2 bone
    FIRE_PARTICLE, // para1 life in ms, para2 bone
    // ---- when the next action may begin
    ACCEPT_ACTION_ON,
    ACCEPT_ACTION_OFF,
    ACCEPT_BUFFER_ACTION,
    ACCEPT_BUFFER_ACTION_OFF,
    PEND_BUFFER_ACTION,
    PEND_BUFFER_ACTION_BUFFER_OFF,
    // ---- help
    HEAL_SINGLE, // para1 hit points, para2 per cent of the maximum, para3 raises the dead
    HEAL_MULTIPLE,
    BUFF_SINGLE, // how strong and for how long says the level
    BUFF_MULTIPLE,
    CLEAN_BUFF_SINGLE, // which of them says the level
    CLEAN_BUFF_MULTIPLE,
    IGNORE_DAMAGE_PLAYER, // para3 ms
    IGNORE_DAMAGE,        // para3 ms
    // ---- effects that stay with the unit, in slots 0 to 7
    PARTICLE_EMIT_ON,  // para1 slot, para2 bone, para3 moves along with it
    PARTICLE_EMIT_OFF, // para1 slot, para3 lets go of the bone
    ATTACH_BULLET,     // para1 slot, para2 bone, para3 place in `bulletEvents`
    DETACH_BULLET,     // para1 slot, para3 ms left to live
    SOUND_ONESHOT,
    SOUND_ON, // para2 goes on until it is stopped
    SOUND_OFF,
    WARN_DAMAGE_LINE, // paraVelocity: where to and how far; paraPrefab marks it for the player, para1 ms
    // ---- the player's camera and shape
    CAMERA_VIBRATE,
    CAMERA_ZOOM_IN,
    CAMERA_ZOOM_OUT,
    TRANSFORM_STATE, // an effect: para2 bone, para3 moves along with it
    WEAPON_DISPLAY,  // para1 shows it
    SUICIDE,
    EMIT_BOMB, // para1 ms until it goes off
    HIDE_RENDERER,
    SHOW_RENDERER,
    LOCK_CONTROL,
    UNLOCK_CONTROL,
    SWITCH_MODEL_TYPE, // para1 a UnitDisplayModelType
    CAMERA_ZOOM_LEVEL, // para1 per cent
    CAMERA_RETURN,
    CAMERA_CURVE_ON, // along `cameraZoomLevel`
    CAMERA_CURVE_OFF,
    IGNORE_PAIN,        // para3 ms
    IGNORE_PAIN_PLAYER, // para3 ms
    // ---- hits whose strength the attack does not change: para1 points, para2 per cent of the maximum, para3 gain of
    // the damage
    HP_DAMAGE_SINGLE,
    HP_DAMAGE_MULTIPLE,
    SUMMON_NPC,    // para1 place in `summonNPCParamArray`, para2 level, para3 seconds to live
    BODY_TRAIL_ON, // para1 how many pictures, para2 ms in all, para3 ms between them
    BODY_TRAIL_OFF,
    MODEL_FEATURE_ON, // para2 feature, para3 keeps it after the action
    MODEL_FEATURE_OFF,
    MODEL_FEATURE_RESTORE,
    ALLOW_MOVE, // paraVelocity and paraEulerAngles are limits, para1 turns to the target, para2 leaves the legs free
    ALLOW_MOVE_OFF,
    CLEAR_TEMP_TARGET,
    UNTARGETABLE_ON, // para3 ms; 0: until the action ends
    UNTARGETABLE_OFF,
    SUPPLY_SP_SINGLE, // para1 points, para2 per cent of the maximum
    SUPPLY_SP_MULTIPLE,
    ADD_DAMAGE_SHIELD_SINGLE, // para1 points, para2 bone, para3 seconds
    ADD_DAMAGE_SHIELD_MULTIPLE,
};
ENUM_NAMES(SkillEventEnum, NONE, DAMAGE_SINGLE, DAMAGE_MULTIPLE, DAMAGE_SHAPE_3, WEAPON_TRAIL_ON, WEAPON_TRAIL_OFF,
           FIRE_BULLET, FIRE_PARTICLE, ACCEPT_ACTION_ON, ACCEPT_ACTION_OFF, ACCEPT_BUFFER_ACTION,
           ACCEPT_BUFFER_ACTION_OFF, PEND_BUFFER_ACTION, PEND_BUFFER_ACTION_BUFFER_OFF, HEAL_SINGLE, HEAL_MULTIPLE,
           BUFF_SINGLE, BUFF_MULTIPLE, CLEAN_BUFF_SINGLE, CLEAN_BUFF_MULTIPLE, IGNORE_DAMAGE_PLAYER, IGNORE_DAMAGE,
           PARTICLE_EMIT_ON, PARTICLE_EMIT_OFF, ATTACH_BULLET, DETACH_BULLET, SOUND_ONESHOT, SOUND_ON, SOUND_OFF,
           WARN_DAMAGE_LINE, CAMERA_VIBRATE, CAMERA_ZOOM_IN, CAMERA_ZOOM_OUT, TRANSFORM_STATE, WEAPON_DISPLAY, SUICIDE,
           EMIT_BOMB, HIDE_RENDERER, SHOW_RENDERER, LOCK_CONTROL, UNLOCK_CONTROL, SWITCH_MODEL_TYPE, CAMERA_ZOOM_LEVEL,
           CAMERA_RETURN, CAMERA_CURVE_ON, CAMERA_CURVE_OFF, IGNORE_PAIN, IGNORE_PAIN_PLAYER, HP_DAMAGE_SINGLE,
           HP_DAMAGE_MULTIPLE, SUMMON_NPC, BODY_TRAIL_ON, BODY_TRAIL_OFF, MODEL_FEATURE_ON, MODEL_FEATURE_OFF,
           MODEL_FEATURE_RESTORE, ALLOW_MOVE, ALLOW_MOVE_OFF, CLEAR_TEMP_TARGET, UNTARGETABLE_ON, UNTARGETABLE_OFF,
           SUPPLY_SP_SINGLE, SUPPLY_SP_MULTIPLE, ADD_DAMAGE_SHIELD_SINGLE, ADD_DAMAGE_SHIELD_MULTIPLE)

// One moment of a skill; what its numbers mean depends on the kind.
struct SkillEvent {
    float eventTime = 0; // on the clock of the action, which follows its speed
    SkillEventEnum skillEventType = SkillEventEnum::NONE;
    int para1 = 0;
    int para2 = 0;
    int para3 = 0;
    Vector3 paraEulerAngles{0, 0, 0}; // for hits and help the sector that they reach: angles, then how far
    Vector3 paraPos{0, 0, 0};         // for hits and help the box that they reach
    Vector3 paraVelocity{0, 0, 0};
    bool isVelocityZForward = false; // pushes where the attacker faces, not away from him
    Ref<SceneObject> paraPrefab;
    DamageType paraDamageType = DamageType::NONE;
    Ref<BuffInfo> paraBuffInfo;
    Ref<AttackHitInfo> attackHitInfo;
    Ref<SoundClip> sound;
    int soundVolume = 0; // per cent louder

    bool paraHealDead() const { return para3 != 0; }
    static bool CompareTime(const SkillEvent& a, const SkillEvent& b) { return a.eventTime < b.eventTime; }

    DESCRIBED(SkillEvent)
};
