/*
 * Shows a unit's stars, battle points and collection bonus, and raises its stars for shards.
 * ShowUnit hands the star state to StarUpTab and keeps the unit and card for later. StarUp without
 * an argument pays with the unit's own shards alone, while ShardsAreShort can offer to fill the
 * gap with universal ones. Both ways end in the same StarUp with a number, which sends the command
 * and plays the animation.
 */
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/collection_bonus.h"
#include "game/roster/star_up_tab.h"
#include "game/roster/ui_upgrade_panel.h"
#include "game/roster/unions.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// Raises the stars of a machine. When its own shards are too few, universal shards of its element can be added.
class UIUpgradeCharRarePanel : public StarUpTab, public IUnitTab {
public:
    void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) override;
    void OnInfoBtnPress();

protected:
    // Zero means that no universal shards are used.
    Task StarUp() override { return StarUp(0); }
    void ShardsAreShort() override;

private:
    Task StarUp(int universalShards);

    NetUnit m_CurAttrib;
    Ref<UICardPanel> m_CardPanel;
    Ref<UILabel> m_CurBattlePoint, m_NextBattlePoint;
    Ref<RowList> m_CollectionBonusList;

    DESCRIBED(UIUpgradeCharRarePanel, StarUpTab)
};

DESCRIBE(UIUpgradeCharRarePanel)
{
    FIELDS(m_CurBattlePoint, m_NextBattlePoint, m_CollectionBonusList);
    OPERATIONS(OnInfoBtnPress);
}

void UIUpgradeCharRarePanel::ShowUnit(const NetUnit& unit, UICardPanel& card, bool)
{
    m_CurAttrib = unit;
    m_CardPanel = &card;
    const CharInfo& info = *unit->charInfo();
    ShowStars(Shards::forStar(CharacterPanelType::Tarvex, *unit), unit->Star, info.maxStar, unit->CanStarUp());
    NetUnitInfo next = *unit;
    ++next.Star;
    write(m_CurBattlePoint, unit->GetBattlePoint());
    // Asked after ShowStars, which has just given the base the present and highest star. At the
    // last star there is no next value to show.
    IsAtLastStar() ? write(m_NextBattlePoint, "---") : write(m_NextBattlePoint, next.GetBattlePoint());
    UICollectionBonusSlot::Fill(*m_CollectionBonusList, info, unit->Star);
}

void UIUpgradeCharRarePanel::ShardsAreShort()
{
    // Universal shards are offered only if the unit can still gain a star; otherwise the base
    // class answers.
    if (!m_CurAttrib->CanStarUp()) return StarUpTab::ShardsAreShort();
    // Only the gap is filled. With a cost of 50 and 30 own shards, 20 are missing; of 25 universal
    // shards the popup then says that 5 would remain.
    const int missing = m_CurAttrib->nextStarShardCost() - m_CurAttrib->ShardCount;
    const int item = m_CurAttrib->GetUniversalShardId(), owned = account().GetItemQty(item);
    const std::string name = StaticResManager::GetInfoByID<ItemInfo>(item)->DisplayName();
    // The number confirmed is the number sent, as it is captured here and not worked out again.
    popups().Confirm(say(PopupText::UNIVERSAL_SHARDS, name, missing, owned, owned - missing),
                     {this, [this, missing] { start(StarUp(missing)); }});
}

Task UIUpgradeCharRarePanel::StarUp(int universalShards)
{
    const int id = m_CurAttrib->CharInfoId;
    Sending<CmdUpgradeUnit> up{{.Type = UpgradeUnitData::UpgradeType::Star,
                                .CharInfoId = id,
                                .FromValue = m_CurAttrib->Star,
                                .UseUniversalShard = universalShards}};
    co_await up.send([&] {
        if (universalShards) Alone::AddItem(m_CurAttrib->GetUniversalShardId(), -universalShards);
        Alone::Change(account().unitGroup, id, [&](NetUnitInfo& unit) {
            // Own shards pay what the universal ones don't: at a cost of 50 with 20 universal
            // shards, 30 are taken. This must precede the new star, because the price depends on
            // the present one.
            unit.ShardCount -= unit.nextStarShardCost() - universalShards;
            ++unit.Star;
        });
    });
    if (up.refused()) co_return;
    // By id: the player may have browsed to another machine when the flash ends.
    m_CardPanel->PlayLevelUpAnimation([id] { UIUnlockFriendPowerPopup::CheckUnionUnlock(id, false); });
}

void UIUpgradeCharRarePanel::OnInfoBtnPress() { popups().Confirm(say(UIText::STAR_RULES)); }
