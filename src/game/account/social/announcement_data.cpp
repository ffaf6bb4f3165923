#include "game/account/social/announcement_data.h"

DESCRIBE(AnnouncementData) { FIELDS(Id, StartTime, Msg, LoopEveryMinutes); }
DESCRIBE(AdhocAnnouncementData) { FIELDS(MsgType, PlayerName, MsgPara, MsgParaExtra); }
