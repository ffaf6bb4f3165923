#pragma once
#include "game/account/social/social_records.h"

// A message that everybody, or the whole guild, may read.
struct WorldMsgRawData : NetFriendInfo {
    int GuildRank = 0;
    std::string Time;
    std::string Msg;
    int CoopRoomId = 0; // the sender invites to this room; 0: no room
    DESCRIBED(WorldMsgRawData, NetFriendInfo)
};

struct FriendMsgSingleRowData {
    std::string Time;
    std::string Msg;
    DESCRIBED(FriendMsgSingleRowData)
};
// All that one player has written to another.
struct FriendMsgRawData {
    int OwnerFriendCode = 0;
    int TargetFriendCode = 0;
    std::string MessageArray; // as it came
    std::vector<FriendMsgSingleRowData> MessageArrayList;
    DESCRIBED(FriendMsgRawData)
};
