#pragma once
#include "game/lobby/coop_panel.h"

class PopupBase;
class RowList;
class StageInfo;
class UIFaceIcon;
class UINetwordLobbySettingPanel;
class UIPicture;
struct BonusUnitGroup;

// The lobby of the co-op battles: what is fought today and for what, which party goes, and two ways in. The room server
// finds others to play with, or the player meets friends in a room with a number; that goes on in UINetworkRoomPanel.
class UINetworkLobbyAutoPanel : public CoopPanel {
public:
    int m_defaultRoomId = 0; // somebody of the guild has invited to this room; set before the lobby is shown
    void AcceptCall(int roomId) { m_defaultRoomId = roomId; }

    void OnLeftBtnPress() { StepTeam(-1); }
    void OnRightBtnPress() { StepTeam(1); }
    void StartMatchMaking();
    void OnSettingBtn(); // for a room with a number

    // From the panel of numbers.
    void OnHostButton();
    void JoinRoom(int roomId);

    void ResetStatus(); // drops whatever is on the way

protected:
    void enabled() override;
    void disabled() override;
    void OnPlaysBought() override { ResetStatus(); }

private:
    // ---- what is shown
    void ShowEvent();
    void SetupBonusUnitList(const std::vector<BonusUnitGroup>& units);
    void RefreshRewardDetail(const StageInfo* stage);
    void UpdateTeam();
    void StepTeam(int way);

    // ---- before the way in
    void StartMatchMakingReal();
    void OpenSettingReal();
    Task CheckEvent(Callback<> go);
    void Prepare(Callback<> again, Callback<> go);
    Task SwitchParty(Callback<> go);

    // ---- the way in; see ui_network_lobby_auto_panel_way.cpp
    struct Step;
    Task MatchMakingCoroutine();
    Task HostCoroutine();
    Task JoinCoroutine(int roomId);
    Task StepServer();
    Task Take(Step step, std::string failure = {});
    Task StepSyncMatchMaking();
    Task WaitForStart();
    Task EnterRoom();
    Ref<PopupBase> ShowDialog(Step step);
    void Cancel() { m_ConnectStep = CONNECTION_CANCEL; }
    void NetworkMessageHandler(const NLPacket::NLMessagePack& pack) override;
    void NetworkDisconnectHandler(bool isNormal) override;

    Ref<UIPicture> m_EventBanner;
    Ref<UIButton> m_SettingBtn, m_QuickBtn, m_AutoMatchBtn;
    Ref<UILabel> m_SettingBtnText, m_QuickBtnText;
    Ref<RowList> m_DropItemList, m_BonusUnitList;
    Ref<SceneObject> m_NoPrizeText, m_NoBonusText; // in their place when they are empty
    Ref<UIFaceIcon> m_TeamIcon;
    Ref<UILabel> m_CurTeamName, m_ForceText;
    int m_CurTeamIndex = 0; // becomes the player's party when he goes
    Ref<UINetwordLobbySettingPanel> m_NetworkLobbySettingPanel;
    std::shared_ptr<Event<>> m_OpenSettingEvent, m_LeavePanelEvent;
    TaskHandle m_Checking;

    DESCRIBED(UINetworkLobbyAutoPanel, CoopPanel)
};
