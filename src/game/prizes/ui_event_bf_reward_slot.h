#pragma once
#include "engine/object/component.h"
#include "game/account/resource_data.h"

class RowList;
class UILabel;

// Prizes for reaching an amount of damage. Events and bosses list them by tier:
//
//     const auto tiers = damageTiers(event->m_AccDamageRewardList, &AccDamageReward::AccDamage);
struct DamageTier {
    int damage = 0;
    std::vector<ResourceData> prizes;
};
template<class Reward>
std::vector<DamageTier> damageTiers(const std::vector<Reward>& rewards, int Reward::*damage)
{
    std::vector<DamageTier> tiers;
    for (const Reward& reward : rewards) {
        auto tier = std::ranges::find(tiers, reward.*damage, &DamageTier::damage);
        if (tier == tiers.end()) tier = tiers.insert(tier, {reward.*damage, {}});
        tier->prizes.push_back(reward);
    }
    return tiers;
}

// The row of one tier; its layout is parts/DamageTier.
class UIEventBFRewardSlot : public Component {
public:
    void SetupSlot(const std::string& goal, const std::vector<ResourceData>& prizes);

private:
    Ref<UILabel> m_RewardText;
    Ref<RowList> m_ItemIconList;

    DESCRIBED(UIEventBFRewardSlot, Component)
};
