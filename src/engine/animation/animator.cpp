/*
 * Plays a state machine on the objects below its own. In each frame step() lets every layer take a
 * transition, advances the state it is in and the one it blends to, and ends blends that are
 * complete; pose() then mixes the layers and writes the result to the objects. Parameters steer
 * transitions, clip weights and layer weights. Each layer keeps its own `now`, `next` and the pose
 * a blend starts from. Methods that touch parameters or layers from outside must call hasMachine()
 * first, which sets both up.
 */
#include "engine/animation/animator.h"

#include "engine/math/numbers.h"
#include "engine/time/clocks.h"

DESCRIBE(Animator)
{
    FIELDS(machine);
    OPTIONAL_FIELDS(speed, clock, posing);
}

// ---- parameters

void Animator::begin() const
{
    m_Parameters.clear();
    for (const MachineParameters::Parameter& parameter : m_Machine->parameters.all)
        m_Parameters.push_back(parameter.value);
    // The poses stay in memory, because this may be called while one is written.
    m_Layers.resize(m_Machine->compiled().size());
    for (size_t i = 0; i < m_Layers.size(); ++i) {
        // The first state is where a layer starts. -1 marks a layer without states, which step()
        // passes over.
        m_Layers[i].now = {m_Machine->compiled()[i].states.empty() ? -1 : 0};
        m_Layers[i].next = {};
        m_Layers[i].cut = m_Layers[i].jumped = false;
    }
}

bool Animator::hasMachine() const
{
    // `machine` can be replaced at any time and is only compared here. Layers and targets belong
    // to the old machine, so they go before begin() sets up the new one.
    if (m_Machine != machine) {
        m_Machine = machine;
        m_Layers.clear();
        m_Targets.reset();
        if (m_Machine) begin();
    }
    return bool(m_Machine);
}

void Animator::write(AnimationId name, MachineParameters::Kind kind, double value)
{
    if (!hasMachine()) return;
    int place = m_Machine->parameters.find(name);
    // An unknown name or a different kind of parameter changes nothing.
    if (place >= 0 && m_Machine->parameters.all[size_t(place)].kind == kind) m_Parameters[size_t(place)] = value;
}

double Animator::read(AnimationId name) const
{
    int place = hasMachine() ? m_Machine->parameters.find(name) : -1;
    return place >= 0 ? m_Parameters[size_t(place)] : 0;
}

// ---- what plays

float Animator::clipWeight(const StateMachine::State& state, size_t clip) const
{
    auto own = [&](const StateMachine::Clip& one) { return clamp01(float(m_Parameters[size_t(one.weight)])); };
    // A clip without a weight parameter gets what the others leave: 0.3 and 0.5 leave it 0.2, and
    // never less than 0.
    if (state.clips[clip].weight >= 0) return own(state.clips[clip]);
    float rest = 1;
    for (const StateMachine::Clip& one : state.clips)
        if (one.weight >= 0) rest -= own(one);
    return std::max(rest, 0.0f);
}

double Animator::lengthOf(const StateMachine::State& state) const
{
    if (state.clips.empty() || state.authored->speed <= 0) return 0;
    if (state.clips.size() == 1) return double(state.clips[0].length() / state.authored->speed);
    float length = 0, all = 0;
    for (size_t i = 0; i < state.clips.size(); ++i) {
        float weight = clipWeight(state, i);
        length += weight * state.clips[i].length();
        all += weight;
    }
    if (all <= 0) length = state.clips[0].length(), all = 1;
    return double(length / all / state.authored->speed);
}

Animator::State Animator::describe(size_t layer, const Playing& playing) const
{
    if (playing.state < 0) return {};
    const StateMachine::State& state = m_Machine->compiled()[layer].states[size_t(playing.state)];
    return {state.id, state.authored->name, state.authored->tag, float(lengthOf(state)), playing.time, state.loops()};
}

Animator::State Animator::state(int layer) const
{
    const bool isThere = hasMachine() && layer >= 0 && size_t(layer) < m_Layers.size();
    return isThere ? describe(size_t(layer), m_Layers[size_t(layer)].now) : State();
}

Animator::State Animator::nextState(int layer) const
{
    const bool isThere = hasMachine() && layer >= 0 && size_t(layer) < m_Layers.size();
    return isThere ? describe(size_t(layer), m_Layers[size_t(layer)].next) : State();
}

