/*
 * Lists the fields of the chat records for reflection, leaving out MessageArrayList.
 */
#include "game/account/social/message_data.h"

DESCRIBE(WorldMsgRawData) { FIELDS(GuildRank, Time, Msg, CoopRoomId); }
DESCRIBE(FriendMsgSingleRowData) { FIELDS(Time, Msg); }
DESCRIBE(FriendMsgRawData) { FIELDS(OwnerFriendCode, TargetFriendCode, MessageArray); }
