/*
 * Turns logbooks into ship levels, either while a button is held or all at once. During a hold
 * AddExpItem feeds m_DummyShip, a copy, and counts in m_Fed; the account's ship is not touched
 * until Spend. SpendWhatWasRead passes that count to Spend, and ExecuteUpgradeToMaxLevel passes
 * the counts from ChipsToTheTop. Spend sends one command and has the matching change to the
 * account. ShowShip must run before a button is used, because it sets the ship, the copy and the
 * card.
 */
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/drop_sources.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/roster/ships/ui_ship_panel.h"
#include "game/roster/ui_upgrade_item.h"
#include "game/tables/ships/ship_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/long_press_btn_function.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"

#include <array>

// Raises a ship's level with logbooks, items that give experience. While the button of a kind is held they are used one
// by one, and the card shows the new level at once. The server gets one command for all of them, when the button is
// released or none are left.
class UIUpgradeShipLevelPanel : public Component, public IShipTab {
public:
    void ShowShip(const NetShip& ship, UIShipCardPanel& card) override;
    void ExecuteUpgradeToMaxLevel();

protected:
    void created() override;
    void disabled() override { m_Held = NONE; } // logbooks that were not sent are not used up

private:
    // The largest size_t, so it matches no slot index and a plain comparison with m_Held is
    // enough.
    static constexpr size_t NONE = size_t(-1);
    using Chips = std::array<int, 4>; // how many logbooks of each kind

    void StartAddItem(size_t kind);
    void AddExpItem(size_t kind);
    void EndAddItem(size_t kind);
    void SpendWhatWasRead();
    Chips ChipsToTheTop() const;
    Task Spend(Chips chips, bool showsFlash);
    void ShowExp();
    void ShowChips();

    NetShip m_CurAttrib;
    NetShip m_DummyShip; // a copy that includes the logbooks not sent yet
    Ref<UIShipCardPanel> m_CardPanel;
    size_t m_Held = NONE; // the kind whose button is held
    int m_Fed = 0;        // logbooks of this kind that are used but not sent yet
    int m_Left = 0;       // logbooks of this kind that remain

    Ref<UIShardBar> m_ExpBar;
    Ref<UILabel> m_SkillName, m_SkillInfo, m_SkillEffectName;
    std::vector<Ref<UIUpgradeItem>> m_ItemSlot; // one for each kind of logbook, like m_Hands
    std::vector<Ref<LongPressBtnFunction>> m_Hands;
    Ref<SceneObject> m_LevelUpRedPoint, m_LevelUpGroup, m_LevelMaxObj;

    DESCRIBED(UIUpgradeShipLevelPanel, Component)
};

DESCRIBE(UIUpgradeShipLevelPanel)
{
    FIELDS(m_ExpBar, m_SkillName, m_SkillInfo, m_SkillEffectName, m_ItemSlot, m_Hands, m_LevelUpRedPoint,
           m_LevelUpGroup, m_LevelMaxObj);
    OPERATIONS(ExecuteUpgradeToMaxLevel);
}

// The index into this list is the kind; m_ItemSlot, m_Hands and Chips use the same order.
static constexpr auto& KINDS = GameConfig::LevelupShipItemIDList;
static int held(size_t kind) { return account().GetItemQty(KINDS[kind]); }
static int expOf(size_t kind) { return GameConfig::GetShipItemExp(KINDS[kind]); }

// Refits limit the level. Experience beyond the limit is kept for the next refit.
static void feed(NetShipInfo& ship, int exp)
{
    ship.Exp += exp;
    while (ship.Level < ship.MaxLevel() && ship.Exp >= ship.NextLevelExp()) {
        // Subtract before raising the level, since the cost belongs to the level being left. With
        // 210 experience and costs of 100 and then 150, one level is gained and 110 remain.
        ship.Exp -= ship.NextLevelExp();
        ++ship.Level;
    }
}

// ---- showing

