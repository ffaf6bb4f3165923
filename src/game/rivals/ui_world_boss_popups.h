#pragma once
#include "engine/object/component.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/net_object_group.h"
#include "game/account/social/social_records.h"

class RowList;

// The best players of the season.
class UIWorldBossSeasonHeroPanel : public Component {
public:
    void ReloadDisplay(const NetObjectGroup<NetRankInfo>& heroes);

private:
    Ref<RowList> m_DisplayRankingSlot;
    Ref<SceneObject> m_Nobody;

    DESCRIBED(UIWorldBossSeasonHeroPanel, Component)
};

// The world boss's rewards: by place, lucky drops, for the last hit, and at the end of the season.
class UIWorldBossRankRewardPanel : public Component {
public:
    using Rewards = std::vector<ResourceData>;
    void SetupRewardPanel(const std::vector<RankPrizeData>& prizes, const Rewards& luckDrops, const Rewards& lastHit,
                          const Rewards& seasonRewards);

private:
    Ref<RowList> m_RankingRewardList, m_LuckDropItemIconList, m_LastHitItemIconList, m_SeasonRewardItemIconList;

    DESCRIBED(UIWorldBossRankRewardPanel, Component)
};
