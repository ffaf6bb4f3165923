/*
 * Shows another player's card and carries out what its buttons ask for. Display accepts a popup
 * request and SetupPanel copies the friend code and name from it; the handlers use this code from
 * then on to look into the account's lists or to address the server. Asking, accepting and
 * inviting are passed on to the shared friend functions, while ending a friendship is a task of
 * the card itself.
 */
#include "engine/render/text.h"
#include "game/account/inventory_net.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/commands/social_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/people/friend_wishes.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/popup_requests.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_player_face_icon.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

using enum FriendSysData::FriendRequestType;

// The card of another player: his party, and what one can do about him. See PopupPanel::PopupFriendInfo.
class UIFriendInfoPanel : public PopupBase {
public:
    bool CanDisplay(const PopupInfo& popupInfo) const override
    {
        const auto* request = dynamic_cast<const FriendInfoPopupInfo*>(&popupInfo);
        // A card that is already open takes no second request, so its buttons keep their target.
        return request && request->friendData && !IsDisplay();
    }
    void Display(const PopupInfo& popupInfo) override
    {
        if (!CanDisplay(popupInfo)) return;
        object().setOn(true);
        // The static cast relies on the type check in CanDisplay, which has to come first.
        SetupPanel(*static_cast<const FriendInfoPopupInfo&>(popupInfo).friendData);
    }

    void OnBeFriendBtnPress()
    {
        if (!GameConfig::EnableOnlineMode) return;
        // If the other player has already asked, the same button accepts his request instead of
        // sending a new one.
        const bool hasAsked = account().friendRequestInfoGroup.GetNetObject(m_TargetFriendCode) != nullptr;
        (hasAsked ? acceptFriendRequest : sendFriendRequest)(m_TargetFriendCode);
    }
    void OnUnFriendBtnPress()
    {
        // Nothing is sent until the player confirms.
        popups().ConfirmDeleteFriend(say(PopupText::REMOVE_FRIEND, literalText(m_Name)),
                                     {this, [this] { start(UnFriend()); }});
    }
    void OnSendPrivateMsgBtnPress()
    {
        // The buttons are set only when the card opens, so the friendship may have ended since.
        if (!IsFriend()) {
            popups().Confirm(say(PopupText::FRIEND_NOT_REMOVED));
            return;
        }
        Hide();
        if (UIMiddlePanel* screens = UIMiddlePanel::Instance()) screens->ShowPrivateFriendMessage(m_TargetFriendCode);
    }
    // The answer is told by a popup of its own, and the card stays open.
    void OnInviteGuildBtnPress() { inviteIntoGuild(m_TargetFriendCode); }

private:
    void SetupPanel(const NetFriendInfo& friendInfo);
    bool IsFriend() const { return account().friendInfoGroup.GetNetObject(m_TargetFriendCode) != nullptr; }
    Task UnFriend();

    int m_TargetFriendCode = 0;
    std::string m_Name;

    // ---- authored
    Ref<UIPlayerFaceIcon> m_FriendIcon;
    Ref<UILabel> m_FriendNameText, m_FriendLevelText, m_FriendID, m_FriendRankText;
    Ref<UICharRareImage> m_FriendRankIcon;
    Ref<SceneObject> m_MsgBtn, m_BeFriend, m_UnFriendBtn, m_InviteGuildBtn;
    std::vector<Ref<UICardPanel>> m_CardPanel; // the party, the leader first

    DESCRIBED(UIFriendInfoPanel, PopupBase)
};
DESCRIBE(UIFriendInfoPanel)
{
    FIELDS(m_FriendIcon, m_FriendNameText, m_FriendLevelText, m_FriendID, m_FriendRankText, m_FriendRankIcon, m_MsgBtn,
           m_BeFriend, m_UnFriendBtn, m_InviteGuildBtn, m_CardPanel);
    OPERATIONS(OnBeFriendBtnPress, OnUnFriendBtnPress, OnSendPrivateMsgBtnPress, OnInviteGuildBtnPress);
}

void UIFriendInfoPanel::SetupPanel(const NetFriendInfo& friendInfo)
{
    // Code and name are copied because the record is not kept after this call.
    m_TargetFriendCode = friendInfo.FriendCode;
    m_Name = friendInfo.Nickname;
    // Titles start at 0 and the pictures at 1: title 2 shows picture 3, while its text is looked
    // up with 2.
    m_FriendRankIcon->SetByRare(friendInfo.RankTitle() + 1);
    m_FriendRankText->setText(TextResLang::get(TextResGroupEnum::PlayerRank, friendInfo.RankTitle()));
    m_FriendIcon->SetupBtn(friendInfo.FaceIconId, false, friendInfo.VipLevel);
    m_FriendID->setText(std::to_string(m_TargetFriendCode));
    m_FriendNameText->setText(literalText(m_Name));
    m_FriendLevelText->setText(format("{0} {1}", say(UIText::LEVEL), friendInfo.Level));

    // Friends see the buttons for a message and for parting, others the one for a request. This is
    // the state at opening; a request sent from the card does not change it.
    m_MsgBtn->setOn(IsFriend());
    m_UnFriendBtn->setOn(IsFriend());
    m_BeFriend->setOn(!IsFriend());
    // Depends on the player's own guild alone, not on whether the other one has a guild.
    m_InviteGuildBtn->setOn(GuildManager::I()->MyGuild() != nullptr);

    // Pairs each unit with its battle points, so that the loop can't mix up the seats.
    const std::pair<NetUnitInfo*, int> party[] = {
        {friendInfo.LeaderUnit.get(), friendInfo.GetLeaderBattlePoint()},
        {friendInfo.MemberOneUnit.get(), friendInfo.GetMemberOneBattlePoint()},
        {friendInfo.MemberTwoUnit.get(), friendInfo.GetMemberTwoBattlePoint()}};
    // Stops at the shorter of the two, so a layout with fewer than three cards works as well.
    for (size_t seat = 0; seat < std::min(m_CardPanel.size(), std::size(party)); ++seat) {
        const auto& [unit, battlePoint] = party[seat];
        // Empty seats are switched off, and seats filled again are switched back on, since the
        // panel is reused.
        m_CardPanel[seat]->object().setOn(unit);
        if (!unit) continue;
        m_CardPanel[seat]->SetCardDetail(*unit);
        m_CardPanel[seat]->ShowBattlePoint(battlePoint); // with his pilot
    }
}

// When the server knows of no friendship, the friend is removed here, too. Other refusals are told.
Task UIFriendInfoPanel::UnFriend()
{
    // The card may have been closed and opened for someone else by the time the answer comes.
    const int friendCode = m_TargetFriendCode;
    Sending<CmdFriendSystem> part;
    part->Type = RemoveFriend;
    part->TargetFriendCode = friendCode;
    // Nothing needs doing in this handler, because the removal below follows for every outcome
    // that isn't stopped.
    co_await part.send([] {});
    // Code 0 ends here silently and another code below RULES is told; in both cases the friend and
    // the card stay. A code of RULES or above goes on to the removal, just like a success.
    if (part.failed() && part.code() < RefusalCode::RULES) {
        if (part.code()) popups().Confirm(part.command().ErrorCodeToString(part.code()));
        co_return;
    }
    account().friendInfoGroup.RemoveNetObject(friendCode);
    Hide();
}