bool Animator::isInTransition(int layer) const { return nextState(layer).id != 0; }

// An empty name restarts the present state, and a negative layer means all of them. Layers that
// lack the state keep playing what they have.
void Animator::play(AnimationId name, int layer, double time)
{
    if (!hasMachine()) return;
    for (size_t i = 0; i < m_Layers.size(); ++i) {
        if (layer >= 0 && size_t(layer) != i) continue;
        Layer& running = m_Layers[i];
        int state = name.value ? m_Machine->compiled()[i].find(name) : running.now.state;
        if (state < 0) continue;
        // Events count only after `passed`, so it lies a little earlier to include one exactly at
        // `time`.
        running.now = {state, time, time - 1e-9};
        running.next = {};
        running.cut = running.jumped = false;
        m_Fresh = true;
    }
    if (m_Targets) m_Targets->lookAgain();
}

void Animator::finishTransition(int place)
{
    if (!isInTransition(place)) return;
    Layer& layer = m_Layers[size_t(place)];
    // Must come before the states change, because it needs both to work out the half-blended pose.
    // `jumped` tells a transition taken in the next step to start from that pose.
    poseLayer(size_t(place));
    layer.now = std::exchange(layer.next, {});
    layer.cut = false;
    layer.jumped = true;
}

// ---- a frame

void Animator::shown()
{
    AnimationPlayer::shown();
    if (!hasMachine()) return;
    m_Fresh = true;
    if (m_Targets) m_Targets->lookAgain();
    // Posed at once, so that the object does not appear in its old pose until the next update.
    pose();
}

void Animator::hidden()
{
    AnimationPlayer::hidden();
    if (!hasMachine()) return;
    if (m_Targets && !isMarked()) m_Targets->settle(); // keeps the last visible pose
    // The reset happens on hiding and not on showing, so parameters written while hidden still
    // count when it is shown again.
    begin();
}

void Animator::animate()
{
    const double seconds = clock == Clock::Real ? clocks().unscaledStep() : clocks().step();
    // The first frame after showing or play() takes no time, so the starting moment itself is
    // seen.
    step(std::exchange(m_Fresh, false) ? 0 : seconds, true);
}

void Animator::evaluate(float seconds)
{
    if (isActiveAndEnabled()) step(double(seconds), false);
}

void Animator::step(double seconds, bool withEvents)
{
    if (!hasMachine()) return;
    // A negative speed stands still; nothing plays backwards.
    seconds *= double(std::max(speed, 0.0f));
    for (size_t i = 0; i < m_Layers.size(); ++i) {
        // Before advancing, so that a state just entered already moves in this step.
        takeTransition(i);
        Layer& layer = m_Layers[i];
        layer.jumped = false;
        if (layer.now.state < 0) continue;
        if (!layer.cut) advance(i, layer.now, seconds, withEvents);
        if (layer.next.state < 0) continue;
        advance(i, layer.next, seconds, withEvents);
        layer.blended += seconds;
        // With steps of 0.1 s a blend of 0.25 s ends in the third. The new state keeps the time it
        // has already played.
        if (layer.blended < layer.blendLength) continue;
        layer.now = std::exchange(layer.next, {});
        layer.cut = false;
    }
    pose();
}

