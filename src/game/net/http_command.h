#pragma once
#include "engine/data/json.h"
#include "engine/reflect/type.h"

struct NetRequest;

// What the executer and the queue see of any command.
class IHttpCommandBase {
public:
    virtual ~IHttpCommandBase() = default;

    virtual std::string CtrlName() const = 0;
    // Also the name of the reply member that holds the result.
    virtual std::string MethodName() const = 0;

    int TransactionId = 0;
    Json SyncInfoData;                  // the account sections of the last reply, or none
    std::weak_ptr<NetRequest> underWay; // gone once it is answered or dropped

    // The complete address of the request, signed.
    virtual std::string Serialize() = 0;
    virtual bool IsBGRequest() const { return false; }
    // Is sent past the queue: doesn't block the player, and doesn't ask him to try again when it fails.
    virtual bool IsAside() const { return IsBGRequest(); }
    virtual bool IsPostRequest() const { return false; }
    virtual bool HandleCommandResult(const Json& reply) = 0;
    virtual bool HandleCommandFailResult(const Json& reply) = 0;
};

// What every command of a signed-in player sends along.
struct LogonCommandData {
    int PlayerId;
    std::string Token;

    LogonCommandData();
    DESCRIBED(LogonCommandData)
};

// For commands without a request record, and for results without fields.
struct NoData {
    DESCRIBED(NoData)
};

// The part of a command that does not depend on its records.
class HttpCommandCore : public IHttpCommandBase {
public:
    std::string Serialize() override;
    bool HandleCommandResult(const Json& reply) override;
    bool HandleCommandFailResult(const Json& reply) override;

protected:
    virtual std::string GetHttpUrl() const;
    virtual std::string GetMD5Salt() const;
    // False sends an "Ok" reply down the path of errors.
    virtual bool ReadJsonResult(const Json& member) = 0;
    // A refusal may say why, by the names of the result's fields.
    virtual bool ReadJsonFailResult(const Json& member) = 0;
    // The request record as JSON; none for a command without one.
    virtual std::optional<std::string> dataText() const = 0;

private:
    Json syncInfoOf(const Json& reply) const;
};

// A name as a template argument.
template<size_t N>
struct FixedText {
    char text[N];
    constexpr FixedText(const char (&from)[N]) { std::copy_n(from, N, text); }
    constexpr operator std::string_view() const { return {text, N - 1}; }
};

// One operation of a server with its request and its result:
//
//     struct CmdStartStage : HttpCommandBase<"Stage", "startStage", StartStageData, StartStageResult> {};
//
//     CmdStartStage cmd;
//     cmd.Data().StageId = 10101;
//
// The result is read by the names of its fields; where a reply holds more, name the steps of reading behind the result
// (see reply_reading.h) or override ReadJsonResult.
template<FixedText CTRL, FixedText METHOD, Described D, class R = NoData, class... READING>
class HttpCommandBase : public HttpCommandCore {
public:
    std::string CtrlName() const override { return std::string(std::string_view(CTRL)); }
    std::string MethodName() const override { return std::string(std::string_view(METHOD)); }

    // Made on first use and kept, so that a command that is sent again has the same data.
    D& Data() { return made(m_Data); }
    const D& Data() const { return made(m_Data); }
    R& Result() { return made(m_Result); }

protected:
    bool ReadJsonResult(const Json& member) override
    {
        if constexpr (sizeof...(READING) == 0)
            return ReadJsonFailResult(member);
        else
            return (READING::read(member, *this) && ...);
    }
    bool ReadJsonFailResult(const Json& member) override
    {
        if constexpr (Described<R>) readResult(member, R::type(), &Result());
        return true;
    }
    std::optional<std::string> dataText() const override
    {
        if constexpr (std::same_as<D, NoData>)
            return {};
        else
            return writeData(D::type(), &made(m_Data));
    }

private:
    template<class T>
    static T& made(std::optional<T>& record)
    {
        return record ? *record : record.emplace();
    }
    mutable std::optional<D> m_Data;
    std::optional<R> m_Result;
};

// A command that the player must not notice. It does not wait in the queue, and its reply changes the account only
// where the command does that itself.
template<FixedText METHOD, class R, class... READING>
struct HttpBackgroundCommandBase : HttpCommandBase<"BackgroundRequest", METHOD, LogonCommandData, R, READING...> {
    bool IsBGRequest() const override { return true; }
};

// The same command under another name.
template<class Command, FixedText METHOD>
struct Renamed : Command {
    std::string MethodName() const override { return std::string(std::string_view(METHOD)); }
};

// Kept out of the template, so that two hundred commands compile quickly.
void readResult(const Json& member, const Type& type, void* result);
std::string writeData(const Type& type, const void* data);

// ---- records that only commands use are described on the spot, at their end:
//
//     WIRE(StartStageData, LogonCommandData, StageId, ShipInfoId)
#define WIRE(Class, Base, ...)                                                                                         \
    using Self = Class;                                                                                                \
    static const ::Type& type()                                                                                        \
    {                                                                                                                  \
        static const ::Type& type = Describer::describe<Class, Base>(#Class, &Class::describe);                        \
        return type;                                                                                                   \
    }                                                                                                                  \
    static void describe([[maybe_unused]] Describer& describer) { FIELDS(__VA_ARGS__); }

// Most of them are whole numbers, 0 until somebody sets them: REQUEST(GuildSupplyReceiveData, SupplyTypeId);
#define REQUEST(Class, ...) NUMBERS(Class, LogonCommandData, : LogonCommandData, __VA_ARGS__)
#define RESULT(Class, ...) NUMBERS(Class, void, , __VA_ARGS__)
#define NUMBERS(Class, Base, inherits, ...)                                                                            \
    struct Class inherits {                                                                                            \
        EACH(NUMBER, __VA_ARGS__)                                                                                      \
        WIRE(Class, Base, __VA_ARGS__)                                                                                 \
    }
#define NUMBER(name) int name = 0;
