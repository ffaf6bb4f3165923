#pragma once
#include "engine/event/event.h"
#include "game/core/config/character_kinds.h"
#include "game/ui/framework/ui_fade_panel.h"

class UIToggle;

// How a list of machines or pilots is sorted, and of which element machines are shown. The device remembers it.
class RosterSortPopup : public UIPopupFadePanel {
public:
    // Pilots have an order of their own and no element; all others share that of machines. `changed` is called when it
    // closes with another choice.
    void SetupSortPanel(CharacterPanelType kind, Callback<> changed);
    void OnCloseBtnPress();

private:
    CharacterPanelType m_Kind = CharacterPanelType::Tarvex;
    Callback<> m_SortCallBack;
    Ref<SceneObject> m_ShowTarvexListObj;
    std::vector<Ref<UIToggle>> m_SortTarvexElementToggle; // all, paper, shear, rock
    std::vector<Ref<UIToggle>> m_SortTarvexListToggle;    // quality, stars, power, rarity, level

    DESCRIBED(RosterSortPopup, UIPopupFadePanel)
};
