#pragma once
#include "game/team/ui_card_panel.h"

struct ResourceData;

// Presents a rare machine or pilot out of an egg: the machine turns on a stage, the pilot shows a portrait. Invite()
// starts loading them, Appear() shows them.
class DrawEggGuest : public UICardPanel {
public:
    static bool isOne(const ResourceData& prize); // a whole machine or pilot of the two highest rarities
    void Invite(const ResourceData& prize);
    Task Appear(); // ends after three seconds, or at a tap
    void OnSeen() { m_IsSeen = true; }

private:
    bool m_IsSeen = false;
    Ref<SceneObject> m_Stand, m_Machine, m_Pilot;

    DESCRIBED(DrawEggGuest, UICardPanel)
};
