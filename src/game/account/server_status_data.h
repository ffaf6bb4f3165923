#pragma once
#include "engine/reflect/ref.h"
#include "engine/reflect/type.h"

class Texture;
enum class RankingType;

// What the server sends before and at sign-in: the newest versions of program and content, the list of game servers,
// the news, and which rankings it shows.

struct ServerConfigData {
    int BuildVersion = 0;
    std::string BuildDownloadURL;
    int ABVersion = 0; // version of the content
    std::string ABMainfestURL;
    std::string ABSourceURL;
    DESCRIBED(ServerConfigData)
};

struct ServerListData {
    int Id = 0;
    std::string Name;
    std::string Status;
    enum State { CLOSED, OPEN, FULL }; // closed for repairs
    int StatusFlag = CLOSED;
    int OrderIndex = 0;
    std::string ServerAddressURL; // ends in "?"
    DESCRIBED(ServerListData)
};

struct ServerNameListData {
    int Id = 0;
    std::string Name;
    DESCRIBED(ServerNameListData)
};

struct NewsData {
    std::string Msg; // with marks for pictures and links
    int OrderIndex = 0;
    DESCRIBED(NewsData)
};

enum class NewsContentEnum { Text, HyperLink, Image };
ENUM_NAMES(NewsContentEnum, Text, HyperLink, Image)

struct NewsContent {
    NewsContentEnum Type = NewsContentEnum::Text;
    std::string Text;
    std::string Url;
    Ref<Texture> Image;
};

struct NewsDataFormatted {
    int OrderIndex = 0;
    std::vector<NewsContent> NewsContentList;
};

// Whether and how the server wants a ranking shown.
struct DisplayRankSetting {
    std::string RankingType; // the name of the ranking
    bool IsDisplay = false;
    bool PrizeButton = false;
    std::string PrizeTitle;
    DESCRIBED(DisplayRankSetting)
};

struct GameLoginSetting {
    std::vector<DisplayRankSetting> RankSettingList;

    const DisplayRankSetting* GetDisplayRankSetting(::RankingType type) const; // null without one
    DESCRIBED(GameLoginSetting)
};
