#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct LineState;

// A connection over which a server and the game send each other messages at any time. What it tells changes between
// frames only. Dropping or closing it is fine at any moment.
//
//     m_Room = WebSocket("ws://127.0.0.1:8200/ws");
//     co_await m_Room; // open, or failed within ten seconds
//     while (auto message = m_Room.take()) ...
class WebSocket {
public:
    WebSocket() = default;
    explicit WebSocket(const std::string& address); // connects
    WebSocket(WebSocket&&) = default;
    WebSocket& operator=(WebSocket&&) = default;

    bool done() const { return isOpen() || !isConnecting(); }
    bool isOpen() const;
    // Why it could not connect or has ended, such as "closed by server". Empty when the game itself closed it.
    const std::string& error() const;

    // As one binary message; returns at once and keeps the order.
    void send(std::string_view message);
    // The oldest message that has arrived, also after an error.
    std::optional<std::string> take();
    void close();

private:
    bool isConnecting() const;
    std::shared_ptr<LineState> m_State;
};
