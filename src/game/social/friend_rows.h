#pragma once
#include "engine/object/scene_object.h"
#include "game/people/player_row.h"

enum class FriendPageType { MyFriendList, RecommandFriendList, FriendRequestList, Max };

// A friend. The face leads to all that one can do about him.
class UIFriendSlot : public PlayerRow {
public:
    void SetupSlot(const std::shared_ptr<NetFriendInfo>& friendData);
    void OnInviteGuildBtnPress();

private:
    Ref<SceneObject> m_InviteGuild;

    DESCRIBED(UIFriendSlot, PlayerRow)
};

// Somebody who would like to be a friend, or might.
class UIFriendRequestSelectBox : public PlayerRow {
public:
    void SetupSlot(const std::shared_ptr<NetFriendInfo>& friendInfo, FriendPageType type);
    void OnBeFriendBtnPress();
    void OnRejectInviteBtnPress();
    void OnSendRequestBtnPress();
    void OnInviteGuildBtnPress();

private:
    Ref<SceneObject> m_BeFriendBtn, m_RejectInviteBtn, m_SendRequestBtn, m_InviteGuild;

    DESCRIBED(UIFriendRequestSelectBox, PlayerRow)
};
