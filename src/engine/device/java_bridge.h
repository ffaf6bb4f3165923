#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

struct JavaValue;
using JavaValues = std::vector<JavaValue>;
extern const JavaValues NO_ARGUMENTS;

// A class, method or answer that is not as the caller needs it.
struct JavaError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Something on the Java side whose methods can be called. The reference releases itself. Every call throws a JavaError
// when it fails; nothing is swallowed here.
class JavaTarget {
public:
    explicit operator bool() const { return m_Thing != nullptr; }
    bool operator==(const JavaTarget&) const = default;

    void call(const std::string& method, const JavaValues& arguments = NO_ARGUMENTS) const;
    // Null is the empty text.
    std::string callText(const std::string& method, const JavaValues& arguments = NO_ARGUMENTS) const;
    bool callBool(const std::string& method, const JavaValues& arguments = NO_ARGUMENTS) const;
    class JavaObject callObject(const std::string& method, const JavaValues& arguments = NO_ARGUMENTS) const;

protected:
    friend class JavaBridge;
    struct Thing;
    std::shared_ptr<const Thing> m_Thing;

private:
    JavaValue ask(const std::string& method, const JavaValues& arguments) const;
};

// An object, or none.
class JavaObject : public JavaTarget {};

// A class; its methods are the static ones.
class JavaClass : public JavaTarget {
public:
    JavaObject field(const std::string& name) const;
    JavaObject make(const JavaValues& arguments = NO_ARGUMENTS) const;
};

// An argument or answer. Its exact type counts: some methods take a long or a float where an int would do.
struct JavaValue : std::variant<std::monostate, std::string, int32_t, int64_t, float, bool, JavaObject> {
    using variant::variant;
    JavaValue(std::nullptr_t) {}
    JavaValue(const std::optional<std::string>& text)
    {
        if (text) emplace<std::string>(*text);
    }
    bool isNull() const { return index() == 0; }
};

// The channel SDKs of the app stores live on the Java side: the game calls them by name, and they answer with messages.
// Where there is no Java, C++ plays the classes that it registers here.
class JavaBridge {
public:
    JavaBridge();

    // By full name. Throws a JavaError when there is none.
    JavaClass find(const std::string& className) const;

    // Any thread: the operation of the object with this name gets the text at the start of the next frame.
    void send(std::string objectName, std::string operationName, std::string text);
    // Once per frame, in the order of sending. The receiver answers false when it has no such object or operation; the
    // message is then dropped, since answers may come after a scene has gone.
    using Receiver =
        std::function<bool(const std::string& objectName, const std::string& operationName, const std::string& text)>;
    void deliver(const Receiver& receiver);

    // What C++ played. A field that is read and an object that is made count as the methods "currentActivity" (or
    // whatever its name is) and "new".
    struct Call {
        std::string className;
        std::string method;
        JavaValues arguments;
        JavaObject instance; // the one object that this class hands out
    };
    using StandIn = std::function<JavaValue(const Call&)>;
    void play(const std::string& className, StandIn standIn);
    const std::vector<Call>& calls() const;

private:
    friend class JavaTarget;
    struct Classes;

    struct Message {
        std::string objectName, operationName, text;
    };

    std::shared_ptr<Classes> m_Classes; // shared with all references, which may outlive the bridge
    std::mutex m_Mutex;
    std::vector<Message> m_Messages;
};
