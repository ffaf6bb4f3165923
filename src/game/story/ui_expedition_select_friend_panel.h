#pragma once
#include "engine/object/component.h"

class RowList;
class UIFaceIcon;
class UILabel;
struct NetFriendInfo;

// A friend whose leader could come along.
class ExpeditionHelperRow : public Component {
public:
    void Show(const std::shared_ptr<NetFriendInfo>& player, bool canCome, bool isChosen);
    void OnPress();

private:
    Ref<UIFaceIcon> m_Leader;
    Ref<UILabel> m_Name, m_Level, m_Power;
    Ref<SceneObject> m_Chosen;
    int m_FriendCode = 0;
    bool m_CanSelect = false;

    DESCRIBED(ExpeditionHelperRow, Component)
};

// Where the player chooses a friend to help: on an expedition, whose page gets the choice when the player goes back, or
// in a raid, which starts from here.
class UIExpeditionSelectFriendPanel : public Component {
public:
    void Open(int selectFriendCode, Callback<int> endCallBack = {}); // also shows the screen
    void OnFriendSlotSelect(int friendCode);
    void OnStartBtnPress();

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void SetupList();
    Task StartRaid();
    Task Deploy(int unitId);

    Ref<RowList> m_FriendSlotList;
    Ref<SceneObject> m_Nobody, m_StartBtn;
    Callback<int> m_EndCallBack; // none in a raid
    int m_selectFriendCode = 0;

    DESCRIBED(UIExpeditionSelectFriendPanel, Component)
};
