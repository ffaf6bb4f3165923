#pragma once
#include "diary.h"

#include "engine/device/memory_device.h"
#include "engine/scene/content.h"
#include "engine/ui/player.h"

#include <gtest/gtest.h>

// The game on a device in memory, with its content as people write it: scenes open by their names, and a player presses
// what is to be seen.
class GameTest : public testing::Test {
protected:
    GameTest()
    {
        diary.clear();
        engine.scenes().addProvider([this](const std::string& name) -> std::unique_ptr<SceneSource> {
            if (content.find("scenes/" + name).empty()) return nullptr;
            return std::make_unique<AuthoredScene>(content, "scenes/" + name);
        });
    }

    void frame() { engine.step(1.0 / 60); }
    void openScene(const std::string& name)
    {
        engine.scenes().open(name);
        engine.run(0.1);
    }
    // Runs until it holds; false when it does not within so many seconds.
    template<class Condition>
    bool waitFor(Condition holds, double seconds = 10)
    {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            if (holds()) return true;
            frame();
        }
        return false;
    }
    static bool sees(std::string_view text)
    {
        const std::vector<std::string> texts = Player::textsInView();
        return std::any_of(texts.begin(), texts.end(), [&](const std::string& seen) { return seen.find(text) != std::string::npos; });
    }

    MemoryDevice device;
    Engine engine{device};
    Content content{std::vector<std::string>{"content", "build/made"}};
    Player player{[this] { frame(); }};

private:
    struct AuthoredScene : SceneSource {
        AuthoredScene(Content& content, std::string path) : content(content), path(std::move(path)) {}
        std::vector<SceneObject*> build() override { return content.scene(path); }
        Content& content;
        std::string path;
    };
};
