#pragma once
#include "game/people/player_row.h"

class PlaceMark;
class UIGuildIcon;
struct NetGuildRankInfo;
struct NetRankInfo;
struct XServerGuildRankingSlot;
struct XServerPlayerInternalRankingSlot;
struct XServerPlayerRankingSlot;

// A row of any ranking, for a player or a guild of this or another server. A press opens the player or guild, where
// there is a page for it.
class UIRankingSlot : public PlayerRow {
public:
    // `formatStr` shows the score, such as "{0} s"; empty hides it.
    void SetupSlot(const NetRankInfo& rankData, const std::string& formatStr);
    void SetupSlot(const std::shared_ptr<NetGuildRankInfo>& rankData);
    void SetupSlot(const XServerPlayerInternalRankingSlot& rankData);
    void SetupSlot(const XServerPlayerRankingSlot& rankData);
    void SetupSlot(const XServerGuildRankingSlot& rankData);

    void OnSlotBtnPress(); // the emblem

private:
    void ShowGuild(const std::string& name, int iconId);
    void Fill(int rank, const std::string& score, const std::string& secondLine, bool isMine, bool hasTitle = false);

    int m_GuildId = 0; // 0: no page to open

    // ---- authored
    Ref<PlaceMark> m_Place;
    Ref<UILabel> m_SecondLine, m_Score;
    Ref<SceneObject> m_PlayerRankObj; // the title and its badge
    Ref<SceneObject> m_Mine;
    Ref<SceneObject> m_Icon; // of a player
    Ref<UIGuildIcon> m_GuildIcon;

    DESCRIBED(UIRankingSlot, PlayerRow)
};
// Empty for a server that is not in the list.
std::string serverName(int serverId);
