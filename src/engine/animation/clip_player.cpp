/*
 * Mixes the clips of an object and writes the result to the objects below it. Each clip gets a
 * state with its own time, speed, weight and layer; states() makes these when first asked and
 * enters the clips' tracks in m_Parts. In each frame animate() advances the enabled states and
 * calls the events on the way, then sample() blends them layer by layer into one pose, which
 * PoseTargets writes. That write can hide this object or start a clip again, so sample() works on
 * its own copies while it runs.
 */
#include "engine/animation/clip_player.h"

#include "engine/math/numbers.h"
#include "engine/time/clocks.h"

DESCRIBE(ClipPlayer)
{
    FIELDS(autoplay);
    OPTIONAL_FIELDS(clip, clips);
    describer.operation<Self, &Self::playDefault>("play");
    describer.operation<Self, &Self::playNamed>("play");
    OVERLOAD(stop);
}

// ---- its clips

ClipPlayer::State& ClipPlayer::know(const Ref<AnimationClip>& clip, std::string name) const
{
    // Each state has its own allocation, so references to it stay valid when m_States grows.
    State& state = *m_States.emplace_back(std::make_shared<State>());
    state.name = std::move(name);
    state.clip = clip;
    state.places = m_Parts->add(*clip);
    return state;
}

ClipPlayer::State& ClipPlayer::add(const Ref<AnimationClip>& clip, std::string name)
{
    // Creates m_Parts, which know() needs, and lists the clips from the fields first. One of these
    // that is added here keeps the state with its own name and gets a second one.
    states();
    return know(clip, std::move(name));
}

const std::vector<std::shared_ptr<ClipPlayer::State>>& ClipPlayer::states() const
{
    if (!m_Parts) m_Parts = std::make_shared<PoseParts>();
    // Compares clips, not names: a renamed state isn't added again, and a default clip that is
    // also in `clips` gets one state.
    auto meet = [&](const Ref<AnimationClip>& clip) {
        auto holds = [&](const std::shared_ptr<State>& state) { return state->clip == clip; };
        if (clip && std::none_of(m_States.begin(), m_States.end(), holds)) know(clip, clip->name());
    };
    for (const Ref<AnimationClip>& one : clips) meet(one);
    meet(clip);
    return m_States;
}

ClipPlayer::State* ClipPlayer::state(std::string_view name) const
{
    for (const std::shared_ptr<State>& state : states())
        if (state->name == name) return state.get();
    return nullptr;
}

// ---- playing

bool ClipPlayer::play(std::string_view name)
{
    State* wanted = nullptr;
    for (const std::shared_ptr<State>& state : states())
        if (!wanted && (name.empty() ? state->clip == clip : state->name == name)) wanted = state.get();
    if (!wanted || !wanted->clip || !object().isActive()) return false;
    for (const std::shared_ptr<State>& state : m_States)
        if (state->layer == wanted->layer) state->enabled = false;
    wanted->enabled = true;
    wanted->weight = 1;
    // Both must agree, or advance() takes this for a change by code and moves `passed` from -1 to
    // 0, which leaves out the first events.
    wanted->time = wanted->left = 0;
    wanted->passed = -1;
    wanted->fresh = true;
    if (m_Targets) m_Targets->lookAgain();
    return true;
}

bool ClipPlayer::isPlaying() const
{
    return std::any_of(m_States.begin(), m_States.end(), [](const auto& state) { return state->enabled; });
}

bool ClipPlayer::isPlaying(std::string_view name) const
{
    const State* wanted = state(name);
    return wanted && wanted->enabled;
}

static void rewind(ClipPlayer::State& state)
{
    state.enabled = false;
    state.time = 0;
}

void ClipPlayer::stop()
{
    for (const std::shared_ptr<State>& state : m_States) rewind(*state);
}

void ClipPlayer::stop(std::string_view name)
{
    if (State* wanted = state(name)) rewind(*wanted);
}

void ClipPlayer::shown()
{
    AnimationPlayer::shown();
    // Writes the first pose at once instead of waiting for animate(). A clip that is already
    // playing isn't restarted.
    if (autoplay && !isPlaying() && play()) sample();
}

void ClipPlayer::hidden()
{
    AnimationPlayer::hidden();
    stop();
}

