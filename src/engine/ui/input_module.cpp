/*
 * Turns the steps of each pointer into events for the objects below it, and the keys into events
 * for the selected object. `take` finds what lies under the pointer, updates what it has entered
 * and then presses, drags or releases. The objects found by a press stay in its PointerEvent until
 * `release` clears them, so a drag goes on to the same object wherever the pointer is. Both
 * modules first let go of hidden objects, then serve the selection and then the pointers.
 */
#include "engine/ui/input_module.h"

#include "engine/input/input.h"
#include "engine/time/clocks.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/element.h"
#include "engine/ui/rect.h"

DESCRIBE_AS(UIInputModule, "InputModule", __COUNTER__) { NEEDS(UIEventSystem); }

static constexpr double DOUBLE_CLICK = 0.3; // seconds

// ---- where a pointer is

void UIInputModule::look(PointerEvent& pointer)
{
    pointer.hit = UICanvas::hit(pointer.position);
    // Over nothing the object is null, and entering null leaves everything that was entered
    // before.
    pointer.object = pointer.hit ? &pointer.hit->object() : nullptr;
}

bool UIInputModule::isPointerOver(int id) const
{
    auto found = m_Pointers.find(id);
    // A finger counts only while it is down, since its entry and last position stay in the map
    // after the release. The mouse buttons have negative ids and count while they are up, too.
    return found != m_Pointers.end() && (id < 0 || found->second.isDown) && UICanvas::hit(found->second.position);
}

bool UIInputModule::isHeld(const SceneObject& object) const
{
    for (const auto& [id, pointer] : m_Pointers)
        if (pointer.isDown && pointer.pressed == &object) return true;
    return false;
}

// A pointer over an object has also entered all objects above it in the tree.
void UIInputModule::enter(PointerEvent& pointer, SceneObject* object)
{
    std::vector<Ref<SceneObject>> now;
    // The path runs from the root down to the object, so the part that two paths share is at their
    // front.
    for (SceneObject* at = object; at; at = at->parent()) now.insert(now.begin(), at);
    const std::vector<Ref<SceneObject>> before = std::exchange(pointer.entered, now);
    size_t same = 0;
    while (same < before.size() && same < now.size() && before[same] == now[same]) ++same;
    // From root, page, A to root, page, B `same` is 2: A gets its exit, then B its enter, and root
    // and page hear nothing. Both loops start at the innermost object. The test compares before it
    // counts down, so it also ends properly when `same` is 0.
    for (size_t i = before.size(); i-- > same;) sendTo(before[i].get(), &IPointerExit::OnPointerExit, pointer);
    for (size_t i = now.size(); i-- > same;) sendTo(now[i].get(), &IPointerEnter::OnPointerEnter, pointer);
}

// ---- press, move, release

void UIInputModule::take(const PointerStep& step)
{
    using Kind = PointerStep::Kind;
    PointerEvent& pointer = this->pointer(step.pointer);
    pointer.movement = step.position - pointer.position;
    pointer.position = step.position;
    look(pointer);
    const bool isFinger = step.pointer >= 0;
    switch (step.kind) {
    case Kind::DOWN:
        // A finger can land anywhere, so the way from its last position is no movement.
        pointer.movement = {0, 0};
        enter(pointer, pointer.object.get());
        press(pointer);
        break;
    case Kind::MOVE:
        enter(pointer, pointer.object.get());
        if (pointer.isDown) move(pointer);
        break;
    default:
        // Only UP can end in a click or a drop; any other kind that gets here just lets go.
        release(pointer, step.kind == Kind::UP);
        // A lifted finger is over nothing, while the mouse stays over what it has entered.
        if (isFinger) enter(pointer, nullptr);
    }
}

// `dragged` counts only once the drag has begun, because a press already fills it with whatever
// could be dragged.
bool UIInputModule::isSelectionHeld(const PointerEvent& except) const
{
    const SceneObject* selected = system().selected();
    for (const auto& [id, pointer] : m_Pointers)
        if (selected && &pointer != &except && pointer.isDown &&
            (pointer.pressed == selected || (pointer.isDragging && pointer.dragged == selected)))
            return true;
    return false;
}

// A press elsewhere ends the selection.
void UIInputModule::deselectAt(PointerEvent& pointer)
{
    if (system().selected() && listenerAt<ISelect>(pointer.object.get()) != system().selected())
        system().select(nullptr);
}

