#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/object/static.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/input_module.h"
#include "engine/ui/key_way.h"
#include "engine/ui/rect.h"
#include "engine/ui/toggle.h"
#include "game/ui/framework/input_modules.h"
#include "game/ui/framework/popup_base.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"

// Lets players use all screens by keys or gamepad; works beside the other input modules of a scene. A ring marks the
// selected control. When that control disappears (another page, a dialog, a refilled list), another one is selected.
// The key for "press" acts as a finger on the control, so that it can also be held. The key for "back" closes the
// dialog on top, else the page. Does nothing while keys steer a machine.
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
    UIControl* onlyChoice() const;
    UIControl* Successor();
    void ShowRing(const UIControl* around);

    static Static<bool> s_IsByKeys; // the last input was a key; kept in the next scene
    bool m_IsMuted = false;         // the other modules must ignore this frame's keys
    bool m_WaitsForRest = false;    // the stick must be released before it moves the selection again

    // The control that was selected last. When it has disappeared, Successor() searches from there.
    Ref<SceneObject> m_Last, m_LastParent, m_Page;
    Vector2 m_Place{0, 0};
    double m_LostSince = 0, m_FoundAt = 0;
    std::vector<Ref<SceneObject>> m_WayBack; // controls that were selected when a dialog or page covered them
    Ref<UIRect> m_Ring;

    DESCRIBED(KeyGuide, UIInputModule)
};

DESCRIBE(KeyGuide) { FIELDS(m_Ring); }

Static<bool> KeyGuide::s_IsByKeys{false};

static constexpr int KEY_FINGER = -10;   // differs from those of fingers and mouse buttons
static constexpr double TO_SETTLE = 0.3; // seconds in which a page or list fills itself
static constexpr double TO_SEE = 0.25;   // before a control that was selected automatically can be pressed

static UIControl* controlOf(SceneObject* object)
{
    UIControl* control = object && object->isActive() ? object->get<UIControl>() : nullptr;
    return control && control->isInteractable() && control->isInReach() ? control : nullptr;
}

static Vector2 middleOf(const UIControl& control) { return KeyWay::placeOf(control).center(); }

static bool saysNo(const UIControl& control)
{
    const auto* sound = control.object().get<ButtonSoundOverride>();
    return sound && sound->m_PlayNegativeSound == ButtonSoundEnum::Negative;
}

// ---- keys

static bool isPushed()
{
    return glm::length(Vector2(input().rawAxis("Horizontal"), input().rawAxis("Vertical"))) > 0.5f;
}

// Notices whether the player uses keys. Those of a fight count, too, so that the next menu shows the ring at once.
void KeyGuide::Watch()
{
    const Input& input = ::input();
    if (!input.pointerSteps().empty()) {
        s_IsByKeys = false;
        m_WayBack.clear();
    }
    if (input.wantsText()) return;
    bool isUsed = isPushed();
    for (const char* button : {"Submit", "Cancel", "Attack", "Dash", "Skill1"}) isUsed |= input.button(button).wentDown;
    if (isUsed) s_IsByKeys = true;
}

void KeyGuide::UpdateModule()
{
    const bool wasByKeys = s_IsByKeys;
    Watch();
    m_IsMuted = false;
    Input& input = ::input();
    if (pointer(KEY_FINGER).isDown) {
        letGoOfHidden();
        if (!input.button("Submit").held) take({KEY_FINGER, PointerStep::Kind::UP, pointer(KEY_FINGER).position});
        m_IsMuted = true;
    }
    if (!system().sendsKeys || !s_IsByKeys || input.wantsText()) return;
    for (const char* key : {"Escape", "PadB"})
        if (input.key(key).wentDown && GoBack()) input.take(key);
    if (m_WaitsForRest) {
        m_WaitsForRest = isPushed();
        m_IsMuted = true;
    }
    if (!wasByKeys && input.button("Submit").wentDown && !controlOf(system().selected()))
        if (const UIControl* control = onlyChoice()) system().select(&control->object());
    if (!controlOf(system().selected())) {
        if (!isPushed() && !input.button("Submit").wentDown) return;
        m_WaitsForRest = m_IsMuted = true;
        m_LostSince = -10; // long ago, so that Successor() doesn't wait
    } else if (input.button("Submit").wentDown)
        Press();
    if (m_IsMuted) system().sendsKeys = false;
}

