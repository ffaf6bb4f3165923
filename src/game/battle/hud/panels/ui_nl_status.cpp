/*
 * Looks at the room's connection once a second and writes its state into a label. UpdateUILoop()
 * goes by the state of the battle first, then by that of the room, and ends for good once the
 * battle is over or the connection is lost. UpdateDebugUILoop() is a second loop, with figures of
 * the traffic. Both measure the silence since the last ping and set the room's counters back to
 * zero at the end of a full pass.
 */
#include "engine/object/component.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/text/say.h"
#include "game/net/room/nl_room_manager.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

class UILabel;

// Tells players of a weak or lost connection to the others in the room.
class UINLStatus : public Component {
public:
    void SetupEventDisplay(); // empties both texts

    // For developers: shows the traffic instead.
    Task UpdateDebugUILoop();

protected:
    void started() override { start(UpdateUILoop()); }

private:
    Task UpdateUILoop();

    Ref<UILabel> m_OutputText;
    Ref<UILabel> m_DebugOutputText;

    DESCRIBED(UINLStatus, Component)
};

DESCRIBE(UINLStatus)
{
    FIELDS(m_OutputText);
    OPTIONAL_FIELDS(m_DebugOutputText);
}

static constexpr double WEAK = 4, VERY_WEAK = 9; // seconds without a message

void UINLStatus::SetupEventDisplay()
{
    write(m_OutputText, "");
    write(m_DebugOutputText, "");
}

// None in battles without other players.
static NLRoomManager* presentRoom() { return NLRoomManager::IsDestroy() ? nullptr : NLRoomManager::I(); }
static double silenceOf(const NLRoomManager& room) { return clocks().real() - room.m_LastPingRecv; }

static std::string linkState(const NLRoomManager& room)
{
    // The limits themselves still belong to the better state: 4 seconds give no text, 4.5 and 9 a
    // weak link, 9.5 a very weak one.
    const double silence = silenceOf(room);
    return silence > VERY_WEAK ? say(UIText::LINK_VERY_WEAK) : silence > WEAK ? say(UIText::LINK_WEAK) : "";
}

static void countAnew(NLRoomManager& room)
{
    // Starting from zero turns the totals into amounts since the last reading.
    room.m_PackageCount = room.m_PackageSentByteSize = room.m_PackageRevByteSize = 0;
    room.m_RecvTCPPackageCount = room.m_RecvKCPPackageCount = 0;
}

Task UINLStatus::UpdateUILoop()
{
    SetupEventDisplay();
    for (;; co_await seconds(1)) {
        // Battle and room are fetched anew after each wait, as either may be gone by then.
        const BattleManager* battle = BattleManager::I();
        NLRoomManager* room = presentRoom();
        // The comparisons rest on the order of BattleState: below RUNNING the battle has not
        // begun, above PAUSED it is over. A missing battle counts as not begun.
        if (!battle || battle->m_GameState < BattleState::RUNNING) {
            write(m_OutputText, say(UIText::LINK_WAITING));
        } else if (battle->m_GameState > BattleState::PAUSED) {
            write(m_OutputText, ""); // after the battle the connection is closed on purpose
            co_return;
        } else if (!room || !room->Connected) {
            write(m_OutputText, say(UIText::LINK_LOST));
            // Ends this component's other tasks, too. The message stays, since nothing looks at
            // the connection again.
            stopAllTasks();
            co_return;
        } else {
            write(m_OutputText, linkState(*room));
        }
        if (room) countAnew(*room);
    }
}

static std::string_view roleIn(const NLRoomManager& room)
{
    if (!room.Connected) return "<color=red>Disconnected</color>";
    return room.IsHost() ? "<color=yellow>Host</color>" : "<color=cyan>Client</color>";
}

Task UINLStatus::UpdateDebugUILoop()
{
    // For example, 25000 bytes give 200 kilobits.
    constexpr float KILOBITS = 0.008f; // of a byte
    SetupEventDisplay();
    // Ends when the room is gone; the last figures then stay on the label.
    for (; NLRoomManager* room = presentRoom(); co_await seconds(1)) {
        // Held between 0 and 10000, so a silence of 12.3 seconds reads 10000 ms.
        const int silence = int(std::clamp(silenceOf(*room) * 1000, 0.0, 10000.0));
        std::string text =
            format("{0} P/s {1} FI\nOut:{2:0.00} kb/s In:{3:0.00} kb/s\nTimeout {4} ms\nTCP: {5} KCP: {6}\n",
                   room->m_PackageCount, room->m_FrameIndex, float(room->m_PackageSentByteSize) * KILOBITS,
                   float(room->m_PackageRevByteSize) * KILOBITS, silence, room->m_RecvTCPPackageCount,
                   room->m_RecvKCPPackageCount);
        write(m_DebugOutputText, text.append(roleIn(*room)));
        countAnew(*room);
    }
}
