#pragma once
#include "game/lobby/coop_panel.h"

class PopupBase;
class RowList;
class StageInfo;
class UIFaceIcon;
class UINetwordLobbySettingPanel;
class UIPicture;
struct BonusUnitGroup;

// The lobby of co-op battles: today's stage and prizes, the choice of a party, and two ways to play. Quick match finds
// other players; a room with a number is for friends and continues in UINetworkRoomPanel.
class UINetworkLobbyAutoPanel : public CoopPanel {
public:
    int m_defaultRoomId = 0; // room of an invitation, set before the lobby opens
    void AcceptCall(int roomId) { m_defaultRoomId = roomId; }

    void OnLeftBtnPress() { StepTeam(-1); }
    void OnRightBtnPress() { StepTeam(1); }
    void StartMatchMaking();
    void OnSettingBtn(); // opens the popup for numbered rooms

    // From the popup for numbered rooms.
    void OnHostButton();
    void JoinRoom(int roomId);

    void ResetStatus(); // cancels everything and closes the connection

protected:
    void created() override;
    void enabled() override;
    void disabled() override;
    void OnPlaysBought() override { ResetStatus(); }

private:
    // ---- what is shown
    void ShowEvent();
    void ShowNewDay(); // with new plays and other finds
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
    Ref<SceneObject> m_NoPrizeText, m_NoBonusText; // texts for empty lists
    Ref<UIFaceIcon> m_TeamIcon;
    Ref<UILabel> m_CurTeamName, m_ForceText;
    int m_CurTeamIndex = 0; // becomes the player's party at the start
    Ref<UINetwordLobbySettingPanel> m_NetworkLobbySettingPanel;
    std::shared_ptr<Event<>> m_OpenSettingEvent, m_LeavePanelEvent;
    TaskHandle m_Checking;

    DESCRIBED(UINetworkLobbyAutoPanel, CoopPanel)
};
