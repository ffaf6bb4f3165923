/*
 * Shows what the next quality step of a unit takes and gives, and carries it out. ShowUnit stores
 * the unit and card and fills the list through ShowParts. ExecuteUpgrade checks step, parts and
 * cash in that order, and only then starts Refit, which sends the command and shows the unit
 * before and after. The parts come from partsOf for display, checks and payment alike, so the
 * three agree on what a step takes.
 */
#include "game/roster/ui_upgrade_char_quality_panel.h"

#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/account/roster/improvements.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/drop_sources.h"
#include "game/roster/ui_upgrade_item.h"
#include "game/tables/cost_groups.h"
#include "game/tables/item_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"

#include <algorithm>
#include <map>

DESCRIBE(UICharAdvancedAnimPanel) { FIELDS(m_CardPanel_After, m_CardPanel_Before); }

void UICharAdvancedAnimPanel::SetupPanel(const NetUnitInfo& afterChar, const NetUnitInfo& beforeChar,
                                         Callback<> okHandler)
{
    Begin(std::move(okHandler));
    m_CardPanel_After->SetCardDetail(afterChar);
    m_CardPanel_Before->SetCardDetail(beforeChar);
}

DESCRIBE(UIUpgradeCharQualityPanel)
{
    FIELDS(m_NowBattlePoint, m_NextBattlePoint, m_CostText, m_ItemProgressBar, m_ItemList, m_ButtonRedIcon,
           m_NormalPanel, m_LockText, m_CharAdvancedAnimPanel);
    OPERATIONS(ExecuteUpgrade);
}

namespace {
struct Part {
    const ItemInfo* item;
    int needed;
};
}

// In the order of their places; empty ones are left out.
static std::vector<Part> partsOf(const CharQualityMaterial* step)
{
    // No step gives an empty list, so callers can pass the result of nextQualityItemCost without a
    // check.
    if (!step) return {};
    std::vector<Part> parts{{step->materialInfo1.get(), step->reqQty1},
                            {step->materialInfo2.get(), step->reqQty2},
                            {step->materialInfo3.get(), step->reqQty3},
                            {step->materialInfo4.get(), step->reqQty4}};
    std::erase_if(parts, [](const Part& part) { return !part.item; });
    return parts;
}

int UIUpgradeCharQualityPanel::Needed(int itemId) const
{
    // Adds up all places that name the item: two places with 5 each give 10. An item that the step
    // doesn't name gives 0.
    int needed = 0;
    for (const Part& part : partsOf(m_CurAttrib->nextQualityItemCost()))
        if (part.item->itemInfoId == itemId) needed += part.needed;
    return needed;
}

bool UIUpgradeCharQualityPanel::canUpgrade() const
{
    // The null check comes first because this can be asked before ShowUnit has set a unit.
    return m_CurAttrib && m_CurAttrib->Quality < m_CurAttrib->charInfo()->maxQuality() &&
           Improvements::CanRefit(*m_CurAttrib);
}

// ---- showing

void UIUpgradeCharQualityPanel::ShowUnit(const NetUnit& unit, UICardPanel& card, bool)
{
    m_CurAttrib = unit;
    m_CardPanel = &card;
    NetUnitInfo next = *unit;
    ++next.Quality;
    // Null when there is no further step. Then dashes replace the numbers, and the lock text
    // replaces the normal panel.
    const CharQualityMaterial* step = unit->nextQualityItemCost();
    write(m_NowBattlePoint, unit->GetBattlePoint());
    step ? write(m_NextBattlePoint, next.GetBattlePoint()) : write(m_NextBattlePoint, "---");
    step ? write(m_CostText, step->reqCash) : write(m_CostText, "--");
    m_ButtonRedIcon->setOn(canUpgrade());
    m_NormalPanel->setOn(step);
    m_LockText->setOn(!step);
    ShowParts();
}

