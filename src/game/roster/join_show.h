#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class ClipPlayer;
struct ResourceData;

// The show for somebody who has just joined: a card comes out of the light, then he is handed over. Lies over
// everything, hidden until then. The kinds fill the card.
class JoinShow : public Component {
protected:
    void Begin(const ResourceData& joined, Callback<> okHandler);

private:
    Task Play(ResourceData joined, Callback<> okHandler);

    Ref<ClipPlayer> m_CombineAnim; // begins when it is shown

    DESCRIBED(JoinShow, Component)
};
