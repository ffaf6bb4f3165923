/*
 * Shows the Star Sortie screen: the tries left today, the player's stock of up to two currencies,
 * and a list of goods to buy with them. Showing the panel redraws all three, and the counts are
 * also tied to the account's items and the daily status. Rows and panel share one shop object; a
 * row starts the purchase and names the panel's SetupList as the follow-up. The ready button leads
 * on to the next panel only if tries remain and the player's level is high enough.
 */
#include "engine/object/component.h"
#include "engine/text/format.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/follow.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/stage_commands.h"
#include "game/prizes/exchange_shop.h"
#include "game/prizes/price_tag.h"
#include "game/rivals/refill.h"
#include "game/tables/gift_info.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

class RecordPicture;
class UILabel;

// An offer of the Star Sortie shop.
class UIStarWarRewardSlot : public Component {
public:
    void SetupSlot(const ShopGoods& goods);
    void OnDiscBtnPress();

private:
    // A copy, because the list the row was filled from is local to SetupList and gone by the time
    // the button is pressed.
    ShopGoods m_Goods;

    // ---- authored
    Ref<UIInvItemSlot> m_ItemIcon;
    Ref<UILabel> m_ItemName, m_NeedItemCount, m_LimitedEventEndTime;
    Ref<RecordPicture> m_ItemImage;
    Ref<SceneObject> m_LimitedObj;

    DESCRIBED(UIStarWarRewardSlot, Component)
};

// Star Sortie: the tries left today, and the shop for its two currencies.
class UIStarWarPanel : public Component {
public:
    // Public because a row passes it on as the callback of a purchase.
    void SetupList();

    void OnReadyBtnPress(Ref<UIFadePanel> fadePanel);
    void OnAddCountBtnPress();
    void OnInfoBtnPress();
    void OnOpenRankingPanelBtnPress();

protected:
    void created() override;
    void enabled() override { SetupPanel(); }

private:
    void SetupPanel();
    void updateItemCount();
    static void SetupItem(const Ref<RecordPicture>& icon, const Ref<UILabel>& count, int itemID);
    void SetPlayLimit();
    void OfferRefill();

    // ---- authored
    Ref<UILabel> m_CountText, m_ItemCount_1, m_ItemCount_2;
    Ref<RecordPicture> m_ItemIcon_1, m_ItemIcon_2;
    Ref<RowList> m_RewardSlotList;
    Ref<SceneObject> m_NothingLeft;

    DESCRIBED(UIStarWarPanel, Component)
};

DESCRIBE(UIStarWarRewardSlot)
{
    FIELDS(m_ItemIcon, m_ItemName, m_NeedItemCount, m_LimitedEventEndTime, m_ItemImage, m_LimitedObj);
    OPERATIONS(OnDiscBtnPress);
}
DESCRIBE(UIStarWarPanel)
{
    FIELDS(m_CountText, m_ItemCount_1, m_ItemCount_2, m_ItemIcon_1, m_ItemIcon_2, m_RewardSlotList, m_NothingLeft);
    OPERATIONS(OnReadyBtnPress, OnAddCountBtnPress, OnInfoBtnPress, OnOpenRankingPanelBtnPress);
}

static const ExchangeShop SHOP(ShopPanelType::StarWar);

// ---- a row

void UIStarWarRewardSlot::SetupSlot(const ShopGoods& goods)
{
    m_Goods = goods;
    const ResourceData& price = goods.Price();
    m_ItemIcon->SetItemInfo(&goods.Goods, true);
    write(m_ItemName, amountOf(goods.Goods));
    // The picture shows the currency, not the goods, and is hidden when the price has no item
    // record.
    show(m_ItemImage, price.GetItemInfo());
    showPicture(*m_ItemImage, headOf(ResourceDataEnum::ITEM, price.ResourceId));
    write(m_NeedItemCount, " " + std::to_string(price.Qty));
    const std::string until = SHOP.Until(goods);
    // An empty text means the offer has no end to show. The label is written either way, so a row
    // filled again does not keep an earlier date.
    show(m_LimitedObj, !until.empty());
    write(m_LimitedEventEndTime, until);
}

void UIStarWarRewardSlot::OnDiscBtnPress()
{
    // The row finds its panel among the objects above it, so it must be placed beneath a
    // UIStarWarPanel.
    SHOP.Buy(m_Goods, {object().getAbove<UIStarWarPanel>(), &UIStarWarPanel::SetupList});
}

