/*
 * Gathers what devices report between frames and turns it into one fixed picture per frame. Events
 * land in m_Arriving, the m_Next fields, m_Sticks and the live part of each Key. beginFrame() then
 * moves them into the fields that the answers read, and derives touches and axes from them.
 * Questions about axes and buttons go through the input table, which says which keys, stick or
 * mouse direction stand behind a name.
 */
#include "engine/input/input.h"

#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/reset.h"
#include "engine/math/numbers.h"
#include "engine/time/clocks.h"

#include <algorithm>

static Input s_Input;
// Assigning to the same object keeps references from input() valid, while held keys, touches,
// device flags and the list of reported names start anew. The table is a static inside table() and
// stays loaded.
static const OnReset s_Reset([] { s_Input = Input(); });

Input& input() { return s_Input; }

static const char* const MOUSE_BUTTONS[] = {"MouseLeft", "MouseRight", "MouseMiddle"};

// Worn sticks don't return exactly to the middle; smaller values than this count as 0.
static constexpr float DEAD_ZONE = 0.19f;
static constexpr float SMOOTHING = 3; // per second

const InputTable& Input::table() const
{
    // Read at the first question. If reading throws, the static counts as not initialised, and the
    // next call tries again.
    static const InputTable table = InputTable::read(programFile("input.yaml"));
    return table;
}

// ---- what devices and scripts tell

void Input::touch(int id, PointerStep::Kind kind, const Vector2& position)
{
    m_Arriving.push_back({id, kind, position});
}

void Input::moveMouse(const Vector2& position)
{
    m_NextMouse = position;
    // Moves carry MOUSE_LEFT whichever button is held, so a reader of the steps can't tell a
    // drag's button from the move alone.
    m_Arriving.push_back({MOUSE_LEFT, PointerStep::Kind::MOVE, position});
}

// The two flags gather until beginFrame() clears them. A key tapped between two frames therefore
// has both set, although held is false again.
void Input::press(Key& key, bool down)
{
    if (key.held == down) return; // the keyboard repeats a key that is held
    key.held = down;
    (down ? key.wentDown : key.wentUp) = true;
}

void Input::pressMouse(int button, bool down)
{
    if (button < 0 || button > 2) return;
    press(m_Keys[MOUSE_BUTTONS[button]], down);
    // MOUSE_LEFT - button turns 0, 1 and 2 into -1, -2 and -3, the values of the MOUSE_ constants.
    // The position is m_NextMouse because m_Mouse still holds the place of the current frame.
    m_Arriving.push_back({MOUSE_LEFT - button, down ? PointerStep::Kind::DOWN : PointerStep::Kind::UP, m_NextMouse});
}

void Input::pressKey(std::string_view name, bool down) { press(m_Keys[std::string(name)], down); }

void Input::moveStick(std::string_view name, float value)
{
    // A value beyond 1 or -1 becomes 0 and is not cut to the limit; NaN fails the comparison and
    // becomes 0 too. Callers must cut small overshoots themselves.
    m_Sticks[std::string(name)] = std::abs(value) <= 1 ? value : 0;
}

void Input::type(std::string_view text)
{
    // Appended, as several texts may arrive between two frames. Finished text replaces the one
    // being composed.
    m_NextTyped += text;
    m_NextComposed.clear();
}

void Input::letGo()
{
    // The cancels go through m_Arriving like other steps, so m_Touches stays as it is until the
    // next frame. The comparison needs ENDED and CANCELLED to be the last phases.
    for (const Finger& touch : m_Touches)
        if (touch.phase < Finger::Phase::ENDED) this->touch(touch.id, PointerStep::Kind::CANCEL, touch.position);
    for (auto& [name, key] : m_Keys) press(key, false);
}

// ---- the frame

void Input::beginFrame()
{
    // The order matters: updateTouches() reads m_Steps, and updateAxes() reads the mouse movement
    // and the keys' now. A second call within a frame would wipe that frame's presses and
    // movements.
    m_Steps = std::exchange(m_Arriving, {});
    m_MouseMovement = m_NextMouse - m_Mouse;
    m_Mouse = m_NextMouse;
    m_Wheel = std::exchange(m_NextWheel, {0, 0});
    m_Typed = std::exchange(m_NextTyped, {});
    // Copied and not emptied, because composing lasts over many frames until compose() or type()
    // changes it.
    m_Composed = m_NextComposed;
    for (auto& [name, key] : m_Keys)
        key.now = {key.held, std::exchange(key.wentDown, false), std::exchange(key.wentUp, false)};
    updateTouches();
    updateAxes();
}

