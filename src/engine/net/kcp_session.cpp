/*
 * Cuts messages into numbered segments, repeats them until they are confirmed, and puts arriving
 * segments back into messages. Outgoing ones move from m_Waiting to m_Sent in update; incoming
 * ones from m_Early to m_Ready, from where take joins them. Input only notes what has to be
 * answered: whatever goes out, confirmations too, leaves in update. Both directions find a segment
 * by the distance of its number from the first one still open, in unsigned arithmetic that
 * survives wrapping.
 */
#include "engine/net/kcp_session.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

static constexpr size_t HEAD = 24, DATAGRAM = 1400;                                        // bytes
static constexpr size_t SEND_WINDOW = 32, RECEIVE_WINDOW = 128;                            // segments
static constexpr int32_t INTERVAL = 10, SHORTEST_PATIENCE = 30, LONGEST_PATIENCE = 60'000; // milliseconds
static constexpr uint32_t FIRST_ASK_PAUSE = 7'000, LONGEST_ASK_PAUSE = 120'000;
static constexpr int OVERTAKEN = 2, OVERTAKEN_SENDINGS = 5, MOST_SENDINGS = 20;

// Times and numbers wrap: what counts is which way round is shorter.
static bool isReached(uint32_t moment, uint32_t now) { return int32_t(now - moment) >= 0; }

// ---- sending

bool KcpSession::send(std::string_view message)
{
    constexpr size_t LONGEST = DATAGRAM - HEAD;
    // Rounds up: with 1376 bytes per segment, 1376 bytes make one and 1377 make two. An empty
    // message still takes one segment, so that it arrives as a message.
    const size_t count = std::max<size_t>(1, (message.size() + LONGEST - 1) / LONGEST);
    // At most 127 segments, which is 174,752 bytes: the receiver must hold a whole message in its
    // window before it can be taken.
    if (count >= RECEIVE_WINDOW) return false;
    // Each segment carries how many still follow, so three of them are marked 2, 1, 0, and 0 ends
    // the message.
    for (size_t i = 0; i < count; ++i)
        m_Waiting.push_back({std::string(message.substr(i * LONGEST, LONGEST)), uint8_t(count - 1 - i)});
    return true;
}

void KcpSession::update(uint32_t now)
{
    // The sender's own time goes back unchanged, so that it can measure the round trip by its own
    // clock.
    for (const auto& [number, sentAt] : m_Confirm) put({.command = CONFIRM, .sentAt = sentAt, .number = number});
    m_Confirm.clear();
    if (m_OtherRoom == 0)
        askForRoom(now);
    else
        m_AskPause = 0;
    if (std::exchange(m_MustTellRoom, false)) put({.command = TELL_ROOM});

    // When the other end has no room, nothing new moves on, but what is already in m_Sent is still
    // repeated below.
    while (!m_Waiting.empty() && m_Sent.size() < std::min(SEND_WINDOW, m_OtherRoom)) {
        Received next = std::move(m_Waiting.front());
        m_Waiting.pop_front();
        m_Sent.push_back({.bytes = std::move(next.bytes), .following = next.following});
    }
    for (size_t i = 0; i < m_Sent.size(); ++i) {
        Sent& sent = m_Sent[i];
        if (sent.isConfirmed || !isDue(sent, now)) continue;
        // Only a segment whose time ran out grows more patient, by half: 200, 300, 450
        // milliseconds. One that was merely overtaken goes out again without that penalty.
        const bool isLost = sent.sendings > 0 && isReached(sent.dueAt, now);
        sent.patience = isLost ? sent.patience + sent.patience / 2 : std::max(sent.patience, m_Patience);
        sent.dueAt = now + sent.patience;
        sent.overtaken = 0;
        m_IsDead |= ++sent.sendings >= MOST_SENDINGS;
        // The number is not stored but follows from the place in m_Sent, which is why segments may
        // leave that queue only at its front.
        put({PUSH, sent.following, now, m_FirstSent + uint32_t(i), sent.bytes});
    }
    flush();
}

