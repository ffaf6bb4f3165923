/*
 * Runs authored calls by looking up an operation by name on the target's concrete type. A fixed
 * value comes first, then a fixed object, then the event's own arguments. The numbers handed out
 * here identify function handlers for removal by token.
 */
#include "engine/event/event.h"

#include "engine/device/log.h"
#include "engine/reflect/fill.h"
#include "engine/reflect/loose_value.h"

uint64_t detail::nextHandlerNumber()
{
    // Counting starts at 1, because 0 marks method handlers and empty tokens.
    static uint64_t last = 0;
    return ++last;
}

void detail::reportHandlerError() { Log::exception({}, "a handler"); }

// Calls the first form of the operation whose only parameter can hold the authored value.
static void callWithFixed(const Type& type, void* self, std::string_view name, const Value& value)
{
    for (const Operation* operation : type.operations(name)) {
        if (operation->parameters.size() != 1) continue;
        const Kind& kind = *operation->parameters[0].kind;
        // The argument is built in temporary storage, which needs a kind that can be constructed.
        if (!kind.construct) continue;
        LooseValue argument(kind);
        // A value that does not fit this form may still fit the next.
        if (!fill(argument.data(), kind, value)) continue;
        const std::array<Argument, 1> arguments{Argument(kind, argument.data())};
        return operation->call(self, arguments);
    }
    Log::error("No form of the operation takes the authored argument: " + std::string(type.name()) + "." +
               std::string(name));
}

void Binding::run(Arguments own) const
{
    Referable* object = target.target();
    if (!object) return;
    const Type& type = object->concreteType();
    if (fixed) return callWithFixed(type, object, operation, *fixed);
    if (fixedObject.instance()) {
        const std::array<Argument, 1> arguments{Argument(fixedObject)};
        if (const Operation* chosen = type.choose(operation, arguments)) return chosen->call(object, arguments);
        return;
    }
    if (const Operation* chosen = type.choose(operation, own)) return chosen->call(object, own);
    // An event carrying an int thus reaches an operation without parameters when no form takes the
    // int.
    if (const Operation* chosen = type.choose(operation, {})) return chosen->call(object, {});
    Log::error("No form of the operation takes this event: " + std::string(type.name()) + "." + operation);
}
