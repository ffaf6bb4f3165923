#pragma once
#include "engine/data/date.h"
#include "engine/event/event.h"
#include "game/account/net_object_group.h"

#include <string>
#include <vector>

struct AdhocAnnouncementData;
struct AnnouncementData;
struct NetFriendInfo;
struct NewsDataFormatted;

// News, announcements, and players whom the server recommends as friends.
class NewsState {
public:
    NewsState();
    ~NewsState();
    static NewsState* I(); // the live one, see RuntimeDataManager

    Event<> OnNewsDataLoaded;
    std::vector<NewsDataFormatted> NewsDataFormattedList;
    Date m_NextGetAnnouncementTime;
    std::vector<AnnouncementData> AnnouncementDataList;
    std::vector<AdhocAnnouncementData> AdHocAnnouncementDataList;
    std::vector<std::string> UrgentAnnouncementDataList;
    NetObjectGroup<NetFriendInfo> FriendRecommandInfoGroup;
};
