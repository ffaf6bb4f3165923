#pragma once
#include "engine/scene/content.h"
#include "engine/ui/element.h"
#include "engine/ui/pointer.h"

class Sprite;

// The base of all controls: whether they can be used, selection by a press, and their look.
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

    // Its own flag, and those of all groups above.
    bool isInteractable() const;
    // Whether a finger could press its middle, which nothing covers.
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
    // The element whose look changes: the one named in the layout, else the first on the same object.
    UIElement* target() const;
    void enabled() override;

    bool m_Held = false;
    bool m_Selected = false;

private:
    bool m_Interactable = true;
    bool m_ToldInteractable = true;

    // Sprites for a look of its own. Without any the theme decides.
    Ref<UIElement> m_Target;
    Color m_NormalTint;
    Color m_PressedTint{0.78f, 0.78f, 0.78f, 1};
    Color m_SelectedTint;
    Color m_DisabledTint{0.5f, 0.5f, 0.5f, 0.7f};
    Ref<Sprite> m_PressedSprite, m_SelectedSprite, m_DisabledSprite;

    DESCRIBED(UIControl, Component)
};
