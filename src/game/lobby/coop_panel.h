#pragma once
#include "engine/event/event.h"
#include "game/lobby/room_panel.h"

class ChapterPicture;
class UIButton;
class UICaptureScreenPanel;
class UILabel;

// The common part of the co-op lobby and the room screen: today's opening time and plays, the connection to the room,
// and the start of the battle.
class CoopPanel : public RoomPanel {
public:
    // The steps from the lobby into a battle.
    enum CONNECT_STEP {
        IDLE,
        CONNECT_TO_SERVER,
        CONNECT_TO_SERVER_ACK,
        TOKEN_CHECKING,
        TOKEN_CHECKING_ACK,
        MATCH_MAKING_JOIN,
        MATCH_MAKING_JOIN_ACK,
        MATCH_MAKING_WAIT,
        MATCH_MAKING_WAIT_ACK,
        MATCH_MAKING_SYNC,
        MATCH_MAKING_SYNC_ACK,
        JOINING_ROOM,
        LAUNCHING_GAME,
        CONNECTION_CANCEL,
        CONNECTION_ERROR,
    };

    void BuyPlayCount();
    void OnInfoBtnPress();

protected:
    void enabled() override;
    void paused(bool) override;

    // ---- the way into the fight
    void ShowNotConnected(); // names the step that failed
    void Launch();

    // ---- today
    virtual void OnPlaysBought() = 0;
    void ShowPlayCount();
    void SetupSeasonTime();
    void UpdateSeasonTime();
    // When they return true, the player has been told why.
    static bool RefusesByTime();
    static bool RefusesByPrice();
    static int PlayPrice(); // in Pibo coins
    void Buy(Callback<> bought);

    CONNECT_STEP m_ConnectStep = IDLE;
    Ref<UIButton> m_BuyCountBtn;

private:
    Task SendPurchase(Callback<> bought);

    Ref<ChapterPicture> m_Place;
    Ref<UILabel> m_EventDate, m_EventCount;
    Ref<UICaptureScreenPanel> m_CaptureScreenPanel;

    DESCRIBED(CoopPanel, RoomPanel)
};
