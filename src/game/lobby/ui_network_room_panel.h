#pragma once
#include "game/lobby/coop_panel.h"

class UICardGraphicImage;
class UICharDetailBox;

// A room with a number: who is there, who is ready, and the host who starts. The lobby hands the line to the room over;
// whoever leaves this screen leaves the room.
class UINetworkRoomPanel : public CoopPanel {
public:
    void OnReadyBtn();
    void OnStartBtn();
    void OnGuildBtn(); // asks the guild to come
    void OnInfoBtn() { OnInfoBtnPress(); }
    void OnBuyCountBtn() { BuyPlayCount(); }
    void ResetStatus(); // leaves the room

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
