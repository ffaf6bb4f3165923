#pragma once
#include "game/roster/refit_show.h"

class ClipPlayer;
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

// A ship has been won. The reward that follows ends the show.
class UIShipCombinePanel : public Component {
public:
    void SetupPanel(const NetShipInfo& ship, Callback<> okHandler);

private:
    Task Play(int shipInfoId, int level, int quality, Callback<> okHandler);

    Ref<ClipPlayer> m_CombineAnim; // begins whenever it is shown
    Ref<UIShipCardPanel> m_ShipCardPanel;

    DESCRIBED(UIShipCombinePanel, Component)
};