void Animator::takeTransition(size_t place)
{
    Layer& layer = m_Layers[place];
    const bool isUnderWay = layer.next.state >= 0;
    // During a blend the state being entered decides, so a transition can lead on before the blend
    // has ended.
    const Playing& at = isUnderWay ? layer.next : layer.now;
    auto holds = [&](const StateMachine::Condition& condition) {
        const double value = m_Parameters[size_t(condition.parameter)];
        switch (condition.test) {
        case StateMachine::Condition::Holds: return value != 0;
        case StateMachine::Condition::Equal: return value == condition.value;
        case StateMachine::Condition::Unequal: return value != condition.value;
        case StateMachine::Condition::Less: return value < condition.value;
        case StateMachine::Condition::Greater: return value > condition.value;
        }
        return false;
    };
    // The first fitting transition wins, so their order is their priority, and a layer takes at
    // most one in a step.
    for (const StateMachine::Transition& transition : m_Machine->compiled()[place].transitions) {
        // A negative `from` fits any state. Without `again` it must not lead to the state already
        // playing, or it would restart that in each step while its conditions hold.
        if (transition.from >= 0 ? transition.from != at.state
                                 : transition.to == at.state && !transition.authored->again)
            continue;
        if (std::ranges::count(transition.unless, at.state)) continue;
        // Counted in rounds: 0.9 waits until nine tenths of the first round have passed.
        if (at.time < double(transition.authored->after)) continue;
        if (!std::all_of(transition.when.begin(), transition.when.end(), holds)) continue;

        // Triggers are used up only once all conditions hold; until then they stay set.
        for (const StateMachine::Condition& condition : transition.when)
            if (m_Machine->parameters.all[size_t(condition.parameter)].kind == MachineParameters::Kind::Trigger)
                m_Parameters[size_t(condition.parameter)] = 0;
        // -1 lies before the start, so that an event at time 0 is called too.
        const Playing next{transition.to, 0, -1};
        // Also keeps a blend length of 0 away from the divisions in poseLayer() and workOut().
        if (transition.authored->blend <= 0) {
            layer.now = next;
            layer.next = {};
            layer.cut = layer.jumped = false;
            return;
        }
        // Starts from the present positions. In higher layers the lower layers show instead.
        if (!layer.jumped) poseLayer(place); // the pose may not have been computed yet
        layer.from = layer.pose;
        if (place == 0 && m_Targets) m_Targets->read(layer.from);
        if (isUnderWay) layer.now = layer.next;
        // A pose caught in the middle of a blend belongs to no single state. When cut, the start
        // therefore stays still in `from`, and the old state is neither advanced nor sampled.
        layer.cut = isUnderWay || layer.jumped;
        layer.jumped = false;
        layer.next = next;
        layer.blended = 0;
        layer.blendLength = double(transition.authored->blend);
        return;
    }
}

void Animator::advance(size_t layer, Playing& playing, double seconds, bool withEvents)
{
    const StateMachine::State& state = m_Machine->compiled()[layer].states[size_t(playing.state)];
    const bool loops = state.loops();
    const double length = lengthOf(state);
    // Time is counted in rounds: 0.5 s of a 2 s state adds 0.25. A state without length is over at
    // once.
    if (seconds > 0) playing.time = length > 0 ? playing.time + seconds / length : 1;
    if (!loops) playing.time = std::min(playing.time, 1.0);
    if (!withEvents || seconds <= 0) return;
    // Only the clip with the largest weight calls its events, so that mixed clips do not each call
    // theirs. On a tie the earlier one wins.
    size_t heaviest = 0;
    for (size_t i = 1; i < state.clips.size(); ++i)
        if (clipWeight(state, i) > clipWeight(state, heaviest)) heaviest = i;
    if (!state.clips.empty() && state.clips[heaviest].clip)
        passEvents(*state.clips[heaviest].clip, playing.passed, playing.time, loops);
    playing.passed = playing.time;
}

// ---- the pose

void Animator::sample(size_t layer, const Playing& playing, Pose& pose)
{
    const StateMachine::Layer& authored = m_Machine->compiled()[layer];
    const StateMachine::State& state = authored.states[size_t(playing.state)];
    auto take = [&](const StateMachine::Clip& one, Pose& into) {
        if (!one.clip) return;
        // Round 2.3 of a looping clip is read at 0.3 of its length.
        const double pass = one.clip->loop ? playing.time - std::floor(playing.time) : playing.time;
        into.take(*one.clip, one.places, pass * double(one.clip->length), m_Wanted);
        if (authored.authored->adding) into.makeDifference(*one.clip, one.places);
    };
    if (state.clips.size() < 2) {
        if (!state.clips.empty()) take(state.clips[0], pose);
        return;
    }
    float all = 0;
    for (size_t i = 0; i < state.clips.size(); ++i) {
        float weight = clipWeight(state, i);
        // Clips without weight are skipped, but if none had any, the last is taken in full, so
        // that the pose does not stay empty.
        if (weight <= 0 && (all > 0 || i + 1 < state.clips.size())) continue;
        all += weight;
        m_Scratch.clear(m_Machine->parts()->count());
        take(state.clips[i], m_Scratch);
        // Dividing by the sum so far gives each clip its share: weights 0.2, 0.3 and 0.5 blend
        // with 1, 0.6 and 0.5 and end up at 0.2, 0.3 and 0.5.
        pose.blend(m_Scratch, all > 0 ? weight / all : 1, *m_Machine->parts());
    }
}

