#include "game/ui/framework/key_guide.h"

#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/rect.h"
#include "game/ui/framework/button_hooks.h"
#include "game/ui/framework/popup_base.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"

DESCRIBE(KeyGuide) { FIELDS(m_Ring); }

template<class Take>
static void eachControlInReach(const Take& take)
{
    for (const UICanvas* canvas : UICanvas::all())
        for (UIControl* control : canvas->object().getBelow<UIControl>(false))
            if (control->isActiveAndEnabled() && control->isInteractable() && control->isInReach()) take(*control);
}

static Vector2 placeOf(const UIControl& control)
{
    const UIRect& rect = *UIRect::of(control.object());
    return UICanvas::toScreen(rect, rect.area().center());
}

static UIControl* controlOf(SceneObject* object)
{
    UIControl* control = object && object->isActive() ? object->get<UIControl>() : nullptr;
    return control && control->isInteractable() && control->isInReach() ? control : nullptr;
}

static bool saysNo(const UIControl& control)
{
    const auto* sound = control.object().get<ButtonSoundOverride>();
    return sound && sound->m_PlayNegativeSound == ButtonSoundEnum::Negative;
}

// A notice that any touch puts away.
static bool isWholeScreen(const UIControl& control)
{
    const UIRect& rect = *UIRect::of(control.object());
    const Rectangle area = rect.area();
    const Vector2 low = UICanvas::toScreen(rect, {area.x, area.y}),
                  high = UICanvas::toScreen(rect, {area.x + area.width, area.y + area.height});
    return low.x <= 1 && low.y <= 1 && high.x >= float(device().screen.width) - 1 &&
           high.y >= float(device().screen.height) - 1;
}

void KeyGuide::UpdateModule()
{
    Input& input = ::input();
    if (!input.pointerSteps().empty()) m_IsByKeys = false;
    if (!system().sendsKeys) {
        m_IsByKeys = false;
        return;
    }
    for (const char* key : {"Escape", "PadB"})
        if (input.key(key).wentDown && CloseDialog()) input.take(key);

    const bool isPush = input.axisWentDown("Horizontal") || input.axisWentDown("Vertical");
    if (!isPush && !input.button("Submit").wentDown) return;
    const SceneObject* selected = system().selected();
    if (selected && selected->get<UIInputField>()) return; // it is being written into
    m_IsByKeys = true;
    if (controlOf(system().selected())) return;
    m_IsLost = true;
    system().sendsKeys = false; // this push only shows where one is
}

bool KeyGuide::CloseDialog()
{
    const SceneObject* selected = system().selected();
    if (selected && selected->get<UIInputField>()) return false;
    UIControl *close = nullptr, *only = nullptr;
    int inReach = 0;
    eachControlInReach([&](UIControl& control) {
        ++inReach;
        only = &control;
        const auto* panel = control.object().getAbove<UIPopupFadePanel>();
        const bool isInDialog =
            control.object().getAbove<PopupBase>() || (panel && !dynamic_cast<const UIFadePanel*>(panel));
        if (isInDialog && saysNo(control)) close = &control;
    });
    if (inReach == 1 && !*UITutorSystem::InTutorMode && isWholeScreen(*only)) close = only;
    KeyEvent press;
    if (close) sendTo(&close->object(), &ISubmit::OnSubmit, press);
    return close;
}

// What the screen would have one press, else what lies nearest to its middle. The way out comes last.
UIControl* KeyGuide::first() const
{
    const Vector2 middle = Vector2(device().screen.width, device().screen.height) / 2.0f;
    UIControl* best = nullptr;
    float bestScore = -1;
    eachControlInReach([&](UIControl& control) {
        const auto* image = control.object().get<UIImage>();
        const float score = (image && image->style() == "accent" ? 4
                             : saysNo(control)                   ? 0
                                                                 : 2) +
                            1 / (1 + glm::length(placeOf(control) - middle) / 100);
        if (score <= bestScore) return;
        bestScore = score;
        best = &control;
    });
    return best;
}

void KeyGuide::lateFrame()
{
    if (std::exchange(m_IsLost, false)) {
        system().sendsKeys = true;
        if (UIControl* control = first()) system().select(&control->object());
    }
    if (m_IsByKeys) followSwitch();
    ShowRing(m_IsByKeys ? controlOf(system().selected()) : nullptr);
}

// Switches are two buttons side by side, of which one is there: on goes, off comes.
void KeyGuide::followSwitch()
{
    SceneObject* selected = system().selected();
    if (const UIControl* control = controlOf(selected)) {
        m_Place = placeOf(*control);
        return;
    }
    if (!selected || selected->isActive()) return;
    float nearest = 0.1f * float(device().screen.width);
    UIControl* other = nullptr;
    eachControlInReach([&](UIControl& control) {
        if (control.object().parent() != selected->parent()) return;
        const float away = glm::length(placeOf(control) - m_Place);
        if (away >= nearest) return;
        nearest = away;
        other = &control;
    });
    if (other) system().select(&other->object());
}

void KeyGuide::ShowRing(const UIControl* around)
{
    m_Ring->object().setOn(around);
    if (!around) return;
    const UIRect& rect = *UIRect::of(around->object());
    const UIRect& sheet = *m_Ring->parent();
    const Rectangle area = rect.area();
    Vector2 low, high;
    UICanvas::toLocal(sheet, UICanvas::toScreen(rect, {area.x, area.y}), low);
    UICanvas::toLocal(sheet, UICanvas::toScreen(rect, {area.x + area.width, area.y + area.height}), high);
    constexpr Vector2 ROOM{10, 10};
    m_Ring->setSize(high - low + ROOM);
    m_Ring->setAnchoredPosition((low + high) / 2.0f - sheet.area().center());
}