void UIInputModule::press(PointerEvent& pointer)
{
    // Set before any listener hears of the press. If one clears `usesThreshold` in the event, the
    // drag begins with the first movement.
    pointer.isDown = pointer.mayClick = pointer.usesThreshold = true;
    pointer.isDragging = false;
    pointer.pressPosition = pointer.position;
    pointer.pressHit = pointer.hit;
    // A press with one finger must not release the button or stick that another finger holds.
    system().m_KeepsSelection = isSelectionHeld(pointer);
    deselectAt(pointer);

    const Ref<SceneObject> under = pointer.object;
    Ref<SceneObject> pressed = listenerAt<IPointerDown>(under.get());
    // An object that takes only clicks must become `pressed` as well, because `release` sends no
    // click without it.
    if (!pressed) pressed = listenerAt<IPointerClick>(under.get());
    pointer.pressed = pressed; // set first, because controls ask for it
    pointer.rawPressed = under;
    sendTo(pressed.get(), &IPointerDown::OnPointerDown, pointer);
    system().m_KeepsSelection = false;
    if (pressed) OnPress(*pressed, pointer);

    const double now = clocks().unscaled();
    // Presses on one button at 1.0, 1.2 and 1.6 seconds count 1, 2 and 1: the time runs from the
    // previous press, not from the first. "Down" has already been sent, so it still sees the old
    // count, and the click sees the new one.
    pointer.clickCount = pressed && pressed == pointer.lastPressed && now - pointer.clickTime < DOUBLE_CLICK
                             ? pointer.clickCount + 1
                             : 1;
    pointer.clickTime = now;
    pointer.lastPressed = pressed;
    // Looked up apart from `pressed`, so that a button can be pressed while the list around it is
    // dragged.
    pointer.dragged = listenerAt<IDrag>(under.get());
    sendTo(pointer.dragged.get(), &IDragPossible::OnDragPossible, pointer);
}

void UIInputModule::move(PointerEvent& pointer)
{
    if (!pointer.dragged || pointer.movement == Vector2(0, 0)) return;
    if (!pointer.isDragging) {
        // Measured from the press, not from the last step: with a threshold of 10, two steps of 6
        // in one direction begin the drag at the second, after 12. Exactly 10 is not enough.
        const float way = glm::distance(pointer.position, pointer.pressPosition);
        if (pointer.usesThreshold && way <= float(system().dragThreshold)) return;
        pointer.isDragging = true;
        // The click is lost for good, even if the pointer comes back to where it was pressed.
        pointer.mayClick = false;
        system().m_KeepsSelection = isSelectionHeld(pointer);
        sendTo(pointer.dragged.get(), &IBeginDrag::OnBeginDrag, pointer);
        system().m_KeepsSelection = false;
    }
    sendTo(pointer.dragged.get(), &IDrag::OnDrag, pointer);
}

void UIInputModule::release(PointerEvent& pointer, bool mayClick)
{
    // A pointer that is already up stops here, so the UP that follows `letGoOfAll` sends nothing a
    // second time.
    if (!std::exchange(pointer.isDown, false)) return;
    const Ref<SceneObject> pressed = pointer.pressed;
    sendEndTo(pressed.get(), &IPointerUp::OnPointerUp, pointer);
    if (mayClick && pointer.mayClick && pressed) {
        SceneObject* clicked = listenerAt<IPointerClick>(pointer.object.get());
        // Pressing A and releasing over B finds two listeners and sends no click. The search
        // starts from `rawPressed`, since `pressed` may be an object that listens only for "down".
        if (clicked && clicked == listenerAt<IPointerClick>(pointer.rawPressed.get()))
            sendTo(clicked, &IPointerClick::OnPointerClick, pointer);
    }
    if (pointer.isDragging) {
        // The drop comes before "end drag", and `dragged` is cleared after both, so each listener
        // can still see what was dragged.
        if (mayClick) sendUp(pointer.object.get(), &IDrop::OnDrop, pointer);
        sendEndTo(pointer.dragged.get(), &IEndDrag::OnEndDrag, pointer);
    }
    pointer.isDragging = pointer.mayClick = false;
    pointer.pressed = pointer.dragged = pointer.rawPressed = nullptr;
}

void UIInputModule::letGoOfAll()
{
    for (auto& [id, pointer] : m_Pointers) release(pointer, false);
}

// If only the canvas's camera is off, fingers keep what they hold: a cut-in is short, and the thumb stays on the stick.
static bool isHidden(const Ref<SceneObject>& object)
{
    const UIRect* rect = object ? UIRect::of(*object) : nullptr;
    // Null is not hidden; otherwise each press on empty space would be let go at once.
    return object && (!object->isActive() || (rect && !rect->canvas()));
}

void UIInputModule::letGoOfHidden()
{
    for (auto& [id, pointer] : m_Pointers)
        if (pointer.isDown && (isHidden(pointer.pressed) || isHidden(pointer.dragged))) release(pointer, false);
}

void UIInputModule::scroll(PointerEvent& pointer, const Vector2& amount)
{
    // The wheel can turn without a step of the pointer, and what lies below may have changed since
    // the last one.
    look(pointer);
    pointer.scroll = amount;
    sendUp(pointer.object.get(), &IScroll::OnScroll, pointer);
}

// ---- keys

static constexpr float MOVE_DEAD_ZONE = 0.6f;

bool UIInputModule::updateSelected()
{
    KeyEvent update;
    SceneObject* selected = system().selected();
    if (selected && UICanvas::isShown(*selected)) sendTo(selected, &IUpdateSelected::OnUpdateSelected, update);
    return update.isUsed;
}

