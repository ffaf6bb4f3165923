#pragma once
#include "game/roster/ships/ui_ship_panel.h"

class RowList;
class UILabel;
class UIShipAdvancedAnimPanel;
class UIShipCombinePanel;

// The next refit of a ship: its gain, its price and its conditions. For a ship that the player doesn't have, the next
// step is to build it.
class UIUpgradeShipQualityPanel : public Component, public IShipTab {
public:
    void ShowShip(const NetShip& ship, UIShipCardPanel& card) override;
    void ExecuteUpgrade();

private:
    const ShipQualityUnlockInfo* NextStep() const; // null at the highest quality
    void ShowGain(bool isLast);
    void ShowNeeds(bool isLast);
    Task Upgrade();
    void PayAlone(const NetShipInfo& before);

    NetShip m_CurAttrib;
    Ref<UIShipCardPanel> m_CardPanel;

    Ref<UILabel> m_UnlockInfo, m_CurLevelLimit, m_NextLevelLimit, m_CurSkillCD, m_NextSkillCD, m_CostText;
    Ref<SceneObject> m_ButtonRedIcon, m_NormalPanel, m_LockText;
    Ref<RowList> m_ItemList;
    Ref<UIShipAdvancedAnimPanel> m_ShipAdvancedAnimPanel; // shown after a refit
    Ref<UIShipCombinePanel> m_ShipCombinePanel;           // shown after building a ship
    Event<> m_OnUnlockSuccess;                            // the player has closed m_ShipCombinePanel

    DESCRIBED(UIUpgradeShipQualityPanel, Component)
};
