#pragma once
#include "engine/ui/input_module.h"

class UIControl;
class UIRect;

// For whoever plays by keys or gamepad, beside the other input modules of a scene. The first push lights what there is
// to press next, a ring shows where one is, and the key for "back" closes the dialog on top. While keys steer a machine
// it rests.
class KeyGuide : public UIInputModule {
public:
    bool ShouldActivateModule() override { return false; } // the others turn keys into events
    void UpdateModule() override;
    void Process() override {}

protected:
    void lateFrame() override;

private:
    bool CloseDialog();
    UIControl* first() const;
    void followSwitch();
    void ShowRing(const UIControl* around);

    bool m_IsByKeys = false, m_IsLost = false;
    Vector2 m_Place{0, 0}; // of the selected control, on the screen
    Ref<UIRect> m_Ring;

    DESCRIBED(KeyGuide, UIInputModule)
};
