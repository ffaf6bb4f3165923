/*
 * Draws a crowded battle into an offscreen picture and measures its frames, with effects and
 * without. CrowdedField builds the scene once; its step() advances one frame and, if asked, first
 * has fill() renew shots and explosions. playOn() measures frames after a second of warming up and
 * reports the highest number of drawing steps. begin() looks at that first second instead and
 * reports its longest frame.
 */
#include "../tests/game/battle/recruits.h"

#include "engine/device/memory_device.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/rehearsal.h"
#include "engine/scene/resources.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/units/unit_controller_base.h"

#include <benchmark/benchmark.h>
#include <chrono>

// The picture of a crowded fight: 40 machines with their bars and numbers, 60 shots in the air, 30 strikes and
// explosions, as a player without a graphics card sees it. It should take the device less than 150 steps. Beside it the
// same machines alone.

namespace {

class CrowdedField {
public:
    CrowdedField()
    {
        device.screen.width = 1280;
        device.screen.height = 720;
        Camera& camera = SceneObject::make("Camera").add<Camera>();
        camera.fieldOfView = 40;
        camera.object().setLocal({{0, 16, -14}, rotationFromAngles(36, 0, 0), {1, 1, 1}});
        // Signs over machines have an eye of their own, as in every battle.
        Camera& signs = SceneObject::make("Signs", &camera.object()).add<Camera>();
        // Being a child of the first camera with the same field of view, this one sees the signs
        // exactly over their machines. It draws second and clears depth alone, so the picture
        // beneath stays and no machine hides a sign.
        signs.fieldOfView = camera.fieldOfView;
        signs.order = 1;
        signs.clearing = Clearing::Depth;
        signs.layers = LayerMask::of(layerOf("UI"));
        // Everything but the signs' layer, so that nothing is drawn by both cameras.
        camera.layers = {~signs.layers.value};
        Light& sun = SceneObject::make("Sun").add<Light>();
        sun.object().setLocalRotation(rotationFromAngles(48, 205, 0));
        sun.shadows = 45;
        rehearseDrawing();
        // Nothing is drawn while the machines are made and run their first second. The first
        // step() is thus the first frame that shows them, which begin() depends on.
        Drawing::setSwitchedOn(false);
        // Eight columns 3 apart, from x -10.5 to 10.5, and five rows 3.4 apart, from z 0 to 13.6.
        // Each column has a kind of its own.
        for (int i = 0; i < 40; ++i)
            m_Machines.push_back(
                &recruits.enemy(2001 + i % 8, {float(i % 8) * 3 - 10.5f, 0, float(i / 8) * 3.4f}, {.hpMax = 1000000}));
        for (const Ref<Unit>& machine : m_Machines) machine->unitControllerComponent->setEnabled(false);
        engine.run(1);
        Drawing::setSwitchedOn(true);
    }

    // Answers how many seconds it took.
    double step(bool withEffects)
    {
        // The clock starts before fill(), so copying new effects and shots counts as part of the
        // frame.
        const auto begin = std::chrono::steady_clock::now();
        if (withEffects) fill();
        engine.step(1.0 / 60);
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    }

    // The order of these members is the order of setting up: graphics and device before the
    // engine, the pack and the content before the recruits that need them. hasTables is a member
    // so that opening the pack gets its place in that order.
    std::unique_ptr<Graphics> graphics = Graphics::offscreen(1280, 720, true);
    MemoryDevice device;
    Engine engine{device};
    bool hasTables = Resources::open("build/packs/alone/Resources.pack");
    Content content{std::vector<std::string>{"content", "build/made"}};
    Recruits recruits{engine, content};

private:
    // Replaces what has ended, and strikes one machine in each frame.
    void fill()
    {
        // Goes round the machines: frame 0 strikes the first, and frame 40 strikes it again.
        Unit& struck = *m_Machines[m_Frame++ % m_Machines.size()];
        AttackDamageEventArgs hit;
        hit.damageResult = damageOf(250);
        // Both calls get the same 250: one for the attributes, the other for the unit itself. It
        // is little beside the 1,000,000 points each machine starts with.
        struck.attrib().sufferDamage(nullptr, 250);
        struck.onSufferDamage(hit);
        static constexpr const char* EFFECTS[] = {"effects/HitPaper", "effects/Hit", "effects/HitRock",
                                                  "effects/Explosion", "effects/HitGround"};
        static constexpr const char* SHOTS[] = {"bullets/Shot", "bullets/Arrow", "bullets/Dart"};
        keep(m_Effects, 30, EFFECTS, 1);
        keep(m_Shots, 60, SHOTS, 2.2f);
    }
    // COUNT is deduced from the list of files, so lists of any length fit.
    template<size_t COUNT>
    void keep(std::vector<Ref<SceneObject>>& things, size_t count, const char* const (&files)[COUNT], float height)
    {
        things.resize(count);
        // At first all places are empty and are filled in one frame; later just those whose object
        // has ended. File, place and angle depend on i alone, so a successor appears where the
        // last one began: effect 5 is the first file again, at x -1, z 8, turned by 200 degrees.
        for (size_t i = 0; i < count; ++i)
            if (!things[i])
                things[i] = &SceneObject::copy(*content.object(std::string("battle/") + files[i % COUNT]),
                                               {float(i * 7 % 24) - 12, height, float(i * 5 % 17)},
                                               rotationFromAngles(0, float(i) * 40, 0));
    }

    std::vector<Ref<Unit>> m_Machines;
    size_t m_Frame = 0;
    std::vector<Ref<SceneObject>> m_Effects, m_Shots;
};

constexpr int ONE_SECOND = 60; // in frames

void playOn(benchmark::State& state, bool withEffects)
{
    CrowdedField field;
    // Leaves the costs of showing things for the first time out of the measure.
    for (int i = 0; i < ONE_SECOND; ++i) field.step(withEffects);
    int most = 0;
    for (auto _ : state) {
        field.step(withEffects);
        most = std::max(most, Drawing::steps());
    }
    state.SetLabel(std::to_string(most) + " steps");
}

// The longest frame of the first second, in which everything is shown for the first time.
void begin(benchmark::State& state, bool withEffects)
{
    for (auto _ : state) {
        // Each pass needs a new field, as a used one has already shown everything. Building it is
        // not counted, because the time reported is that of the longest frame.
        CrowdedField field;
        double longest = 0;
        for (int i = 0; i < ONE_SECOND; ++i) longest = std::max(longest, field.step(withEffects));
        state.SetIterationTime(longest);
    }
}

}

static void CrowdedFight(benchmark::State& state) { playOn(state, true); }
// Real time also counts the waiting for work done outside this thread, which processor time would
// miss.
BENCHMARK(CrowdedFight)->Unit(benchmark::kMillisecond)->UseRealTime();

static void CrowdedFight_Limit(benchmark::State& state) { playOn(state, false); }
BENCHMARK(CrowdedFight_Limit)->Unit(benchmark::kMillisecond)->UseRealTime();

static void CrowdedFightBegins(benchmark::State& state) { begin(state, true); }
// The time comes from SetIterationTime(), and one pass is enough, since it already plays a whole
// second.
BENCHMARK(CrowdedFightBegins)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

static void CrowdedFightBegins_Limit(benchmark::State& state) { begin(state, false); }
BENCHMARK(CrowdedFightBegins_Limit)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
