/*
 * Pins down the bytes of room messages and their nested packets by comparing them with hex written
 * out by hand, reading them back, and reading damaged ones. A message is a head, perhaps followed
 * by the length of a compressed packet and the packet itself, and its kind decides which layout
 * reads that packet. The tests share no state.
 */
#include "engine/net/lzf.h"
#include "game/net/room/nl_packets.h"

#include <gtest/gtest.h>
#include <random>

using enum NLHandlerType;

static std::string hex(std::string_view bytes)
{
    std::string text;
    for (const char byte : bytes) {
        char pair[3];
        // Without the cast a byte from 0x80 up could be negative and print as eight digits.
        std::snprintf(pair, sizeof pair, "%02x", uint8_t(byte));
        text += pair;
    }
    return text;
}
static std::string bytesOf(const std::string& hex)
{
    std::string bytes;
    for (size_t i = 0; i + 1 < hex.size(); i += 2) bytes += char(std::stoi(hex.substr(i, 2), nullptr, 16));
    return bytes;
}

TEST(RoomMessages, HaveFourteenBytesAndPerhapsAPacket)
{
    NLMessagePack pack(SYS_PLAYER_ROOM_JOIN, -2, 1001);
    pack.FrameIndex = 0x01020304;
    // Numbers are little-endian: two bytes for the kind, then four each for the frame, Para1 and
    // Para2, which makes 14. -2 is feffffff, and 1001, or 0x3e9, is e9030000.
    EXPECT_EQ(hex(pack.ToSendBytes()), "0900"
                                       "04030201"
                                       "feffffff"
                                       "e9030000");
    // It starts with a packet, which reading a message without one must remove.
    NLMessagePack back(SYS_GAME_END, 0, 0, std::make_shared<NLEndGameExtra>());
    ASSERT_TRUE(back.SetFromBytes(pack.ToSendBytes()));
    EXPECT_EQ(back.MsgType, SYS_PLAYER_ROOM_JOIN);
    EXPECT_EQ(back.FrameIndex, 0x01020304);
    EXPECT_EQ(back.Para1, -2);
    EXPECT_EQ(back.Para2, 1001);
    EXPECT_FALSE(back.NestedPacket);

    // Four bytes are too few to be compressed, but are sent correctly.
    auto occupied = std::make_shared<NLOccupyInfo>();
    occupied->attackerSideId = 2;
    pack = NLMessagePack(ENEMY_STATUS_SYNC_DEAD, 25, 1001, occupied);
    // The packet of four bytes becomes five: in LZF, 03 announces four plain bytes. The length
    // before it, 05000000, counts the packed bytes.
    EXPECT_EQ(hex(pack.ToSendBytes()), "1a00"
                                       "00000000"
                                       "19000000"
                                       "e9030000"
                                       "05000000"
                                       "0302000000");
    ASSERT_TRUE(back.SetFromBytes(pack.ToSendBytes() + "and more"));
    EXPECT_EQ(back.nested<NLOccupyInfo>()->attackerSideId, 2);
}

template<class Packet>
static std::shared_ptr<Packet> made(const std::function<void(Packet&)>& fill)
{
    auto packet = std::make_shared<Packet>();
    fill(*packet);
    return packet;
}

