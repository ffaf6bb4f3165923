/*
 * Declares the machine's form of the common billboard, which adds a place over the head and, for
 * bosses, a limit at the top of the picture.
 */
#pragma once
#include "game/battle/hud/battle_base_billboard.h"

class Unit;

// The billboard of a machine.
class BattleUnitBillboard : public BattleBaseBillboard {
public:
    // Added to the body height; BattleGuestBillboard builds on the same value, so changing it
    // moves player names too.
    static constexpr float ABOVE_HEAD = 0.5f;

protected:
    void created() override;
    void lateFrame() override;
    bool isTargetAvailable() const override { return bool(m_TargetUnit); }
    bool isTargetInited() const override;
    int CurHp() override;
    int MaxHp() override;
    bool ReportBossChainDamage() const override { return true; }
    void attachTarget() override;
    void detachTarget() override;

private:
    void OnUnitHPMPChanged(Unit* targetUnit);
    void OnUnitChangeSide();
    Vector3 placeOverHead() const;
    void stayBelowClock();

    Ref<Unit> m_TargetUnit;

    DESCRIBED(BattleUnitBillboard, BattleBaseBillboard)
};
