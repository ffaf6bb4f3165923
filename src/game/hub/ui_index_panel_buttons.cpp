// Where the buttons of the home screen lead.
#include "engine/ui/image.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/hub/game_modes.h"
#include "game/hub/ui_index_panel.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/commands/social_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"
#include "game/tables/gift_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "texts/PopupText.h"

// Without a screen the player is told that there is none yet.
void UIIndexPanel::OnShowPanelPressed(Ref<UIFadePanel> panel)
{
    // Other handlers end here too, so a button whose screen is not set still gives the player an
    // answer.
    if (panel)
        UIMiddlePanel::Instance()->ShowPanelWithCleanStack(panel.get());
    else
        popups().PopupNotImplemented();
}

void UIIndexPanel::OnShowFriendPanelPressed(Ref<UIFadePanel> panel)
{
    // The lambda holds its own reference to the panel, since it can run after this method has
    // returned.
    const auto open = [panel] { UIMiddlePanel::Instance()->ShowPanel(panel.get()); };
    // Asks for the list of friends.
    HttpCommandExecuter::ExcuteCmd(std::make_shared<CmdFriendSystem>(), {this, open}, tellRefusal, open);
}

void UIIndexPanel::OnGuildBtnPressed(Ref<UIFadePanel> panel)
{
    if (!GameConfig::EnableOnlineMode) return OnShowPanelPressed(panel);
    // The bool that comes with the answer is ignored: the screen opens for either value.
    GuildManager::I()->GetMyGuildDetail({this, [this, panel](bool) { OnShowPanelPressed(panel); }});
}

void UIIndexPanel::OnTimedEventPanelBtnPress(Ref<UIFadePanel> panel)
{
    // An unset panel is passed over in silence here, where OnShowPanelPressed would open a dialog.
    if (panel) OnShowPanelPressed(panel);
}

void UIIndexPanel::OnEventBattleFrontBtnPress(Ref<UIFadePanel> panel)
{
    constexpr int LEVEL = GameConfig::EVENT_BATTLE_FRONT_LV_LIMIT;
    // The limit is inclusive, so a player at exactly LEVEL gets in. OnServerBossBtnPress comes
    // through here and shares it.
    if (player().Level >= LEVEL) return OnShowPanelPressed(panel);
    popups().Confirm(say(PopupText::OPENS_AT_LEVEL, LEVEL));
}

void UIIndexPanel::OnTimedGiftBtnPress(Ref<SceneObject> timedGiftPanel)
{
    const Ref<TimedGiftInfo> gift = state().timedGiftInfo;
    if (!timedGiftPanel || !gift) return;
    // The panel is switched on before it gets its gift, the reverse of openEventCenter. Keep each
    // order unless the receiving panel is known to bear the other.
    timedGiftPanel->setOn(true);
    timedGiftPanel->sendNeeded("SetupPanel", gift);
}

static void openEventCenter(const Ref<SceneObject>& eventCenterPanel, int page)
{
    if (!eventCenterPanel) return;
    // The page is set first, so that it is already known when the panel comes on.
    eventCenterPanel->sendNeeded("setPageType", page);
    eventCenterPanel->setOn(true);
}

void UIIndexPanel::OnRedPocketBtnPress(Ref<SceneObject> eventCenterPanel) { openEventCenter(eventCenterPanel, 13); }
void UIIndexPanel::OnOldHandBtnPress(Ref<SceneObject> eventCenterPanel) { openEventCenter(eventCenterPanel, 16); }

void UIIndexPanel::OnPickOnlinePresentPressed()
{
    if (!GameConfig::EnableOnlineMode) return popups().PopupNotImplemented();
    // With 5 hours left the dialog opens and the method ends at the next test; with 20 minutes it
    // ends in silence; at zero or below the claim is sent.
    const Span left = dateOrPast(today().OnlinePresentNextTime) - serverTime();
    if (left.totalHours() >= 1) popups().Confirm(say(PopupText::PRESENTS_ALL_CLAIMED)); // the next one comes tomorrow
    if (left > Span()) return;                                                          // the count-down says it
    auto cmd = std::make_shared<CmdActivityPickOnlinePresent>();
    // The command is captured because its Result is read when the reply arrives. The hint task
    // ended when the present became ready, so it has to be started again for the next one.
    const auto receive = [this, cmd] {
        popups().ConfirmBuyResources(cmd->Result().Resources);
        start(CheckDisplayOnlinePresentHints());
    };
    HttpCommandExecuter::ExcuteCmd(cmd, {this, receive}, tellRefusal);
}

void UIIndexPanel::OnLvUnlockBtnPress(int level)
{
    // A level without an entry in the list still gets its popup, with an empty sprite.
    const auto unlock = std::ranges::find(m_LvUnlockSripteList, level, &Unlock::level);
    popups().PopupLvUnlock(level, unlock != m_LvUnlockSripteList.end() ? unlock->sprite : Ref<Sprite>(),
                           {this, &UIIndexPanel::LvUnlockEvent});
}

void UIIndexPanel::SelectForUpgrade(size_t seat, const Ref<SceneObject>& upgradePanel)
{
    const auto party = account().GetCurrentPartyInfo();
    // The seat must be an index that EnumCharInfoId() covers; the buttons pass 0, 1 and 2. Without
    // a party or a screen nothing happens.
    if (party && upgradePanel) upgradePanel->sendNeeded("SetSelectedCharInfo", party->EnumCharInfoId()[seat]);
}

void UIIndexPanel::LvUnlockEvent()
{
    // The pages get the message before the screen is opened. With no stage panel set, the call
    // below tells the player so.
    if (m_StagePanel)
        for (SceneObject* page : m_StagePanel->object().children()) page->send("LeaveLockedNight");
    OnShowPanelPressed(m_StagePanel);
}

void UIIndexPanel::DebugBtnPress() { popups().Confirm(say(PopupText::NOT_OPEN_YET)); }
