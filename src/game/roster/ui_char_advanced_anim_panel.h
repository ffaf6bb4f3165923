#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"

class Animator;
class UICardPanel;
struct NetUnitInfo;

// A refit is done: the machine before and after it, side by side.
class UICharAdvancedAnimPanel : public Component {
public:
    void SetupPanel(const NetUnitInfo& afterChar, const NetUnitInfo& beforeChar, Callback<> okHandler);
    bool IsReady() const; // far enough to be closed
    void OnCloseBtn();

private:
    Ref<Animator> m_AdvancedAnim;
    Ref<UICardPanel> m_CardPanel_After, m_CardPanel_Before;
    Callback<> m_Callback;

    DESCRIBED(UICharAdvancedAnimPanel, Component)
};
