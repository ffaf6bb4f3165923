/*
 * Declares two shows for ships. Each derives from a base show for its occasion, adds Refs to the
 * cards it needs, and has a SetupPanel that takes the ship data and an okHandler.
 */
#pragma once
#include "game/roster/join_show.h"
#include "game/roster/refit_show.h"

class UIShipCardPanel;
struct NetShipInfo;

// A ship before and after its refit.
class UIShipAdvancedAnimPanel : public RefitShow {
public:
    void SetupPanel(const NetShipInfo& afterChar, const NetShipInfo& beforeChar, Callback<> okHandler);

private:
    Ref<UIShipCardPanel> m_CardPanel_After, m_CardPanel_Before;

    DESCRIBED(UIShipAdvancedAnimPanel, RefitShow)
};

// A ship has been won.
class UIShipCombinePanel : public JoinShow {
public:
    void SetupPanel(const NetShipInfo& ship, Callback<> okHandler);

private:
    Ref<UIShipCardPanel> m_ShipCardPanel;

    DESCRIBED(UIShipCombinePanel, JoinShow)
};
