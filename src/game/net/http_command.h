#pragma once
#include "engine/data/json.h"
#include "engine/reflect/type.h"

// What the executer and the queue see of any command.
class IHttpCommandBase {
public:
    virtual ~IHttpCommandBase() = default;

    virtual std::string CtrlName() const = 0;
    // Also the name of the reply member that holds the result.
    virtual std::string MethodName() const = 0;

    int TransactionId = 0;
    Json SyncInfoData; // the account sections of the last reply, or none

    // The complete address of the request, signed.
    virtual std::string Serialize() = 0;
    virtual bool IsBGRequest() const { return false; }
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
    virtual bool ReadJsonFailResult(const Json& member) { return ReadJsonResult(member); }
    // The request record as JSON; none for a command without one.
    virtual std::optional<std::string> dataText() const = 0;

    // "{address}p={the request text, wrapped}"
    std::string wrap(const std::string& requestText) const;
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
// The result is read by the names of its fields; override ReadJsonResult where a reply needs more.
template<FixedText CTRL, FixedText METHOD, Described D, Described R>
class HttpCommandBase : public HttpCommandCore {
public:
    std::string CtrlName() const override { return std::string(std::string_view(CTRL)); }
    std::string MethodName() const override { return std::string(std::string_view(METHOD)); }

    // Made at the first question and kept: a command that is sent again carries the same records.
    D& Data() { return made(m_Data); }
    R& Result() { return made(m_Result); }

protected:
    bool ReadJsonResult(const Json& member) override
    {
        readResult(member, R::type(), &Result());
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

// Kept out of the template, so that two hundred commands compile quickly.
void readResult(const Json& member, const Type& type, void* result);
std::string writeData(const Type& type, const void* data);
