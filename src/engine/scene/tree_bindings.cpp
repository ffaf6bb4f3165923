// How an authored tree binds its events: `onClick: OnBuyPress`, `onChange: [ShopPanel.Refresh, Blocker.setOn(false)]`.
#include "engine/reflect/fill.h"
#include "engine/reflect/loose_value.h"
#include "engine/scene/suggest.h"
#include "engine/scene/tree_builder.h"
#include "engine/text/unicode.h"

// A key of a node that nobody else knows names an event of one of its components.
void TreeBuilder::bindNodeEvent(const Step& step)
{
    // Only for the suggestion; the keys themselves were sorted out by readKey before.
    std::vector<std::string_view> known{"name",     "active", "layer",   "tag", "place", "with",
                                        "children", "use",    "instead", "set", "as"};
    for (std::string_view key : NodeKey::all()) known.push_back(key);
    // The first component with an event of this name gets the binding; others with the same event
    // stay as they are.
    for (Component* component : step.place.node->components())
        for (const Field& field : component->concreteType().fields()) {
            if (field.kind->shape != Shape::Event) continue;
            known.push_back(field.name);
            if (field.name != step.name) continue;
            Place place = step.place;
            place.what = std::string(component->concreteType().name()) + "." + step.name;
            return bind(field.in(static_cast<void*>(component)), *field.kind, *step.value, place);
        }
    complain(step.place, "no key or event \"" + step.name + "\" here" + suggest(step.name, known));
}

// Replaces the whole list of calls, so a binding in an outer file, which runs as a later step,
// takes the place of the used file's. "none" returns before anything is made or cleared and only
// notes the field as answered. One call may stand alone as a word; several stand in a list, and
// each of these reports its own line.
void TreeBuilder::bind(void* field, const Kind& kind, const Authored& value, const Place& place)
{
    if (value.is("none")) {
        m_SaidNone.insert(field);
        return;
    }
    if (kind.event->absent(field)) kind.event->make(field);
    std::vector<Binding>& bindings = *kind.event->bindings(field);
    bindings.clear();
    if (value.form == Authored::Form::Word) bindCall(bindings, kind, value.word, place);
    for (const Authored& call : value.items) {
        Place at = place;
        at.line = call.line;
        bindCall(bindings, kind, call.word, at);
    }
    m_SaidNone.insert(field); // whatever is wrong in it was said
}

// Whether a parameter may take what the event hands over.
static bool mayTake(const Kind& parameter, const Kind& argument)
{
    if (parameter == argument) return true;
    // Enumerations take a whole number from the event.
    if (parameter.shape == Shape::Enum) return argument == kindOf<int>();
    if (argument.shape != Shape::Reference) return false;
    if (parameter.shape == Shape::Opaque) return true; // a plain pointer
    if (parameter.shape != Shape::Reference) return false;
    if (!parameter.record || !argument.record) return true; // interfaces are known when it is called
    // Either way round: the event may declare a base class and hand over an object of the derived
    // one, which shows only when it is called.
    return parameter.record().isA(argument.record()) || argument.record().isA(parameter.record());
}

// Fits when both have the same number of arguments and each pair fits. An event without arguments
// therefore suits only an operation without parameters.
static bool mayTake(const Operation& operation, const Kind& event)
{
    size_t count = 0;
    for (const Kind* const* argument = event.event->arguments; *argument; ++argument, ++count)
        if (count >= operation.parameters.size() || !mayTake(*operation.parameters[count].kind, **argument))
            return false;
    return count == operation.parameters.size();
}

// Splits "Blocker.setOn(false)" into the target "Blocker", the operation "setOn" and the argument
// "false". The point is looked for only before the bracket, so one inside the argument does not
// count. Without a bracket, some form must take the event's own arguments or have no parameters.
// The binding is added last, so a wrong call leaves none behind, while others in the list stay.
void TreeBuilder::bindCall(std::vector<Binding>& bindings, const Kind& event, std::string_view call, const Place& place)
{
    size_t open = call.find('(');
    std::string_view name = trimmed(call.substr(0, open));
    size_t dot = name.rfind('.');
    std::string target(dot == std::string_view::npos ? "" : name.substr(0, dot));
    std::string operation(dot == std::string_view::npos ? name : name.substr(dot + 1));

    Referable* object = receiver(target, operation, place);
    if (!object) return;
    Binding binding;
    binding.target = object;
    binding.operation = operation;
    const std::vector<const Operation*> forms = object->concreteType().operations(operation);
    bool takesNothing =
        std::any_of(forms.begin(), forms.end(), [](const Operation* form) { return form->parameters.empty(); });
    std::string shown = std::string(object->concreteType().name()) + "." + operation;
    if (open != std::string_view::npos) {
        std::string_view argument = call.substr(open + 1);
        if (!argument.ends_with(')'))
            return complain(place, place.what + ": a bracket is missing in \"" + std::string(call) + "\"");
        argument = trimmed(argument.substr(0, argument.size() - 1));
        if (!takeFixed(binding, std::string(argument), place))
            return complain(place, place.what + ": " + shown + " does not take (" + std::string(argument) + ")");
    } else if (!takesNothing &&
               std::none_of(forms.begin(), forms.end(), [&](const Operation* form) { return mayTake(*form, event); }))
        return complain(place, place.what + ": no form of " + shown + " takes this event");
    bindings.push_back(std::move(binding));
}

