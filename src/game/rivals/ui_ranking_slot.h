#pragma once
#include "game/people/player_row.h"

class PlaceMark;
class UIGuildIcon;
struct NetGuildRankInfo;
struct NetRankInfo;
struct XServerGuildRankingSlot;
struct XServerPlayerInternalRankingSlot;
struct XServerPlayerRankingSlot;

// A place in any ranking: of a player or a guild, here or on another server. Whoever can be met shows his card.
class UIRankingSlot : public PlayerRow {
public:
    void SetupSlot(const NetRankInfo& rankData, const std::string& formatStr); // "{0} s" of the score, or nothing
    void SetupSlot(const std::shared_ptr<NetGuildRankInfo>& rankData);
    void SetupSlot(const XServerPlayerInternalRankingSlot& rankData);
    void SetupSlot(const XServerPlayerRankingSlot& rankData);
    void SetupSlot(const XServerGuildRankingSlot& rankData);

    void OnSlotBtnPress(); // the emblem

private:
    void ShowGuild(const std::string& name, int iconId);
    void Fill(int rank, const std::string& score, const std::string& secondLine, bool isMine, bool hasTitle = false);

    int m_GuildId = 0; // 0: no guild whose page can be opened

    // ---- authored
    Ref<PlaceMark> m_Place;
    Ref<UILabel> m_SecondLine, m_Score;
    Ref<SceneObject> m_PlayerRankObj; // the title and its badge
    Ref<SceneObject> m_Mine;
    Ref<SceneObject> m_Icon; // of a player
    Ref<UIGuildIcon> m_GuildIcon;

    DESCRIBED(UIRankingSlot, PlayerRow)
};
// None for a server that is not listed.
std::string serverName(int serverId);
