#pragma once
#include "engine/math/vector.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class PacketFields;
struct NetPilotInfo;
struct NetUnitInfo;

// What the members of a room and its server tell each other.
namespace NLPacket {

enum class NLHandlerType : int16_t {
    SYS_PLAYER_PING,
    SYS_PLAYER_ERROR,
    SYS_PLAYER_TOKEN,
    SYS_PLAYER_TOKEN_ACK,
    SYS_PLAYER_LEAVE,
    SYS_PLAYER_ROOM_AUTO,
    SYS_PLAYER_ROOM_AUTO_ACK,
    SYS_PLAYER_ROOM_HOST,
    SYS_PLAYER_ROOM_HOST_ACK,
    SYS_PLAYER_ROOM_JOIN,
    SYS_PLAYER_ROOM_JOIN_ACK,
    SYS_PLAYER_ROOM_SYNC_INFO,
    SYS_PLAYER_ROOM_SYNC_INFO_ACK,
    SYS_PLAYER_ROOM_READY,
    SYS_PLAYER_ROOM_START,
    SYS_PLAYER_ROOM_LOADING,
    SYS_PLAYER_ROOM_LOADED,
    SYS_GAME_START,
    SYS_GAME_WAVE_START,
    SYS_GAME_WAVE_CLEAR,
    SYS_GAME_WAVE_PROGRAMSTEP,
    SYS_GAME_END,
    PLAYER_STATUS_STATISTIC,
    PLAYER_BATTLE_HOST_TRANSFER,
    PLAYER_SENT_EMOTION,
    PLAYER_STATUS_SYNC_DEAD,
    ENEMY_STATUS_SYNC_DEAD,
    ENEMY_STATUS_SPAWN,
    ENEMY_STATUS_TARGET_CHANGE,
    UNIT_STATUS_SYNC_ACTION,
    UNIT_STATUS_SYNC_ROTATION,
};

class INetworkPacket {
public:
    virtual ~INetworkPacket() = default;
    std::string ToSendBytes();
    // False when the bytes end too soon or make no sense; what follows a whole packet is ignored.
    bool SetFromBytes(std::string_view bytes);

protected:
    virtual void exchange(PacketFields& fields) = 0; // lists the fields in their order
};

struct NLMessagePack : INetworkPacket {
    NLMessagePack() = default;
    explicit NLMessagePack(NLHandlerType type, int para1 = 0, int para2 = 0,
                           std::shared_ptr<INetworkPacket> nested = nullptr)
        : MsgType(type), Para1(para1), Para2(para2), NestedPacket(std::move(nested))
    {
    }

    NLHandlerType MsgType = NLHandlerType::SYS_PLAYER_PING;
    int FrameIndex = 0; // the sender's count of fixed steps
    int Para1 = 0;
    int Para2 = 0;
    std::shared_ptr<INetworkPacket> NestedPacket; // its kind follows from the type

    template<class Packet>
    const Packet* nested() const
    {
        return dynamic_cast<const Packet*>(NestedPacket.get());
    }
    // What units do goes through a faster channel than everything else.
    bool isAction() const;
    // Whether FrameIndex is the sender's frame: in two of the first messages it means something else.
    bool hasFrame() const;
    // The frames between them; below 0 when this one is earlier.
    int CompareTo(const NLMessagePack& other) const;

protected:
    void exchange(PacketFields& fields) override;
};

// A member of the room as the others see him: his name, his unit and his pilot.
struct NLPlayerInfo : INetworkPacket {
    std::string playerName;
    bool ready = false;
    int CharInfoId = 0;
    int Level = 0, Star = 0, Quality = 0;
    int GemLevelHp = 0, GemLevelLuk = 0, GemLevelPhyAtk = 0, GemLevelPhyDef = 0, GemLevelSpAtk = 0, GemLevelSpDef = 0;
    int PilotInfoId = 0; // 0: no pilot
    int PilotLevel = 0, PilotStar = 0;
    int SkillLevel1 = 0, SkillMaxLevel1 = 0, SkillLevel2 = 0, SkillMaxLevel2 = 0;
    int SkillLevel3 = 0, SkillMaxLevel3 = 0, SkillLevel4 = 0, SkillMaxLevel4 = 0;

    // Without a record the numbers are 0.
    void CopyFromUnitInfo(const NetUnitInfo* unit);
    void CopyFromPilotInfo(const NetPilotInfo* pilot);
    // Null if the tables don't have the unit.
    std::shared_ptr<NetUnitInfo> GetUnitInfo() const;
    std::shared_ptr<NetPilotInfo> GetPilotInfo() const;

protected:
    void exchange(PacketFields& fields) override;
};

struct NLEndGameExtra : INetworkPacket {
    int waveStarted = 0;
    int waveCleared = 0;

protected:
    void exchange(PacketFields& fields) override;
};

struct NLStatusPack {
    int m_PlayerIndex = 0;
    int m_DamageDeal = 0;
};

struct NLStatistics : INetworkPacket {
    std::vector<NLStatusPack> statList;

protected:
    void exchange(PacketFields& fields) override;
};

struct NLOccupyInfo : INetworkPacket {
    int attackerSideId = 0;

protected:
    void exchange(PacketFields& fields) override;
};

struct NLEnemyInfo : INetworkPacket {
    int npcSpawnId = 0;  // the enemy's id in the room
    int npcSubIndex = 0; // its row in the stage's list of enemies for rooms
    Vector3 unitPos{};

protected:
    void exchange(PacketFields& fields) override;
};

// What the other players of a room need to know of an action that was queued. Lengths travel as ten-thousandths.
struct NLPendingActionSnapShot : INetworkPacket {
    int curHp = 0;
    int snapShotPositionX = 0;
    int snapShotPositionY = 0;
    int snapShotPositionZ = 0;
    int actionEnum = 0;
    int actionPara = 0; // combo step or skill slot
    int actionVectorX = 0;
    int actionVectorY = 0;
    int actionVectorZ = 0;
    float actionAngleY = 0;

    Vector3 snapShotPosition() const;
    void setSnapShotPosition(const Vector3& position);
    Vector3 actionVector() const;
    void setActionVector(const Vector3& vector);

protected:
    void exchange(PacketFields& fields) override;
};

struct NLQuaternion : INetworkPacket {
    NLQuaternion() = default;
    explicit NLQuaternion(const Quaternion& rotation) { SetQuaternion(rotation); }
    int x = 0, y = 0, z = 0, w = 0;

    void SetQuaternion(const Quaternion& rotation);
    Quaternion GetQuaternion() const;

protected:
    void exchange(PacketFields& fields) override;
};

}

using namespace NLPacket; // its names are the game's own