TEST(RoomMessages, CarryEachPacketInItsOwnOrder)
{
    const std::string numbers = "010002000300040005000600070008000900"; // one after the other, two bytes each
    const struct {
        NLHandlerType type;
        std::shared_ptr<INetworkPacket> packet;
        std::string bytes;
    } PACKETS[] = {
        {SYS_PLAYER_ROOM_SYNC_INFO_ACK, made<NLPlayerInfo>([](NLPlayerInfo& info) {
             // The length before the name counts bytes of UTF-8, so these two letters give 3.
             info.playerName = "Vé";
             info.ready = true;
             info.CharInfoId = 1003;
             // Rising numbers make two fields in the wrong order show up in the bytes.
             int number = 0;
             for (int* field : {&info.Level, &info.Star, &info.Quality, &info.GemLevelHp, &info.GemLevelLuk,
                                &info.GemLevelPhyAtk, &info.GemLevelPhyDef, &info.GemLevelSpAtk, &info.GemLevelSpDef})
                 *field = ++number;
             info.PilotInfoId = 2001;
             number = 0;
             for (int* field : {&info.PilotLevel, &info.PilotStar, &info.SkillLevel1, &info.SkillMaxLevel1,
                                &info.SkillLevel2, &info.SkillMaxLevel2, &info.SkillLevel3, &info.SkillMaxLevel3,
                                &info.SkillLevel4, &info.SkillMaxLevel4})
                 *field = ++number;
         }),
         "0356c3a9"
         "01"
         "eb030000" +
             numbers + "d1070000" + numbers + "0a00"},
        {SYS_GAME_END,
         made<NLEndGameExtra>([](NLEndGameExtra& extra) { extra.waveStarted = 4, extra.waveCleared = 3; }),
         "0400000003000000"},
        {PLAYER_STATUS_STATISTIC, made<NLStatistics>([](NLStatistics& all) {
             all.statList = {{1, 500}, {3, -1}};
         }),
         "02000000"
         "01000000f4010000"
         "03000000ffffffff"},
        {PLAYER_STATUS_STATISTIC, made<NLStatistics>([](NLStatistics&) {}), "00000000"},
        {ENEMY_STATUS_SPAWN, made<NLEnemyInfo>([](NLEnemyInfo& enemy) {
             enemy.npcSpawnId = 100;
             enemy.npcSubIndex = -1; // in no list
             enemy.unitPos = {1, -2, 0.5f};
         }),
         "6400"
         "ffff"
         "0000803f"
         "000000c0"
         "0000003f"},
        {UNIT_STATUS_SYNC_ACTION, made<NLPendingActionSnapShot>([](NLPendingActionSnapShot& action) {
             action.curHp = 1;
             // Positions and vectors are sent in ten-thousandths and cut towards zero: -1.23456
             // becomes -12345, or c7cfffff, and is read below as -1.2345. The angle stays a float.
             action.setSnapShotPosition({-1.23456f, 2, 3});
             action.actionEnum = 4;
             action.actionPara = 5;
             action.setActionVector({0.5f, 0, -1});
             action.actionAngleY = 90;
         }),
         "01000000"
         "c7cfffff204e000030750000"
         "04000000"
         "05000000"
         "8813000000000000f0d8ffff"
         "0000b442"},
        {UNIT_STATUS_SYNC_ROTATION, std::make_shared<NLQuaternion>(Quaternion(1, 0, -0.5f, 0)),
         "0000000078ecffff0000000010270000"},
    };
    for (const auto& [type, packet, bytes] : PACKETS) {
        EXPECT_EQ(hex(packet->ToSendBytes()), bytes) << int(type);
        NLMessagePack back;
        ASSERT_TRUE(back.SetFromBytes(NLMessagePack(type, 0, 0, packet).ToSendBytes())) << int(type);
        ASSERT_TRUE(back.NestedPacket) << int(type);
        // The packet is written again and compared as bytes, which covers every field its layout
        // writes.
        EXPECT_EQ(hex(back.NestedPacket->ToSendBytes()), bytes) << int(type);
    }
    // The indices follow the order of the table, so a row put in before them has to move them too.
    const auto& action = static_cast<const NLPendingActionSnapShot&>(*PACKETS[5].packet);
    EXPECT_FLOAT_EQ(action.snapShotPosition().x, -1.2345f);
    // The constructor takes w first, but the message has it last, as the bytes in the table show.
    EXPECT_FLOAT_EQ(static_cast<const NLQuaternion&>(*PACKETS[6].packet).GetQuaternion().y, -0.5f);
}

