#pragma once
#include "engine/object/component.h"

class NLRoomManager;
class UILabel;

// How the link to the other players stands, and what runs over it.
class UINLStatus : public Component {
public:
    void SetupEventDisplay(); // empties both texts

    // For developers: traffic in place of the link.
    Task UpdateDebugUILoop();

protected:
    void started() override { start(UpdateUILoop()); }

private:
    Task UpdateUILoop();

    Ref<UILabel> m_OutputText;
    Ref<UILabel> m_DebugOutputText;

    DESCRIBED(UINLStatus, Component)
};
