/*
 * Adds the card of a pilot to the wait and popup of JoinShow.
 */
#pragma once
#include "game/roster/join_show.h"

class PilotInfo;
class UIPilotCardPanel;

// Shards become a pilot.
class UIPilotCombinePanel : public JoinShow {
public:
    void SetupPanel(const PilotInfo& pilot, Callback<> okHandler);

private:
    Ref<UIPilotCardPanel> m_PilotCardPanel;

    DESCRIBED(UIPilotCombinePanel, JoinShow)
};
