#pragma once
#include "engine/scene/content.h"
#include "engine/ui/element.h"
#include "engine/ui/pointer.h"

class Sprite;

// What all controls share: whether they can be used, that a press selects them, and how they look meanwhile.
//
// A derived control that has a state of its own overrides `ApplyLook`, calls the base first and then reads its state:
// the step runs at every press, release, selection, deselection and change of interactability.
class UIControl : public Component,
                  public IPointerDown,
                  public IPointerUp,
                  public ISelect,
                  public IDeselect,
                  public IMove,
                  public IAuthoredCheck {
public:
    using Look = UILook;

    // Its own flag and all groups above.
    bool isInteractable() const;
    // Whether a finger could touch its middle: nothing lies over it.
    bool isInReach() const;
    bool isInteractableItself() const { return m_Interactable; }
    void setInteractable(bool interactable);

    Look look() const;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnMove(KeyEvent& event) override; // selects the nearest control in that direction

    void interactabilityChanged(); // its own flag or a group above
    void fieldsWritten() override;
    std::string whatIsWrong() const override;

protected:
    virtual void ApplyLook(Look look);
    // The element that shows the look: the one that was named, else the first on the same object.
    UIElement* target() const;
    void enabled() override;

    bool m_Held = false;
    bool m_Selected = false;

private:
    bool m_Interactable = true;
    bool m_ToldInteractable = true;

    // For pictures of their own; controls without any look as the theme says.
    Ref<UIElement> m_Target;
    Color m_NormalTint;
    Color m_PressedTint{0.78f, 0.78f, 0.78f, 1};
    Color m_SelectedTint;
    Color m_DisabledTint{0.5f, 0.5f, 0.5f, 0.7f};
    Ref<Sprite> m_PressedSprite, m_SelectedSprite, m_DisabledSprite;

    DESCRIBED(UIControl, Component)
};
