/*
 * Both records have the same type, so swapped arguments would compile and show the refit
 * backwards: the state after it comes first.
 */
#pragma once
#include "game/roster/refit_show.h"

class UICardPanel;
struct NetUnitInfo;

// A machine before and after its refit.
class UICharAdvancedAnimPanel : public RefitShow {
public:
    void SetupPanel(const NetUnitInfo& afterChar, const NetUnitInfo& beforeChar, Callback<> okHandler);

private:
    Ref<UICardPanel> m_CardPanel_After, m_CardPanel_Before;

    DESCRIBED(UICharAdvancedAnimPanel, RefitShow)
};
