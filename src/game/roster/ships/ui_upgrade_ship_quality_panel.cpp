/*
 * Runs the refit of a ship and the building of one the player doesn't have yet, which use the same
 * steps. ShowShip stores ship and card and draws what the next step gives and costs; at the
 * highest quality NextStep returns null and the tab shows its lock text instead. ExecuteUpgrade
 * checks parts, quests and cash before it starts Upgrade. Upgrade sends the command, with PayAlone
 * as the matching change to the account, and then opens the show for a refit or for a new ship.
 */
#include "game/roster/ships/ui_upgrade_ship_quality_panel.h"

#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/account/roster/improvements.h"
#include "game/account/roster/net_ship_info.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/drop_sources.h"
#include "game/roster/join_show.h"
#include "game/roster/refit_show.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/roster/ui_upgrade_item.h"
#include "game/tables/ships/ship_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// Shows a ship before and after its refit.
class UIShipAdvancedAnimPanel : public RefitShow {
public:
    void SetupPanel(const NetShipInfo& afterChar, const NetShipInfo& beforeChar, Callback<> okHandler);

private:
    Ref<UIShipCardPanel> m_CardPanel_After, m_CardPanel_Before;

    DESCRIBED(UIShipAdvancedAnimPanel, RefitShow)
};

// Shows a ship that the player has just built.
class UIShipCombinePanel : public JoinShow {
public:
    void SetupPanel(const NetShipInfo& ship, Callback<> okHandler);

private:
    Ref<UIShipCardPanel> m_ShipCardPanel;

    DESCRIBED(UIShipCombinePanel, JoinShow)
};

DESCRIBE(UIShipAdvancedAnimPanel) { FIELDS(m_CardPanel_After, m_CardPanel_Before); }
DESCRIBE(UIShipCombinePanel) { FIELDS(m_ShipCardPanel); }

void UIShipAdvancedAnimPanel::SetupPanel(const NetShipInfo& afterChar, const NetShipInfo& beforeChar,
                                         Callback<> okHandler)
{
    Begin(std::move(okHandler));
    m_CardPanel_After->SetCardDetail(afterChar);
    m_CardPanel_Before->SetCardDetail(beforeChar);
}

void UIShipCombinePanel::SetupPanel(const NetShipInfo& ship, Callback<> okHandler)
{
    // Built with id and count; level and quality are filled in before Begin gets it.
    ResourceData joined = ResourceData::of(ResourceDataEnum::SHIP, ship.ShipInfoId, 1);
    joined.Level = ship.Level;
    joined.Quality = ship.Quality;
    Begin(joined, std::move(okHandler));
    m_ShipCardPanel->SetCardDetail(ship);
}

DESCRIBE(UIUpgradeShipQualityPanel)
{
    FIELDS(m_UnlockInfo, m_CurLevelLimit, m_NextLevelLimit, m_CurSkillCD, m_NextSkillCD, m_CostText, m_ButtonRedIcon,
           m_NormalPanel, m_LockText, m_ItemList);
    OPTIONAL_FIELDS(m_ShipAdvancedAnimPanel, m_ShipCombinePanel, m_OnUnlockSuccess);
    OPERATIONS(ExecuteUpgrade);
}

const ShipQualityUnlockInfo* UIUpgradeShipQualityPanel::NextStep() const
{
    return m_CurAttrib->Quality < m_CurAttrib->shipInfo()->maxQuality() ? m_CurAttrib->GetQualityUpgradeInfo()
                                                                        : nullptr;
}

// ---- showing

void UIUpgradeShipQualityPanel::ShowShip(const NetShip& ship, UIShipCardPanel& card)
{
    // Must be set first: NextStep, ShowGain and ShowNeeds read it.
    m_CurAttrib = ship;
    m_CardPanel = &card;
    const ShipQualityUnlockInfo* step = NextStep();
    m_NormalPanel->setOn(step);
    m_LockText->setOn(!step);
    ShowGain(!step);
    ShowNeeds(!step);
    m_ItemList->object().setOn(step);
    m_ButtonRedIcon->setOn(Improvements::CanRefit(*ship));
    // One line per quest, lime when passed and grey when open; without a next step the label is
    // emptied.
    std::string quests;
    if (step)
        for (const ShipQualityUnlockQuest& quest : step->questInfoList)
            quests += format("<color={0}>{1}</color>\n", IsPassed(quest) ? "lime" : "grey", quest.Desc());
    m_UnlockInfo->setText(quests);
    write(m_CostText, step ? std::to_string(ship->GetUpgradeCashCount()) : "--");
}

