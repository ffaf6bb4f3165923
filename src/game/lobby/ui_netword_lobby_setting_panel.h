#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class UIInputField;
class UILabel;

// The popup to open a room or to enter a friend's room by its number.
class UINetwordLobbySettingPanel : public Component {
public:
    int m_defaultRoomId = 0; // filled in when the popup opens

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
    std::shared_ptr<Event<int>> m_JoinRoomEvent; // -1 when the input is no number

    DESCRIBED(UINetwordLobbySettingPanel, Component)
};
