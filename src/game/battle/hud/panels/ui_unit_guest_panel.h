#pragma once
#include "engine/object/component.h"

class BattleManager;
class UIUnitSubHeader;
class Unit;

// The headers of those who fight beside the player: guests, or the other players of a room.
class UIUnitGuestPanel : public Component {
protected:
    void started() override;

private:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);

    std::vector<Ref<UIUnitSubHeader>> m_IconArray;
    Ref<BattleManager> m_BattleLogic;

    DESCRIBED(UIUnitGuestPanel, Component)
};
