#pragma once
#include "engine/math/vector.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class SceneObject;

// Plays like a person, for tests: it finds controls by name and presses them through the real hit test. Pressing
// something that is covered is an error.
//
//     Player player([&] { engine.step(1.0 / 60); });
//     player.tap("ShopPanel/Buy");
class Player {
public:
    // `frame` runs one frame. A press takes several.
    explicit Player(std::function<void()> step) : m_Step(std::move(step)) {}

    // The last parts of a path, or an object.
    void tap(std::string_view path) { tap(find(path)); }
    void tap(SceneObject& object);
    // Holds it for so many frames.
    void hold(std::string_view path, int frames);
    void drag(std::string_view from, std::string_view to, int frames = 10);
    void drag(std::string_view from, const Vector2& way, int frames = 10); // in pixels

    // Puts down another finger and answers its number for `lift`.
    int press(std::string_view path);
    int press(SceneObject& object);
    void move(int finger, const Vector2& way);
    void lift(int finger);
    void type(std::string_view text);

    // All visible texts that nothing covers, in drawing order.
    static std::vector<std::string> textsInView();
    // The one object in view whose path ends like this; throws when there is none.
    static SceneObject& find(std::string_view path);
    static Vector2 middle(const SceneObject& object);

private:
    std::function<void()> m_Step;
    int m_LastFinger = 0;
    std::vector<std::pair<int, Vector2>> m_Fingers;
};
