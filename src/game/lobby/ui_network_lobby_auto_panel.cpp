/*
 * Shows the co-op event with its prizes, bonus units and the chosen team, and settles everything
 * that must be right before a connection is opened. Quick match and numbered rooms both go through
 * CheckEvent, which asks the server for the current event, and then through Prepare, which looks
 * at stage, time, leader, plays and party. What passes ends in ResetStatus and a callback that
 * starts MatchMakingCoroutine or opens the popup. ResetStatus is also the way back from every
 * failed or cancelled step.
 */
#include "game/lobby/ui_network_lobby_auto_panel.h"

#include "engine/device/device.h"
#include "engine/object/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/lobby/room_entry.h"
#include "game/lobby/ui_netword_lobby_setting_panel.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/net/commands/party_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/sending.h"
#include "game/tables/stages/stage_info.h"
#include "game/team/party.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UINetworkLobbyAutoPanel)
{
    FIELDS(m_EventBanner, m_SettingBtn, m_SettingBtnText, m_QuickBtn, m_QuickBtnText, m_DropItemList, m_BonusUnitList,
           m_NoPrizeText, m_NoBonusText, m_TeamIcon, m_CurTeamName, m_ForceText, m_NetworkLobbySettingPanel,
           m_OpenSettingEvent, m_LeavePanelEvent);
    OPTIONAL_FIELDS(m_AutoMatchBtn);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress, StartMatchMaking, OnSettingBtn, OnHostButton, JoinRoom, AcceptCall);
}

// ---- coming and going

void UINetworkLobbyAutoPanel::created() { follow(this, &UINetworkLobbyAutoPanel::ShowNewDay, today()); }

void UINetworkLobbyAutoPanel::enabled()
{
    CoopPanel::enabled();
    // Teams browsed on an earlier visit are forgotten; the choice starts at the player's own
    // party.
    m_CurTeamIndex = player().PartyGroupId;
    ResetStatus();
    if (m_defaultRoomId < 1) return;
    // Moving the number on and clearing it here makes an invitation open the popup only once.
    m_NetworkLobbySettingPanel->m_defaultRoomId = std::exchange(m_defaultRoomId, 0);
    OnSettingBtn();
}

void UINetworkLobbyAutoPanel::disabled()
{
    if (m_LeavePanelEvent) (*m_LeavePanelEvent)();
    // The connection outlives the lobby in two cases: a battle is being launched, or EnterRoom has
    // stopped listening, which leaves m_Room empty, and the room screen goes on with it.
    if (m_Room && m_ConnectStep != LAUNCHING_GAME) RoomEntry::leave();
    StopListening();
}

void UINetworkLobbyAutoPanel::ResetStatus()
{
    stopAllTasks();
    // The handlers go before the connection does; a disconnect reported while leaving would
    // otherwise be taken for a CONNECTION_ERROR.
    StopListening();
    RoomEntry::leave();
    device().screenSleep = Device::AS_THE_SYSTEM_SAYS;
    // Coroutines compare the step with the one they expect after each wait, so IDLE also tells
    // them to give up.
    m_ConnectStep = IDLE;
    ShowEvent();
}

// ---- what is shown

void UINetworkLobbyAutoPanel::ShowEvent()
{
    const CoopBattleEventData* event = RoomEntry::event();
    const Ref<Texture> banner = event ? event->Image : nullptr;
    m_EventBanner->setTexture(banner);
    show(m_EventBanner, bool(banner));
    SetupBonusUnitList(event ? event->m_BonusUnitList : std::vector<BonusUnitGroup>());
    show(m_SettingBtn, true);
    write(m_SettingBtnText, say(UIText::ASK_FRIENDS));
    show(m_QuickBtn, true);
    write(m_QuickBtnText, say(UIText::QUICK_MATCH));
    show(m_AutoMatchBtn, false);
    ShowPlayCount();
    UpdateTeam();
    RefreshRewardDetail(RoomEntry::stage());
    SetupSeasonTime();
}

// Doesn't go through ResetStatus, so a search that is under way isn't cancelled here.
void UINetworkLobbyAutoPanel::ShowNewDay()
{
    ShowPlayCount();
    RefreshRewardDetail(RoomEntry::stage());
}

void UINetworkLobbyAutoPanel::SetupBonusUnitList(const std::vector<BonusUnitGroup>& units)
{
    m_BonusUnitList->Fill<UIInvItemSlot>(units, [](UIInvItemSlot& slot, const BonusUnitGroup& bonus) {
        const ResourceData unit = ResourceData::of(ResourceDataEnum::CHAR, bonus.CharInfoId, 0);
        slot.SetItemInfo(&unit, false);
    });
    show(m_NoBonusText, units.empty());
}

void UINetworkLobbyAutoPanel::RefreshRewardDetail(const StageInfo* stage)
{
    std::vector<RewardItemRec> prizes;
    // A stage is found only through the event, so the event needs no check of its own here.
    if (stage)
        for (const PrizeDisplay& prize : RoomEntry::event()->m_PrizeDisplayList)
            prizes.push_back({{prize.GetTypeEnum(), prize.ResourceId, 1}, false, true});
    m_DropItemList->Fill<UIInvItemSlot>(
        prizes, [](UIInvItemSlot& slot, const RewardItemRec& prize) { slot.SetItemInfo(&prize); });
    show(m_NoPrizeText, prizes.empty());
}

