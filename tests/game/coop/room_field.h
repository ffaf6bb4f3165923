/*
 * Puts the test in the place of the room server in a battle of several players. The game opens two
 * lines: a control line, and one for actions that carries KCP datagrams. SetUp() goes through the
 * greeting up to the start of the game. After that tell() and act() speak to the game, and step()
 * moves it on and returns what it said. Tests should move time with step(), because pings are
 * answered and the KCP session is driven only there.
 */
#pragma once
#include "game/battle/battle_stand_in.h"
#include "game/battle/recruits.h"
#include "game_test.h"

#include "engine/net/kcp_session.h"
#include "game/battle/control/nl_unit_ai.h"
#include "game/battle/units/nl_unit.h"
#include "game/net/room/nl_room_manager.h"

// A flat field with machines of a room. The test is the room: it hears what the game tells the others, and speaks for them.
class RoomField : public GameTest {
protected:
    using enum NLHandlerType;
    static constexpr int OWN = 1, OTHER = 2; // players

    // The order matters: the own unit must stand before the connection is made, and the line for
    // actions is there only after SYS_GAME_START, so it is waited for at the end.
    void SetUp() override
    {
        // Called for each line the game opens. The test keeps one end and the game gets the other;
        // an address with "ws:" is the control line, any other the one for actions.
        device.server.serveLines([this](const std::string& address) {
            LinePair pair;
            (address.starts_with("ws:") ? m_Control : m_Actions) = std::move(pair.server);
            return std::move(pair.game);
        });
        battle = &BattleStandIn::make();
        battle->m_ControlUnit = &place("RoomOwn", {0, 0, 0});
        own().InitPlayerDetail(OWN, "Anna");
        room().ConnectToServer();
        ASSERT_TRUE(waitFor([this] { return room().Connected; }));
        // The same 7 is given to m_Session. KCP takes only packets of its own conversation, so the
        // two numbers must change together.
        tell(NLMessagePack(SYS_PLAYER_TOKEN_ACK, 7));
        tell(NLMessagePack(SYS_PLAYER_ROOM_HOST_ACK, OWN, 1000));
        tell(NLMessagePack(SYS_GAME_START));
        ASSERT_TRUE(waitFor([this] { return m_Actions != nullptr; }));
        // Hands a pack to the unit whose room id is in Para1. Packs for an id that is not in
        // `remote` are dropped, and so are those for the own unit.
        const auto route = [this](const NLMessagePack& pack) {
            for (NLUnit* unit : remote)
                if (unit->m_RoomUnitUniqueId == pack.Para1) unit->get<NLUnitAI>()->ReceiveMessagePack(pack);
        };
        room().syncHandlerEvent.add(route);
        room().syncActionHandlerEvent.add(route);
    }

    static NLRoomManager& room() { return *NLRoomManager::I(); }
    NLUnit& own() const { return dynamic_cast<NLUnit&>(*battle->m_ControlUnit); }
    NLUnit& guest(const Vector3& at)
    {
        NLUnit& unit = place("RoomGuest", at);
        unit.InitGuestPlayerDetail(OTHER, "Ben");
        return *remote.emplace_back(&unit);
    }
    NLUnit& enemy(int id, bool isOwned, const Vector3& at)
    {
        Unit& unit = m_Recruits.enemy(2001, at, {.hpMax = 2000, .phyAtk = 1, .spAtk = 1, .moveSpeed = 25}, "battle/units/RoomEnemy");
        remote.push_back(&dynamic_cast<NLUnit&>(unit));
        remote.back()->InitEnemyDetail(id, isOwned);
        return *remote.back();
    }

    // ---- for the others
    void tell(const NLMessagePack& pack, int frame = 0) { m_Control->send(stamped(pack, frame)); }
    // Goes through the KCP session and not the control line, so it needs a step() or more to
    // arrive.
    void act(int unitId, ActionEnum action, const Vector3& place, int frame, int hp = 1000, int para = 0)
    {
        const auto snapShot = std::make_shared<NLPendingActionSnapShot>();
        snapShot->curHp = hp;
        snapShot->actionEnum = int(action);
        snapShot->actionPara = para;
        snapShot->setSnapShotPosition(place);
        m_Session.send(stamped(NLMessagePack(UNIT_STATUS_SYNC_ACTION, unitId, 1000, snapShot), frame));
    }
    // A fixed step, and what the game told the others in it.
    std::vector<NLMessagePack> step()
    {
        engine.step(clocks().fixedLength());
        // KCP counts in whole milliseconds: 1.5 seconds become 1500.
        const uint32_t now = uint32_t(device.seconds * 1000);
        std::vector<NLMessagePack> told;
        // A pack that cannot be read fails the test but stays in the list.
        const auto read = [&](const std::string& bytes) { EXPECT_TRUE(told.emplace_back().SetFromBytes(bytes)); };
        for (const std::string& bytes : m_Control->poll().messages) {
            read(bytes);
            if (told.back().MsgType == SYS_PLAYER_PING) tell(NLMessagePack(SYS_PLAYER_PING)); // the room is still there
        }
        if (!m_Actions) return told;
        // First the datagrams go in, then whole messages come out, as one message may need several
        // datagrams. The update comes last and sends what is due, acknowledgements included.
        for (const std::string& datagram : m_Actions->poll().messages) m_Session.input(datagram, now);
        while (const auto bytes = m_Session.take()) read(*bytes);
        m_Session.update(now);
        return told;
    }
    std::vector<NLMessagePack> steps(int count)
    {
        std::vector<NLMessagePack> told;
        for (; count > 0; --count) std::ranges::move(step(), std::back_inserter(told));
        return told;
    }

    BattleManager* battle = nullptr;
    // Not owned: the pointers are good only as long as the units live.
    std::vector<NLUnit*> remote;

private:
    NLUnit& place(const std::string& file, const Vector3& at)
    {
        return dynamic_cast<NLUnit&>(m_Recruits.player(1003, at, 20, "battle/units/" + file));
    }
    // Takes a copy, so the caller's pack keeps its own frame.
    static std::string stamped(NLMessagePack pack, int frame)
    {
        pack.FrameIndex = frame;
        return pack.ToSendBytes();
    }

    Recruits m_Recruits{engine, content};
    // Declared before m_Session, whose callback uses m_Actions. Members are destroyed in reverse
    // order, so the session goes first.
    std::unique_ptr<Line> m_Control, m_Actions;
    KcpSession m_Session{7, [this](std::string datagram) {
                             if (m_Actions) m_Actions->send(std::move(datagram));
                         }};
};
