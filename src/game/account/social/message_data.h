#pragma once
#include "game/account/social/social_records.h"

// A message to everybody or to the whole guild.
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
// All messages from one player to another.
struct FriendMsgRawData {
    int OwnerFriendCode = 0;
    int TargetFriendCode = 0;
    std::string MessageArray; // JSON; MessageArrayList has the rows
    std::vector<FriendMsgSingleRowData> MessageArrayList;
    DESCRIBED(FriendMsgRawData)
};
