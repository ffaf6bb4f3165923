/*
 * Opens a box beside a row of the member list, with the actions the player's rank allows on that
 * member. OpenBeside stores the rank and the member through UpdatePopup and then places the box;
 * the button handlers check the stored ranks again before they ask GuildManager. Requests share
 * Finished() as their reply.
 */
#include "game/guild/ui_guild_member_popup.h"

#include "engine/ui/rect.h"
#include "game/account/guild/guild_records.h"
#include "game/core/config/game_config.h"
#include "game/guild/ui_guild_member_slot.h"
#include "game/people/open_player.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

DESCRIBE(UIGuildMemberPopup)
{
    FIELDS(m_Box, m_MemberSlot, m_KickBtn, m_UpRankBtn, m_DownRankBtn);
    OPERATIONS(Hide, OnKickBtnPress, OnUpRankBtnPress, OnDownRankBtnPress);
}

void UIGuildMemberPopup::OpenBeside(const SceneObject& row, int myRank, const GuildMemberSlot& member)
{
    object().setOn(true);
    UpdatePopup(myRank, member);
    UIRect& box = *UIRect::of(*m_Box);
    // The distance the box can move from the middle, up or down. With a height of 1000 and a box
    // of 400 it is 300, so a row at 450 puts the box at 300.
    const float room = (UIRect::of(object())->height() - box.height()) / 2;
    const float height = object().world().pointToLocal(row.position()).y;
    // If the box is taller than the popup, room is negative. The max then makes both bounds equal,
    // as std::clamp needs a lower bound no higher than the upper.
    box.setAnchoredPosition({box.anchoredPosition().x, std::clamp(height, -room, std::max(room, -room))});
}

void UIGuildMemberPopup::Hide() { object().setOn(false); }

void UIGuildMemberPopup::UpdatePopup(int myRank, const GuildMemberSlot& member)
{
    m_MyRank = myRank;
    m_Member = member;
    m_MemberSlot->SetupSlot(member);
    m_MemberSlot->m_SlotBtnFunc = {this, [this](UIGuildMemberSlot*) { OnMemberSlotBtnPress(); }};
    // Only officers and above may act, and only on lower ranks.
    const bool isBelow = myRank >= GameConfig::GUILD_OFFICER_RANK && member.GuildRank < myRank;
    show(m_KickBtn, isBelow);
    // Below the master, a promotion must leave the member under the player: an officer can't raise
    // someone one rank beneath him. The master can, which hands over the guild.
    show(m_UpRankBtn, isBelow && (myRank == GameConfig::GUILD_MASTER_RANK || member.GuildRank + 1 < myRank));
    show(m_DownRankBtn, isBelow && member.GuildRank > 0);
}

void UIGuildMemberPopup::OnMemberSlotBtnPress() { openPlayer(m_Member.FriendCode); }

// The member list redraws itself through onGuildUpdate.
GuildManager::Done UIGuildMemberPopup::Finished()
{
    // On failure the popup stays open, so the player can try again.
    return {this, [this](bool isDone) {
                if (isDone)
                    Hide();
                else
                    popups().Confirm(say(PopupText::GUILD_FAILED));
            }};
}

void UIGuildMemberPopup::OnKickBtnPress()
{
    if (m_Member.GuildRank >= m_MyRank) return;
    // The member is read when the player confirms. Offline no request is sent and the popup just
    // closes.
    popups().ConfirmOk(say(PopupText::DISMISS_MEMBER), {this, [this] {
                                                            if (GameConfig::EnableOnlineMode)
                                                                GuildManager::I()->KickMember(m_Member.FriendCode,
                                                                                              Finished());
                                                            else
                                                                Hide();
                                                        }});
}

// Promoting an officer makes him the master in the player's place.
void UIGuildMemberPopup::OnUpRankBtnPress()
{
    // Only the handover asks first; an ordinary promotion is sent at once as a step of 1.
    if (m_MyRank == GameConfig::GUILD_MASTER_RANK && m_Member.GuildRank == GameConfig::GUILD_OFFICER_RANK)
        popups().ConfirmOk(say(PopupText::HAND_OVER_GUILD),
                           {this, [this] { GuildManager::I()->SwitchLeader(m_Member.FriendCode, Finished()); }});
    else if (m_Member.GuildRank + 1 < m_MyRank)
        GuildManager::I()->EditMemberRank(m_Member.FriendCode, 1, Finished());
}

void UIGuildMemberPopup::OnDownRankBtnPress()
{
    // Rank 0 is the lowest, so there is no step down from it.
    if (m_Member.GuildRank < m_MyRank && m_Member.GuildRank > 0)
        GuildManager::I()->EditMemberRank(m_Member.FriendCode, -1, Finished());
}
