/*
 * Drives the workbench scene in a running game and checks picking, tools, dragging, the probe, the
 * doors to other scenes and the waypoints. SetUp() opens the scene and lets a frame pass before a
 * test begins. Places in the world go through the main camera to become screen points, so a press
 * lands where a player would see the thing. The outcome is read back from the scene itself: the
 * name of what is picked, the positions of marks, and the coloured lines that a Wires component
 * holds.
 */
#include "game_test.h"

#include "engine/input/input.h"
#include "engine/object/world.h"
#include "engine/render/camera.h"
#include "engine/render/wires.h"
#include "engine/scene/scenes.h"
#include "game/workbench/workbench.h"

struct WorkbenchTest : GameTest {
    void SetUp() override
    {
        openScene("Workbench");
        // The helpers below use Workbench::live() without asking whether it is there, so a test
        // may not go on before it is.
        ASSERT_TRUE(waitFor([] { return Workbench::live() != nullptr; }));
        frame();
    }
    static Vector2 seen(const Vector3& place)
    {
        const Vector3 seen = Camera::main()->toScreen(place);
        return {seen.x, seen.y};
    }
    static std::string picked() { return Workbench::live()->Picked() ? Workbench::live()->Picked()->name() : ""; }
    static SceneObject& object(const std::string& path) { return *World::current().find(path); }
};

TEST_F(WorkbenchTest, APressPicksWhatIsSeenThereAndThenItsPart)
{
    const auto press = [](const Vector3& place) { Workbench::live()->PickAt(seen(place)); };
    press({1.8, 0.6, 0});
    EXPECT_EQ(picked(), "Block");
    press({0, 0, -2}); // the floor is no thing
    EXPECT_EQ(picked(), "");
    press({-1.6, 1.4, 0});
    EXPECT_EQ(picked(), "Machine");
    frame();
    EXPECT_TRUE(sees("Root_01")); // it opens in the tree
    press({-1.6, 1.4, 0});
    EXPECT_EQ(picked(), "Body");
    player.tap("Rows/Above");
    EXPECT_EQ(picked(), "Machine");
}

TEST_F(WorkbenchTest, AToolStaysWithWhatIsPicked)
{
    const auto outlined = [&] {
        frame();
        // The frame before this lets the wires be drawn anew for what is picked now; pure green
        // tells the outlines from other lines.
        const std::vector<Wires::Line>& lines = object("Wires").get<Wires>()->lines();
        return std::count_if(lines.begin(), lines.end(),
                             [](const Wires::Line& line) { return line.color == Color(0, 1, 0, 1); });
    };
    player.tap("Rows/Colliders");
    EXPECT_EQ(outlined(), 0);
    Workbench::live()->Pick(&object("/Things/Colliders"));
    EXPECT_GT(outlined(), 300);
    Workbench::live()->Pick(&object("/Things/Colliders/Box"));
    // A box has 12 edges, and a line is drawn for each.
    EXPECT_EQ(outlined(), 12);
    Workbench::live()->Pick(nullptr);
    EXPECT_EQ(outlined(), 0);
}

TEST_F(WorkbenchTest, AFingerMovesAThingOrTheEye)
{
    const auto drag = [&](const Vector3& from, const Vector2& way) {
        const Vector2 press = seen(from);
        input().moveMouse(press);
        // The pointer rests at the place for a frame before the button goes down, so the press
        // isn't mixed up with the way there.
        frame();
        input().pressMouse(0, true);
        // Ten equal steps, each after a frame of its own: a way of {100, 50} moves the pointer by
        // {10, 5} at a time, and the tenth ends exactly at press + way.
        for (int i = 1; i <= 10; ++i) {
            frame();
            input().moveMouse(press + way * (float(i) / 10));
        }
        frame();
        input().pressMouse(0, false);
        frame();
    };
    const SceneObject& block = object("/Things/Block");
    const Vector3 eye = object("Eye").position();
    drag({1.8, 0.6, 0}, {100, 50});
    EXPECT_EQ(picked(), "Block");
    EXPECT_GT(block.position().x, 2.3f);
    EXPECT_GT(block.position().z, 0.2f);
    EXPECT_EQ(block.position().y, 0);
    EXPECT_EQ(object("Eye").position(), eye);
    drag({0, 0, -3}, {100, 0});
    EXPECT_GT(glm::distance(object("Eye").position(), eye), 1);
}

TEST_F(WorkbenchTest, TheProbeFindsTheGroundAndWhereAWayAcrossItEnds)
{
    SceneObject &probe = object("/Things/Probe"), &goal = object("/Things/Goal");
    SceneObject &nearest = object("/Marks/Nearest"), &edge = object("/Marks/Edge");
    const Vector3 box = object("/Things/Colliders/Box").position(); // something stands in the way
    probe.setPosition(box + Vector3(0, 0.4f, -3));
    goal.setPosition(box + Vector3(0, 0, 3));
    frame();
    ASSERT_TRUE(nearest.isOn());
    EXPECT_LT(glm::distance(nearest.position(), box + Vector3(0, 0, -3)), 0.3f);
    ASSERT_TRUE(edge.isOn());
    // The way runs from z - 3 to z + 3 through the box, so it has to end on the probe's side of
    // the box's middle.
    EXPECT_LT(edge.position().z, box.z);
    EXPECT_LT(edge.forward().z, -0.8f); // back from the edge

    // Now the goal is on the probe's own side, and the probe hangs 5 above the floor instead of
    // 0.4: neither mark may stay on.
    goal.setPosition(box + Vector3(1, 0, -3));
    probe.setPosition(box + Vector3(0, 5, -3));
    frame();
    EXPECT_FALSE(nearest.isOn());
    EXPECT_FALSE(edge.isOn());
}

TEST_F(WorkbenchTest, ADoorLeadsToAToolAndBack)
{
    player.tap("Pages/Tools");
    player.tap("Rows/SpriteCutter");
    ASSERT_TRUE(waitFor([] { return Scenes::current().isOpen("SpriteCutter"); }));
    frame();
    player.tap("Controls/Back");
    EXPECT_TRUE(waitFor([] { return Scenes::current().isOpen("Workbench"); }));
}

TEST_F(WorkbenchTest, WaypointsLeadRoundWallsAndBackThroughAGate)
{
    openScene("Pathways");
    SceneObject &scout = object("/Things/Scout"), &goal = object("/Things/Goal");
    const auto wayLength = [&] {
        frame();
        // Adds up the lines of one colour, after a frame in which they can follow what was moved;
        // lines of other colours are left out.
        float length = 0;
        for (const Wires::Line& line : object("/Wires").get<Wires>()->lines())
            if (line.color == Color(1, 0xB4 / 255.0f, 0x54 / 255.0f, 1)) length += glm::distance(line.from, line.to);
        return length;
    };
    const float there = wayLength();
    EXPECT_GT(there, 25);
    const Vector3 start = scout.position();
    scout.setPosition(goal.position());
    goal.setPosition(start);
    EXPECT_GT(wayLength(), 10);
    // The two ends have changed places, so a way that ran the same in both directions would keep
    // its length. It has to be at least 5 shorter.
    EXPECT_LT(wayLength(), there - 5);
}
