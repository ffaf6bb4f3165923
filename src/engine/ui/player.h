#pragma once
#include "engine/math/vector.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class SceneObject;

// Plays by hand what a player would do, for tests and tours through the game: it finds controls by name and presses
// them where they stand, through the real hit test. What something else covers cannot be pressed: that is an error.
//
//     Player player([&] { engine.step(1.0 / 60); });
//     player.tap("ShopPanel/Buy");
class Player {
public:
    // Runs one frame; pressing takes some.
    explicit Player(std::function<void()> step) : m_Step(std::move(step)) {}

    // The last parts of a path, or an object itself.
    void tap(std::string_view path) { tap(find(path)); }
    void tap(SceneObject& object);
    // Down for so many frames.
    void hold(std::string_view path, int frames);
    void drag(std::string_view from, std::string_view to, int frames = 10);
    void drag(std::string_view from, const Vector2& way, int frames = 10); // in pixels

    // One finger more; answers its number for `lift`.
    int press(std::string_view path);
    int press(SceneObject& object);
    void move(int finger, const Vector2& way);
    void lift(int finger);
    void type(std::string_view text);

    // What is written on the screen and not covered by anything, in drawing order.
    static std::vector<std::string> textsInView();
    // The one object in view whose path ends like this; throws when there is none.
    static SceneObject& find(std::string_view path);
    static Vector2 middle(const SceneObject& object);

private:
    std::function<void()> m_Step;
    int m_LastFinger = 0;
    std::vector<std::pair<int, Vector2>> m_Fingers;
};
