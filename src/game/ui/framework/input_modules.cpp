/*
 * Gives a press its sound and runs the hooks on the pressed object, and describes the pointers as
 * text.
 */
#include "game/ui/framework/input_modules.h"

#include "engine/input/input.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"

DESCRIBE(ButtonSoundOverride) { FIELDS(m_PlayNegativeSound); }
DESCRIBE(ButtonClickOverrideBase) {}
DESCRIBE(ButtonClickOverrideDlog) { FIELDS(ButtonName); }
DESCRIBE(StandaloneInputModuleCS)
{
    OPTIONAL_FIELDS(buttonClicked);
    FIELDS(m_AllowActivationOnMobileDevice);
}
DESCRIBE(TouchInputModuleCS) { OPTIONAL_FIELDS(buttonClicked); }

void soundPress(SceneObject& pressed, const ButtonSounds& buttonClicked)
{
    // A button takes precedence over a toggle on the same object. If neither is there or it cannot
    // be used, there is no sound and no hook runs.
    const UIControl* control = pressed.get<UIButton>();
    if (!control) control = pressed.get<UIToggle>();
    if (!control || !control->isInteractable()) return;

    const auto* own = pressed.get<ButtonSoundOverride>();
    const auto sound = size_t(own ? own->m_PlayNegativeSound : ButtonSoundEnum::Positive);
    // An index beyond the list or an empty entry is silent, but the hooks below still run.
    if (sound < buttonClicked.size() && buttonClicked[sound]) (*buttonClicked[sound])();
    for (auto* hook : pressed.getAll<ButtonClickOverrideBase>()) hook->OnButtonClick();
}

std::string TouchInputModuleCS::ToString() const
{
    // With touch, each finger that is down is listed. Without it, only the left mouse button is,
    // whether pressed or not.
    const bool hasTouch = input().hasTouch();
    std::string text = hasTouch ? "Input: Touch" : "Input: Faked";
    for (const auto& [id, pointer] : pointers())
        if (hasTouch ? pointer.isDown : id == MOUSE_LEFT)
            text += format("\n{0} at {1:F0}, {2:F0} over {3}", id, pointer.position.x, pointer.position.y,
                           pointer.object ? pointer.object->name() : "nothing");
    return text;
}
