#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class UIInputField;
class UILabel;

// Over the lobby: a room of one's own, or a friend's by its number.
class UINetwordLobbySettingPanel : public Component {
public:
    int m_defaultRoomId = 0; // for the next showing

    void Display();
    void OnHostButton();
    void OnJoinButton();
    void OnNetworkLobbyAutoPanelClose();

protected:
    void enabled() override { Display(); }

private:
    Ref<UILabel> titleText, hints, roomIDText, btnCreateText, btnSearchText;
    Ref<UIInputField> roomIdInput;
    std::shared_ptr<Event<>> m_HostRoomEvent;
    std::shared_ptr<Event<int>> m_JoinRoomEvent; // -1: that was no number

    DESCRIBED(UINetwordLobbySettingPanel, Component)
};
