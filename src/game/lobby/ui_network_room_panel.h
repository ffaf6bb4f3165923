#pragma once
#include "game/lobby/coop_panel.h"

class UICardGraphicImage;
class UICharDetailBox;

// A room with a number: its players, who is ready, and the host's start button. The lobby hands its connection over to
// this screen; leaving the screen leaves the room.
class UINetworkRoomPanel : public CoopPanel {
public:
    void OnReadyBtn();
    void OnStartBtn();
    void OnGuildBtn(); // invites the guild through its chat
    void OnInfoBtn() { OnInfoBtnPress(); }
    void OnBuyCountBtn() { BuyPlayCount(); }
    void ResetStatus(); // leaves the room and returns to the lobby

protected:
    void enabled() override;
    void disabled() override;
    void OnPlaysBought() override { SetupPanel(); }

private:
    void SetupPanel();
    void UpdatePlayerInfo();
    void UpdateStartBtn();
    Task Invite();
    void Leave();
    void NetworkMessageHandler(const NLPacket::NLMessagePack& pack) override;
    void NetworkDisconnectHandler(bool isNormal) override;

    // A seat for each player; the lists are equally long.
    std::vector<Ref<UICharDetailBox>> m_PlayerBoxs;
    std::vector<Ref<UICardGraphicImage>> m_PlayerImage;
    std::vector<Ref<UILabel>> m_PlayerNames;
    std::vector<Ref<SceneObject>> m_HostObj, m_ReadyText;
    Ref<UILabel> m_EventTilte, m_RoomID;
    Ref<UIButton> m_StartBtn, m_ReadyBtn, m_GuildBtn;

    DESCRIBED(UINetworkRoomPanel, CoopPanel)
};
