#pragma once
#include "engine/object/component.h"

class PlaceMark;
class UILabel;
struct NetRankInfo;
struct XServerGuildRankingSlot;

// A place in a short list of the best, of players or guilds.
class UIWorldBossRankSlot : public Component {
public:
    void SetupSlot(const NetRankInfo& player);
    void SetupSlot(const XServerGuildRankingSlot& guild);

private:
    void Fill(const std::string& name, int points, int rank);

    Ref<PlaceMark> m_PlayerRank;
    Ref<UILabel> m_PlayerNameText, m_PlayerPoint;

    DESCRIBED(UIWorldBossRankSlot, Component)
};
