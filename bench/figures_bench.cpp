/*
 * Times one engine step for 200 animated figures, with drawing and without it, and sets beside
 * each a leaner scene that gives the yardstick. Crowd builds the scene in its constructor, lets it
 * run unseen for half a second and leaves drawing switched on, so a measure without pictures must
 * switch it off afterwards. The drawn yardstick starts from the same Crowd, bakes the figures into
 * one mesh and turns them off. The unseen one puts bare walkers on the same grid and steers them
 * with the same letWalk.
 */
#include "engine/animation/animator.h"
#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/math/rotation.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/colliders.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/content.h"
#include "engine/time/clocks.h"

#include <benchmark/benchmark.h>

// A battle's worth of machines in one picture: 200 that walk, seen as a battle sees them.

namespace {
constexpr int FIGURES = 200, WIDTH = 1280, HEIGHT = 720;

struct Crowd {
    // Declared first, so it exists before the engine starts and goes only after the engine is
    // gone: members are built in this order and destroyed in reverse.
    std::unique_ptr<Graphics> graphics = Graphics::offscreen(WIDTH, HEIGHT);
    MemoryDevice device;
    Engine engine{device};
    Content content{std::vector<std::string>{"content", "build/made"}};
    std::vector<Animator*> figures;

    Crowd()
    {
        device.screen.width = WIDTH;
        device.screen.height = HEIGHT;
        Camera& camera = SceneObject::make("Camera").add<Camera>();
        camera.fieldOfView = 40;
        camera.object().setLocal({{0, 16, -14}, rotationFromAngles(32, 0, 0), {1, 1, 1}});
        SceneObject::make("Sun").add<Light>().object().setLocalRotation(rotationFromAngles(48, 205, 0));
        const char* const UNITS[] = {"1003", "1009", "1040", "1001", "1002"};
        // Ten rows of twenty, with the five models taking turns, so there are 40 of each. The 9.5
        // centres a row on x = 0: columns 0 and 19 stand at -24.7 and 24.7. Rows go back from z =
        // 0 to 28.8.
        for (int i = 0; i < FIGURES; ++i) {
            SceneObject& figure = content.make(std::string("Models/Units/") + UNITS[i % 5]);
            figure.setPosition({float(i % 20 - 9.5f) * 2.6f, 0, float(i / 20) * 3.2f});
            figures.push_back(figure.get<Animator>());
            figures.back()->setInt("action", 4);
        }
        // Half a second passes without pictures, so that the figures are already in motion when
        // the timing starts.
        Drawing::setSwitchedOn(false);
        engine.run(0.5);
        Drawing::setSwitchedOn(true);
    }
    size_t triangles() const
    {
        // Three indices make a triangle. Only the first part of each mesh is counted, the same
        // part that the baked mesh below is made of.
        size_t count = 0;
        for (const Animator* figure : figures)
            for (const SkinnedRenderer* part : figure->object().getBelow<SkinnedRenderer>(false))
                count += part->mesh->parts()[0].count / 3;
        return count;
    }
};
}

static void CrowdDrawn(benchmark::State& state)
{
    Crowd crowd;
    for (auto _ : state) crowd.engine.step(1.0 / 60);
    state.SetLabel(std::to_string(crowd.triangles()) + " triangles");
}
BENCHMARK(CrowdDrawn)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

// The same picture as one mesh that stands still.
static void CrowdDrawn_Limit(benchmark::State& state)
{
    Crowd crowd;
    std::vector<Vector3> positions;
    std::vector<Color32> colors;
    std::vector<uint32_t> triangles;
    Ref<Mesh> baked = makeAsset<Mesh>(), all = makeAsset<Mesh>();
    for (Animator* figure : crowd.figures) {
        for (SkinnedRenderer* part : figure->object().getBelow<SkinnedRenderer>(false)) {
            part->bakeInto(*baked);
            // Indices of a baked part count from its own first vertex, so they are shifted by the
            // vertices gathered so far. This has to come before the positions are appended: with
            // 500 gathered, index 7 becomes 507, but afterwards the shift would include the part
            // itself.
            for (uint32_t i = 0; i < baked->parts()[0].count; ++i)
                triangles.push_back(uint32_t(positions.size()) + baked->triangles()[i]);
            // Baked positions are relative to their part; the one mesh stands at the origin, so
            // they are turned into world positions here.
            for (const Vector3& position : baked->positions())
                positions.push_back(part->object().world().pointToWorld(position));
            colors.insert(colors.end(), baked->colors().begin(), baked->colors().end());
        }
        // Switched off, or the figures would be drawn along with their baked copy.
        figure->object().setOn(false);
    }
    all->setPositions(std::move(positions));
    all->setColors(std::move(colors));
    all->setTriangles(std::move(triangles));
    MeshRenderer& still = SceneObject::make("All").add<MeshRenderer>();
    still.mesh = all;
    still.setMaterial(makeAsset<Material>(Shader::find("Solid")));
    for (auto _ : state) crowd.engine.step(1.0 / 60);
}
BENCHMARK(CrowdDrawn_Limit)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

