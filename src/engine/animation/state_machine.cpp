/*
 * Turns the names by which layers, states, transitions and conditions refer to each other into
 * indices, so that playing needs no string lookups. The descriptions and the form for parameters
 * carry the authored fields between files and memory. After that, loaded() gives the parameters
 * their ids, builds one Layer for each authored layer and collects the parts of all clips in one
 * shared PoseParts. The results point into `layers`, so after a change to that vector loaded() has
 * to run again before compiled() is used.
 */
#include "engine/animation/state_machine.h"

#include "engine/device/log.h"
#include "engine/text/number.h"

DESCRIBE(MachineBlend)
{
    FIELDS(clip);
    OPTIONAL_FIELDS(weight);
}

DESCRIBE(MachineState)
{
    FIELDS(name);
    OPTIONAL_FIELDS(tag, clip, blend, speed);
}

DESCRIBE(MachineTransition)
{
    FIELDS(to);
    OPTIONAL_FIELDS(from, unless, when, after, blend, again);
}

DESCRIBE(MachineLayer)
{
    FIELDS(states);
    OPTIONAL_FIELDS(name, weight, fixedWeight, adding, bones, transitions);
}

DESCRIBE(StateMachine)
{
    FIELDS(layers);
    OPTIONAL_FIELDS(parameters);
}

// ---- parameters

struct MachineParametersForm {
    // Empties `all` first, then takes the kind from the form of each first value: true gives a
    // Bool of 1, a whole number an Int, a fraction a Float, and the word trigger a Trigger at 0.
    // Any other value makes the whole read fail. The ids stay 0 until loaded() runs.
    static bool read(MachineParameters& parameters, const Value& value)
    {
        using Kind = MachineParameters::Kind;
        const Value::Map* map = value.as<Value::Map>();
        if (!map) return false;
        parameters.all.clear();
        for (const auto& [name, first] : *map) {
            const std::string* word = first.as<std::string>();
            if (first.as<bool>())
                parameters.all.push_back({name, Kind::Bool, double(*first.as<bool>())});
            else if (first.as<int64_t>())
                parameters.all.push_back({name, Kind::Int, first.number()});
            else if (first.as<double>())
                parameters.all.push_back({name, Kind::Float, first.number()});
            else if (word && *word == "trigger")
                parameters.all.push_back({name, Kind::Trigger, 0});
            else
                return false;
        }
        return true;
    }
    // The kind decides the form, so that read() finds the same kind again. A trigger is written as
    // its word and its present value is dropped.
    static Value write(const MachineParameters& parameters)
    {
        using Kind = MachineParameters::Kind;
        Value::Map map;
        for (const auto& parameter : parameters.all) {
            Value& value = map.emplace_back(parameter.name, Value()).second;
            switch (parameter.kind) {
            case Kind::Bool: value.data = parameter.value != 0; break;
            case Kind::Int: value.data = int64_t(parameter.value); break;
            case Kind::Float: value.data = parameter.value; break;
            case Kind::Trigger: value.data = std::string("trigger"); break;
            }
        }
        return {std::move(map)};
    }
};
const Kind KindOf<MachineParameters>::kind = SpecialKind<MachineParameters, MachineParametersForm>::make();

// Finds nothing useful before loaded() has set the ids. Of several parameters with the same id the
// first is found.
int MachineParameters::find(AnimationId id) const
{
    for (size_t i = 0; i < all.size(); ++i)
        if (all[i].id == id.value) return int(i);
    return -1;
}

// ---- names become places

int StateMachine::Layer::find(AnimationId id) const
{
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].id == id.value) return int(i);
    return -1;
}

void StateMachine::complain(const std::string& what) { Log::error("State machine \"" + name() + "\": " + what); }

// Logs an unknown name and passes the -1 on, so each caller decides what a missing parameter
// means. For a weight it is the same as having named none.
int StateMachine::parameter(std::string_view name, const std::string& where)
{
    int place = parameters.find(name);
    if (place < 0) complain(where + " asks for \"" + std::string(name) + "\", which is no parameter");
    return place;
}

