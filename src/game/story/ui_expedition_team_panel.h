#pragma once
#include "engine/object/component.h"

class ExpeditionInfo;
class TeamPage;
class UIExpeditionMissionSlot;
class UIExpeditionSelectFriendPanel;
class UIFaceIcon;
class UILabel;
enum class DamageElementType;

// Chooses the team for an expedition: three machines and a friend's leader, with all the elements that are needed.
class UIExpeditionTeamPanel : public Component {
public:
    void UpdateDetailBoxes(const ExpeditionInfo& info);
    const UIExpeditionMissionSlot* GetMissionSlot() const { return m_MissionSlot.get(); }

    void OnFriendSelectBtnPress();
    void OnAutoSelectBtnSelect();
    void onStartExpeditionBtnPress();

protected:
    void created() override;

private:
    using Wanted = std::map<DamageElementType, int>; // what is still missing
    Wanted wanted() const;
    void ShowChances();
    void ShowFriend();
    Task StartExpedition();

    Ref<TeamPage> m_Page;
    Ref<UIExpeditionMissionSlot> m_MissionSlot;
    Ref<UIExpeditionSelectFriendPanel> m_SelectFriendPanel;
    Ref<UIFaceIcon> m_FriendUnitSlot;
    Ref<UILabel> m_FriendName;
    Ref<SceneObject> m_FriendObj, m_SelectFriendBtn; // with a friend, and without
    const ExpeditionInfo* m_Info = nullptr;
    int m_FriendCode = 0;

    DESCRIBED(UIExpeditionTeamPanel, Component)
};
