/*
 * Shows the six gems of the unit given to ShowUnit and raises them singly or together. ShowGems
 * fills one slot for each gem type; a press in a slot goes up to the panel, where Upgrade checks
 * level and stock before Raise sends the command. The button for all of them goes through
 * GetAutoUpgradeLevel and RaiseAll instead. Display, checks and costs share m_TargetAttrib and
 * m_gemRank, so ShowUnit must have run before any press.
 */
#include "engine/object/scene_object.h"
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/drop_sources.h"
#include "game/roster/ui_upgrade_panel.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

#include <algorithm>

// A gem of a machine: what it adds, and what its next level takes.
class UIGemSlot : public Component {
public:
    void SetDetail(int gemType, const NetUnitInfo& unit, int gemRank);
    void OnUpgradeGemBtnPress();
    void OnDropInfoPress();

private:
    // Set by SetDetail and handed to the panel on a press, so one slot class serves all six types.
    int m_GemType = 0;
    Ref<UIInvItemSlot> m_GemIcon;
    Ref<UILabel> m_GemName, m_GemLevel, m_NowValueText, m_NextValueText;
    Ref<UIShardBar> m_ShardBar;
    Ref<SceneObject> m_ButtonNewIcon, m_Growing; // all that is about the next level
    Ref<UILabel> m_FullText;

    DESCRIBED(UIGemSlot, Component)
};

// Raises the six gems of a machine, one by one or all at once. When all have the highest level, gems of the next rank
// replace them. The tab shows these after a popup has told so, or when it is opened again.
class UIUpgradeCharGemPanel : public Component, public IUnitTab {
public:
    void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) override;
    void OnUpgradeGemOnceBtnPress();
    void Upgrade(int gemType);
    void ShowSources(int gemType);

private:
    void ShowGems();
    int GetAutoUpgradeLevel(int gemType) const; // the level that the player's gems are enough for
    Task Raise(int gemType);
    Task RaiseAll();
    void TellWhenFull();

    NetUnit m_TargetAttrib;
    // The rank on show. It can lag behind the unit's own rank until the popup of TellWhenFull is
    // confirmed.
    int m_gemRank = 0;
    Ref<RowList> m_GemDetailSlot;
    Ref<SceneObject> m_OnceBtn;

    DESCRIBED(UIUpgradeCharGemPanel, Component)
};

DESCRIBE(UIGemSlot)
{
    FIELDS(m_GemIcon, m_GemName, m_GemLevel, m_NowValueText, m_NextValueText, m_ShardBar, m_ButtonNewIcon, m_Growing,
           m_FullText);
    OPERATIONS(OnUpgradeGemBtnPress, OnDropInfoPress);
}
DESCRIBE(UIUpgradeCharGemPanel)
{
    FIELDS(m_GemDetailSlot, m_OnceBtn);
    OPERATIONS(OnUpgradeGemOnceBtnPress);
}

// By type, in the order of UnitAttrib::SIX.
static constexpr int NetUnitInfo::*GEM_LEVELS[] = {&NetUnitInfo::GemLevelHp,     &NetUnitInfo::GemLevelLuk,
                                                   &NetUnitInfo::GemLevelPhyAtk, &NetUnitInfo::GemLevelPhyDef,
                                                   &NetUnitInfo::GemLevelSpAtk,  &NetUnitInfo::GemLevelSpDef};
// Indexes into GEM_LEVELS and UnitAttrib::SIX, and also the order in which the slots are filled.
static constexpr int GEM_TYPES[] = {0, 1, 2, 3, 4, 5};

// The type indexes the table directly, so it must be 0 to 5.
static int levelOf(const NetUnitInfo& unit, int type) { return unit.*GEM_LEVELS[type]; }
// The price of the step from the present level to the next one, so it changes as soon as the level
// does.
static int costOf(const NetUnitInfo& unit, int type) { return unit.charInfo()->GetGemLevelUpCost(levelOf(unit, type)); }
static int gemsOf(int type, int rank) { return account().GetItemQty(GameConfig::GetGemItemIdByType(type, rank)); }
static ResourceData gem(int type, int rank)
{
    return ResourceData::of(ResourceDataEnum::ITEM, GameConfig::GetGemItemIdByType(type, rank), 1);
}

