#pragma once
#include "engine/ui/pointer.h"

class Animator;

// The bar along the lower edge of the home screen, which can be drawn aside.
class UIMainMenuBotBar : public Component {
public:
    void FadePanel() { Switch(!m_ShowingPanel); }
    void ShowPanel() { Switch(true); }
    void HidePanel() { Switch(false); }
    bool IsShowing() const;

protected:
    void started() override;

private:
    void Switch(bool isAside);

    Ref<Animator> m_PanelAnimator;
    bool m_ShowingPanel = false;

    DESCRIBED(UIMainMenuBotBar, Component)
};

// Tells of a finger that is drawn across the home screen.
class UIIndexDragHandler : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    Event<> OnDragLeft, OnDragRight;

    void OnBeginDrag(PointerEvent& event) override { m_LastPosition = event.position; }
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& event) override;

private:
    float m_Offset = 60; // pixels, which it must exceed
    Vector2 m_LastPosition{0, 0};

    DESCRIBED(UIIndexDragHandler, Component)
};