void UINetworkLobbyAutoPanel::UpdateTeam()
{
    const auto party = account().GetPartyInfo(m_CurTeamIndex);
    // Without a party the force is shown as 0, while icon and name keep their last content.
    write(m_ForceText, party ? account().GetPartyBattlePoint(*party) : 0);
    if (!party) return;
    m_TeamIcon->SetUnitInfo(account().GetUnitInfo(party->LeaderCharInfoId).get());
    // Party ids count from 0 and are shown from 1.
    write(m_CurTeamName, say(UIText::TEAM) + std::to_string(party->PartyGroupId + 1));
}

void UINetworkLobbyAutoPanel::StepTeam(int way)
{
    constexpr int TEAMS = 5;
    // Adding TEAMS keeps the sum from going below zero: from team 0 one step left gives (0 - 1 +
    // 5) % 5 = 4, and from 4 one step right gives 10 % 5 = 0.
    m_CurTeamIndex = (m_CurTeamIndex + way + TEAMS) % TEAMS;
    UpdateTeam();
}

// ---- before the way in

void UINetworkLobbyAutoPanel::StartMatchMaking()
{
    // The step is still IDLE while the event is being checked, so m_Checking is needed as well to
    // hold off a second press.
    if (m_ConnectStep != IDLE || !m_Checking.done()) return;
    m_Checking = start(CheckEvent({this, &UINetworkLobbyAutoPanel::StartMatchMakingReal}));
}

void UINetworkLobbyAutoPanel::OnSettingBtn()
{
    if (m_ConnectStep != IDLE || !m_Checking.done()) return;
    m_Checking = start(CheckEvent({this, &UINetworkLobbyAutoPanel::OpenSettingReal}));
}

// Makes sure that the event is still the one from the last sign-in; players of different events don't meet.
Task UINetworkLobbyAutoPanel::CheckEvent(Callback<> go)
{
    if (!GameConfig::EnableOnlineMode) co_return go();
    Sending<CmdGetCoopStageDetail> detail;
    co_await detail.send();
    if (detail.failed()) {
        // A failure without a code ends the check with no message from here.
        if (detail.code()) popups().Confirm(say(PopupText::COOP_NO_EVENT));
        co_return;
    }
    const CoopBattleEventData &now = detail.result().m_EventData, *known = RoomEntry::event();
    // The same event with another stage counts as a different one, and so does having no event at
    // all; both lead to a new sign-in.
    if (known && known->Id == now.Id && known->StageId == now.StageId)
        go();
    else
        popups().ConfirmOnlyOKBtn(say(PopupText::SIGN_IN_AGAIN), HttpCommandExecuter::Relogin);
}

void UINetworkLobbyAutoPanel::StartMatchMakingReal()
{
    // After a purchase quick match begins again from the button's method and so asks the server
    // for the event once more.
    Prepare({this, &UINetworkLobbyAutoPanel::StartMatchMaking}, {this, [this] { start(MatchMakingCoroutine()); }});
}

void UINetworkLobbyAutoPanel::OpenSettingReal()
{
    // Here a purchase leads back to this method, which repeats the checks of Prepare but not the
    // request for the event.
    Prepare({this, &UINetworkLobbyAutoPanel::OpenSettingReal}, {this, [this] { (*m_OpenSettingEvent)(); }});
}

// Ends in one of four ways: a refusal with a message, the offer to buy plays, a change of party,
// or go. The caller passes in again what should run once plays have been bought.
void UINetworkLobbyAutoPanel::Prepare(Callback<> again, Callback<> go)
{
    NetPlayerInfo& player = account().playerInfo;
    const auto party = account().GetPartyInfo(m_CurTeamIndex);
    if (!RoomEntry::stage()) {
        popups().Confirm(say(PopupText::EVENT_OVER));
        return;
    }
    if (RefusesByTime()) return;
    if (!party || !account().GetUnitInfo(party->LeaderCharInfoId)) {
        popups().Confirm(say(PopupText::TEAM_WITHOUT_LEADER));
        return;
    }
    if (today().CoopPlayRemainCount <= 0) {
        // Holds its own copy of again, because it is called long after Prepare has returned.
        const auto goOn = [this, again] {
            ResetStatus();
            again();
        };
        if (RefusesByPrice()) return;
        popups().ConfirmOk(say(PopupText::COOP_PRICE, PlayPrice()), {this, [this, goOn] {
                                                                         if (today().CoopPlayRemainCount > 0)
                                                                             goOn(); // a new day has begun meanwhile
                                                                         else
                                                                             Buy({this, goOn});
                                                                     }});
        return;
    }
    // The team on the screen is only a local choice until the server has accepted it, so go has to
    // wait for SwitchParty.
    if (m_CurTeamIndex != player.PartyGroupId) {
        start(SwitchParty(std::move(go)));
        return;
    }
    // Must come before go: ResetStatus stops all tasks of the panel, and go may start a new one.
    ResetStatus();
    go();
}

Task UINetworkLobbyAutoPanel::SwitchParty(Callback<> go)
{
    NetPlayerInfo& player = account().playerInfo;
    const int team = m_CurTeamIndex; // the player may browse the teams meanwhile
    Sending<CmdSwitchPartyGroup> change{{.PartyGroupId = team}};
    co_await change.send([] {});
    if (change.failed()) {
        // A retry reads the team anew and so takes the one that is on the screen by then.
        if (change.code())
            popups().ConfirmOk(say(PopupText::REQUEST_FAILED), {this, [this, go] { start(SwitchParty(go)); }});
        co_return;
    }
    // Goes back to the team that was sent, even if another one has been browsed to during the
    // request.
    player.PartyGroupId = m_CurTeamIndex = team;
    player.infoUpdated();
    ResetStatus();
    go();
}