void KeyGuide::Press()
{
    SceneObject& selected = *system().selected();
    if (clocks().unscaled() - m_FoundAt < TO_SEE) {
        m_IsMuted = true;
        return;
    }
    const UIControl& control = *selected.get<UIControl>();
    const Vector2 place = middleOf(control);
    const UIElement* hit = UICanvas::hit(place);
    const bool isPressable = selected.get<UIButton>() || selected.get<UIToggle>();
    if (!isPressable || !hit || listenerAt<IPointerClick>(&hit->object()) != &selected) return Sound(selected);
    m_IsMuted = true;
    take({KEY_FINGER, PointerStep::Kind::DOWN, place});
}

void KeyGuide::Sound(SceneObject& pressed) const
{
    if (const auto* mouse = object().get<StandaloneInputModuleCS>()) soundPress(pressed, mouse->buttonClicked);
}

void KeyGuide::focused(bool focused)
{
    if (!focused) letGoOfAll();
}

// ---- back

static bool isInDialog(const SceneObject& object)
{
    const auto* panel = object.getAbove<UIPopupFadePanel>();
    return object.getAbove<PopupBase>() || (panel && !dynamic_cast<const UIFadePanel*>(panel));
}

// The control that covers the whole screen behind a dialog or over a notice, and closes it when touched.
static UIControl* besideDialog(const std::vector<UIControl*>& stops)
{
    const UIElement* hit = UICanvas::hit({2, 2});
    SceneObject* pressed = hit ? listenerAt<IPointerClick>(&hit->object()) : nullptr;
    UIControl* control = pressed ? pressed->get<UIControl>() : nullptr;
    if (!control || !control->isInteractable() || !KeyWay::fillsScreen(*control)) return nullptr;
    const bool isAlone = std::all_of(stops.begin(), stops.end(), [&](const UIControl* stop) {
        return stop == control || stop->object().isBelow(*pressed);
    });
    return isAlone || saysNo(*control) || isInDialog(*pressed) ? control : nullptr;
}

bool KeyGuide::GoBack()
{
    const std::vector<UIControl*> stops = KeyWay::stops();
    UIControl* close = nullptr;
    for (UIControl* control : stops)
        if (saysNo(*control) && isInDialog(control->object())) close = control;
    if (!close && UITutorSystem::InTutorMode) { // only a way out that a lesson points at or leaves open
        for (UIControl* control : stops)
            if (control->object().name() == "Back" || control->object().name() == "Close") close = control;
    } else if (!close) {
        close = besideDialog(stops);
        for (UIControl* control : stops) {
            if (close) break;
            const std::string& name = control->object().name();
            const bool isOnlyOne = stops.size() == 1 && (name == "Skip" || isInDialog(control->object()));
            const bool isWayOut = name == "Back" || name == "Close" || (name == "Leave" && !UIMiddlePanel::Instance());
            if (isOnlyOne || (saysNo(*control) && isWayOut)) close = control;
        }
    }
    KeyEvent press;
    if (close) {
        Sound(close->object());
        sendTo(&close->object(), &ISubmit::OnSubmit, press);
    }
    // False lets the home screen ask whether to leave the game. It must not ask while another page is shown or fading,
    // or during a lesson.
    const UIMiddlePanel* screens = UIMiddlePanel::Instance();
    return close || (screens && (UITutorSystem::InTutorMode || screens->ShowingPanel() != screens->IndexPanel()));
}

// ---- the selected control

static bool isOnBar(const SceneObject& object)
{
    return UIMiddlePanel::Instance() && !object.getAbove<UIPopupFadePanel>() && !object.getAbove<PopupBase>();
}

// For example an item: holding it shows what it is.
static bool onlyTellsOfItself(const UIControl& control)
{
    const auto* button = dynamic_cast<const UIButton*>(&control);
    return button && !*button->onClick;
}

static bool costsSomething(const SceneObject& button)
{
    const SceneObject* price = button.findChild("Price");
    return price && price->isActive();
}

// How well a control suits as the first one to select: best an accented button, then others, then a search, then those
// that close the page or dialog. Last come items, the bars around all screens, and accented buttons with a price, which
// nobody should press by accident.
static float appealOf(const UIControl& control)
{
    const SceneObject& object = control.object();
    const auto* image = object.get<UIImage>();
    if (image && image->style() == "accent") return costsSomething(object) ? 0 : 8;
    if (onlyTellsOfItself(control) && !isOnBar(object)) return 1;
    if (isOnBar(object)) return saysNo(control);
    if (saysNo(control)) return 2;
    return object.name() == "Search" ? 3 : 4;
}

