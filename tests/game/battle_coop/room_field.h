/*
 * The test steps the game one fixed step at a time and plays the far side of both its lines. The
 * control line carries packs as they are, the action line carries datagrams that `m_Session` turns
 * into messages and back. `SetUp` leaves the game connected as host with the battle started; then
 * tests mix `tell`, `act` and `turn` with `steps`, which returns what the game sent meanwhile.
 */
#pragma once
#include "game_test.h"
#include "room_machines.h"

#include "engine/net/kcp_session.h"

// The test plays the room: it reads what the game sends to the other players, and sends messages in their names.
class RoomField : public GameTest, protected RoomMachines {
protected:
    using enum NLHandlerType;
    static constexpr int OWN = 1, OTHER = 2; // players

    RoomField() : RoomMachines(engine, content) {}

    void SetUp() override
    {
        device.server.serveLines([this](const std::string& address) {
            LinePair pair;
            (address.starts_with("ws:") ? m_Control : m_Actions) = std::move(pair.server);
            return std::move(pair.game);
        });
        // Comes before the connection, so that the handlers added there miss none of the room's
        // messages.
        standOwn(OWN, {0, 0, 0});
        room().ConnectToServer();
        ASSERT_TRUE(waitFor([] { return room().Connected; }));
        // The same 7 as in `m_Session`, since both ends of a KCP conversation must agree on its
        // number.
        tell(NLMessagePack(SYS_PLAYER_TOKEN_ACK, 7));
        tell(NLMessagePack(SYS_PLAYER_ROOM_HOST_ACK, OWN, 1000));
        tell(NLMessagePack(SYS_GAME_START));
        // `step` and the session use `m_Actions` without a check, so nothing may be stepped here
        // before that line exists.
        ASSERT_TRUE(waitFor([this] { return m_Actions != nullptr; }));
    }
    NLUnit& guest(const Vector3& at) { return standGuest(OTHER, at); }

    // ---- for the others
    void tell(const NLMessagePack& pack, int frame = 0) { m_Control->send(stamped(pack, frame)); }
    // The health goes along with each action, so a call that leaves `hp` out tells 1000.
    void act(int unitId, ActionEnum action, const Vector3& place, int frame, int hp = 1000, int para = 0)
    {
        const auto snapShot = std::make_shared<NLPendingActionSnapShot>();
        snapShot->curHp = hp;
        snapShot->actionEnum = int(action);
        snapShot->actionPara = para;
        snapShot->setSnapShotPosition(place);
        m_Session.send(stamped(NLMessagePack(UNIT_STATUS_SYNC_ACTION, unitId, 1000, snapShot), frame));
    }
    void turn(int unitId, const Quaternion& rotation, int frame)
    {
        m_Session.send(stamped(
            NLMessagePack(UNIT_STATUS_SYNC_ROTATION, unitId, 1000, std::make_shared<NLQuaternion>(rotation)), frame));
    }
    // Some fixed steps, and what the game told the others in them.
    std::vector<NLMessagePack> steps(int count = 1)
    {
        std::vector<NLMessagePack> told;
        for (; count > 0; --count) step(told);
        return told;
    }

private:
    void step(std::vector<NLMessagePack>& told)
    {
        engine.step(clocks().fixedLength());
        const uint32_t now = uint32_t(device.seconds * 1000);
        const auto read = [&](const std::string& bytes) { EXPECT_TRUE(told.emplace_back().SetFromBytes(bytes)); };
        for (const std::string& bytes : m_Control->poll().messages) {
            read(bytes);
            if (told.back().MsgType == SYS_PLAYER_PING) tell(NLMessagePack(SYS_PLAYER_PING)); // the room is still there
        }
        for (const std::string& datagram : m_Actions->poll().messages) m_Session.input(datagram, now);
        while (const auto bytes = m_Session.take()) read(*bytes);
        // Sending in KCP only queues; the update passes on what is due, acknowledgements of the
        // datagrams just read among it.
        m_Session.update(now);
    }
    // Works on a copy, so the caller's pack keeps its own `FrameIndex`; in what is sent, `frame`
    // replaces it.
    static std::string stamped(NLMessagePack pack, int frame)
    {
        pack.FrameIndex = frame;
        return pack.ToSendBytes();
    }

    std::unique_ptr<Line> m_Control, m_Actions;
    // Declared after the lines and so destroyed before them, because its callback sends through
    // `m_Actions`.
    KcpSession m_Session{7, [this](std::string datagram) { m_Actions->send(std::move(datagram)); }};
};