// The nearest component that has the operation, or what the text before the point names: a class or a path.
Referable* TreeBuilder::receiver(const std::string& target, const std::string& operation, const Place& place)
{
    auto has = [&](const Referable& object) { return !object.concreteType().operations(operation).empty(); };
    auto on = [&](SceneObject& node) -> Referable* {
        for (Component* component : node.components())
            if (has(*component)) return component;
        return has(node) ? &node : nullptr;
    };
    std::vector<std::string_view> known;
    auto learn = [&](const Type& type) {
        // Operations are kept by the type that declares them, so the base types are walked too.
        for (const Type* at = &type; at; at = at->base())
            for (const Operation& other : at->ownOperations()) known.push_back(other.name);
    };
    if (target.empty()) {
        // Components win, from this node up to the root. The node's own operations come last and
        // only for the node itself, not for those above it.
        for (SceneObject* at = place.node; at; at = at->parent())
            for (Component* component : at->components()) {
                if (has(*component)) return component;
                learn(component->concreteType());
            }
        if (place.node && has(*place.node)) return place.node;
        complain(place, place.what + ": no component at or above has the operation \"" + operation + "\"" +
                            suggest(operation, known));
        return nullptr;
    }
    // A class name goes before a path of the same spelling.
    const Type* type = Type::find(target);
    if (type && type->isA(Component::type())) {
        std::string wrong;
        Component* component = nearest(*type, place, wrong);
        if (component && has(*component)) return component;
        learn(*type);
        if (component) wrong = target + " has no operation \"" + operation + "\"" + suggest(operation, known);
        if (!wrong.empty()) complain(place, place.what + ": " + wrong);
        return nullptr;
    }
    // Exactly one object must be found. A path beginning with "/" that leads nowhere is passed
    // over in silence unless the tree is a scene.
    std::vector<SceneObject*> nodes = target == "self" ? std::vector{place.node} : follow(target, place.node);
    if (nodes.size() == 1) {
        if (Referable* found = on(*nodes.front())) return found;
        for (Component* component : nodes.front()->components()) learn(component->concreteType());
        complain(place, place.what + ": nothing on " + target + " has the operation \"" + operation + "\"" +
                            suggest(operation, known));
    } else if (!nodes.empty() || m_IsScene || !target.starts_with('/'))
        complain(place, place.what + ": \"" + target + "\" leads " + (nodes.empty() ? "nowhere" : "to two objects"));
    return nullptr;
}

// The argument becomes what the first form that can hold it takes.
bool TreeBuilder::takeFixed(Binding& binding, const std::string& argument, const Place& place)
{
    const std::vector<const Operation*> forms = binding.target->concreteType().operations(binding.operation);
    // Empty brackets ask for a form without parameters.
    if (argument.empty())
        return std::any_of(forms.begin(), forms.end(), [](const Operation* form) { return form->parameters.empty(); });
    Authored word;
    word.form = Authored::Form::Word;
    // More than one letter, so that a single quote mark is not taken for both ends.
    word.quoted = argument.size() > 1 && (argument[0] == '"' || argument[0] == '\'') && argument.back() == argument[0];
    word.word = word.quoted ? argument.substr(1, argument.size() - 2) : argument;
    for (const Operation* form : forms) {
        if (form->parameters.size() != 1) continue;
        const Kind& kind = *form->parameters[0].kind;
        // The first one-parameter form with a reference settles it, and later forms are not tried.
        if (kind.shape == Shape::Reference) {
            LooseValue reference(kind);
            // More problems afterwards mean that putReference has complained, and a second message
            // is spared.
            size_t problems = m_Content.problems().size();
            putReference(reference.data(), kind, word, place);
            if (m_Content.problems().size() > problems) return true; // said already
            // The set knows fields by address. This one lies in a temporary value, and its address
            // may belong to another field later.
            m_SaidNone.erase(reference.data());
            binding.fixedObject = kind.reference->get(reference.data());
            return true;
        }
        // A plain pointer, or a kind that cannot be made, has no fixed value.
        if (!kind.construct || kind.shape == Shape::Opaque) continue;
        LooseValue room(kind);
        // A text takes the letters as written: (12) becomes "12" and not a number.
        Value value = kind.shape == Shape::Text ? Value{word.word} : word.value();
        // Filled on trial; the binding keeps the value, not the room.
        if (!::fill(room.data(), kind, value)) continue;
        binding.fixed = std::move(value);
        return true;
    }
    return false;
}
