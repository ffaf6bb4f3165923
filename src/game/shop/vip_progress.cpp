#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

// The player's VIP level and his progress to the next one. The bar counts all gold coins ever bought, not only those
// since the last level.
class VipProgress : public Component {
protected:
    void created() override { follow(this, &VipProgress::Show, player()); }
    void enabled() override { Show(); }

private:
    void Show()
    {
        const std::vector<Ref<VIPInfo>>& levels = StaticResManager::GetInfoList<VIPInfo>();
        const int level = player().VipLevel, bought = player().VipExp;
        const bool hasNext = size_t(level) + 1 < levels.size(), isKnown = size_t(level) < levels.size();
        const int wanted = hasNext   ? levels[size_t(level) + 1]->reqAccGoldcoin
                           : isKnown ? levels[size_t(level)]->reqAccGoldcoin
                                     : 0;
        write(m_BigVipType, say(UIText::VIP) + " " + std::to_string(level));
        write(m_VipBarText, std::to_string(bought) + " / " + std::to_string(wanted));
        m_VipBar->setAmount(hasNext && wanted > 0 ? float(bought) / float(wanted) : 1);
        show(m_Next, hasNext && GameConfig::EnableOnlineMode); // who plays alone has no gold coins to buy
        if (hasNext) write(m_Next, say(UIText::VIP_NEXT, std::max(wanted - bought, 0), level + 1));
    }

    Ref<UILabel> m_BigVipType, m_VipBarText, m_Next;
    Ref<UIImage> m_VipBar;

    DESCRIBED(VipProgress, Component)
};
DESCRIBE(VipProgress)
{
    FIELDS(m_BigVipType, m_VipBarText, m_VipBar);
    OPTIONAL_FIELDS(m_Next);
}
