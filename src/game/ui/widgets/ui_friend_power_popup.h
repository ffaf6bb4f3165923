#pragma once
#include "game/ui/framework/ui_fade_panel.h"

class UILabel;
struct UnitAttrib;

// Sums up what the stars of a whole collection, or its unions, add to every machine. It lies over the screen that asks.
class UIFriendPowerPopup : public UIPopupFadePanel {
public:
    // Shows it, too. What adds nothing is left out.
    void SetInfo(const UnitAttrib& buffInfo, bool isCollection);

private:
    Ref<SceneObject> m_Title_FriendPower, m_Title_Collection;
    std::vector<Ref<SceneObject>> m_InfoObjList; // rows in the order of UnitAttrib::SIX
    std::vector<Ref<UILabel>> m_ValueTextList;

    DESCRIBED(UIFriendPowerPopup, UIPopupFadePanel)
};
