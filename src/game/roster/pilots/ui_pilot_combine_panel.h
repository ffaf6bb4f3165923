#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class ClipPlayer;
class PilotInfo;
class UIPilotCardPanel;

// The show for a pilot who has just joined: shards become his card, then he is handed over. Lies over everything, hidden
// until then.
class UIPilotCombinePanel : public Component {
public:
    void SetupPanel(const PilotInfo& pilot, Callback<> okHandler);

private:
    Task Play(int pilotId, Callback<> okHandler);
    void HandOver(int pilotId, Callback<> okHandler);

    Ref<ClipPlayer> m_CombineAnim; // begins when it is shown
    Ref<UIPilotCardPanel> m_PilotCardPanel;

    DESCRIBED(UIPilotCombinePanel, Component)
};