// Signs count only with their spaces: "speedY < -1" is split at 6 into the name speedY and the
// number -1, while text without the spaces is looked up whole as a parameter. A text with no sign
// is a plain test: isHidden becomes Holds, and !isHidden becomes Equal with 0. An unknown
// parameter gives no condition.
std::optional<StateMachine::Condition> StateMachine::condition(std::string_view text, const std::string& where)
{
    constexpr std::pair<std::string_view, decltype(Condition::test)> SIGNS[] = {{" == ", Condition::Equal},
                                                                                {" != ", Condition::Unequal},
                                                                                {" < ", Condition::Less},
                                                                                {" > ", Condition::Greater}};
    for (auto [sign, test] : SIGNS) {
        size_t place = text.find(sign);
        if (place == text.npos) continue;
        std::string_view digits = text.substr(place + sign.size());
        const std::optional<double> value = readNumber<double>(digits);
        if (!value) complain(where + " compares with \"" + std::string(digits) + "\", which is no number");
        const Condition made{parameter(text.substr(0, place), where), test, value.value_or(0)};
        return made.parameter < 0 ? std::nullopt : std::optional(made);
    }
    const bool negated = text.starts_with('!');
    int place = parameter(text.substr(negated), where);
    if (place < 0) return {};
    return Condition{place, negated ? Condition::Equal : Condition::Holds, 0};
}

void StateMachine::loaded()
{
    // Has to come first, since the weights and conditions below are found by these ids.
    for (MachineParameters::Parameter& parameter : parameters.all) parameter.id = AnimationId(parameter.name).value;
    m_Parts = std::make_shared<PoseParts>();
    m_Layers.clear();
    for (const MachineLayer& layer : layers) {
        Layer& made = m_Layers.emplace_back();
        made.authored = &layer;
        made.weight = layer.weight.empty() ? -1 : parameter(layer.weight, "a layer");
        for (const MachineState& state : layer.states) {
            State& madeState = made.states.emplace_back(State{AnimationId(state.name).value, &state, {}});
            // A single clip goes in front of blended ones; State::loops() asks only the first
            // entry.
            if (state.clip) madeState.clips.push_back({state.clip, m_Parts->add(*state.clip)});
            for (const MachineBlend& blend : state.blend)
                if (blend.clip)
                    madeState.clips.push_back({blend.clip, m_Parts->add(*blend.clip),
                                               blend.weight.empty() ? -1 : parameter(blend.weight, state.name)});
        }
        // Runs after all states of the layer are in place, because find() searches them and a
        // transition may lead to a later state.
        for (const MachineTransition& transition : layer.transitions) {
            const std::string where = "the way from \"" + transition.from + "\" to \"" + transition.to + "\"";
            // In `from`, -1 means any state, but find() also returns it for an unknown name. The
            // check of isWhole below tells the two apart.
            Transition madeTransition{&transition,
                                      transition.from.empty() ? -1 : made.find(transition.from),
                                      made.find(transition.to),
                                      {},
                                      {}};
            for (const std::string& state : transition.unless) madeTransition.unless.push_back(made.find(state));
            bool isWhole = madeTransition.to >= 0 && (transition.from.empty() || madeTransition.from >= 0) &&
                           std::ranges::count(madeTransition.unless, -1) == 0;
            if (!isWhole) complain(where + " names a state that is not there");
            // Goes on after a bad condition, so that one load logs them all.
            for (const std::string& text : transition.when) {
                std::optional<Condition> test = condition(text, where);
                if (test)
                    madeTransition.when.push_back(*test);
                else
                    isWhole = false;
            }
            // An incomplete transition is left out: an unknown origin would pass for any state,
            // and a lost condition would let it be taken too easily. The authored order is kept
            // because the first possible one is taken.
            if (isWhole) made.transitions.push_back(std::move(madeTransition));
        }
    }
    // Needs the complete list of parts.
    for (Layer& layer : m_Layers) {
        if (layer.authored->bones.empty()) continue;
        // Adds one flag for each part, in the order of m_Parts->all(). If only the second of three
        // parts is a listed bone or lies below one, the list becomes 0, 1, 0.
        for (const PoseParts::Part& part : m_Parts->all()) {
            auto holds = [&](const std::string& bone) { return part.path == bone || isBelow(part.path, bone); };
            layer.parts.push_back(std::any_of(layer.authored->bones.begin(), layer.authored->bones.end(), holds));
        }
    }
}
