#pragma once
#include "game/roster/ships/ui_ship_panel.h"

class RowList;
class UILabel;
class UIShipAdvancedAnimPanel;
class UIShipCombinePanel;

// The next refit of a ship: what it brings, what it takes and what must have been done before. The first step wins a
// ship that the player does not have.
class UIUpgradeShipQualityPanel : public Component, public IShipTab {
public:
    void ShowShip(const NetShip& ship, UIShipCardPanel& card) override;
    void ExecuteUpgrade();

private:
    const ShipQualityUnlockInfo* NextStep() const; // none at the highest quality
    void ShowGain(bool isLast);
    void ShowNeeds(bool isLast);
    Task Upgrade();
    void PayAlone(const NetShipInfo& before);

    NetShip m_CurAttrib;
    Ref<UIShipCardPanel> m_CardPanel;

    Ref<UILabel> m_UnlockInfo, m_CurLevelLimit, m_NextLevelLimit, m_CurSkillCD, m_NextSkillCD, m_CostText;
    Ref<SceneObject> m_ButtonRedIcon, m_NormalPanel, m_LockText;
    Ref<RowList> m_ItemList;
    Ref<UIShipAdvancedAnimPanel> m_ShipAdvancedAnimPanel; // for ships that are there
    Ref<UIShipCombinePanel> m_ShipCombinePanel;           // for those that are won
    Event<> m_OnUnlockSuccess;                            // the player has seen it and goes on

    DESCRIBED(UIUpgradeShipQualityPanel, Component)
};
