#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

// Messages over datagrams, for what must arrive at once in a battle: complete, in order, and repeated when the network
// loses some. The server knows the game by the number of the conversation.
class Kcp {
public:
    using Handler = std::function<void(std::string_view message)>;

    Kcp() = default;
    Kcp(const std::string& host, int port, uint32_t conversation, Handler received);

    // The game closed it, there was no socket, or the server has not answered for long.
    bool isClosed() const;
    void send(std::string_view message);
    // Once in each fixed step, with the low 32 bits of the milliseconds since 1970: hands over what has arrived and
    // sends what is due. The handler may close or drop this.
    void pump(uint32_t now);
    void close() { m_State = nullptr; }

private:
    struct State;
    std::shared_ptr<State> m_State;
};
