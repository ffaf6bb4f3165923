#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"

#include <memory>
#include <optional>

class RecordPicture;
class UICharRareImage;
class UILabel;
class UIPlayerFaceIcon;
struct NetFriendInfo;

// What lists show of a player. The records it is made from know different parts of it.
struct PlayerLook {
    int FriendCode = 0;
    std::string Name, GuildName;
    int FaceIconId = 0, VipLevel = 0;
    std::optional<int> Level, Power;
    std::optional<int> RankTitle; // 0 is the lowest title
    std::optional<Date> LastSeen; // by the clock of the server
};

// A player in a list: friends, requests, members, rankings, allies. The layout shows what its page has room for and
// adds buttons of its own. A press on the face shows the player's card. Derive from it for a row that does something:
//
//     class UIFriendSlot : public PlayerRow { ... Show(player); ... OnInviteGuildBtnPress ... }
class PlayerRow : public Component {
public:
    void Show(const PlayerLook& look);
    void Show(const std::shared_ptr<NetFriendInfo>& player); // the record is also used for his card
    int FriendCode() const { return m_FriendCode; }

protected:
    virtual void OnFaceBtnPress();

private:
    int m_FriendCode = 0;
    std::shared_ptr<NetFriendInfo> m_Player;

    // ---- authored
    Ref<UIPlayerFaceIcon> m_Face; // also shows the level where the layout has no other place for it
    Ref<UILabel> m_Name, m_Level, m_Power, m_Guild, m_LastSeen, m_RankText;
    Ref<UICharRareImage> m_RankIcon;
    std::vector<Ref<RecordPicture>> m_Party; // its heads, the leader first

    DESCRIBED(PlayerRow, Component)
};