void Animator::poseLayer(size_t place)
{
    Layer& layer = m_Layers[place];
    const size_t parts = m_Machine->parts()->count();
    if (layer.next.state < 0) {
        layer.pose.clear(parts);
        if (layer.now.state >= 0) sample(place, layer.now, layer.pose);
        return;
    }
    // The old state is sampled on top of the starting pose, so what its clips do not move keeps
    // the starting value.
    layer.pose = layer.from;
    if (!layer.cut) sample(place, layer.now, layer.pose);
    m_Other.clear(parts);
    sample(place, layer.next, m_Other);
    layer.pose.blend(m_Other, float(layer.blended / layer.blendLength), *m_Machine->parts());
}

void Animator::pose()
{
    if (m_Layers.empty()) return;
    if (!m_Targets) {
        // Read before this animator first writes through these targets, so m_Rest holds the
        // untouched values that workOut() builds on when there are several layers.
        m_Targets = std::make_shared<PoseTargets>(object(), m_Machine->parts());
        m_Rest.clear(m_Machine->parts()->count());
        m_Targets->read(m_Rest);
    }
    auto place = [](void* who) {
        auto& animator = *static_cast<Animator*>(who);
        if (animator.m_Machine) // its pack may have been closed
            animator.write(animator.workOut(), &PoseTargets::writePlaces);
    };
    // If the places can wait, only the other values are written now and the callback does the
    // places later. Otherwise everything is written at once.
    if (posing == Posing::Always || !m_Targets->placeLater(place, this)) return write(workOut(), &PoseTargets::write);
    m_Wanted = m_Machine->parts()->values();
    if (!m_Wanted) return;
    Pose& values = workOut();
    // Must be empty again before the callback runs, since sample() would still limit itself to
    // these values.
    m_Wanted = nullptr;
    write(values, &PoseTargets::writeValues);
}

Pose& Animator::workOut()
{
    const PoseParts& parts = *m_Machine->parts();
    poseLayer(0);
    // A single layer needs no rest pose and no mixing.
    if (m_Layers.size() == 1) return m_Layers[0].pose;

    m_Result = m_Rest;
    m_Result.blend(m_Layers[0].pose, 1, parts);
    for (size_t i = 1; i < m_Layers.size(); ++i) {
        const StateMachine::Layer& authored = m_Machine->compiled()[i];
        // A state without clips leaves the lower layers visible.
        auto presence = [&](const Playing& playing) {
            return playing.state >= 0 && !authored.states[size_t(playing.state)].clips.empty() ? 1.0f : 0.0f;
        };
        const Layer& layer = m_Layers[i];
        float weight = authored.weight >= 0 ? clamp01(float(m_Parameters[size_t(authored.weight)]))
                                            : authored.authored->fixedWeight;
        float factor = layer.next.state >= 0 ? float(layer.blended / layer.blendLength) : 0;
        // Lets a layer fade in and out: a quarter of the way from an empty state to one with
        // clips, it has a quarter of its weight.
        weight *= blend(presence(layer.now), presence(layer.next), factor);
        if (weight <= 0 && layer.next.state < 0) continue;
        poseLayer(i);
        if (authored.authored->adding)
            m_Result.add(layer.pose, weight, parts, authored.parts);
        else
            m_Result.blend(layer.pose, weight, parts, authored.parts);
    }
    return m_Result;
}

// Flags may hide this object or replace its machine.
void Animator::write(Pose& pose, void (PoseTargets::*how)(const Pose&))
{
    // Replacing the machine during the write drops m_Targets; this copy keeps the object alive
    // until the write returns.
    const std::shared_ptr<PoseTargets> targets = m_Targets;
    Pose written = std::exchange(pose, {});
    (*targets.*how)(written);
    // `pose` may lie in a layer that a new machine has removed. Unchanged targets show that it is
    // still there and can have its memory back.
    if (targets == m_Targets) pose = std::move(written);
}
