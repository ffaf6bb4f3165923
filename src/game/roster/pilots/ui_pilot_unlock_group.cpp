/*
 * Lets the player browse the pilots whom he lacks and win them with shards. Redraw fills the card,
 * the attributes, the machines grouped by proficiency and the unlock panel, whose callback starts
 * Unlock. That task sends the request and, unless it is refused, opens the celebration. Only when
 * the celebration calls back are listeners told, unions checked and the card's effect restored.
 */
#include "engine/audio/sound_source.h"
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/attribute_table.h"
#include "game/roster/join_show.h"
#include "game/roster/member_browser.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "game/roster/pilots/ui_pilot_proficiency.h"
#include "game/roster/unions.h"
#include "game/roster/unlock_panel.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/team/member_records.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "texts/PanelTitleText.h"

// Celebrates a pilot whom the player has just won with shards.
class UIPilotCombinePanel : public JoinShow {
public:
    void SetupPanel(const PilotInfo& pilot, Callback<> okHandler);

private:
    Ref<UIPilotCardPanel> m_PilotCardPanel;

    DESCRIBED(UIPilotCombinePanel, JoinShow)
};

DESCRIBE(UIPilotCombinePanel) { FIELDS(m_PilotCardPanel); }

void UIPilotCombinePanel::SetupPanel(const PilotInfo& pilot, Callback<> okHandler)
{
    ResourceData joined = ResourceData::of(ResourceDataEnum::PILOT, pilot.pilotInfoId, 1);
    // Level and star come from the player's record if there is one, while the rarity comes from
    // the table. Without a record the reward keeps what ResourceData::of gave it.
    if (const auto record = account().GetPilotInfo(pilot.pilotInfoId)) {
        joined.Level = record->Level;
        joined.Star = record->Star;
        joined.Quality = pilot.rare;
    }
    Begin(joined, std::move(okHandler));
    m_PilotCardPanel->SetCardDetail(pilot);
}

// A pilot whom the player doesn't have: what he would add to a machine, which machines he knows, and how to get him.
class UIPilotUnlockGroup : public MemberBrowser {
public:
    void ShowPopup(); // each machine that he knows with the power that both gain

protected:
    // Despite its name it lists the pilots not owned: an owned one gives an empty key. The rest
    // rank by starting power, then starting star, then lower id.
    std::vector<int> OwnList() const override;
    void Redraw(bool byAccount) override;

private:
    void SetupList(const PilotInfo& pilot);
    Task Unlock(int id);

    Ref<UIPilotCardPanel> m_CardPanel;
    Ref<UnlockPanel> m_UnlockPanel;
    Ref<UICharRareStarBar> m_PilotStarBar;
    Ref<AttributeTable> m_Attributes;
    Ref<RowList> m_SlotList;
    Ref<UIPilotProficiencyPopup> m_ProficiencyPopup;
    Ref<UIPilotCombinePanel> m_PilotCombinePanel;
    Ref<SoundSource> m_CombineSound;
    Event<> m_OnUnlockSuccess; // after the celebration

    DESCRIBED(UIPilotUnlockGroup, MemberBrowser)
};

DESCRIBE(UIPilotUnlockGroup)
{
    FIELDS(m_CardPanel, m_UnlockPanel, m_PilotStarBar, m_Attributes, m_SlotList, m_ProficiencyPopup,
           m_PilotCombinePanel, m_CombineSound, m_OnUnlockSuccess);
    OPERATIONS(ShowPopup);
}

std::vector<int> UIPilotUnlockGroup::OwnList() const
{
    return rankedIds(StaticResManager::GetInfoList<PilotInfo>(), [](const PilotInfo& pilot) {
        // A record alone doesn't count as owning him, since it can hold shards for a pilot who is
        // still locked.
        if (isOwned(recordOf(pilot))) return std::vector<int>();
        return std::vector{pilot.initUnitAttrib.GetTotalBattlePoint(), pilot.initStar, -pilot.pilotInfoId};
    });
}

// ---- showing

void UIPilotUnlockGroup::Redraw(bool byAccount)
{
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::NEW_PILOT));
    const PilotInfo* pilot = StaticResManager::GetInfoByID<PilotInfo>(SelectedId());
    if (!pilot) return;
    // A redraw caused by the account leaves the popup as it is; any other redraw closes it, as it
    // may list the machines of another pilot.
    if (!byAccount) m_ProficiencyPopup->object().setOn(false);
    m_CardPanel->SetCardDetail(*pilot);
    // The callback reads SelectedId when it runs, so it unlocks the pilot selected at that moment.
    m_UnlockPanel->Show(CharacterPanelType::Pilot, *pilot, account().GetPilotInfo(SelectedId()),
                        {this, [this] { start(Unlock(SelectedId())); }});
    m_PilotStarBar->Show(pilot->initStar, pilot->maxStar);
    // With no machine given, these are the bonuses of a fresh pilot on his own.
    m_Attributes->Show(fresh(*pilot).GetUnitAttrib(nullptr));
    SetupList(*pilot);
}

void UIPilotUnlockGroup::SetupList(const PilotInfo& pilot)
{
    std::vector<std::vector<PilotSkilledInfo>> groups; // one group for each degree of proficiency
    for (const PilotSkilledInfo& skilled : pilot.skilledInfo) {
        // Machines with 80, 50 and 80 percent give two groups, 80 with two machines and 50 with
        // one, in order of first appearance. A group is created with its first machine in it, so
        // others[0] exists.
        const auto group = std::ranges::find_if(
            groups, [&](const auto& others) { return others[0].displayPercent == skilled.displayPercent; });
        group == groups.end() ? groups.push_back({skilled}) : group->push_back(skilled);
    }
    m_SlotList->Fill<UIPilotProficiencySlot>(groups, [](UIPilotProficiencySlot& slot, const auto& group) {
        slot.SetupSlot(group[0].displayPercent, group);
    });
}

// The list is filled on opening, since Redraw doesn't fill it.
void UIPilotUnlockGroup::ShowPopup()
{
    const PilotInfo* pilot = StaticResManager::GetInfoByID<PilotInfo>(SelectedId());
    if (!pilot) return;
    m_ProficiencyPopup->object().setOn(true);
    m_ProficiencyPopup->SetupList(*pilot);
}

// ---- unlocking him

Task UIPilotUnlockGroup::Unlock(int id)
{
    // Works from the id passed in, so a change of selection during the wait can't switch pilots.
    // The id must have a table entry; Redraw returns before offering the unlock if there is none.
    const PilotInfo& pilot = *StaticResManager::GetInfoByID<PilotInfo>(id);
    Sending<CmdUpgradePilot> unlock{{.Type = UpgradePilotData::UpgradeType::Unlock, .PilotInfoId = id}};
    co_await unlock.send([&] {
        // He starts at level 1 with the star from his table entry, and shards beyond the price are
        // kept: 35 at a price of 30 leave 5.
        Alone::Change(account().pilotGroup, id, [&](NetPilotInfo& record) {
            record.Level = 1;
            record.Star = pilot.initStar;
            record.ShardCount -= pilot.GetShardUnlockCost();
        });
    });
    if (unlock.refused()) co_return;
    m_CombineSound->play();
    // The card's effect stays off until the celebration has ended.
    m_CardPanel->ShowRareEffect(false);
    // Runs after this task has finished, so it holds its own copy of the id.
    const auto seen = [this, id] {
        m_OnUnlockSuccess();
        UIUnlockFriendPowerPopup::CheckUnionUnlock(id, true);
        m_CardPanel->ShowRareEffect(true);
    };
    m_PilotCombinePanel->SetupPanel(pilot, {this, seen});
}
