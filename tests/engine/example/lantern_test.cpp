#include "lantern.h"

#include "engine/app/engine.h"
#include "engine/scene/content.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_module.h"
#include "engine/ui/player.h"

#include <gtest/gtest.h>

// Steps the engine by hand, presses the real button and reads what a player would see.
TEST(Lantern, BurnsDownAndCanBeRefilled)
{
    Engine engine;
    Content content(std::vector<std::string>{"content", "tests/engine/example"});
    SceneObject::make("Events").add<UITouchModule>();
    SceneObject& canvas = SceneObject::make("Canvas");
    canvas.add<UICanvas>();
    SceneObject& lantern = content.make("Lantern", &canvas);
    Player player([&] { engine.step(1.0 / 60); });

    engine.run(0.5);
    EXPECT_EQ(Player::textsInView(), (std::vector<std::string>{"2 h", "Refill"}));
    engine.run(2);
    EXPECT_EQ(Player::textsInView().front(), "0 h");
    EXPECT_TRUE(lantern.findChild("Dark")->isOn());

    player.tap("Lantern/Fill");
    EXPECT_EQ(Player::textsInView().front(), "5 h");
    EXPECT_TRUE(lantern.get<Lantern>()->IsBurning());
}
