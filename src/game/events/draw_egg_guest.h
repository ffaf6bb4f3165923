#pragma once
#include "game/team/ui_card_panel.h"

struct ResourceData;

// Somebody rare does not come out of an egg as an icon but in person: a machine turns on its stage, a pilot shows his
// face. Its object is shown from the moment when the show holds its breath, so that everything is there in time.
class DrawEggGuest : public UICardPanel {
public:
    static bool isOne(const ResourceData& prize); // a whole machine or pilot of the two highest rarities
    void Invite(const ResourceData& prize);
    Task Appear(); // until everybody has had a look, or a finger goes on
    void OnSeen() { m_IsSeen = true; }

private:
    bool m_IsSeen = false;
    Ref<SceneObject> m_Stand, m_Machine, m_Pilot;

    DESCRIBED(DrawEggGuest, UICardPanel)
};
