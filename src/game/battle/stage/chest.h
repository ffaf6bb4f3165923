#pragma once
#include "engine/math/layer_mask.h"
#include "game/battle/stage/chest_info.h"
#include "game/battle/stage/standing_target.h"

// Breaks at the first hit of a player's unit and drops what its table gives. It doesn't wait for ever.
class Chest : public StandingTarget {
public:
    static constexpr float EXIST_DURATION = 30;

    static LayerMask& allChestsLayerMask(); // where chests of this battle stand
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
