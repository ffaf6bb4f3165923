#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// One end of the KCP protocol in message mode: messages go out as numbered segments in datagrams, and are sent again
// until the other end has confirmed them. Tuned for battles: it rather sends twice than waits. Times are the low 32
// bits of the milliseconds since 1970, and may wrap on the way.
class KcpSession {
public:
    using Output = std::function<void(std::string datagram)>;
    // Both ends must know the same conversation.
    KcpSession(uint32_t conversation, Output output) : m_Conversation(conversation), m_Output(std::move(output)) {}

    // False when the message is longer than the other end can take.
    bool send(std::string_view message);
    // Whatever is no datagram of this conversation is ignored.
    void input(std::string_view datagram, uint32_t now);
    // The oldest message that has arrived whole.
    std::optional<std::string> take();
    // Sends what is due; call it at least every few hundredths of a second.
    void update(uint32_t now);
    // One segment went out twenty times without an answer.
    bool isDead() const { return m_IsDead; }

private:
    enum Command : uint8_t { PUSH = 81, CONFIRM = 82, ASK_ROOM = 83, TELL_ROOM = 84 };

    struct Segment {
        Command command = PUSH;
        uint8_t following = 0; // segments that belong to the same message
        uint32_t sentAt = 0;
        uint32_t number = 0;
        std::string_view bytes;
    };
    struct Sent {
        std::string bytes;
        uint8_t following = 0;
        bool isConfirmed = false;
        int sendings = 0;
        int overtaken = 0; // by confirmations of later ones
        uint32_t patience = 0;
        uint32_t dueAt = 0;
    };
    struct Received {
        std::string bytes;
        uint8_t following = 0;
    };

    void confirm(uint32_t number);
    void dropConfirmed();
    void measure(int32_t roundTrip);
    void receive(const Segment& segment);
    void collect();
    size_t room() const;
    bool isDue(const Sent& sent, uint32_t now) const;
    void askForRoom(uint32_t now);
    void put(const Segment& segment);
    void flush();

    const uint32_t m_Conversation;
    const Output m_Output;
    std::string m_Datagram; // under way to be filled
    bool m_IsDead = false;

    std::deque<Received> m_Waiting; // to be sent once the other end has room
    std::deque<Sent> m_Sent;        // from the first unconfirmed one on
    uint32_t m_FirstSent = 0;       // its number
    size_t m_OtherRoom = 128;
    uint32_t m_AskAt = 0, m_AskPause = 0;
    int32_t m_RoundTrip = 0, m_Wavering = 0;
    uint32_t m_Patience = 200; // milliseconds until a segment is sent again

    std::deque<Received> m_Ready;                         // in order
    std::deque<std::optional<Received>> m_Early;          // those behind the first gap
    uint32_t m_NextReceived = 0;                          // number of that gap
    std::vector<std::pair<uint32_t, uint32_t>> m_Confirm; // number and time of what has arrived
    bool m_MustTellRoom = false;
};
