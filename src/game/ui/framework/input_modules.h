#pragma once
#include "engine/object/component.h"
#include "engine/ui/input_module.h"

// The click sounds, in the order of `buttonClicked` of the input modules.
enum class ButtonSoundEnum { Positive, Negative, Pause, ChangeChar, ChapterSwitch, Max };
ENUM_NAMES(ButtonSoundEnum, Positive, Negative, Pause, ChangeChar, ChapterSwitch, Max)

// Gives a button or toggle another click sound than the usual one.
class ButtonSoundOverride : public Component {
public:
    ButtonSoundEnum m_PlayNegativeSound = ButtonSoundEnum::Negative;
    DESCRIBED(ButtonSoundOverride, Component)
};

// Runs whenever the button or toggle beside it is pressed down, before the click; not while that is disabled.
class ButtonClickOverrideBase : public Component {
public:
    virtual void OnButtonClick() {}
    DESCRIBED(ButtonClickOverrideBase, Component)
};

class ButtonClickOverrideDlog : public ButtonClickOverrideBase {
public:
    std::string ButtonName;
    DESCRIBED(ButtonClickOverrideDlog, ButtonClickOverrideBase)
};

// The click-sound events of a scene, by ButtonSoundEnum. A press on a usable button or toggle raises the one that the
// control asks for and runs the control's hooks, also when the press ends elsewhere.
using ButtonSounds = std::vector<std::shared_ptr<Event<>>>;
void soundPress(SceneObject& pressed, const ButtonSounds& buttonClicked);

class StandaloneInputModuleCS : public UIMouseModule {
public:
    ButtonSounds buttonClicked;
    // Lets it work on a device without a mouse.
    bool m_AllowActivationOnMobileDevice = false;

    bool IsModuleSupported() override { return m_AllowActivationOnMobileDevice || UIMouseModule::IsModuleSupported(); }

protected:
    void OnPress(SceneObject& pressed, PointerEvent&) override { soundPress(pressed, buttonClicked); }

private:
    DESCRIBED(StandaloneInputModuleCS, UIMouseModule)
};

class TouchInputModuleCS : public UITouchModule {
public:
    ButtonSounds buttonClicked;

    TouchInputModuleCS() { worksWithoutTouch = false; }
    std::string ToString() const; // for debugging: where the fingers are

protected:
    void OnPress(SceneObject& pressed, PointerEvent&) override { soundPress(pressed, buttonClicked); }

private:
    DESCRIBED(TouchInputModuleCS, UITouchModule)
};
