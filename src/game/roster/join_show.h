#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class ClipPlayer;
struct ResourceData;

// Celebrates a member whom the player has just won: a card appears, then a popup with the new member. Covers the whole
// screen, and is hidden at other times. Derived classes fill the card.
class JoinShow : public Component {
protected:
    void Begin(const ResourceData& joined, Callback<> okHandler);

private:
    Task Play(ResourceData joined, Callback<> okHandler);

    Ref<ClipPlayer> m_CombineAnim; // begins when it is shown

    DESCRIBED(JoinShow, Component)
};
