#pragma once
#include "diary.h"

#include "engine/device/memory_device.h"
#include "engine/device/settings.h"
#include "engine/scene/content.h"
#include "engine/scene/resources.h"
#include "engine/ui/player.h"

#include <gtest/gtest.h>

// The game on a device in memory: its scenes, or single files of its content, and a player who presses what is to be
// seen.
class GameTest : public testing::Test {
protected:
    // Scenes come packed, as players get them, in a run without bundles: `ninja packs` brings them up to date.
    GameTest() : m_HasScenes(Resources::open("build/packs/alone/Resources.pack"))
    {
        diary.clear();
        settings().set("opening_film", "false");
    }

    void frame() { engine.step(1.0 / 60); }
    void openScene(const std::string& name)
    {
        ASSERT_TRUE(m_HasScenes) << "The content is not packed: run ninja packs";
        engine.scenes().open(name);
        engine.run(0.1);
    }
    template<class Condition>
    bool waitFor(Condition holds, double seconds = 10)
    {
        return engine.runUntil(holds, seconds);
    }
    static bool sees(std::string_view text)
    {
        const std::vector<std::string> texts = Player::textsInView();
        return std::any_of(texts.begin(), texts.end(),
                           [&](const std::string& seen) { return seen.find(text) != std::string::npos; });
    }

    MemoryDevice device;
    Engine engine{device};
    Content content{std::vector<std::string>{"content", "build/made"}};
    Player player{[this] { frame(); }};

private:
    const bool m_HasScenes;
};
