#pragma once
#include "engine/object/component.h"

// The click sounds, in the order of `buttonClicked` of the input modules.
enum class ButtonSoundEnum { Positive, Negative, Pause, ChangeChar, ChapterSwitch, Max };
ENUM_NAMES(ButtonSoundEnum, Positive, Negative, Pause, ChangeChar, ChapterSwitch, Max)

// On a button or toggle that sounds other than the rest.
class ButtonSoundOverride : public Component {
public:
    ButtonSoundEnum m_PlayNegativeSound = ButtonSoundEnum::Negative;
    DESCRIBED(ButtonSoundOverride, Component)
};

// Runs at each press of the usable button or toggle that carries it, before any click.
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