bool KcpSession::isDue(const Sent& sent, uint32_t now) const
{
    if (sent.sendings == 0 || isReached(sent.dueAt, now)) return true;
    // Sent again before its time when two datagrams have confirmed later segments, since it is
    // then probably lost. After more than five sendings only the clock counts.
    return sent.overtaken >= OVERTAKEN && sent.sendings <= OVERTAKEN_SENDINGS;
}

// The other end tells when it has room again, but that may get lost.
void KcpSession::askForRoom(uint32_t now)
{
    // The first call only starts the clock. The first question goes out 7 seconds later, the next
    // 10.5 seconds after that, and the pauses grow up to two minutes. Update sets the pause back
    // to 0 once there is room.
    if (m_AskPause == 0) {
        m_AskPause = FIRST_ASK_PAUSE;
    } else if (isReached(m_AskAt, now)) {
        m_AskPause = std::min(m_AskPause + m_AskPause / 2, LONGEST_ASK_PAUSE);
        put({.command = ASK_ROOM});
    } else {
        return;
    }
    m_AskAt = now + m_AskPause;
}

template<class T>
static void append(std::string& to, T value)
{
    // Numbers go out in the byte order of this machine, and read takes them in the same way.
    to.append(reinterpret_cast<const char*>(&value), sizeof value);
}

// Packs segments into one datagram until the next would exceed 1400 bytes. The fields add up to
// HEAD (4+1+1+2+4+4+4+4 = 24), and input reads them in the same order. Each segment also tells the
// room left and the next number wanted, which confirms everything before it.
void KcpSession::put(const Segment& segment)
{
    if (m_Datagram.size() + HEAD + segment.bytes.size() > DATAGRAM) flush();
    append(m_Datagram, m_Conversation);
    append(m_Datagram, segment.command);
    append(m_Datagram, segment.following);
    append(m_Datagram, uint16_t(room()));
    append(m_Datagram, segment.sentAt);
    append(m_Datagram, segment.number);
    append(m_Datagram, m_NextReceived);
    append(m_Datagram, uint32_t(segment.bytes.size()));
    m_Datagram += segment.bytes;
}

void KcpSession::flush()
{
    if (!m_Datagram.empty()) m_Output(std::exchange(m_Datagram, {}));
}

// ---- receiving

template<class T>
static T read(const char*& at)
{
    T value;
    std::memcpy(&value, at, sizeof value);
    at += sizeof value;
    return value;
}

void KcpSession::input(std::string_view datagram, uint32_t now)
{
    // The furthest number confirmed in this datagram. It is used once after the loop, so a
    // datagram with many confirmations counts as overtaking only once.
    std::optional<uint32_t> latest; // confirmed
    while (datagram.size() >= HEAD) {
        const char* at = datagram.data();
        if (read<uint32_t>(at) != m_Conversation) break;
        Segment segment;
        segment.command = read<Command>(at);
        segment.following = read<uint8_t>(at);
        const uint16_t otherRoom = read<uint16_t>(at);
        segment.sentAt = read<uint32_t>(at);
        segment.number = read<uint32_t>(at);
        const uint32_t nextWanted = read<uint32_t>(at);
        const uint32_t size = read<uint32_t>(at);
        datagram.remove_prefix(HEAD);
        // A broken segment ends the reading, but those before it in the datagram have already
        // taken effect.
        if (size > datagram.size() || segment.command < PUSH || segment.command > TELL_ROOM) break;
        segment.bytes = datagram.substr(0, size);
        datagram.remove_prefix(size);

        m_OtherRoom = otherRoom;
        // A datagram that comes late may want an older number: 5 while m_FirstSent is 8 wraps to
        // 4,294,967,293, more than m_Sent holds, and is ignored.
        const size_t known = nextWanted - m_FirstSent;
        for (size_t i = 0; known <= m_Sent.size() && i < known; ++i) m_Sent[i].isConfirmed = true;
        if (segment.command == CONFIRM) {
            if (isReached(segment.sentAt, now)) measure(std::min(int32_t(now - segment.sentAt), LONGEST_PATIENCE));
            confirm(segment.number);
            if (!latest || isReached(*latest, segment.number)) latest = segment.number;
        }
        if (segment.command == PUSH) receive(segment);
        if (segment.command == ASK_ROOM) m_MustTellRoom = true;
    }
    for (size_t i = 0; latest && i < m_Sent.size() && !isReached(*latest, m_FirstSent + uint32_t(i)); ++i)
        ++m_Sent[i].overtaken;
    // Only now, as the loops above count places from m_FirstSent.
    dropConfirmed();
}

