/*
 * Shows what each VIP level brings, one level at a time. On enabling, the page opens at the
 * player's level, and the arrows move from there through Browse, which stores the level and
 * refills both lists. The rights are plain lines of text built by rightsOf from the level's table
 * entry and the thresholds in GameConfig. Browse builds them for the shown level and for the
 * player's own, and compares the two as text to find what is new.
 */
#include "engine/ui/label.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"
#include "texts/VipDescText.h"

#include <algorithm>

// One right of a VIP level. Rights that the player does not have yet are highlighted.
class UIVipDescriptionSlot : public Component {
public:
    void SetDesc(const std::string& text, bool isNew)
    {
        m_VipDescText->setStyle(isNew ? "accent" : "body");
        m_VipDescText->setText(text);
        show(m_New, isNew);
    }

private:
    Ref<UILabel> m_VipDescText;
    Ref<SceneObject> m_New;

    DESCRIBED(UIVipDescriptionSlot, Component)
};
DESCRIBE(UIVipDescriptionSlot) { FIELDS(m_VipDescText, m_New); }

// Builds the lines in the order they are shown. Each number is part of its text, and Browse relies
// on that: a limit that grows from 5 to 8 gives a different line and so counts as a new right.
static std::vector<std::string> rightsOf(const VIPInfo& level)
{
    std::vector<std::string> lines;
    const auto add = [&](bool isThere, std::string text) {
        if (isThere) lines.push_back(std::move(text));
    };
    // Leaves out a right whose number is zero or less, so a limit of 0 in the table gives no line.
    const auto count = [&](int number, TextName<1> text) { add(number > 0, say(text, number)); };
    const int vip = level.vipLevel;
    count(level.reqAccGoldcoin, VipDescText::GOLD_TO_REACH);
    // The level itself is the number here, so level 0 has neither this line nor the next.
    count(vip, VipDescText::DAILY_GIFT);
    count(vip, VipDescText::VIP_GOODS);
    count(level.piboToCashDailyLimit, VipDescText::CASH_EXCHANGES);
    count(level.piboToEnergyDailyLimit, VipDescText::ENERGY_REFILLS);
    count(level.stageHardModeResetLimit, VipDescText::NIGHT_RESETS);
    count(level.stageCashPlayLimit, VipDescText::CASH_RUNS);
    count(level.stageCharShardPlayLimit, VipDescText::SHARD_RUNS);
    count(level.pvpBattleRechargeLimit, VipDescText::ARENA_REFILLS);
    count(level.expeditionStrikeRechargeLimit, VipDescText::RAID_REFILLS);
    // Each comparison adds 0 or 1. Below both thresholds the sum is 0 and the line is left out;
    // with one reached it says 1, with both 2.
    count((vip >= GameConfig::VIP_EXPEDITION_ADD_TEAM_1_LEVEL) + (vip >= GameConfig::VIP_EXPEDITION_ADD_TEAM_2_LEVEL),
          VipDescText::EXPEDITION_TEAMS);
    add(vip >= GameConfig::VIP_UNLOCK_AUTO_PLAY_TEN, say(VipDescText::STORY_SWEEPS));
    add(vip >= GameConfig::VIP_UNLOCK_HARD_MODE_AUTO_PLAY, say(VipDescText::NIGHT_SWEEPS));
    // The arena and raid lines share their thresholds: this one goes with RAID_SKIP, the next with
    // RAID_SPEED. Changing a constant moves both.
    add(vip >= GameConfig::VIP_SKIP_PVP_FIGHT, say(VipDescText::ARENA_SKIP));
    add(vip >= GameConfig::VIP_FAST_FORWARD_LEVEL, say(VipDescText::ARENA_SPEED));
    add(vip >= GameConfig::VIP_SKIP_PVP_FIGHT, say(VipDescText::RAID_SKIP));
    add(vip >= GameConfig::VIP_FAST_FORWARD_LEVEL, say(VipDescText::RAID_SPEED));
    return lines;
}

