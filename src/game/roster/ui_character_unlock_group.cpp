/*
 * Presents a machine that isn't owned and builds it from its shards. Redraw shows the selected
 * table entry and gives the unlock panel a callback that starts Unlock. Unlock sends the command,
 * waits for the merge scene to play, and then lists the machine as won. The scene stays visible
 * behind that popup until the player confirms it, and only then are listeners told and unions
 * checked.
 */
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/member_browser.h"
#include "game/roster/ui_merge_scene_controller.h"
#include "game/roster/ui_upgrade_detail_box.h"
#include "game/roster/unions.h"
#include "game/roster/unlock_panel.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/member_records.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/popup_panel.h"

// A machine that the player doesn't have: its skills and attributes, and how to get it. With enough shards it is built
// here.
class UICharacterUnlockGroup : public MemberBrowser {
public:
    // Raised after the popup is confirmed, not when the command returns.
    Event<> m_OnUnlockSuccess; // after the celebration

protected:
    std::vector<int> OwnList() const override;
    void Redraw(bool byAccount) override;

private:
    Task Unlock(int id);

    Ref<UICardPanel> m_CardPanel;
    Ref<UIUpgradeDetailBox> m_CardDetailBox;
    Ref<UnlockPanel> m_UnlockPanel;

    DESCRIBED(UICharacterUnlockGroup, MemberBrowser)
};

DESCRIBE(UICharacterUnlockGroup)
{
    FIELDS(m_CardPanel, m_CardDetailBox, m_UnlockPanel);
    OPTIONAL_FIELDS(m_OnUnlockSuccess);
}

std::vector<int> UICharacterUnlockGroup::OwnList() const
{
    return rankedIds(StaticResManager::GetInfoList<CharInfo>(), [](const CharInfo& unit) {
        if (isOwned(recordOf(unit))) return std::vector<int>();
        // Compared from left to right: the manual order outweighs battle points, which outweigh
        // quality and stars. The negated id settles a tie in favour of the lower one. An owned
        // machine gets an empty key above.
        return std::vector{unit.sortOrderOverride, unit.initUnitAttrib.GetTotalBattlePoint(), unit.initQuality,
                           unit.initStar, -unit.charInfoId};
    });
}

void UICharacterUnlockGroup::Redraw(bool)
{
    const CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(SelectedId());
    if (!unit) return;
    m_CardPanel->SetCardDetail(*unit);
    m_CardDetailBox->ShowFresh(*unit);
    m_UnlockPanel->Show(CharacterPanelType::Tarvex, *unit, account().GetUnitInfo(SelectedId()),
                        {this, [this] { start(Unlock(SelectedId())); }});
}

// The id is a copy, because the selection may change during the waits below.
Task UICharacterUnlockGroup::Unlock(int id)
{
    Sending<CmdUpgradeUnit> unlock{{.CharInfoId = id}};
    co_await unlock.send([&] {
        Alone::Change(account().unitGroup, id, [](NetUnitInfo& unit) {
            const CharInfo& info = *unit.charInfo();
            // The record may already exist for its shards alone, so the starting values are
            // written into it, and only the price is taken from the count.
            unit.Level = 1;
            unit.Star = info.initStar;
            unit.Quality = info.initQuality;
            unit.ShardCount -= info.GetShardUnlockCost();
        });
    });
    // Leaving here keeps the merge scene from playing for a machine that wasn't built.
    if (unlock.refused()) co_return;
    co_await UIMergeSceneController::Show(id);

    const auto unit = account().GetUnitInfo(id);
    if (!unit) co_return m_OnUnlockSuccess();
    // Filled from the account's record, so the popup shows the level, stars and quality that the
    // machine now has.
    ResourceData won = ResourceData::of(ResourceDataEnum::CHAR, id, 1);
    won.Level = unit->Level;
    won.Star = unit->Star;
    won.Quality = unit->Quality;
    // The scene is closed first, so that whatever the listeners or the union check open doesn't
    // have it in the background.
    const auto seen = [this, id] {
        UIMergeSceneController::Close();
        m_OnUnlockSuccess();
        UIUnlockFriendPowerPopup::CheckUnionUnlock(id, false);
    };
    popups().ConfirmBuyResources({won}, {this, seen});
}
