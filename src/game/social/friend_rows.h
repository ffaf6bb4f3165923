#pragma once
#include "engine/object/scene_object.h"
#include "game/people/player_row.h"

enum class FriendPageType { MyFriendList, RecommandFriendList, FriendRequestList, Max };

// A friend. His face opens his card.
class UIFriendSlot : public PlayerRow {
public:
    void SetupSlot(const std::shared_ptr<NetFriendInfo>& friendData);
    void OnInviteGuildBtnPress();

private:
    Ref<SceneObject> m_InviteGuild;

    DESCRIBED(UIFriendSlot, PlayerRow)
};

// A player who asks to be a friend, or is recommended.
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
