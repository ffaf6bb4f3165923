/*
 * Lets C++ functions answer as Java classes, and brings messages back to the game. play()
 * registers a function under a class name, find() gives a reference to it, and each call through a
 * reference is recorded and then answered by that function. Messages go the other way: send()
 * queues them and deliver() hands them out. Only the queue has a lock, so classes must not be
 * played or called from two threads at once.
 */
#include "engine/device/java_bridge.h"

#include "engine/device/log.h"

#include <map>

const JavaValues NO_ARGUMENTS;

struct JavaBridge::Classes {
    struct Played {
        StandIn standIn;
        JavaObject instance;
    };
    std::map<std::string, Played> played;
    std::vector<Call> calls;
};

struct JavaTarget::Thing {
    // Weak, because the classes own their instances and each instance owns a Thing: a strong
    // pointer would close the circle and nothing would be freed.
    std::weak_ptr<JavaBridge::Classes> classes;
    std::string className;

    JavaValue call(const std::string& method, const JavaValues& arguments) const
    {
        const auto all = classes.lock();
        if (!all) throw JavaError("Java has ended before " + className + "." + method);

        // Copies: the class may be played anew, and call others, while it answers.
        const JavaBridge::Classes::Played played = all->played.at(className);
        // The instance goes along so that the function can return it, for example as the answer to
        // "new".
        const JavaBridge::Call call{className, method, arguments, played.instance};
        // Recorded before the answer, so a call whose function throws is in the list too, and
        // calls made while answering come after it.
        all->calls.push_back(call);
        return played.standIn(call);
    }
};

JavaValue JavaTarget::ask(const std::string& method, const JavaValues& arguments) const
{
    if (!m_Thing) throw JavaError("there is no Java object for " + method);
    return m_Thing->call(method, arguments);
}

void JavaTarget::call(const std::string& method, const JavaValues& arguments) const { ask(method, arguments); }

// Nothing is converted: an int32_t 1 where callBool wants a bool throws.
template<class Kind>
static Kind answerOf(const JavaValue& value, const std::string& method)
{
    const Kind* answer = std::get_if<Kind>(&value);
    if (!answer) throw JavaError("the Java method " + method + " gives something else");
    return *answer;
}

std::string JavaTarget::callText(const std::string& method, const JavaValues& arguments) const
{
    const JavaValue answer = ask(method, arguments);
    return answer.isNull() ? std::string() : answerOf<std::string>(answer, method);
}

bool JavaTarget::callBool(const std::string& method, const JavaValues& arguments) const
{
    return answerOf<bool>(ask(method, arguments), method);
}

JavaObject JavaTarget::callObject(const std::string& method, const JavaValues& arguments) const
{
    const JavaValue answer = ask(method, arguments);
    return answer.isNull() ? JavaObject() : answerOf<JavaObject>(answer, method);
}

JavaObject JavaClass::field(const std::string& name) const { return callObject(name); }

JavaObject JavaClass::make(const JavaValues& arguments) const { return callObject("new", arguments); }

JavaBridge::JavaBridge() : m_Classes(std::make_shared<Classes>()) {}

JavaClass JavaBridge::find(const std::string& className) const
{
    const auto found = m_Classes->played.find(className);
    if (found == m_Classes->played.end()) throw JavaError("there is no Java class " + className);
    JavaClass javaClass;
    // The class and its instance share one Thing, so a call on either reaches the same function
    // and is recorded alike.
    javaClass.m_Thing = found->second.instance.m_Thing;
    return javaClass;
}

void JavaBridge::play(const std::string& className, StandIn standIn)
{
    JavaObject instance;
    instance.m_Thing = std::make_shared<JavaTarget::Thing>(JavaTarget::Thing{m_Classes, className});
    // References handed out earlier know only the name, so their next call reaches the new
    // function. They no longer equal the new instance, though.
    m_Classes->played.insert_or_assign(className, Classes::Played{std::move(standIn), std::move(instance)});
}

const std::vector<JavaBridge::Call>& JavaBridge::calls() const { return m_Classes->calls; }

void JavaBridge::send(std::string objectName, std::string operationName, std::string text)
{
    std::lock_guard lock(m_Mutex);
    m_Messages.push_back({std::move(objectName), std::move(operationName), std::move(text)});
}

void JavaBridge::deliver(const Receiver& receiver)
{
    std::vector<Message> messages;
    {
        std::lock_guard lock(m_Mutex);
        // Receivers run without the lock, so they may call send() themselves; such a message waits
        // for the next deliver().
        messages.swap(m_Messages);
    }
    for (const auto& [objectName, operationName, text] : messages) {
        if (receiver(objectName, operationName, text)) continue;
        Log::info("A Java message found no receiver: " + objectName + "." + operationName);
    }
}