void KcpSession::confirm(uint32_t number)
{
    const size_t place = number - m_FirstSent;
    if (place < m_Sent.size()) m_Sent[place].isConfirmed = true;
}

void KcpSession::dropConfirmed()
{
    // A confirmed segment behind an unconfirmed one stays, and keeps its place in the send window
    // until the gap closes.
    for (; !m_Sent.empty() && m_Sent.front().isConfirmed; ++m_FirstSent) m_Sent.pop_front();
}

// Patience follows the usual round trip and how much it wavers.
void KcpSession::measure(int32_t roundTrip)
{
    if (m_RoundTrip == 0) {
        m_RoundTrip = roundTrip;
        m_Wavering = roundTrip / 2;
    } else {
        // The wavering must be worked out first, against the old round trip. After a first 80
        // (wavering 40, patience 240), a 120 leaves the wavering at 40 and gives a round trip of
        // 85 and a patience of 245.
        m_Wavering = (3 * m_Wavering + std::abs(roundTrip - m_RoundTrip)) / 4;
        m_RoundTrip = std::max(1, (7 * m_RoundTrip + roundTrip) / 8);
    }
    m_Patience =
        uint32_t(std::clamp(m_RoundTrip + std::max(INTERVAL, 4 * m_Wavering), SHORTEST_PATIENCE, LONGEST_PATIENCE));
}

void KcpSession::receive(const Segment& segment)
{
    const size_t place = segment.number - m_NextReceived;
    const bool isOld = !isReached(m_NextReceived, segment.number);
    // What lies too far ahead is dropped without a confirmation, so the other end will send it
    // again.
    if ((!isOld && place >= RECEIVE_WINDOW) || segment.following >= RECEIVE_WINDOW) return;
    // Old segments are confirmed again too: that they came twice may mean that the first
    // confirmation got lost.
    m_Confirm.emplace_back(segment.number, segment.sentAt);
    if (isOld) return;
    if (m_Early.size() <= place) m_Early.resize(place + 1);
    if (!m_Early[place]) m_Early[place] = {std::string(segment.bytes), segment.following};
    collect();
}

// Moves segments on up to the first gap or until m_Ready is full. Those held back by a full
// m_Ready wait in m_Early until take makes room.
void KcpSession::collect()
{
    while (!m_Early.empty() && m_Early.front() && m_Ready.size() < RECEIVE_WINDOW) {
        m_Ready.push_back(std::move(*m_Early.front()));
        m_Early.pop_front();
        ++m_NextReceived;
    }
}

size_t KcpSession::room() const { return RECEIVE_WINDOW - m_Ready.size(); }

std::optional<std::string> KcpSession::take()
{
    // A front segment with 2 following needs three in m_Ready before the message is whole.
    if (m_Ready.empty() || m_Ready.size() <= m_Ready.front().following) return {};
    const bool wasFull = room() == 0;
    std::string message;
    for (bool isLast = false; !isLast && !m_Ready.empty(); m_Ready.pop_front()) {
        message += m_Ready.front().bytes;
        isLast = m_Ready.front().following == 0;
    }
    collect();
    // Room is told unasked only when there was none before, because the other end may then have
    // stopped sending.
    if (wasFull && room() > 0) m_MustTellRoom = true;
    return message;
}