// ---- what is shown

void UIStarWarPanel::created()
{
    // Set up on creation rather than on each showing, so that reopening the panel does not
    // register the same followers again.
    follow(this, &UIStarWarPanel::updateItemCount, account().itemGroup);
    follow(this, &UIStarWarPanel::SetPlayLimit, today());
}

void UIStarWarPanel::SetupPanel()
{
    // Must come before SetPlayLimit, which displays this number. It also keeps offline play clear
    // of the refill offer.
    if (!GameConfig::EnableOnlineMode) today().StageStarWarPlayRemainCount = 9999;
    SetupList();
    updateItemCount();
    SetPlayLimit();
}

void UIStarWarPanel::SetupList()
{
    const std::vector<ShopGoods> goods = SHOP.Goods();
    m_RewardSlotList->Fill(goods, &UIStarWarRewardSlot::SetupSlot);
    // The notice appears exactly when the shop has no goods to list.
    show(m_NothingLeft, goods.empty());
}

void UIStarWarPanel::updateItemCount()
{
    std::vector<int> currencies = SHOP.Currencies();
    // Makes both indexes below valid: {31} becomes {31, 0}, and a third currency would be cut off.
    currencies.resize(2); // 0: none
    SetupItem(m_ItemIcon_1, m_ItemCount_1, currencies[0]);
    SetupItem(m_ItemIcon_2, m_ItemCount_2, currencies[1]);
}

void UIStarWarPanel::SetupItem(const Ref<RecordPicture>& icon, const Ref<UILabel>& count, int itemID)
{
    // An id without an item record hides both the picture and the count, and nothing is looked up
    // for it.
    const bool isThere = StaticResManager::GetInfoByID<ItemInfo>(itemID);
    show(icon, isThere);
    show(count, isThere);
    if (!isThere) return;
    showPicture(*icon, headOf(ResourceDataEnum::ITEM, itemID));
    write(count, account().GetItemQty(itemID));
}

void UIStarWarPanel::SetPlayLimit()
{
    const VIPInfo* rights = StaticResManager::GetInfoByID<VIPInfo>(player().VipLevel);
    // Without a record for the player's VIP level the limit shown is 3, so two remaining tries
    // read "2 / 3". The limit is only displayed here; the buttons go by the remaining count.
    write(m_CountText, format("{0}<color=lime>{1}</color> / {2}", say(UIText::SORTIES_TODAY),
                              today().StageStarWarPlayRemainCount, rights ? rights->stageStarWarPlayLimit : 3));
}

// ---- going

void UIStarWarPanel::OfferRefill()
{
    // The member pointer tells the shared refill helper which daily counter is meant, and
    // SetPlayLimit is its callback for redrawing the number.
    offerRefill<CmdStarWarRechargeCount>(*this, GameConfig::RESET_STARWAR_COUNT_COST,
                                         &NetDailyStatusInfo::StageStarWarPlayRemainCount, SORTIES_REFILLED,
                                         {this, &UIStarWarPanel::SetPlayLimit});
}

void UIStarWarPanel::OnReadyBtnPress(Ref<UIFadePanel> fadePanel)
{
    // Tries are tested first, then the level. A level equal to the limit is enough.
    if (today().StageStarWarPlayRemainCount < 1)
        OfferRefill();
    else if (player().Level < GameConfig::STAR_WAR_LV_LIMIT)
        popups().Confirm(say(PopupText::OPENS_AT_LEVEL, GameConfig::STAR_WAR_LV_LIMIT));
    else
        UIMiddlePanel::Instance()->ShowPanel(fadePanel.get());
}

void UIStarWarPanel::OnAddCountBtnPress()
{
    // A refill is offered only at zero, so a player with even one try left gets the notice
    // instead.
    if (today().StageStarWarPlayRemainCount < 1)
        OfferRefill();
    else
        popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
}

void UIStarWarPanel::OnInfoBtnPress()
{
    popups().Confirm(say(UIText::SORTIE_RULES), {}, false, 24, TextAlignment::Left);
}

void UIStarWarPanel::OnOpenRankingPanelBtnPress()
{
    UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::StarWarSpeedRank);
}