// ---- a frame

WrapMode ClipPlayer::wrapOf(const State& state) const
{
    if (state.wrap != WrapMode::Authored) return state.wrap;
    return state.clip->loop ? WrapMode::Loop : WrapMode::Once;
}

void ClipPlayer::animate()
{
    if (!isPlaying()) return;
    std::vector<std::shared_ptr<State>> finished;
    for (const std::shared_ptr<State>& state : m_States) {
        if (!state->clip) state->enabled = false; // its pack was closed
        if (!state->enabled) continue;
        advance(*state, state->fresh ? 0 : float(clocks().step()) * state->speed);
        state->fresh = false;
        const bool isOver = state->time >= state->length() || (state->time <= 0 && state->speed < 0);
        if (wrapOf(*state) == WrapMode::Once && isOver) finished.push_back(state);
    }
    sample();
    // Rewinding waits until here because sample() leaves out states that aren't enabled, and the
    // last pose would never be written.
    for (const std::shared_ptr<State>& state : finished)
        if (state->time >= state->length() || state->speed < 0)
            rewind(*state); // a flag in the pose may have started it again
}

void ClipPlayer::advance(State& state, float seconds)
{
    // Keeps the divisions below valid for a clip without length.
    const double length = double(std::max(state.length(), 1e-6f));
    // Code has moved the time, so events in between are skipped. With a length of 2, a jump from
    // 0.5 to 1.5 sets `passed` to 0.75; a step of 0.1 then calls only the events from there to
    // 0.8.
    if (state.time != state.left) state.passed = double(state.time) / length;
    state.time += seconds;
    state.left = state.time;
    const double passes = double(state.time) / length;
    if (passes <= state.passed) return;
    passEvents(*state.clip, state.passed, passes, wrapOf(state) == WrapMode::Loop);
    state.passed = passes;
}

// Empty: all parts.
std::vector<uint8_t> ClipPlayer::partsOf(const State& state) const
{
    std::vector<uint8_t> allowed;
    if (state.bones.empty()) return allowed;
    for (const PoseParts::Part& part : m_Parts->all())
        allowed.push_back(std::any_of(state.bones.begin(), state.bones.end(), [&](const auto& bone) {
            return part.path == bone.first || (bone.second && isBelow(part.path, bone.first));
        }));
    return allowed;
}

void ClipPlayer::sample()
{
    std::vector<State*> playing;
    for (const std::shared_ptr<State>& state : states())
        if (state->enabled && state->clip && state->weight > 0) playing.push_back(state.get());
    if (playing.empty()) return;
    std::stable_sort(playing.begin(), playing.end(),
                     [](const State* a, const State* b) { return a->layer < b->layer; });

    // Targets are made for a fixed list of parts, so they are built again when a new clip has made
    // it longer.
    if (!m_Targets || m_Pose.values.size() != m_Parts->count())
        m_Targets = std::make_shared<PoseTargets>(object(), m_Parts);
    m_Pose.clear(m_Parts->count());
    for (size_t i = 0; i < playing.size();) {
        const int layer = playing[i]->layer;
        float all = 0;
        m_Layer.clear(m_Parts->count());
        for (; i < playing.size() && playing[i]->layer == layer; ++i) {
            const State& state = *playing[i];
            float time = state.time;
            if (wrapOf(state) == WrapMode::Loop) time = wrap(time, state.length());
            if (wrapOf(state) == WrapMode::ToAndFro) time = toAndFro(time, state.length());
            m_One.clear(m_Parts->count());
            m_One.take(*state.clip, state.places, double(time));
            all += state.weight;
            // Dividing by the sum so far gives a weighted mean. Weights 1 and 3 blend by 1/1 and
            // then 3/4, which leaves a quarter of the first.
            m_Layer.blend(m_One, state.weight / all, *m_Parts, partsOf(state));
        }
        m_Pose.blend(m_Layer, clamp01(all), *m_Parts);
    }
    const std::shared_ptr<PoseTargets> targets = m_Targets;
    // If the write leads to another sample(), that one fills a new m_Pose and not the pose being
    // written.
    Pose pose = std::exchange(m_Pose, {});
    targets->write(pose); // flags may hide this object
    m_Pose = std::move(pose);
}