// What one step of a battle costs the engine while nothing is drawn: 200 machines that walk about with what units have
// on them. The aim for all of a battle is 3.3 ms. Beside it the same walk of bare characters.

namespace {
// The least a component can do in a fixed step. Five on each figure make 1000 such calls in every
// fixed step.
class Thought : public Component {
public:
    int steps = 0;

protected:
    void fixedStep() override { ++steps; }
    DESCRIBED(Thought, Component)
};
DESCRIBE(Thought) { FIELDS(steps); }

void letWalk(std::vector<CharacterController*>& walkers, int step)
{
    // The division is between whole numbers, so a heading holds for 40 steps and then turns by one
    // radian. Adding i sends neighbours different ways: at step 85 walker 3 has heading 2 + 3 = 5.
    // The speed is always 6.
    for (size_t i = 0; i < walkers.size(); ++i) {
        const float heading = float(step / 40) + float(i);
        walkers[i]->walk({6 * std::cos(heading), 0, 6 * std::sin(heading)});
    }
}

CharacterController& makeWalker(SceneObject& object)
{
    auto& walker = object.add<CharacterController>();
    walker.setRadius(1);
    walker.setHeight(3);
    // Half the height, so that the feet are at the object's own position and a walker placed at y
    // = 0 stands on the floor.
    walker.setCenter({0, 1.5f, 0});
    return walker;
}

void addFloor()
{
    SceneObject& floor = SceneObject::make("Floor");
    // The box is 1 high, so its top lies at y = 0.
    floor.setPosition({0, -0.5f, 0});
    floor.add<BoxCollider>().setSize({400, 1, 400});
}
}

static void CrowdUnseen(benchmark::State& state)
{
    Crowd crowd;
    addFloor();
    // As long as the step below, so that fixed steps keep pace with frames.
    clocks().setFixedLength(1.0 / 60);
    Drawing::setSwitchedOn(false);
    std::vector<CharacterController*> walkers;
    for (Animator* figure : crowd.figures) {
        walkers.push_back(&makeWalker(figure->object()));
        for (int i = 0; i < 5; ++i) figure->object().add<Thought>();
    }
    int step = 0;
    for (auto _ : state) {
        letWalk(walkers, ++step);
        // The animators get what the walk of the step before led to, as velocity() is read before
        // the engine steps. The action changes every 30 steps: 1 up to step 29, 4 from 30 to 59,
        // then 1 again.
        for (size_t i = 0; i < walkers.size(); ++i) {
            crowd.figures[i]->setFloat("speedY", walkers[i]->velocity().y);
            crowd.figures[i]->setBool("air", !walkers[i]->isGrounded());
            crowd.figures[i]->setInt("action", step / 30 % 2 ? 4 : 1);
        }
        crowd.engine.step(1.0 / 60);
    }
}
BENCHMARK(CrowdUnseen);

static void CrowdUnseen_Limit(benchmark::State& state)
{
    Engine engine;
    addFloor();
    clocks().setFixedLength(1.0 / 60);
    std::vector<CharacterController*> walkers;
    for (int i = 0; i < FIGURES; ++i) {
        SceneObject& object = SceneObject::make("Walker");
        // The same grid as in Crowd, so both crowds start equally close together.
        object.setPosition({float(i % 20 - 9.5f) * 2.6f, 0, float(i / 20) * 3.2f});
        walkers.push_back(&makeWalker(object));
    }
    int step = 0;
    for (auto _ : state) {
        letWalk(walkers, ++step);
        engine.step(1.0 / 60);
    }
}
BENCHMARK(CrowdUnseen_Limit);
