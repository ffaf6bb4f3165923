#pragma once
#include "engine/input/input_table.h"
#include "engine/math/vector.h"

#include <string>
#include <string_view>
#include <vector>

// A finger on the screen. Places are pixels from the bottom left.
struct Finger {
    enum class Phase { BEGAN, MOVED, RESTING, ENDED, CANCELLED };

    int id = 0;
    Vector2 position{0, 0};
    Vector2 movement{0, 0}; // since the last drawn frame
    Phase phase = Phase::BEGAN;
};

// What a finger or a mouse button did. Steps are listed in the order in which they happened.
struct PointerStep {
    enum class Kind { DOWN, MOVE, UP, CANCEL };

    int pointer; // a finger's number, or MOUSE_LEFT and so on
    Kind kind;
    Vector2 position;
};
inline constexpr int MOUSE_LEFT = -1, MOUSE_RIGHT = -2, MOUSE_MIDDLE = -3;

// Whether something is held, and whether it was pressed or released in this frame.
struct KeyState {
    bool held = false;
    bool wentDown = false;
    bool wentUp = false;
};

// Fingers, mouse, keys and gamepads. They are read once at the start of a frame, so everybody gets the same answer in
// that frame, including its fixed steps.
class Input {
public:
    // ---- for the game
    bool hasTouch() const { return m_HasTouch; }
    const std::vector<Finger>& touches() const { return m_Touches; } // in order of arrival

    bool hasMouse() const { return m_HasMouse; }
    const Vector2& mousePosition() const { return m_Mouse; }
    const Vector2& mouseMovement() const { return m_MouseMovement; }
    const Vector2& wheel() const { return m_Wheel; }
    KeyState mouseButton(int button) const; // 0 left, 1 right, 2 middle
    // Hides the mouse's arrow and keeps it in the window, so that movements have no limit.
    void holdMouse(bool hold) { m_HoldsMouse = hold; }
    bool holdsMouse() const { return m_HoldsMouse; }

    // By their names on an American keyboard: "A", "Space", "Return", "Left". The device's back key is "Escape";
    // "Select All" is whatever the keyboard has for it.
    KeyState key(std::string_view name) const;

    // Takes the press of a key, so that nobody else sees it in this frame.
    void take(std::string_view key);

    // Names from the input table. Unknown ones read 0 and false.
    float axis(std::string_view name) const;    // smoothed: changes by 3 per second
    float rawAxis(std::string_view name) const; // exactly 0 at rest
    bool axisWentDown(std::string_view name) const;
    KeyState button(std::string_view name) const;
    std::string keyFor(std::string_view button) const; // the first key in the table

    // The text typed in this frame, and the one that is still being composed, as for Chinese.
    const std::string& typedText() const { return m_Typed; }
    const std::string& composedText() const { return m_Composed; }
    // Opens and closes the device's text entry.
    void askForText(bool wanted) { m_WantsText = wanted; }
    bool wantsText() const { return m_WantsText; }

    // ---- for the interface
    const std::vector<PointerStep>& pointerSteps() const { return m_Steps; }

    // ---- for devices and scripts: all of it counts from the next frame on
    void setHasTouch(bool has) { m_HasTouch = has; }
    void setHasMouse(bool has) { m_HasMouse = has; }
    void touch(int id, PointerStep::Kind kind, const Vector2& position);
    void moveMouse(const Vector2& position);
    void moveMouseBy(const Vector2& way) { moveMouse(m_NextMouse + way); }
    void pressMouse(int button, bool down);
    void turnWheel(const Vector2& amount) { m_NextWheel += amount; }
    void pressKey(std::string_view name, bool down);
    void moveStick(std::string_view name, float value); // as the device reports it, not corrected yet
    void type(std::string_view text);
    void compose(std::string_view text) { m_NextComposed = text; }
    // The window has lost the focus. Everything that is held is released, because no later event would tell.
    void letGo();

    // The frame loop calls it first.
    void beginFrame();

private:
    struct Key {
        KeyState now;
        bool held = false; // now; the next two tell what happened since the frame began
        bool wentDown = false;
        bool wentUp = false;
    };
    struct AxisState {
        float raw = 0;
        float smooth = 0;
        bool wentDown = false;
    };
    static void press(Key& key, bool down);
    void updateTouches();
    void updateAxes();
    KeyState anyOf(const std::vector<std::string>& keys) const;
    float rawOf(const InputTable::Axis& axis) const;
    const AxisState* axisState(std::string_view name) const;
    void reportUnknown(std::string_view name) const;
    const InputTable& table() const;

    bool m_HasTouch = false;
    bool m_HasMouse = true;
    bool m_HoldsMouse = false;
    std::vector<Finger> m_Touches;
    std::vector<PointerStep> m_Steps, m_Arriving;
    std::vector<int> m_EndLater; // fingers that touched and left within one frame
    Vector2 m_Mouse{0, 0}, m_MouseMovement{0, 0}, m_Wheel{0, 0};
    Vector2 m_NextMouse{0, 0}, m_NextWheel{0, 0};
    std::map<std::string, Key, std::less<>> m_Keys; // buttons of mouse and gamepad too
    std::map<std::string, float, std::less<>> m_Sticks;
    std::map<std::string, AxisState, std::less<>> m_Axes;
    std::string m_Typed, m_Composed, m_NextTyped, m_NextComposed;
    bool m_WantsText = false;
    mutable std::vector<std::string> m_Unknown; // have been reported
};

// The running engine's input.
Input& input();
