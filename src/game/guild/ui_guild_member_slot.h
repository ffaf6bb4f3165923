#pragma once
#include "game/account/guild/guild_records.h"
#include "game/people/player_row.h"

// The row of a guild member, or of a player who asks to join.
class UIGuildMemberSlot : public PlayerRow {
public:
    void SetupSlot(const GuildMemberSlot& member);
    void SetupSlot(const std::shared_ptr<NetFriendInfo>& asker);
    const std::optional<GuildMemberSlot>& Member() const { return m_Member; } // none for a request to join
    Callback<UIGuildMemberSlot*> m_SlotBtnFunc;                               // a member's face is pressed

    void OnAccpetBtnPress();
    void OnRejectBtnPress();

protected:
    void OnFaceBtnPress() override;

private:
    std::optional<GuildMemberSlot> m_Member;

    // ---- authored
    Ref<SceneObject> m_InGuildObj, m_InviteMsgObj;
    std::vector<Ref<SceneObject>> m_PlayerRankIcons; // the lowest first
    Ref<UILabel> m_PlayerResPoint;
    Ref<SceneObject> m_Online, m_Away; // marks beside the name

    DESCRIBED(UIGuildMemberSlot, PlayerRow)
};