UIControl* KeyGuide::first() const
{
    const Vector2 middle = Vector2(device().screen.width, device().screen.height) / 2.0f;
    UIControl* best = nullptr;
    float bestScore = -1;
    for (UIControl* control : KeyWay::stops()) {
        const float score = appealOf(*control) + 0.9f / (1 + glm::length(middleOf(*control) - middle) / 100);
        if (score <= bestScore) continue;
        bestScore = score;
        best = control;
    }
    return best;
}

// The first key after fingers or a mouse only shows the ring, lest it press what nobody meant. It presses this one at
// once: any touch of the screen would do the same, or there is nothing else but the cross of a dialog.
UIControl* KeyGuide::onlyChoice() const
{
    UIControl* best = first();
    if (!best || KeyWay::fillsScreen(*best)) return best;
    for (const UIControl* stop : KeyWay::stops()) {
        const bool isCross = saysNo(*stop) && (stop->object().name() == "Close" || KeyWay::fillsScreen(*stop));
        if (stop != best && !isCross && !onlyTellsOfItself(*stop)) return nullptr;
    }
    return best;
}

// The control to select when the last one has disappeared. The nearest one with the same parent: it may be the other
// button of a switch, or a row of a refilled list. Else one that a dialog or page had covered, else the first.
UIControl* KeyGuide::Successor()
{
    if (m_LastParent && m_LastParent->isActive() && !(m_Last && m_Last->isActive())) {
        float nearest = 0.12f * float(device().screen.width);
        UIControl* neighbour = nullptr;
        for (UIControl* control : KeyWay::stops()) {
            const float away = glm::length(middleOf(*control) - m_Place);
            if (away >= nearest || !control->object().isBelow(*m_LastParent) || onlyTellsOfItself(*control)) continue;
            nearest = away;
            neighbour = control;
        }
        if (neighbour) return neighbour;
    }
    const double lost = clocks().unscaled() - m_LostSince;
    if (lost < TO_SETTLE) return nullptr;
    for (size_t i = m_WayBack.size(); i-- > 0;)
        if (UIControl* control = controlOf(m_WayBack[i].get())) {
            m_WayBack.resize(i);
            return control;
        }
    UIControl* first = this->first();
    m_FoundAt = clocks().unscaled();
    // A page appears later than the bars around it, so theirs are only selected after a while.
    return first && (appealOf(*first) > 2 || lost > 3 * TO_SETTLE) ? first : nullptr;
}

void KeyGuide::lateFrame()
{
    if (!s_IsByKeys || !system().sendsKeys) return ShowRing(nullptr);
    const double now = clocks().unscaled();
    UIControl* control = controlOf(system().selected());
    const UIMiddlePanel* screens = UIMiddlePanel::Instance();
    const SceneObject* page = screens && screens->ShowingPanel() ? &screens->ShowingPanel()->object() : nullptr;
    if (page && m_Page.get() != page && control && isOnBar(control->object())) { // select one of the new page instead
        system().select(nullptr);
        control = nullptr;
        m_Last = m_LastParent = nullptr;
    }
    if (page) m_Page = const_cast<SceneObject*>(page);
    if (!control) {
        if (!m_LostSince) {
            m_LostSince = now;
            if (m_Last) m_WayBack.push_back(m_Last);
            if (m_WayBack.size() > 16) m_WayBack.erase(m_WayBack.begin());
        }
        control = Successor();
        if (control) system().select(&control->object());
    } else if (!m_WayBack.empty() && m_WayBack.back() == &control->object()) {
        m_WayBack.pop_back(); // it is selected again
    }
    if (control) {
        m_LostSince = 0;
        m_Last = &control->object();
        m_LastParent = KeyWay::fillsScreen(*control) ? nullptr : control->object().parent();
        m_Place = middleOf(*control);
    }
    ShowRing(control);
}

void KeyGuide::ShowRing(const UIControl* around)
{
    m_Ring->object().setOn(around);
    if (!around) return;
    const Rectangle place = KeyWay::placeOf(*around);
    const UIRect& sheet = *m_Ring->parent();
    Vector2 low, high;
    UICanvas::toLocal(sheet, {place.x, place.y}, low);
    UICanvas::toLocal(sheet, {place.x + place.width, place.y + place.height}, high);
    constexpr Vector2 ROOM{10, 10};
    m_Ring->setSize(high - low + ROOM);
    m_Ring->setAnchoredPosition((low + high) / 2.0f - sheet.area().center());
}