void UIUpgradeShipLevelPanel::created()
{
    for (size_t kind = 0; kind < m_ItemSlot.size(); ++kind) {
        const ResourceData item = ResourceData::of(ResourceDataEnum::ITEM, KINDS[kind], 1);
        m_ItemSlot[kind]->SetByItemInfo(*item.GetItemInfo());
        m_ItemSlot[kind]->m_WhereToFind = {this, [item, kind] { UIDropInfoPopup::Open(item, held(kind), 1); }};
        LongPressBtnFunction& hold = *m_Hands[kind];
        hold.m_ItemData = item;
        hold.m_StartLongPressBtnCallBack = {this, [this, kind](const ResourceData&) { StartAddItem(kind); }};
        hold.m_LongPressBtnCallBack = {this, [this, kind](const ResourceData&) { AddExpItem(kind); }};
        hold.m_EndLongPressBtnCallBack = {this, [this, kind](const ResourceData&) { EndAddItem(kind); }};
    }
}

void UIUpgradeShipLevelPanel::ShowShip(const NetShip& ship, UIShipCardPanel& card)
{
    // A different ship ends the hold; the same ship shown again during a hold keeps it.
    if (m_CurAttrib && m_CurAttrib->ShipInfoId != ship->ShipInfoId) m_Held = NONE;
    // disabled() clears only m_Held, so leftover logbooks are forgotten here.
    if (m_Held == NONE) m_Fed = 0;
    m_CardPanel = &card;
    m_CurAttrib = ship;
    m_DummyShip = std::make_shared<NetShipInfo>(*ship);
    // The new copy lacks the unsent logbooks, so they are fed to it again: 3 of 50 experience add
    // 150. Otherwise the card and bar would fall back in the middle of a hold.
    if (m_Fed) {
        feed(*m_DummyShip, m_Fed * expOf(m_Held));
        m_CardPanel->SetCardDetail(*m_DummyShip);
    }

    const ShipInfo& info = *ship->shipInfo();
    const bool hasSkill = !info.shipSkillInfo.empty();
    m_SkillName->setText(hasSkill ? info.SkillDisplayName() : "---");
    m_SkillInfo->setText(hasSkill ? info.GetSkillEffectDesc(ship->Level) : "---");
    m_SkillEffectName->setText(info.GetLevelupEffectInfo(ship->Level + 1));
    // Both must be at their top: a ship at its level limit with refits left still shows the level
    // group.
    const bool isLast = ship->Quality >= info.maxQuality() && ship->Level >= ship->MaxLevel();
    m_LevelMaxObj->setOn(isLast);
    m_LevelUpGroup->setOn(!isLast);
    m_LevelUpRedPoint->setOn(Improvements::CanLevelUp(*ship));
    ShowExp();
    ShowChips();
}

void UIUpgradeShipLevelPanel::ShowExp()
{
    m_ExpBar->SetShardBar(m_DummyShip->Exp, m_DummyShip->NextLevelExp(), m_DummyShip->Level >= m_DummyShip->MaxLevel(),
                          false);
}

void UIUpgradeShipLevelPanel::ShowChips()
{
    // Unsent logbooks are still in the account's quantity and are taken off here: 10 held with 3
    // fed shows 7.
    for (size_t kind = 0; kind < m_ItemSlot.size(); ++kind)
        m_ItemSlot[kind]->SetItemCount(held(kind) - (kind == m_Held ? m_Fed : 0));
}

// ---- by holding a button. Other buttons do nothing meanwhile.

void UIUpgradeShipLevelPanel::StartAddItem(size_t kind)
{
    if (m_Held != NONE) return;
    m_Held = kind;
    m_Fed = 0;
    m_Left = held(kind);
}

