#pragma once
#include "engine/math/layer_mask.h"
#include "game/battle/stage/chest_info.h"
#include "game/battle/stage/standing_target.h"

// A chest that opens at the first hit of a player's unit and drops items of its table. It disappears after some time.
class Chest : public StandingTarget {
public:
    static constexpr float EXIST_DURATION = 30;

    static LayerMask& allChestsLayerMask(); // layers of all chests in this battle
    static Chest* getChest(const Collider& collider);
    void init(ChestInfo& chestInfo) { m_ChestInfo = &chestInfo; }
    void openChest();
    void TimeUp();

    bool IsDead() const override { return hitted; }
    bool isTargetType(const IAttacker* sourceUnit, int sourceSideId, SkillTargetEnum targetType) const override;
    DamageResult sufferAttackDamage(IAttacker*, DamageType, const UnitBattleAttrib&, const HitStrength&) override;

protected:
    void started() override;

private:
    Ref<ChestInfo> m_ChestInfo;
    bool hitted = false;

    DESCRIBED(Chest, StandingTarget)
};