// ---- one

void UIGemSlot::SetDetail(int gemType, const NetUnitInfo& unit, int gemRank)
{
    m_GemType = gemType;
    const int level = levelOf(unit, gemType), most = GameConfig::GetGemMaxLevel(gemRank),
              count = gemsOf(gemType, gemRank), cost = costOf(unit, gemType);
    // The preview works on a copy with one gem level more, so the unit itself stays untouched. At
    // the highest level std::min keeps the level, and both values come out the same.
    NetUnitInfo next = unit;
    next.*GEM_LEVELS[gemType] = std::min(level + 1, most);
    const ResourceData item = gem(gemType, gemRank);
    m_GemIcon->m_UIType = ItemSlotUIType::Main;
    m_GemIcon->SetItemInfo(&item, false);
    m_GemName->setText(item.GetDisplayName());
    write(m_GemLevel, level);
    write(m_NowValueText, unit.GetUnitAttrib().*UnitAttrib::SIX[gemType]);
    write(m_NextValueText, next.GetUnitAttrib().*UnitAttrib::SIX[gemType]);
    m_ShardBar->SetShardBar(count, cost, false, true);
    // Lit only if a press would succeed: enough gems for the next step, and a step left to take.
    // With 12 gems, a cost of 10 and level 4 of 5 it is on; at level 5 of 5 it is off, however
    // many gems there are.
    m_ButtonNewIcon->setOn(count >= cost && level < most);
    m_Growing->setOn(level < most);
    m_FullText->object().setOn(level >= most);
    // At rank 0 a full gem still has a higher rank to come, so its text differs from that of the
    // later ranks.
    m_FullText->setText(say(gemRank ? UILabelText::HIGHEST_LEVEL : UILabelText::GEM_WAITS));
}

void UIGemSlot::OnUpgradeGemBtnPress() { object().getAbove<UIUpgradeCharGemPanel>()->Upgrade(m_GemType); }
void UIGemSlot::OnDropInfoPress() { object().getAbove<UIUpgradeCharGemPanel>()->ShowSources(m_GemType); }

// ---- all

void UIUpgradeCharGemPanel::ShowUnit(const NetUnit& unit, UICardPanel&, bool byAccount)
{
    m_TargetAttrib = unit;
    // A refresh that comes from the account keeps the rank on show. Otherwise the new gems would
    // appear before the popup has told of them.
    if (!byAccount) m_gemRank = unit->GetUnitGemRank();
    ShowGems();
}

void UIUpgradeCharGemPanel::ShowGems()
{
    m_GemDetailSlot->Fill<UIGemSlot>(
        GEM_TYPES, [&](UIGemSlot& slot, int type) { slot.SetDetail(type, *m_TargetAttrib, m_gemRank); });
    // One gem below the highest level is enough to keep the button, even if the player has no gems
    // for it; the press then explains.
    const bool canGrow = std::ranges::any_of(
        GEM_TYPES, [this](int type) { return levelOf(*m_TargetAttrib, type) < GameConfig::GetGemMaxLevel(m_gemRank); });
    m_OnceBtn->setOn(canGrow && GameConfig::EnableOnlineMode); // only servers can do this
}

void UIUpgradeCharGemPanel::ShowSources(int gemType)
{
    UIDropInfoPopup::Open(gem(gemType, m_gemRank), gemsOf(gemType, m_gemRank), costOf(*m_TargetAttrib, gemType));
}

int UIUpgradeCharGemPanel::GetAutoUpgradeLevel(int gemType) const
{
    const CharInfo& info = *m_TargetAttrib->charInfo();
    int level = levelOf(*m_TargetAttrib, gemType);
    // The sum holds the price of all steps up to the one being tried. With 35 gems at level 3 and
    // steps of 10, 20 and 30, 35 covers 10 (level 4) and 30 (level 5) but not 60, so the result is
    // 5. If the first step is too dear, the present level comes back.
    int sum = info.GetGemLevelUpCost(level);
    while (gemsOf(gemType, m_gemRank) >= sum && level < GameConfig::GetGemMaxLevel(m_gemRank))
        sum += info.GetGemLevelUpCost(++level);
    return level;
}

