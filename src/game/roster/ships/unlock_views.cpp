/*
 * Shows the ships and captains that are still to be won, one at a time, on top of MemberBrowser.
 * In both classes OwnList ranks the members that aren't owned, and Redraw fills the screen for
 * SelectedId(). The two then part ways: a ship is handed to m_ShipQualityPanel, which deals with
 * building it, while a captain is hired here by Unlock. Unlock pays the shards first and
 * celebrates only when the command wasn't refused.
 */
#include "engine/audio/sound_source.h"
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/member_browser.h"
#include "game/roster/ships/captain_skills.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/roster/ships/ui_upgrade_ship_quality_panel.h"
#include "game/roster/unlock_panel.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/team/member_records.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PanelTitleText.h"

// A ship that the player doesn't have, and what is needed to build it.
class UIShipUnlockGroup : public MemberBrowser {
public:
    void SetSelectedShipInfo(int shipInfoId, const std::vector<int>& shipIdList) { Select(shipInfoId, shipIdList); }

protected:
    std::vector<int> OwnList() const override;
    void Redraw(bool byAccount) override;

private:
    Ref<UIShipCardPanel> m_ShipImage;
    Ref<UILabel> m_ShipSkillName, m_ShipSkillInfo;
    Ref<UIUpgradeShipQualityPanel> m_ShipQualityPanel;

    DESCRIBED(UIShipUnlockGroup, MemberBrowser)
};

// A captain whom the player doesn't have, and the shards that are needed to hire him.
class UIShipCaptainUnlockGroup : public MemberBrowser {
public:
    void SetSelectedShipCaptainInfo(int captainId, const std::vector<int>& captainIdList)
    {
        Select(captainId, captainIdList);
    }

protected:
    std::vector<int> OwnList() const override;
    void Redraw(bool byAccount) override;

private:
    Task Unlock(int id);

    Ref<ShipCaptainCard> m_ShipCaptainImage;
    Ref<CaptainSkills> m_Skills;
    Ref<UnlockPanel> m_UnlockPanel;
    Ref<SoundSource> m_CombineSound;

    DESCRIBED(UIShipCaptainUnlockGroup, MemberBrowser)
};

DESCRIBE(UIShipUnlockGroup)
{
    FIELDS(m_ShipImage, m_ShipSkillName, m_ShipSkillInfo, m_ShipQualityPanel);
    OPERATIONS(SetSelectedShipInfo);
}
DESCRIBE(UIShipCaptainUnlockGroup)
{
    FIELDS(m_ShipCaptainImage, m_Skills, m_UnlockPanel, m_CombineSound);
    OPERATIONS(SetSelectedShipCaptainInfo);
}

// ---- ships

std::vector<int> UIShipUnlockGroup::OwnList() const
{
    // An owned ship gets an empty key. The others compare by rarity, then starting quality, then
    // id. The id is negated so that the lower one gives the greater key in a tie: {3, 2, -5} is
    // greater than {3, 2, -9}.
    return rankedIds(StaticResManager::GetInfoList<ShipInfo>(), [](const ShipInfo& ship) {
        return isOwned(recordOf(ship)) ? std::vector<int>()
                                       : std::vector{ship.rare, ship.initQuality, -ship.shipInfoId};
    });
}

void UIShipUnlockGroup::Redraw(bool)
{
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::SHIP_REFIT));
    const ShipInfo* info = StaticResManager::GetInfoByID<ShipInfo>(SelectedId());
    if (!info || isOwned(account().GetShipInfo(SelectedId())))
        return; // just built; m_ShipCombinePanel still lies over this screen
    // A ship without a skill still writes both labels, so that the skill of the ship shown before
    // doesn't stay there.
    const bool hasSkill = !info->shipSkillInfo.empty();
    m_ShipImage->SetCardDetail(*info);
    m_ShipSkillName->setText(hasSkill ? info->SkillDisplayName() : "---");
    m_ShipSkillInfo->setText(hasSkill ? info->GetSkillEffectDesc(1) : "---");
    // The panel takes a player's record, and there is none for an unowned ship. So one is made
    // from the table entry, with level 0, and it never enters the account.
    const auto notOwned = std::make_shared<NetShipInfo>(fresh(*info));
    notOwned->Level = 0;
    m_ShipQualityPanel->ShowShip(notOwned, *m_ShipImage);
}

// ---- captains

std::vector<int> UIShipCaptainUnlockGroup::OwnList() const
{
    // The same scheme as for ships, with starting stars in place of rarity and quality.
    return rankedIds(StaticResManager::GetInfoList<ShipCaptainInfo>(), [](const ShipCaptainInfo& captain) {
        return isOwned(recordOf(captain)) ? std::vector<int>()
                                          : std::vector{captain.initStar, -captain.shipCaptainInfoId};
    });
}

void UIShipCaptainUnlockGroup::Redraw(bool)
{
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::NEW_CAPTAIN));
    const ShipCaptainInfo* info = StaticResManager::GetInfoByID<ShipCaptainInfo>(SelectedId());
    if (!info) return;
    // He is drawn with the stars that he will have right after hiring, the same value that Unlock
    // sets.
    m_ShipCaptainImage->Show(*info, info->initStar);
    m_Skills->Show(info, 0);
    // The callback asks for SelectedId() when it is called, so it hires the captain who is
    // selected at that moment.
    m_UnlockPanel->Show(CharacterPanelType::ShipCaptain, *info, account().GetShipCaptainInfo(SelectedId()),
                        {this, [this] { start(Unlock(SelectedId())); }});
}

// The id is passed by value because the task waits for the command, and the selection may move on
// meanwhile.
Task UIShipCaptainUnlockGroup::Unlock(int id)
{
    Sending<CmdUpgradeShipCaptain> unlock{
        {.Type = UpgradeShipCaptainData::UpgradeType::Unlock, .ShipCaptainInfoId = id}};
    co_await unlock.send([&] {
        // The price is taken off the shards and the rest is kept: with 50 held and a cost of 30,
        // 20 remain towards his next star.
        Alone::Change(account().shipCaptainGroup, id, [](NetShipCaptainInfo& captain) {
            captain.Star = captain.shipCaptainInfo()->initStar;
            captain.ShardCount -= captain.shipCaptainInfo()->GetShardUnlockCost();
        });
    });
    // Nothing below may run after a refusal, since it all tells the player that the captain has
    // joined.
    if (unlock.refused()) co_return;
    m_CombineSound->play();
    m_ShipCaptainImage->PlayLevelUpAnimation();
    ResourceData captain = ResourceData::of(ResourceDataEnum::SHIP_CAPTAIN, id, 1);
    // Read from the account only now, after the sending, so that the popup shows the stars he
    // really got.
    captain.Star = account().GetShipCaptainInfo(id)->Star;
    // The callback captures nothing and goes through the panel's instance, so it doesn't need this
    // object to be alive still.
    popups().ConfirmBuyResources({captain}, [] { UIMiddlePanel::Instance()->BackToLastPanel(); });
}