// A step may ask for the same item in two places: the player's stock fills the first one, the rest goes to the next.
void UIUpgradeCharQualityPanel::ShowParts()
{
    std::map<int, int> left;
    int count = 0, needed = 0;
    m_ItemList->Fill<UIUpgradeItem>(partsOf(m_CurAttrib->nextQualityItemCost()),
                                    [&](UIUpgradeItem& slot, const Part& part) {
                                        const int id = part.item->itemInfoId;
                                        // Only the first place with this item stores the stock;
                                        // later places find what is left of it.
                                        int& rest = left.try_emplace(id, account().GetItemQty(id)).first->second;
                                        // With 7 owned and two places of 5, the first shows 5 and
                                        // leaves 2, and the second shows 2. The bar then stands at
                                        // 7 of 10. Stock beyond the need isn't counted, so a
                                        // surplus of one part can't hide the lack of another.
                                        const int share = std::clamp(rest, 0, part.needed);
                                        rest -= share;
                                        slot.SetByItemInfo(*part.item);
                                        slot.SetItemCount(share, part.needed);
                                        // The id is captured by value, since the slot is pressed
                                        // long after this loop is over.
                                        slot.m_WhereToFind = {this, [this, id] { ShowSources(id); }};
                                        count += share;
                                        needed += part.needed;
                                    });
    m_ItemProgressBar->SetShardBar(count, needed, false, true);
}

void UIUpgradeCharQualityPanel::ShowSources(int itemId)
{
    // Uses the need of the whole step, not of the pressed place, so the popup can show more than
    // the slot does.
    UIDropInfoPopup::Open(ResourceData::of(ResourceDataEnum::ITEM, itemId, Needed(itemId)),
                          account().GetItemQty(itemId), Needed(itemId));
}

// ---- pressing

void UIUpgradeCharQualityPanel::ExecuteUpgrade()
{
    const CharQualityMaterial* step = m_CurAttrib->nextQualityItemCost();
    if (!step || m_CurAttrib->Quality >= m_CurAttrib->charInfo()->maxQuality())
        return void(popups().Confirm(say(PopupText::REFITS_DONE)));
    for (const Part& part : partsOf(step)) {
        // The whole need is compared, because places can share an item: 7 owned would pass two
        // separate checks for 5, but not one for 10. The first part that is short, in order of
        // places, ends the press with its popup.
        const int id = part.item->itemInfoId, owned = account().GetItemQty(id), needed = Needed(id);
        if (owned < needed)
            return UIDropInfoPopup::Ask(PopupText::REFIT_PARTS_SHORT,
                                        ResourceData::of(ResourceDataEnum::ITEM, id, needed), owned, needed);
    }
    if (player().Cash < step->reqCash) return void(popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT)));
    start(Refit());
}

Task UIUpgradeCharQualityPanel::Refit()
{
    // A real copy, not a second pointer: it must keep the old quality for the price below and for
    // the comparison after the raise.
    const NetUnit before = std::make_shared<NetUnitInfo>(*m_CurAttrib);
    Sending<CmdUpgradeUnit> up{{.Type = UpgradeUnitData::UpgradeType::Quality,
                                .CharInfoId = before->CharInfoId,
                                .FromValue = before->Quality}};
    co_await up.send([&] {
        // Read from the copy, so raising the quality first doesn't move the price on to the
        // following step. ExecuteUpgrade has made sure that a step exists.
        const CharQualityMaterial& step = *before->nextQualityItemCost();
        Alone::Change(account().unitGroup, before->CharInfoId, [](NetUnitInfo& unit) { ++unit.Quality; });
        for (const Part& part : partsOf(&step)) Alone::AddItem(part.item->itemInfoId, -part.needed);
        Alone::Pay(step.reqCash);
    });
    if (up.refused()) co_return;
    m_CardPanel->ShowRareEffect(false);
    // Kept apart from m_CardPanel, which ShowUnit may replace meanwhile, so that the effect
    // returns on the same card that lost it.
    const Ref<UICardPanel> card = m_CardPanel;
    m_CharAdvancedAnimPanel->SetupPanel(*account().GetUnitInfo(before->CharInfoId), *before,
                                        {this, [card] { card->ShowRareEffect(true); }});
}
