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

// One thing that a finger or a mouse button did, in the order in which it happened.
struct PointerStep {
    enum class Kind { DOWN, MOVE, UP, CANCEL };

    int pointer; // a finger's number, or MOUSE_LEFT and so on
    Kind kind;
    Vector2 position;
};
inline constexpr int MOUSE_LEFT = -1, MOUSE_RIGHT = -2, MOUSE_MIDDLE = -3;

// Whether something is held, and whether that began or ended in this frame.
struct KeyState {
    bool held = false;
    bool wentDown = false;
    bool wentUp = false;
};

// What the player does with fingers, mouse, keys and gamepads. It is read once at the start of a frame: whoever asks in
// that frame, in its fixed steps too, gets the same answer.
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
    // Keeps the mouse in the window and its arrow out of sight: only movements count, without a border.
    void holdMouse(bool hold) { m_HoldsMouse = hold; }
    bool holdsMouse() const { return m_HoldsMouse; }

    // By their names on an American keyboard: "A", "Space", "Return", "Left". The device's back key is "Escape";
    // "Select All" is whatever the keyboard has for it.
    KeyState key(std::string_view name) const;

    // For whoever needs a press for itself: nobody else hears of it in this frame.
    void take(std::string_view key);

    // Names of the input table. One that it does not have reads 0 and false.
    float axis(std::string_view name) const;    // follows the raw value, 3 per second
    float rawAxis(std::string_view name) const; // exactly 0 at rest
    bool axisWentDown(std::string_view name) const;
    KeyState button(std::string_view name) const;
    std::string keyFor(std::string_view button) const; // the first one that the table names

    // Typed in this frame, and what the device's own means of entry is still composing.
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
    void moveStick(std::string_view name, float value); // as the device reports it, worn resting places and all
    void type(std::string_view text);
    void compose(std::string_view text) { m_NextComposed = text; }
    // The player has turned to something else: whatever is held ends, since nobody will tell when it does.
    void letGo();

    // The frame loop calls it first.
    void beginFrame();

private:
    struct Key {
        KeyState now;
        bool held = false; // what follows has happened since the frame began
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
    std::vector<int> m_EndLater; // fingers that came and went within one frame
    Vector2 m_Mouse{0, 0}, m_MouseMovement{0, 0}, m_Wheel{0, 0};
    Vector2 m_NextMouse{0, 0}, m_NextWheel{0, 0};
    std::map<std::string, Key, std::less<>> m_Keys; // buttons of mouse and gamepad too
    std::map<std::string, float, std::less<>> m_Sticks;
    std::map<std::string, AxisState, std::less<>> m_Axes;
    std::string m_Typed, m_Composed, m_NextTyped, m_NextComposed;
    bool m_WantsText = false;
    mutable std::vector<std::string> m_Unknown; // reported already
};

// That of the running engine.
Input& input();
