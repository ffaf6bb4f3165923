/*
 * Declares a bomb that explodes once after a delay and an emitter that places a list of them. Both
 * are started through init with the same skill data, and the emitter passes its own on to each
 * bomb, adding that entry's delay.
 */
#pragma once
#include "engine/object/scene_object.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/tables/skills/skill_event.h"

class SkillInfo;

// Explodes after its delay and affects everybody around it.
class Bomb : public Component {
public:
    // If false, the object stays in the scene after the explosion.
    bool autoDestroy = true;
    SkillEvent bombEvent; // DAMAGE_MULTIPLE or BUFF_MULTIPLE

    void init(IAttacker& srcUnit, SkillInfo& srcSkillInfo, int srcSkilllevel, float delayBombEvent);
    void excuteBombEvent();
    float reach() const;
    int SourceSideId() const { return m_SourceSideId; }

private:
    void reachEverybody();

    Ref<IAttacker> m_SourceAttacker;
    int m_SourceSideId = 0;
    Ref<SkillInfo> m_SourceSkillInfo;
    int m_SourceSkilllevel = 1;
    // Computed in init, so later changes to the attacker don't alter the damage.
    UnitBattleAttrib m_AttackerBattleAttrib;

    DESCRIBED(Bomb, Component)
};

// Places several bombs, one after the other.
class BombEmitter : public Component {
public:
    struct BombEmitInfo {
        Ref<SceneObject> _bomb;
        float _delayBombEvent = 0; // ms

        DESCRIBED(BombEmitInfo)
    };
    std::vector<BombEmitInfo> _bombList;

    void init(IAttacker& srcUnit, SkillInfo& srcSkillInfo, int srcSkilllevel, float delayBombEvent);

    DESCRIBED(BombEmitter, Component)
};
