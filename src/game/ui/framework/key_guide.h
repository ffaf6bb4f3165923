#pragma once
#include "engine/object/static.h"
#include "engine/ui/input_module.h"

class UIControl;
class UIRect;

// For whoever plays by keys or gamepad, beside the other input modules of a scene. A ring shows where one is, also on
// the next page, after a dialog and in a list that was filled anew. The key for "press" is a finger on that control, so
// that what answers to a held finger answers to a held key. The key for "back" closes the dialog on top, else the page.
// While keys steer a machine it rests.
class KeyGuide : public UIInputModule {
public:
    bool ShouldActivateModule() override { return false; } // the others turn moves into events
    void UpdateModule() override;
    void Process() override {}

protected:
    void lateFrame() override;
    void focused(bool focused) override;
    void OnPress(SceneObject& pressed, PointerEvent&) override { Sound(pressed); }

private:
    void Watch();
    void Press();
    bool GoBack();
    void Sound(SceneObject& pressed) const;
    UIControl* first() const;
    UIControl* Successor();
    void ShowRing(const UIControl* around);

    static Static<bool> s_IsByKeys; // in the next scene, too
    bool m_IsMuted = false;         // what happens in this frame is no move and no press of the others
    bool m_WaitsForRest = false;    // a push that only showed where one is

    // The control that was selected last, to find on from when it has gone.
    Ref<SceneObject> m_Last, m_LastParent, m_Page;
    Vector2 m_Place{0, 0};
    double m_LostSince = 0, m_FoundAt = 0;
    std::vector<Ref<SceneObject>> m_WayBack; // what was selected when something else came over it
    Ref<UIRect> m_Ring;

    DESCRIBED(KeyGuide, UIInputModule)
};
