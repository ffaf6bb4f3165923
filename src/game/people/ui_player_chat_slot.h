#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

#include <memory>

class UILabel;
class UIPlayerFaceIcon;
struct NetFriendInfo;

enum class ChatRoomChannelType { System, World, Guild, PrivateChat, Max };
ENUM_NAMES(ChatRoomChannelType, System, World, Guild, PrivateChat, Max)

// "[World]", as it stands before every line of a channel.
std::string channelTag(ChatRoomChannelType channel);

// What somebody has said, with his face; the player's own words stand on the other side.
class UIPlayerChatSlot : public Component {
public:
    void SetupSlot(ChatRoomChannelType type, const std::shared_ptr<NetFriendInfo>& friendInfo, const std::string& date,
                   const std::string& chat, int guildRank, int CoopRoomId);
    void SetContinued(bool isContinued); // shows the words without face and title
    void SetUnsent(bool isUnsent);
    void OnGoBtnPress();

    std::shared_ptr<Event<int>> m_GoBtnEvent; // gets the id of the room that the sender invites to

private:
    void OnFaceBtnPress();
    void Arrange();

    std::shared_ptr<NetFriendInfo> m_Sender;
    ChatRoomChannelType m_SlotType = ChatRoomChannelType::System;
    int m_CoopRoomId = 0;
    bool m_IsContinued = false;

    // ---- authored
    Ref<UIPlayerFaceIcon> m_PlayerIcon;
    Ref<UILabel> m_ChatTitle, m_ChatText;
    Ref<SceneObject> m_Bubble;                      // around the text
    Ref<SceneObject> m_BtnLayout;                   // leads into the room
    std::vector<Ref<SceneObject>> m_GuildRankIcons; // by rank; plain members have none

    DESCRIBED(UIPlayerChatSlot, Component)
};
