#pragma once
#include "game/account/guild/guild_records.h"
#include "game/net/guild_manager.h"

class UIGuildMemberSlot;

// Lets officers promote, demote or dismiss a member. It opens beside the member's row.
class UIGuildMemberPopup : public Component {
public:
    void OpenBeside(const SceneObject& row, int myRank, const GuildMemberSlot& member);
    void Hide();

    void OnKickBtnPress();
    void OnUpRankBtnPress();
    void OnDownRankBtnPress();

private:
    void UpdatePopup(int myRank, const GuildMemberSlot& member);
    void OnMemberSlotBtnPress();
    GuildManager::Done Finished();

    int m_MyRank = 0;
    GuildMemberSlot m_Member;

    // ---- authored
    Ref<SceneObject> m_Box;
    Ref<UIGuildMemberSlot> m_MemberSlot;
    Ref<SceneObject> m_KickBtn, m_UpRankBtn, m_DownRankBtn;

    DESCRIBED(UIGuildMemberPopup, Component)
};