// Rights and gifts of the VIP levels, one level at a time, beginning with the player's own.
class UIVipInfoObj : public Component {
public:
    void OnVipLeftBtnPress() { Browse(std::max(m_VipInfoIndex - 1, 1)); }
    // The arrows stop at the ends and do not reach entry 0. With 16 entries the range is 1 to 15,
    // and pressing right at 15 stays there. The inner max keeps the upper end at 1 even for a
    // table with fewer than two entries.
    void OnVipRightBtnPress() { Browse(std::min(m_VipInfoIndex + 1, std::max(int(levels().size()) - 1, 1))); }
    void OnGetVipBonusBtnPress() { popups().Confirm(say(PopupText::NOT_OPEN_YET)); }
    void OnGetDiamondBtnPress() { popups().Confirm(say(PopupText::NOT_OPEN_YET)); }

protected:
    void enabled() override
    {
        // Without the table nothing is touched, so the page stays as the layout left it.
        if (levels().empty()) return;
        show(m_VipInfoPanel, !m_NotOpen);
        show(m_NotOpenText, m_NotOpen);
        // A player at level 0 starts with level 1, the lowest one that is shown.
        if (!m_NotOpen) Browse(std::max(player().VipLevel, 1));
    }

private:
    static const std::vector<Ref<VIPInfo>>& levels() { return StaticResManager::GetInfoList<VIPInfo>(); }

    // The level is used as the position in the table, so the entries must be ordered by level from
    // 0 without gaps. A level outside the table has no rights; a negative one becomes a huge
    // size_t and ends up there too.
    static std::vector<std::string> RightsOf(int level)
    {
        return size_t(level) < levels().size() ? rightsOf(*levels()[size_t(level)]) : std::vector<std::string>();
    }
    void Browse(int level)
    {
        m_VipInfoIndex = level;
        write(m_VipBonusTitle, say(UIText::VIP) + " " + std::to_string(level) + " " + say(UIText::VIP_GIFT));
        const bool isThere = size_t(level) < levels().size();
        const std::vector<std::string> lines = RightsOf(level), own = RightsOf(player().VipLevel);
        m_VipDescList->Fill<UIVipDescriptionSlot>(lines, [&](UIVipDescriptionSlot& slot, const std::string& line) {
            // Highlighted only above the player's level and only if the player lacks exactly this
            // line. At level 3, looking at level 2 marks nothing, while level 5 marks the lines
            // that level 3 does not have word for word.
            slot.SetDesc(line, level > player().VipLevel && !std::ranges::count(own, line));
        });
        if (isThere) SetVipBonus(levels()[size_t(level)]->rewardItemArray);
    }
    void SetVipBonus(const std::vector<ResourceDataSlim>& items)
    {
        m_VipBonusList->Fill<UIInvItemSlot>(items, [](UIInvItemSlot& slot, const ResourceDataSlim& item) {
            // The slot takes a pointer to full resource data, so the slim table entry is converted
            // first. The result lives only for this call.
            const ResourceData data = ResourceData::ConvertToRD(item);
            slot.SetItemInfo(&data, true);
        });
    }

    int m_VipInfoIndex = 1;
    bool m_NotOpen = false; // shows only m_NotOpenText
    Ref<SceneObject> m_VipInfoPanel, m_NotOpenText;
    Ref<UILabel> m_VipBonusTitle;
    Ref<RowList> m_VipBonusList, m_VipDescList;

    DESCRIBED(UIVipInfoObj, Component)
};
DESCRIBE(UIVipInfoObj)
{
    FIELDS(m_VipInfoPanel, m_NotOpenText, m_VipBonusTitle, m_VipBonusList, m_VipDescList);
    OPTIONAL_FIELDS(m_NotOpen);
    OPERATIONS(OnVipLeftBtnPress, OnVipRightBtnPress, OnGetVipBonusBtnPress, OnGetDiamondBtnPress);
}
