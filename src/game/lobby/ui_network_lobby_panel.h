#pragma once
#include "game/lobby/room_panel.h"

class SceneObject;
class UIButton;
class UILabel;
class UIPlayerFaceIcon;
namespace NLPacket {
struct NLPlayerInfo;
}

// A player in the plain lobby.
class UINetPlayerSlot : public Component {
public:
    void SetupSlot(int playerUniqueId, const NLPacket::NLPlayerInfo* playerData); // 0: nobody
    int PlayerInfoId = 0;
    bool IsReady = false;

private:
    Ref<UIPlayerFaceIcon> m_Icon;
    Ref<UILabel> m_DisplayName;
    Ref<SceneObject> m_ReadyText;

    DESCRIBED(UINetPlayerSlot, Component)
};

// A plain lobby for developers of the rooms. It connects by itself and has a button for each request to a room. Its
// texts are only in English.
class UINetworkLobbyPanel : public RoomPanel {
public:
    void OnHostButton();
    void OnJoinButton();
    void OnAutoMatchButton();
    void OnReadyButton();
    void OnStartButton();

protected:
    void enabled() override;
    void disabled() override;

private:
    Task Reconnect();
    bool MayEnter() const;
    void JoinRoom(const std::string& roomNumber);
    void ReloadDisplay();
    void ShowRoom();
    void NetworkMessageHandler(const NLPacket::NLMessagePack& pack) override;
    void NetworkDisconnectHandler(bool isNormal) override;

    Ref<UILabel> m_TxtRoomId;
    Ref<UIButton> m_HostBtn, m_JoinBtn, m_AutoMatchBtn, m_StartBtn, m_ReadyBtn;
    std::vector<Ref<UINetPlayerSlot>> m_PlayerSlotList; // by place in the room
    TaskHandle m_Connecting;
    bool m_MatchMakingMode = false; // reports ready as soon as it is in a room
    bool m_IsLaunchingGame = false;

    DESCRIBED(UINetworkLobbyPanel, RoomPanel)
};
