#pragma once
#include "engine/object/component.h"

class NLRoomManager;
class UILabel;

// Tells players of a weak or lost connection to the others in the room.
class UINLStatus : public Component {
public:
    void SetupEventDisplay(); // empties both texts

    // For developers: shows the traffic instead.
    Task UpdateDebugUILoop();

protected:
    void started() override { start(UpdateUILoop()); }

private:
    Task UpdateUILoop();

    Ref<UILabel> m_OutputText;
    Ref<UILabel> m_DebugOutputText;

    DESCRIBED(UINLStatus, Component)
};
