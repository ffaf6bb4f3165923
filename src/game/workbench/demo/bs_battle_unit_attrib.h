#pragma once
#include "engine/event/event.h"
#include "game/assets/loading/asset_use.h"
#include "game/workbench/demo/bs_skill_info.h"

class Unit;

// The state of a machine in the turn-based battle. Damage is only stored here; the unit that shows the machine isn't
// hurt.
class BSBattleUnitAttrib : public Component {
public:
    bool IsDead() const { return m_CurHp < 1; }
    int MaxHP() const { return m_MaxHp; }
    int CurHP() const { return m_CurHp; }
    void setMaxHP(int value);
    void setCurHP(int value);
    // Below 0 when it acts before the other one.
    int CompareTo(const BSBattleUnitAttrib& other) const;

    PositionIndex PosIndex = PositionIndex::LEFT_FRONT;
    ::SideIndex SideIndex = ::SideIndex::PLAYER_SIDE;
    Ref<BSUnitInfo> UnitInfo;
    Ref<Unit> ActionUnit;
    int m_CurHp = 0;
    int m_MaxHp = 0;
    int TimeDelay = 0; // the machine with the least acts next
    int TurnPassed = 0;
    Event<Unit*> hpMpChangedEvent;

    AssetUse BodyParts; // the files that its body is made of

private:
    DESCRIBED(BSBattleUnitAttrib, Component)
};

// What a machine shall do in its turn.
struct TurnCommand {
    Ref<BSBattleUnitAttrib> AttackerUnit;
    SideIndex TargetSide = SideIndex::PLAYER_SIDE;
    PositionIndex TargetIndex = PositionIndex::LEFT_FRONT;
    int SkillIndex = 0;

    BSSkillInfo* skill() const { return AttackerUnit ? AttackerUnit->UnitInfo->skill(SkillIndex) : nullptr; }
};
