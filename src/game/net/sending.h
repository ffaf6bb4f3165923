#pragma once
#include "game/core/config/game_config.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"

// A command that a task waits for. The wait always ends, also when the player was only shown a message or the game
// drops what is pending:
//
//     Sending<CmdBuyItem> buy{{.ItemId = m_Item->Id}};
//     co_await buy.send([&] { Take(*m_Item); }); // what a game without a server does instead
//     if (buy.refused()) co_return;              // the player has been told
//     Show(buy.result());
template<class Command>
class Sending {
    using Data = std::remove_cvref_t<decltype(std::declval<Command>().Data())>;

public:
    Sending() = default;
    explicit Sending(Data data) { m_Command->Data() = std::move(data); }
    // The request.
    auto* operator->() { return &m_Command->Data(); }
    auto& operator*() { return m_Command->Data(); }
    // Begins, or begins again with the same request. Without a server it has failed at once, and nobody is told.
    Sending& send()
    {
        m_Answer = std::make_shared<Answer>();
        HttpCommandExecuter::ExcuteCmd(
            m_Command, [answer = m_Answer] { answer->ok = true; },
            [answer = m_Answer](int code) { answer->code = code; });
        return *this;
    }
    // Without a server this happens instead, and the task goes on as after an answer; the result is `alone`'s to fill.
    template<std::invocable F>
    Sending& send(const F& alone)
    {
        static_assert(std::is_trivially_destructible_v<F>,
                      "Inside a co_await the compiler destroys what it holds twice");
        if (GameConfig::EnableOnlineMode) return send();
        m_Answer = std::make_shared<Answer>(true);
        alone();
        return *this;
    }
    bool done() const { return !HttpCommandExecuter::IsRunning(*m_Command); }
    bool failed() const { return !m_Answer->ok; }
    // The same for screens that know nothing better to say: it tells the player.
    bool refused() const
    {
        if (failed()) tellRefusal(code());
        return failed();
    }
    // Why it failed; 0 when the player has been told already.
    int code() const { return m_Answer->code; }
    auto& result() { return m_Command->Result(); }
    const Command& command() const { return *m_Command; }

private:
    struct Answer {
        bool ok = false;
        int code = 0;
    };
    std::shared_ptr<Command> m_Command = std::make_shared<Command>();
    std::shared_ptr<Answer> m_Answer = std::make_shared<Answer>();
};
