/*
 * Turns the messages of a room into bytes and back. Each packet lists its fields once, in
 * exchange(), and the PacketFields it is given either writes or fills them, so both directions
 * share one layout. A message is a short header, followed if need be by a nested packet that is
 * compressed and preceded by its length; the message type decides what is built from it on
 * reading. Malformed input is marked on the fields with refuse(), and SetFromBytes reports it as
 * false. Moving or adding a field changes the format for everyone in the room.
 */
#include "game/net/room/nl_packets.h"

#include "engine/net/lzf.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/net/room/packet_fields.h"

namespace NLPacket {

std::string INetworkPacket::ToSendBytes()
{
    // Writing goes through the same non-const exchange() as reading, so sending may alter the
    // packet, as it does with an empty player name.
    PacketFields fields = PacketFields::writer();
    exchange(fields);
    return fields.written();
}

bool INetworkPacket::SetFromBytes(std::string_view bytes)
{
    PacketFields fields = PacketFields::reader(bytes);
    exchange(fields);
    // Asked only after all fields have been exchanged. On false the packet may be partly filled
    // and shouldn't be used.
    return fields.isWhole();
}

// ---- the message

static std::shared_ptr<INetworkPacket> packetFor(NLHandlerType type)
{
    // A new kind of nested packet needs a case here; without one it is still sent, but the
    // receiver gets null.
    switch (type) {
    case NLHandlerType::SYS_PLAYER_ROOM_SYNC_INFO_ACK: return std::make_shared<NLPlayerInfo>();
    case NLHandlerType::SYS_GAME_END: return std::make_shared<NLEndGameExtra>();
    case NLHandlerType::PLAYER_STATUS_STATISTIC: return std::make_shared<NLStatistics>();
    case NLHandlerType::ENEMY_STATUS_SYNC_DEAD: return std::make_shared<NLOccupyInfo>();
    case NLHandlerType::ENEMY_STATUS_SPAWN: return std::make_shared<NLEnemyInfo>();
    case NLHandlerType::UNIT_STATUS_SYNC_ACTION: return std::make_shared<NLPendingActionSnapShot>();
    case NLHandlerType::UNIT_STATUS_SYNC_ROTATION: return std::make_shared<NLQuaternion>();
    default: return nullptr;
    }
}

static void writeNested(PacketFields& fields, INetworkPacket& nested)
{
    // The length counts the packed bytes, so that the reader can cut them out before unpacking: 40
    // bytes packed into 25 travel as the number 25 and those 25 bytes.
    const std::string packed = packLzf(nested.ToSendBytes());
    int length = int(packed.size());
    fields.int32(length);
    fields.put(packed);
}

static std::shared_ptr<INetworkPacket> readNested(PacketFields& fields, NLHandlerType type)
{
    // The limit is for the unpacked size: 65536 bytes still pass, 65537 are refused.
    constexpr size_t MOST_BYTES = 65536;
    int length = 0;
    fields.int32(length);
    // Means that there is no nested packet, which is no error. It also keeps a negative length
    // from becoming a huge size_t below.
    if (length < 1) return nullptr;
    const std::string packed = fields.take(size_t(length));
    if (!fields.isWhole()) return nullptr;
    const std::optional<std::string> bytes = unpackLzf(packed);
    std::shared_ptr<INetworkPacket> nested = packetFor(type);
    // The bytes must unpack even if the type has no packet of its own. If they do, such a message
    // stays whole and its nested packet is null.
    if (!bytes || bytes->size() > MOST_BYTES || (nested && !nested->SetFromBytes(*bytes))) fields.refuse();
    return fields.isWhole() ? nested : nullptr;
}

void NLMessagePack::exchange(PacketFields& fields)
{
    int type = int(MsgType);
    fields.int16(type);
    // When writing, this puts back the same value. When reading, it must come before the nested
    // packet, whose kind is chosen by it.
    MsgType = NLHandlerType(type);
    fields.int32(FrameIndex);
    fields.int32(Para1);
    fields.int32(Para2);
    if (!fields.isReading()) {
        if (NestedPacket) writeNested(fields, *NestedPacket);
    } else {
        // Nothing after the header means no nested packet, and one held from before is dropped.
        NestedPacket = fields.left().empty() ? nullptr : readNested(fields, MsgType);
    }
}

bool NLMessagePack::isAction() const
{
    return MsgType == NLHandlerType::UNIT_STATUS_SYNC_ACTION || MsgType == NLHandlerType::UNIT_STATUS_SYNC_ROTATION;
}

bool NLMessagePack::hasFrame() const
{
    return MsgType != NLHandlerType::SYS_PLAYER_TOKEN && MsgType != NLHandlerType::SYS_PLAYER_ROOM_AUTO;
}

int NLMessagePack::CompareTo(const NLMessagePack& other) const
{
    // The difference is taken in 64 bits: 2000000000 against -2000000000 is 4000000000, too much
    // for an int, and becomes 2147483647. The lower bound is -MOST, so the result can also be
    // negated.
    constexpr int64_t MOST = std::numeric_limits<int>::max(); // frames come from outside
    return int(std::clamp(int64_t(FrameIndex) - other.FrameIndex, -MOST, MOST));
}

// ---- what it carries

void NLPlayerInfo::exchange(PacketFields& fields)
{
    // Only the sender fills in the name, and it stays in the packet afterwards. A reader keeps an
    // empty name as it came.
    if (playerName.empty() && !fields.isReading()) playerName = "DUMMY";
    fields.text(playerName);
    fields.flag(ready);
    fields.int32(CharInfoId);
    // These travel in 16 bits and so have to lie within 0 to 65535; the ids around them get 32.
    for (int* number : {&Level, &Star, &Quality, &GemLevelHp, &GemLevelLuk, &GemLevelPhyAtk, &GemLevelPhyDef,
                        &GemLevelSpAtk, &GemLevelSpDef})
        fields.uint16(*number);
    fields.int32(PilotInfoId);
    for (int* number : {&PilotLevel, &PilotStar, &SkillLevel1, &SkillMaxLevel1, &SkillLevel2, &SkillMaxLevel2,
                        &SkillLevel3, &SkillMaxLevel3, &SkillLevel4, &SkillMaxLevel4})
        fields.uint16(*number);
}

// The numbers that a unit and its description share, side by side.
template<class Description, class Unit>
static auto unitNumbers(Description& info, Unit& unit)
{
    // Pairs of pointers, so that one list serves for copying either way. They hold only while both
    // objects live. A number added here needs a place in exchange() too, or it won't reach the
    // others.
    return std::array{std::pair(&info.CharInfoId, &unit.CharInfoId),
                      std::pair(&info.Level, &unit.Level),
                      std::pair(&info.Star, &unit.Star),
                      std::pair(&info.Quality, &unit.Quality),
                      std::pair(&info.GemLevelHp, &unit.GemLevelHp),
                      std::pair(&info.GemLevelLuk, &unit.GemLevelLuk),
                      std::pair(&info.GemLevelPhyAtk, &unit.GemLevelPhyAtk),
                      std::pair(&info.GemLevelPhyDef, &unit.GemLevelPhyDef),
                      std::pair(&info.GemLevelSpAtk, &unit.GemLevelSpAtk),
                      std::pair(&info.GemLevelSpDef, &unit.GemLevelSpDef)};
}
template<class Description, class Pilot>
static auto pilotNumbers(Description& info, Pilot& pilot)
{
    // The pilot's Level and Star go to PilotLevel and PilotStar, because the plain names in the
    // description belong to the unit.
    return std::array{std::pair(&info.PilotInfoId, &pilot.PilotInfoId),
                      std::pair(&info.PilotLevel, &pilot.Level),
                      std::pair(&info.PilotStar, &pilot.Star),
                      std::pair(&info.SkillLevel1, &pilot.SkillLevel1),
                      std::pair(&info.SkillMaxLevel1, &pilot.SkillMaxLevel1),
                      std::pair(&info.SkillLevel2, &pilot.SkillLevel2),
                      std::pair(&info.SkillMaxLevel2, &pilot.SkillMaxLevel2),
                      std::pair(&info.SkillLevel3, &pilot.SkillLevel3),
                      std::pair(&info.SkillMaxLevel3, &pilot.SkillMaxLevel3),
                      std::pair(&info.SkillLevel4, &pilot.SkillLevel4),
                      std::pair(&info.SkillMaxLevel4, &pilot.SkillMaxLevel4)};
}

void NLPlayerInfo::CopyFromUnitInfo(const NetUnitInfo* unit)
{
    static const NetUnitInfo NOBODY;
    // An empty record is copied in place of a missing one, so no numbers of an earlier unit
    // linger. Both choices are const objects that outlive the loop, so the pointers in the list
    // stay valid.
    for (const auto& [own, other] : unitNumbers(*this, unit ? *unit : NOBODY)) *own = *other;
}
void NLPlayerInfo::CopyFromPilotInfo(const NetPilotInfo* pilot)
{
    static const NetPilotInfo NOBODY;
    for (const auto& [own, other] : pilotNumbers(*this, pilot ? *pilot : NOBODY)) *own = *other;
}

std::shared_ptr<NetUnitInfo> NLPlayerInfo::GetUnitInfo() const
{
    auto unit = std::make_shared<NetUnitInfo>();
    for (const auto& [own, other] : unitNumbers(*this, *unit)) *other = *own;
    return unit->charInfo() ? unit : nullptr;
}
std::shared_ptr<NetPilotInfo> NLPlayerInfo::GetPilotInfo() const
{
    if (PilotInfoId == 0) return nullptr;
    auto pilot = std::make_shared<NetPilotInfo>();
    for (const auto& [own, other] : pilotNumbers(*this, *pilot)) *other = *own;
    return pilot->pilotInfo() ? pilot : nullptr;
}

void NLEndGameExtra::exchange(PacketFields& fields)
{
    fields.int32(waveStarted);
    fields.int32(waveCleared);
}

void NLStatistics::exchange(PacketFields& fields)
{
    // One entry is two int32. The count is checked against the bytes that are left before the list
    // grows: with 20 bytes left, 2 entries fit and a count of 3 is refused.
    constexpr size_t BYTES_OF_ONE = 8;
    int count = int(statList.size());
    fields.int32(count);
    if (fields.isReading()) {
        if (count < 0 || size_t(count) > fields.left().size() / BYTES_OF_ONE) return fields.refuse();
        // Gives the list its size, so that the loop below can fill the entries when reading just
        // as it writes them when sending.
        statList.assign(size_t(count), {});
    }
    for (NLStatusPack& one : statList) {
        fields.int32(one.m_PlayerIndex);
        fields.int32(one.m_DamageDeal);
    }
}

void NLOccupyInfo::exchange(PacketFields& fields) { fields.int32(attackerSideId); }

void NLEnemyInfo::exchange(PacketFields& fields)
{
    fields.uint16(npcSpawnId);
    fields.uint16(npcSubIndex);
    for (float* along : {&unitPos.x, &unitPos.y, &unitPos.z}) fields.real(*along);
}

void NLPendingActionSnapShot::exchange(PacketFields& fields)
{
    for (int* number : {&curHp, &snapShotPositionX, &snapShotPositionY, &snapShotPositionZ, &actionEnum, &actionPara,
                        &actionVectorX, &actionVectorY, &actionVectorZ})
        fields.int32(*number);
    // Already a real number, so unlike the vectors it isn't scaled.
    fields.real(actionAngleY);
}

void NLQuaternion::exchange(PacketFields& fields)
{
    for (int* number : {&x, &y, &z, &w}) fields.int32(*number);
}

// ---- lengths and turns travel as ten-thousandths

static constexpr float SCALE = 10000;

Vector3 NLPendingActionSnapShot::snapShotPosition() const
{
    return Vector3(snapShotPositionX, snapShotPositionY, snapShotPositionZ) / SCALE;
}
Vector3 NLPendingActionSnapShot::actionVector() const
{
    return Vector3(actionVectorX, actionVectorY, actionVectorZ) / SCALE;
}
void NLPendingActionSnapShot::setSnapShotPosition(const Vector3& position)
{
    // The cast cuts towards zero: 1.23456 becomes 12345 and comes back as 1.2345. An int holds
    // lengths up to about 214748 in either direction.
    snapShotPositionX = int(position.x * SCALE);
    snapShotPositionY = int(position.y * SCALE);
    snapShotPositionZ = int(position.z * SCALE);
}
void NLPendingActionSnapShot::setActionVector(const Vector3& vector)
{
    actionVectorX = int(vector.x * SCALE);
    actionVectorY = int(vector.y * SCALE);
    actionVectorZ = int(vector.z * SCALE);
}

void NLQuaternion::SetQuaternion(const Quaternion& rotation)
{
    // The parts of a unit quaternion lie within -1 and 1, so these stay within -10000 and 10000.
    x = int(rotation.x * SCALE);
    y = int(rotation.y * SCALE);
    z = int(rotation.z * SCALE);
    w = int(rotation.w * SCALE);
}
// The constructor is given w first, whereas the packet carries it last. After the cut the length
// may differ slightly from 1.
Quaternion NLQuaternion::GetQuaternion() const { return Quaternion(float(w), float(x), float(y), float(z)) / SCALE; }

}
