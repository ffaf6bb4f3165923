#pragma once
#include "engine/object/component.h"

// The base of cut-ins: they cover the screen while the battle stands still. A cut-in is visible in its layout, so that
// it can subscribe to events, and hides at once. A second request while it plays is ignored. Whatever ends it, clock
// and interface are restored.
class BattleCutinPanel : public Component {
public:
    bool isShowing() const;

protected:
    void enabled() override;
    void disabled() override;
    virtual void listen() = 0; // subscribes to events, once
    virtual void putAway() {}  // when it ends

    bool canShow() const; // not while it plays, nor when the player has switched cut-ins off
    void play(Task display);
    void hide();
    void Freeze();
    void SetDisplayUIScene(bool display); // shows or hides the rest of the interface

private:
    bool m_IsListening = false;
    float m_oldTimeScale = 0; // above 0 while this cut-in stops the battle

    DESCRIBED(BattleCutinPanel, Component)
};