void UIUpgradeShipLevelPanel::AddExpItem(size_t kind)
{
    // Also drops calls that arrive after the hold was ended by disabled() or by another ship.
    if (kind != m_Held) return;
    if (m_Left < 1 || m_DummyShip->Level >= m_DummyShip->MaxLevel()) {
        m_Hands[kind]->StopTheCoroutine();
        popups().ConfirmOnlyOKBtn(say(PopupText::SHIP_CANT_LEVEL));
        return;
    }
    --m_Left;
    ++m_Fed;
    feed(*m_DummyShip, expOf(kind));
    if (m_DummyShip->Level != m_CurAttrib->Level) {
        m_CardPanel->SetCardDetail(*m_DummyShip);
        m_CardPanel->PlayLevelUpAnimation();
    }
    ShowExp();
    ShowChips();
    // The last logbook sends at once. m_Held stays set, and the release then finds m_Fed at 0 and
    // sends nothing more.
    if (!m_Left) SpendWhatWasRead();
}

void UIUpgradeShipLevelPanel::EndAddItem(size_t kind)
{
    if (kind != m_Held) return;
    // Comes before m_Held is cleared, because m_Held is the index used for the chips.
    SpendWhatWasRead();
    m_Held = NONE;
}

void UIUpgradeShipLevelPanel::SpendWhatWasRead()
{
    Chips chips{};
    // Takes the count and sets it to 0 in one step, so that a later call can't send the same
    // logbooks twice.
    chips[m_Held] = std::exchange(m_Fed, 0);
    if (chips[m_Held]) start(Spend(chips, false));
}

// ---- all at once

// Uses the smallest logbooks first. The last one may give more than is needed.
UIUpgradeShipLevelPanel::Chips UIUpgradeShipLevelPanel::ChipsToTheTop() const
{
    Chips chips{};
    int missing = m_CurAttrib->GetCurLeveLToMaxLevelExp();
    for (size_t kind = 0; kind < chips.size() && missing > 0; ++kind) {
        // Rounds up, then limits to what is held. With 250 missing, 2 held of 100 experience cover
        // 200, and one of 200 covers the last 50. The inner max keeps the upper bound of clamp
        // from going below 0, which clamp does not allow.
        chips[kind] = std::clamp((missing + expOf(kind) - 1) / expOf(kind), 0, std::max(held(kind), 0));
        missing -= chips[kind] * expOf(kind);
    }
    return chips;
}

void UIUpgradeShipLevelPanel::ExecuteUpgradeToMaxLevel()
{
    if (m_Held != NONE) return;
    const Chips chips = m_CurAttrib->Level < m_CurAttrib->MaxLevel() ? ChipsToTheTop() : Chips{};
    if (chips == Chips{})
        popups().ConfirmOnlyOKBtn(say(PopupText::SHIP_CANT_LEVEL));
    else
        start(Spend(chips, Improvements::CanLevelUp(*m_CurAttrib)));
}

Task UIUpgradeShipLevelPanel::Spend(Chips chips, bool showsFlash)
{
    // ShowShip may replace m_CurAttrib during the wait, so the id is taken now.
    const int id = m_CurAttrib->ShipInfoId;
    Sending<CmdUpgradeShip> up{{.Type = UpgradeShipData::UpgradeType::Level,
                                .ShipInfoId = id,
                                .FromValue = m_CurAttrib->Level,
                                .ChipACount = chips[0],
                                .ChipBCount = chips[1],
                                .ChipCCount = chips[2],
                                .ChipDCount = chips[3]}};
    co_await up.send([&] {
        int exp = 0;
        for (size_t kind = 0; kind < chips.size(); ++kind) exp += chips[kind] * expOf(kind);
        // The same feed() as for the preview, so from the same start both arrive at the same level
        // and rest.
        Alone::Change(account().shipGroup, id, [exp](NetShipInfo& ship) { feed(ship, exp); });
        for (size_t kind = 0; kind < chips.size(); ++kind)
            if (chips[kind]) Alone::AddItem(KINDS[kind], -chips[kind]);
    });
    if (up.refused()) {
        // ShowShip redraws the card only when m_Fed is not 0, so the previewed level is taken back
        // here first.
        m_CardPanel->SetCardDetail(*m_CurAttrib);
        ShowShip(m_CurAttrib, *m_CardPanel);
    } else if (showsFlash) {
        // A hold passes false, as AddExpItem plays the animation itself.
        m_CardPanel->PlayLevelUpAnimation();
    }
}
