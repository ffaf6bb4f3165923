/*
 * Handles touches on the home screen: a bar that an animator moves aside, a drag that is reported
 * as left or right, and a drag that turns an object. The three components share no state.
 * UIMainMenuBotBar passes its flag on to the animator, UIIndexDragHandler judges only the way
 * between the begin and the end of a drag, and TurnByDrag follows each movement at once.
 */
#include "engine/animation/animator.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/ui/pointer.h"

// The bar along the lower edge of the home screen, which can be drawn aside.
class UIMainMenuBotBar : public Component {
public:
    // The flag is true while the bar is aside, so ShowPanel moves the bar away and HidePanel
    // brings it back.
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

DESCRIBE(UIMainMenuBotBar) { OPERATIONS(FadePanel, ShowPanel, HidePanel); }
DESCRIBE(UIIndexDragHandler)
{
    FIELDS(m_Offset);
    OPTIONAL_FIELDS(OnDragLeft, OnDragRight);
}

void UIMainMenuBotBar::started()
{
    m_PanelAnimator = get<Animator>();
    if (m_PanelAnimator) m_PanelAnimator->speed = 2;
}

void UIMainMenuBotBar::Switch(bool isAside)
{
    m_ShowingPanel = isAside;
    if (m_PanelAnimator) m_PanelAnimator->setBool("isHidden", isAside);
}

// Asks for the animator's current state, not the flag, so the answer follows the animation and not
// the call of Switch. Without an animator it is false.
bool UIMainMenuBotBar::IsShowing() const { return m_PanelAnimator && m_PanelAnimator->state().name == "FadeInBotBar"; }

void UIIndexDragHandler::OnEndDrag(PointerEvent& event)
{
    const float way = event.position.x - m_LastPosition.x;
    // With an offset of 60, a way of -61 is a drag to the left, while exactly 60 either way raises
    // nothing. Movement up or down does not count.
    if (way < -m_Offset) OnDragLeft();
    if (way > m_Offset) OnDragRight();
    m_LastPosition = event.position;
}

// A touch area that turns what stands behind it.
class TurnByDrag : public Component, public IBeginDrag, public IDrag {
public:
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;

private:
    Ref<SceneObject> target;

    DESCRIBED(TurnByDrag, Component)
};

DESCRIBE(TurnByDrag) { FIELDS(target); }

void TurnByDrag::OnDrag(PointerEvent& event)
{
    constexpr float DEGREES_PER_PIXEL = 0.5f;
    // Ten pixels to the right turn the target by -5 degrees about y.
    target->setLocalRotation(rotationFromAngles(0, -event.movement.x * DEGREES_PER_PIXEL, 0) * target->localRotation());
}