// ---- pressing

void UIUpgradeCharGemPanel::Upgrade(int gemType)
{
    const int cost = costOf(*m_TargetAttrib, gemType), count = gemsOf(gemType, m_gemRank);
    // The level is checked before the stock, so a full gem is not reported as lacking gems.
    if (levelOf(*m_TargetAttrib, gemType) >= GameConfig::GetGemMaxLevel(m_gemRank))
        popups().Confirm(say(PopupText::AS_HIGH_AS_IT_GOES) + "\n" + say(PopupText::GEM_AT_TOP));
    else if (count < cost)
        UIDropInfoPopup::Ask(PopupText::GEMS_SHORT, gem(gemType, m_gemRank), count, cost);
    else
        start(Raise(gemType));
}

Task UIUpgradeCharGemPanel::Raise(int gemType)
{
    const int id = m_TargetAttrib->CharInfoId;
    // Rank 0 and the higher ranks are raised by different command types. FromValue carries the
    // level that the raise starts from.
    Sending<CmdUpgradeUnit> up{
        {.Type = m_gemRank < 1 ? UpgradeUnitData::UpgradeType::GemLevel : UpgradeUnitData::UpgradeType::ExGemLevel,
         .CharInfoId = id,
         .FromValue = levelOf(*m_TargetAttrib, gemType),
         .GemType = gemType}};
    co_await up.send([&] {
        // The gems are taken before the level goes up, because costOf reads the price from the
        // level.
        Alone::AddItem(GameConfig::GetGemItemIdByType(gemType, m_gemRank), -costOf(*m_TargetAttrib, gemType));
        Alone::Change(account().unitGroup, id, [&](NetUnitInfo& unit) { ++(unit.*GEM_LEVELS[gemType]); });
    });
    if (up.refused()) co_return;
    TellWhenFull();
}

void UIUpgradeCharGemPanel::OnUpgradeGemOnceBtnPress()
{
    // Compares the reachable level with the present one for each type; if none would rise, no
    // command is sent and a popup says so.
    if (std::ranges::none_of(GEM_TYPES,
                             [&](int type) { return GetAutoUpgradeLevel(type) > levelOf(*m_TargetAttrib, type); }))
        popups().Confirm(say(PopupText::AS_HIGH_AS_IT_GOES) + "\n" + say(PopupText::GEMS_WAIT));
    else
        start(RaiseAll());
}

Task UIUpgradeCharGemPanel::RaiseAll()
{
    Sending<CmdUpgradeUnitGem> up;
    up->CharInfoId = m_TargetAttrib->CharInfoId;
    up->rank = m_TargetAttrib->GetUnitGemRank();
    // The numbers passed here are indexes into GEM_LEVELS, so the pairs must follow its order. A
    // gem that can't be raised sends its present level as the target.
    up->HpToValue = GetAutoUpgradeLevel(0);
    up->LukToValue = GetAutoUpgradeLevel(1);
    up->AtkToValue = GetAutoUpgradeLevel(2);
    up->DefToValue = GetAutoUpgradeLevel(3);
    up->SpAtkToValue = GetAutoUpgradeLevel(4);
    up->SpDefToValue = GetAutoUpgradeLevel(5);
    // Unlike Raise, this passes no function that changes the account through Alone, so ShowGems
    // must keep the button hidden outside online mode.
    co_await up.send();
    if (!up.refused()) TellWhenFull();
}

void UIUpgradeCharGemPanel::TellWhenFull()
{
    // Only the change from rank 0 on show to a higher rank of the unit is told. If the unit is
    // still at rank 0, or the tab already shows a later rank, there is nothing to say.
    if (m_gemRank > 0 || m_TargetAttrib->GetUnitGemRank() == 0) return;
    const auto goOn = [this] {
        // The rank is read when the popup is answered, not when it opens, so it fits the unit then
        // on show.
        m_gemRank = m_TargetAttrib->GetUnitGemRank();
        ShowGems();
    };
    popups().ConfirmDropItem(say(PopupText::GEMS_FULL), {this, goOn}, say(UIText::OK));
}
