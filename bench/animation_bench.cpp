/*
 * Times a frame of animation without drawing: the players are stepped, then the world matrix of
 * each bone is read. The skeletons share one looping clip and one state machine, both made in code
 * and given loaded() once their fields are set. The limit multiplies 3000 matrices in the same
 * chains of twelve.
 */
#include "engine/animation/animator.h"
#include "engine/app/engine.h"
#include "engine/time/clocks.h"

#include <benchmark/benchmark.h>

// Fifty skeletons of sixty bones in full movement, beside multiplying as many matrices.

static constexpr int SKELETONS = 50, BONES = 60;

static void SkeletonsPosed(benchmark::State& state)
{
    Engine engine;
    Ref<AnimationClip> clip = makeAsset<AnimationClip>();
    clip->length = 1;
    clip->loop = true;
    std::vector<std::string> paths;
    // Bone 0 starts a path, bone 11 ends it as "Bone0/…/Bone11", and bone 12 starts anew. The
    // objects below repeat these names and parents, so both loops must change together.
    for (int i = 0; i < BONES; ++i) {
        // Five limbs of twelve bones.
        paths.push_back((i % 12 ? paths.back() + "/" : "") + "Bone" + std::to_string(i));
        clip->tracks.push_back({paths.back(),
                                "",
                                "rotation",
                                true,
                                {{0, 0, 0, 0}, {0.3f, 20, float(i), 5}, {0.7f, -20, 0, 9}, {1, 0, 0, 0}}});
    }
    clip->loaded();
    Ref<StateMachine> machine = makeAsset<StateMachine>();
    machine->layers = {{.states = {{.name = "Walk", .clip = clip}}}};
    machine->loaded();

    std::vector<SceneObject*> bones;
    for (int i = 0; i < SKELETONS; ++i) {
        SceneObject& skeleton = SceneObject::make("skeleton");
        SceneObject* parent = nullptr;
        for (int bone = 0; bone < BONES; ++bone) {
            parent = &SceneObject::make("Bone" + std::to_string(bone), bone % 12 ? parent : &skeleton);
            parent->setLocalPosition({0, 1, 0});
            bones.push_back(parent);
        }
        skeleton.add<Animator>().machine = machine;
    }
    for (auto _ : state) {
        // The clock is moved by hand, so no other work of an engine step is timed.
        clocks().beginFrame(1.0 / 60);
        AnimationPlayer::stepAll();
        for (SceneObject* bone : bones) benchmark::DoNotOptimize(&bone->world());
    }
}
BENCHMARK(SkeletonsPosed);

static void SkeletonsPosed_Limit(benchmark::State& state)
{
    // Each with its parent's, as a skeleton needs it.
    std::vector<Matrix4> bones(SKELETONS * BONES, Matrix4(1)), placed(bones);
    for (auto _ : state) {
        // The parent stands one place earlier and is ready by then. As 60 is a multiple of 12, no
        // chain crosses into the next skeleton.
        for (size_t i = 0; i < bones.size(); ++i) placed[i] = i % 12 ? placed[i - 1] * bones[i] : bones[i];
        benchmark::DoNotOptimize(placed.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(SkeletonsPosed_Limit);