void Input::updateTouches()
{
    using Phase = Finger::Phase;
    // A finger that has ended stays listed for one frame, so that everybody can see its end.
    std::erase_if(m_Touches, [](const Finger& touch) { return touch.phase >= Phase::ENDED; });
    for (Finger& touch : m_Touches) {
        touch.movement = {0, 0};
        // Fingers in m_EndLater showed BEGAN in the frame before; their end follows now.
        touch.phase = std::erase(m_EndLater, touch.id) ? Phase::ENDED : Phase::RESTING;
    }
    for (const PointerStep& step : m_Steps) {
        if (step.pointer < 0) continue; // the mouse
        if (step.kind == PointerStep::Kind::DOWN) {
            m_Touches.push_back({step.pointer, step.position, {0, 0}, Phase::BEGAN});
            continue;
        }
        // The last one, because a finger may touch again while its former touch is still listed.
        auto touch = std::find_if(m_Touches.rbegin(), m_Touches.rend(),
                                  [&](const Finger& touch) { return touch.id == step.pointer; });
        if (touch == m_Touches.rend() || touch->phase >= Phase::ENDED) continue;
        // Moves within a frame add up: from 10 to 14 and back to 11 gives a movement of 1.
        touch->movement += step.position - touch->position;
        touch->position = step.position;
        // BEGAN must stay visible for a whole frame. A finger that comes and leaves within one is
        // BEGAN now, ENDED in the next frame and gone in the one after.
        const bool isNew = touch->phase == Phase::BEGAN;
        if (step.kind == PointerStep::Kind::MOVE)
            touch->phase = isNew ? Phase::BEGAN : Phase::MOVED;
        else if (isNew)
            m_EndLater.push_back(step.pointer);
        else
            touch->phase = step.kind == PointerStep::Kind::UP ? Phase::ENDED : Phase::CANCELLED;
    }
}

// ---- axes

float Input::rawOf(const InputTable::Axis& axis) const
{
    // Keys win over the stick. Opposite keys held together give 0, which lets the stick through.
    const int keys = int(anyOf(axis.more).held) - int(anyOf(axis.less).held);
    if (keys) return float(keys);
    auto stick = m_Sticks.find(axis.stick);
    return stick == m_Sticks.end() ? 0 : stick->second;
}

void Input::updateAxes()
{
    const float step = SMOOTHING * float(clocks().unscaledStep());
    for (const auto& [name, axis] : table().axes) {
        AxisState& state = m_Axes[name];
        if (!axis.mouse.empty()) {
            // Mouse axes are pixels of this frame, without dead zone, smoothing or a limit of 1.
            // Any word but "x" follows y.
            state.raw = state.smooth = axis.mouse == "x" ? m_MouseMovement.x : m_MouseMovement.y;
            continue;
        }
        // The dead zone of a stick is a circle, so both of its axes are needed.
        const float own = rawOf(axis);
        const auto pair = table().axes.find(axis.pair);
        const float length = glm::length(Vector2(own, pair == table().axes.end() ? 0 : rawOf(pair->second)));
        // Stretches what lies beyond the dead zone to 0 to 1, so that values don't jump at its
        // edge: a length of 0.6 gives 0.41 / 0.81, about 0.51. Two keys held diagonally have
        // length 1.41, which is cut to 1, and each axis gets about 0.71.
        const float pushed = clamp01((length - DEAD_ZONE) / (1 - DEAD_ZONE));
        // The check also avoids dividing by a length of 0.
        state.raw = pushed > 0 ? own / length * pushed : 0;
        state.smooth = moveTowards(state.smooth, state.raw, step);
        state.wentDown = anyOf(axis.more).wentDown || anyOf(axis.less).wentDown;
    }
}

// ---- answers

KeyState Input::mouseButton(int button) const
{
    return button < 0 || button > 2 ? KeyState() : key(MOUSE_BUTTONS[button]);
}

KeyState Input::key(std::string_view name) const
{
    auto found = m_Keys.find(name);
    // Keys get an entry with their first event; until then they read as not held.
    return found == m_Keys.end() ? KeyState() : found->second.now;
}

void Input::take(std::string_view name)
{
    // Only this frame's press is cleared; held and wentUp stay. button() asks the keys anew and so
    // sees the change.
    if (auto found = m_Keys.find(name); found != m_Keys.end()) found->second.now.wentDown = false;
}

KeyState Input::anyOf(const std::vector<std::string>& keys) const
{
    KeyState any;
    for (const std::string& name : keys) {
        const KeyState state = key(name);
        // Each flag is joined on its own, so wentUp can be true while another key keeps held true.
        any = {any.held || state.held, any.wentDown || state.wentDown, any.wentUp || state.wentUp};
    }
    return any;
}

// Names may come from stored assignments that are older than the table.
void Input::reportUnknown(std::string_view name) const
{
    // Questions come every frame, so each name is logged just once.
    if (std::find(m_Unknown.begin(), m_Unknown.end(), name) != m_Unknown.end()) return;
    Log::warning("The input table does not have the name " + std::string(name));
    m_Unknown.emplace_back(name);
}

const Input::AxisState* Input::axisState(std::string_view name) const
{
    if (!table().axes.contains(name)) reportUnknown(name);
    auto found = m_Axes.find(name);
    // Null for unknown names, and for known ones until the first updateAxes() has made their
    // state.
    return found == m_Axes.end() ? nullptr : &found->second;
}

float Input::axis(std::string_view name) const
{
    const AxisState* state = axisState(name);
    return state ? state->smooth : 0;
}

float Input::rawAxis(std::string_view name) const
{
    const AxisState* state = axisState(name);
    return state ? state->raw : 0;
}

bool Input::axisWentDown(std::string_view name) const
{
    const AxisState* state = axisState(name);
    return state && state->wentDown;
}

std::string Input::keyFor(std::string_view button) const
{
    const auto found = table().buttons.find(button);
    return found == table().buttons.end() || found->second.empty() ? "" : found->second.front();
}

KeyState Input::button(std::string_view name) const
{
    auto found = table().buttons.find(name);
    if (found != table().buttons.end()) return anyOf(found->second);
    reportUnknown(name);
    return {};
}