// For a ship that the player doesn't have, the next step is the ship itself at level 1, not a higher quality.
void UIUpgradeShipQualityPanel::ShowGain(bool isLast)
{
    NetShipInfo next = *m_CurAttrib;
    next.isUnlocked() ? ++next.Quality : ++next.Level;
    const auto fill = [](const NetShipInfo& ship, UILabel& limit, UILabel& coolDown) {
        limit.setText(format("LV {0}", ship.MaxLevel()));
        // The captain is the same in both copies, so a change in cooldown comes from quality
        // alone.
        coolDown.setText(format("{0}s", CalcCoolDown(*ship.shipInfo(), ship.Quality, ship.EquippedShipCaptainInfoId)));
    };
    fill(*m_CurAttrib, *m_CurLevelLimit, *m_CurSkillCD);
    fill(next, *m_NextLevelLimit, *m_NextSkillCD);
    // fill has already written numbers for both states; labels that don't apply are overwritten
    // afterwards, so these lines must follow it.
    if (!m_CurAttrib->isUnlocked())
        for (const Ref<UILabel>& now : {m_CurLevelLimit, m_CurSkillCD}) now->setText(say(UIText::SHIP_NOT_OWNED));
    if (isLast)
        for (const Ref<UILabel>& later : {m_NextLevelLimit, m_NextSkillCD}) later->setText("---");
}

void UIUpgradeShipQualityPanel::ShowNeeds(bool isLast)
{
    m_ItemList->Fill<UIUpgradeItem>(Improvements::RefitItems(*m_CurAttrib), [&](UIUpgradeItem& slot, const auto& need) {
        const ResourceData item = ResourceData::of(ResourceDataEnum::ITEM, need.first, 1);
        const int held = account().GetItemQty(need.first), needed = isLast ? 0 : need.second;
        slot.SetByItemInfo(*item.GetItemInfo());
        slot.SetItemCount(held, needed);
        // held and needed are copied, so the popup gives the numbers from when the slot was
        // filled.
        slot.m_WhereToFind = {this, [item, held, needed] { UIDropInfoPopup::Open(item, held, needed); }};
    });
}

// ---- pressing

void UIUpgradeShipQualityPanel::ExecuteUpgrade()
{
    const ShipQualityUnlockInfo* step = NextStep();
    // The comma with void() drops the result of Confirm, so a void function may return the
    // expression.
    if (!step) return popups().Confirm(say(PopupText::REFITS_DONE)), void();
    for (const auto& [item, needed] : Improvements::RefitItems(*m_CurAttrib)) {
        const int held = account().GetItemQty(item);
        // Stops at the first part that is short: with 3 held of 5 needed, the player is asked
        // about that part and nothing is sent.
        if (held < needed)
            return UIDropInfoPopup::Ask(PopupText::SHIP_PARTS_SHORT, ResourceData::of(ResourceDataEnum::ITEM, item, 1),
                                        held, needed);
    }
    // A step without quests passes, since all_of is true for an empty range.
    if (!std::ranges::all_of(step->questInfoList, IsPassed))
        popups().Confirm(say(PopupText::SHIP_GOALS_OPEN));
    else if (player().Cash < m_CurAttrib->GetUpgradeCashCount())
        popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT));
    else
        start(Upgrade());
}

Task UIUpgradeShipQualityPanel::Upgrade()
{
    // A copy of its own, because the account and m_CurAttrib may change during the wait. It
    // decides the payment, the kind of show and the earlier card.
    const auto before = std::make_shared<NetShipInfo>(*m_CurAttrib);
    Sending<CmdUpgradeShip> up{
        {.Type = before->isUnlocked() ? UpgradeShipData::UpgradeType::Quality : UpgradeShipData::UpgradeType::Unlock,
         .ShipInfoId = before->ShipInfoId,
         .FromValue = before->Quality}};
    co_await up.send([&] { PayAlone(*before); });
    if (up.refused()) co_return;
    // Fetched anew, because before keeps the old state; without a ship in the account there is no
    // show.
    const NetShip after = account().GetShipInfo(before->ShipInfoId);
    if (!after) co_return;
    // For a refit, the callback of the show turns the effect on again through a captured copy of
    // the Ref, whatever m_CardPanel points to by then.
    m_CardPanel->ShowRareEffect(false);
    if (before->isUnlocked())
        m_ShipAdvancedAnimPanel->SetupPanel(*after, *before,
                                            {m_CardPanel.get(), [card = m_CardPanel] { card->ShowRareEffect(true); }});
    else
        m_ShipCombinePanel->SetupPanel(*after, {this, [this] { m_OnUnlockSuccess(); }});
}

void UIUpgradeShipQualityPanel::PayAlone(const NetShipInfo& before)
{
    // The account gets a new object and before stays as it is, so the prices below can still be
    // read from it.
    const auto after = std::make_shared<NetShipInfo>(before);
    before.isUnlocked() ? ++after->Quality : ++after->Level;
    account().shipGroup.UpdateNetObject(after);
    // Priced from the state before the step: going from quality 1 to 2 takes the parts listed at
    // quality 1, not those listed at 2.
    for (const auto& [item, needed] : Improvements::RefitItems(before)) Alone::AddItem(item, -needed);
    Alone::Pay(before.GetUpgradeCashCount());
}