void UIInputModule::processKeys(const std::string& horizontal, const std::string& vertical, const std::string& submit,
                                const std::string& cancel, float movesPerSecond)
{
    // The update stands first in the condition, so the selected object gets it even when
    // `sendsKeys` is off.
    if (updateSelected() || !system().sendsKeys) return;
    const Ref<SceneObject> selected = system().selected();
    if (!selected) return;

    const Input& input = ::input();
    const bool wentDown = input.axisWentDown(horizontal) || input.axisWentDown(vertical);
    const double now = clocks().unscaled();
    // A new push moves at once; a held one has to wait for `m_NextMove`.
    if (wentDown || now > m_NextMove) {
        KeyEvent move{{input.rawAxis(horizontal), input.rawAxis(vertical)}};
        const Vector2 amount = glm::abs(move.direction);
        if (glm::length(move.direction) > MOVE_DEAD_ZONE) {
            // Only the stronger axis counts: (0.5, 0.4) has a length of 0.64, passes the dead zone
            // and becomes (1, 0). Equal amounts move vertically.
            move.direction = amount.x > amount.y ? Vector2(move.direction.x > 0 ? 1 : -1, 0)
                                                 : Vector2(0, move.direction.y > 0 ? 1 : -1);
            // 10 moves per second give a wait of 0.1 seconds. The lower limit keeps zero from
            // dividing and allows one move in 10 seconds.
            m_NextMove = now + 1 / std::max(movesPerSecond, 0.1f);
            sendEndTo(selected.get(), &IMove::OnMove, move); // works also if the selected object is gone
            if (move.isUsed) return;
        }
    }
    // A listener of the move may have hidden or removed the object; then submit and cancel are
    // dropped.
    if (!selected || !UICanvas::isShown(*selected)) return;
    const UIControl* control = selected->get<UIControl>();
    if (control && !control->isInReach()) return; // a dialog has covered it
    KeyEvent key;
    if (input.button(submit).wentDown) sendTo(selected.get(), &ISubmit::OnSubmit, key);
    if (!key.isUsed && input.button(cancel).wentDown) sendTo(selected.get(), &ICancel::OnCancel, key);
}

// ---- the two modules

DESCRIBE_AS(UIMouseModule, "MouseModule", __COUNTER__)
{
    FIELDS(horizontalAxis, verticalAxis, submitButton, cancelButton, movesPerSecond);
}

bool UIMouseModule::IsModuleSupported() { return input().hasMouse(); }

bool UIMouseModule::ShouldActivateModule()
{
    if (!UIInputModule::ShouldActivateModule()) return false;
    const Input& input = ::input();
    if (input.mouseMovement() != Vector2(0, 0) || input.mouseButton(0).wentDown) return true;
    // A field that was touched keeps the text that is typed.
    return !input.wantsText() && (input.button(submitButton).wentDown || input.button(cancelButton).wentDown ||
                                  input.rawAxis(horizontalAxis) != 0 || input.rawAxis(verticalAxis) != 0);
}

void UIMouseModule::ActivateModule()
{
    // Read before the selection is cleared, or the present one would be lost.
    SceneObject* first = system().selected() ? system().selected() : system().firstSelected.get();
    system().select(nullptr);
    system().select(first);
}

void UIMouseModule::Process()
{
    letGoOfHidden();
    processKeys(horizontalAxis, verticalAxis, submitButton, cancelButton, movesPerSecond);
    // Loops over a copy, so that a listener cannot change the list under the loop.
    for (const PointerStep& step : std::vector(input().pointerSteps())) {
        if (step.pointer >= 0) continue;
        take(step);
        if (step.kind != PointerStep::Kind::MOVE) continue;
        // All buttons of the mouse move together.
        for (int button : {MOUSE_RIGHT, MOUSE_MIDDLE})
            if (pointer(button).isDown) take({button, step.kind, step.position});
    }
    if (input().wheel() != Vector2(0, 0)) scroll(pointer(MOUSE_LEFT), input().wheel());
}

DESCRIBE_AS(UITouchModule, "TouchModule", __COUNTER__) { FIELDS(worksWithoutTouch); }

bool UITouchModule::IsModuleSupported() { return worksWithoutTouch || input().hasTouch(); }

bool UITouchModule::ShouldActivateModule()
{
    if (!UIInputModule::ShouldActivateModule()) return false;
    if (input().hasTouch()) return !input().touches().empty();
    return input().mouseButton(0).wentDown || input().mouseMovement() != Vector2(0, 0);
}

void UITouchModule::Process()
{
    letGoOfHidden();
    // Touch sends only this update, no moves, submit or cancel.
    updateSelected();
    for (const PointerStep& step : std::vector(input().pointerSteps()))
        if (step.pointer >= 0 || (!input().hasTouch() && step.pointer == MOUSE_LEFT)) take(step);
}