TEST(RoomMessages, NameThoseWhoHaveNoNameAndCutWhatIsTooLarge)
{
    NLPlayerInfo info;
    info.Level = 70'000;
    NLPlayerInfo back;
    ASSERT_TRUE(back.SetFromBytes(info.ToSendBytes()));
    // Writing the bytes also names the sender's own record, not just the copy that arrives.
    EXPECT_EQ(info.playerName, "DUMMY");
    EXPECT_EQ(back.playerName, "DUMMY");
    // Level is sent in two bytes, so 70,000 - 65,536 = 4464 arrives.
    EXPECT_EQ(back.Level, 4464);
    info.playerName = std::string(300, 'x'); // its length takes two bytes
    ASSERT_TRUE(back.SetFromBytes(info.ToSendBytes()));
    EXPECT_EQ(back.playerName, info.playerName);
}

TEST(RoomMessages, AreRefusedWhenDamaged)
{
    const auto message = [](NLHandlerType type, const std::string& packet) {
        const std::string packed = packLzf(packet);
        // The length is that of the packed bytes, so a packet can be too short for its layout
        // while its length is right.
        const int32_t length = int32_t(packed.size());
        return NLMessagePack(type).ToSendBytes() + std::string(reinterpret_cast<const char*>(&length), 4) + packed;
    };
    const std::string head = NLMessagePack(SYS_PLAYER_PING).ToSendBytes();
    // A length of 0 or less means no packet. A kind without a layout is taken, but its packet
    // still has to unpack, and to no more than 65,536 bytes. Two rows need 16 bytes after the
    // count, and only 15 come. A name's length uses 7 bits of each byte, and the high bit says
    // that more follow; 7f announces 127 bytes where 60 come.
    const struct {
        const char* what;
        std::string bytes;
        bool isTaken;
    } CASES[] = {
        {"nothing", "", false},
        {"half a head", head.substr(0, 13), false},
        {"a packet of no length", head + bytesOf("00000000"), true},
        {"a packet of less", head + bytesOf("ffffffff"), true},
        {"a packet longer than the message", head + bytesOf("06000000") + "12345", false},
        {"a packet that is not packed", head + bytesOf("05000000") + "\xff\xff\xff\xff\xff", false},
        {"a packet nobody reads", message(SYS_PLAYER_PING, "12345"), true},
        {"a kind nobody knows", message(NLHandlerType(-7), "12345"), true},
        {"a packet that unpacks to the most", message(SYS_PLAYER_PING, std::string(65'536, 'x')), true},
        {"a packet that unpacks to more", message(SYS_PLAYER_PING, std::string(65'537, 'x')), false},
        {"half a layout", message(SYS_GAME_END, "1234567"), false},
        {"more than a layout", message(SYS_GAME_END, "123456789"), true},
        {"fewer rows than said", message(PLAYER_STATUS_STATISTIC, bytesOf("02000000") + "123456789012345"), false},
        {"less than no rows", message(PLAYER_STATUS_STATISTIC, bytesOf("ffffffff")), false},
        {"a name longer than the packet", message(SYS_PLAYER_ROOM_SYNC_INFO_ACK, bytesOf("7f") + std::string(60, 'x')),
         false},
        {"a name whose length never ends",
         message(SYS_PLAYER_ROOM_SYNC_INFO_ACK, bytesOf("808080808000") + std::string(60, '\0')), false},
    };
    for (const auto& [what, bytes, isTaken] : CASES) EXPECT_EQ(NLMessagePack().SetFromBytes(bytes), isTaken) << what;
}

// Whatever arrives is read or refused; the address sanitizer watches.
TEST(RoomMessages, BearWhateverArrives)
{
    // A fixed seed makes a failure happen again in the same round.
    std::mt19937 random(3);
    const std::string bytes =
        NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, 1, 0, std::make_shared<NLPlayerInfo>()).ToSendBytes();
    for (int round = 0; round < 50'000; ++round) {
        std::string damaged = bytes;
        // Another kind sends the same bytes through another layout. The changes below start at
        // byte 14, so they hit the length and the packed bytes, and up to three bytes are cut from
        // the end.
        damaged[0] = char(random() % 31);
        for (int changes = 1 + random() % 4; changes > 0; --changes)
            damaged[14 + random() % (damaged.size() - 14)] = char(random());
        NLMessagePack pack;
        if (pack.SetFromBytes(damaged.substr(0, damaged.size() - random() % 4))) pack.ToSendBytes();
    }
}
