#pragma once
#include "game/net/http_command_executer.h"

// A command that a task waits for. The wait always ends, also when the player was only shown a message or the game
// drops what is pending:
//
//     Sending<CmdBuyItem> buy;
//     buy->ItemId = m_Item->Id;
//     co_await buy.send();
//     if (buy.failed()) co_return;
//     Show(buy.result());
template<class Command>
class Sending {
public:
    // The request.
    auto* operator->() { return &m_Command->Data(); }
    auto& operator*() { return m_Command->Data(); }
    // Begins, or begins again with the same request.
    Sending& send()
    {
        m_Answer = std::make_shared<Answer>();
        HttpCommandExecuter::ExcuteCmd(m_Command, [answer = m_Answer] { answer->ok = true; },
                                       [answer = m_Answer](int code) { answer->code = code; });
        return *this;
    }
    bool done() const { return !HttpCommandExecuter::IsRunning(*m_Command); }
    bool failed() const { return !m_Answer->ok; }
    // Why it failed; 0 when the player has been told already.
    int code() const { return m_Answer->code; }
    auto& result() { return m_Command->Result(); }

private:
    struct Answer {
        bool ok = false;
        int code = 0;
    };
    std::shared_ptr<Command> m_Command = std::make_shared<Command>();
    std::shared_ptr<Answer> m_Answer = std::make_shared<Answer>();
};
