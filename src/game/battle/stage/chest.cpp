/*
 * Takes a stage chest from its start to its removal. Starting registers its layer for getChest and
 * arms a timer. The first hit before that timer ends opens the chest, which draws an item from its
 * table and leaves once the lid's clip has had its time. The flag hitted joins these paths: it
 * turns later hits into NOEFFECT and stops the timer from removing an opened chest.
 */
#include "game/battle/stage/chest.h"

#include "engine/animation/clip_player.h"
#include "engine/object/scene_object.h"
#include "engine/object/static.h"
#include "engine/physics/collider.h"
#include "game/battle/attack/attacked_static.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(Chest) {}

LayerMask& Chest::allChestsLayerMask()
{
    static Static<LayerMask> s_AllChestsLayerMask;
    return *s_AllChestsLayerMask;
}

Chest* Chest::getChest(const Collider& collider)
{
    const SceneObject& object = collider.object();
    // The layer test comes first, so colliders on other layers cost no component lookup.
    if (!allChestsLayerMask().has(object.layer())) return nullptr;
    if (auto* chest = object.get<Chest>()) return chest;
    // The collider may sit on the chest's own object or on a direct child; deeper ones are not
    // found.
    return object.parent() ? object.parent()->get<Chest>() : nullptr;
}

void Chest::started()
{
    allChestsLayerMask() = allChestsLayerMask() | LayerMask::of(object().layer());
    StandingTarget::started();
    callLater(&Chest::TimeUp, double(EXIST_DURATION));
}

void Chest::TimeUp()
{
    if (!hitted) object().destroy();
}

bool Chest::isTargetType(const IAttacker* sourceUnit, int, SkillTargetEnum targetType) const
{
    // The target type is a set of flags, so one that combines HOSTILE with others matches too. A
    // null source never does.
    return sourceUnit && sourceUnit->isPlayer() && (int(targetType) & int(SkillTargetEnum::HOSTILE));
}

DamageResult Chest::sufferAttackDamage(IAttacker*, DamageType, const UnitBattleAttrib&, const HitStrength&)
{
    if (hitted) return DamageResult::NOEFFECT;
    openChest();
    return DamageResult::KILL;
}

void Chest::openChest()
{
    hitted = true;
    if (auto* body = get<Collider>()) body->setEnabled(false);
    IAttackedStatic::notifyTargetLost(*this);
    // Without a table, or when the draw yields nothing, the chest still opens but drops nothing.
    if (const ChestItem* item = m_ChestInfo ? m_ChestInfo->randomChestItem() : nullptr)
        item->dropAt(object().position());

    // Stays 0 without a player or clip, and the object is then destroyed with no delay.
    float length = 0;
    if (auto* lid = get<ClipPlayer>()) {
        lid->setEnabled(true);
        lid->play();
        if (lid->clip) length = lid->clip->length;
    }
    IAttackedStatic::remove(*this);
    cancelCalls(&Chest::TimeUp);
    object().destroy(double(length));
}
