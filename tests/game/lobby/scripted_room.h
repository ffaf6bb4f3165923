#pragma once
#include "engine/net/transport.h"
#include "game/net/room/nl_packets.h"

// The room server's end of the line: a test reads what the game has asked, and says what it likes.
class ScriptedRoom {
public:
    explicit ScriptedRoom(StandInTransport& transport)
    {
        transport.serveLines([this](const std::string& address) -> std::unique_ptr<Line> {
            if (isAway || address != "ws://127.0.0.1:8200/ws") return nullptr;
            LinePair pair;
            m_Line = std::move(pair.server);
            return std::move(pair.game);
        });
    }

    void says(NLHandlerType type, int para1 = 0, int para2 = 0, std::shared_ptr<INetworkPacket> nested = nullptr)
    {
        m_Line->send(NLMessagePack(type, para1, para2, std::move(nested)).ToSendBytes());
    }
    // The next message of this kind; those before it are passed over.
    std::optional<NLMessagePack> hears(NLHandlerType type)
    {
        isCalled();
        while (!m_Heard.empty()) {
            const NLMessagePack pack = m_Heard.front();
            m_Heard.pop_front();
            if (pack.MsgType == type) return pack;
        }
        return {};
    }
    void hangUp() { m_Line.reset(); }
    // Whether the game holds the line.
    bool isCalled()
    {
        if (!m_Line) return false;
        const Line::News news = m_Line->poll();
        for (const std::string& bytes : news.messages) m_Heard.emplace_back().SetFromBytes(bytes);
        return news.isOpen;
    }

    bool isAway = false;

private:
    std::unique_ptr<Line> m_Line;
    std::deque<NLMessagePack> m_Heard;
};
