#include "game_test.h"

#include "engine/render/camera.h"
#include "game/workbench/workbench.h"

struct WorkbenchTest : GameTest {};

TEST_F(WorkbenchTest, APressPicksWhatIsSeenThere)
{
    openScene("Workbench");
    ASSERT_TRUE(waitFor([] { return Workbench::live() != nullptr; }));
    const auto press = [](const Vector3& place) {
        const Vector3 seen = Camera::main()->toScreen(place);
        Workbench::live()->PickAt({seen.x, seen.y});
    };
    press({1.8, 0.6, 0});
    ASSERT_TRUE(Workbench::live()->Picked());
    EXPECT_EQ(Workbench::live()->Picked()->name(), "Block");
    press({0, 0, -2}); // the floor is no thing
    EXPECT_FALSE(Workbench::live()->Picked());
}
