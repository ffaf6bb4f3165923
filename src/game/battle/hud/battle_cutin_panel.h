#pragma once
#include "engine/object/component.h"

// A display over the whole screen for which the battle stands still. It is authored shown, so that it can listen, and
// hides itself at once; one that comes while it plays is dropped. However it ends, clock and controls come back.
class BattleCutinPanel : public Component {
public:
    bool isShowing() const;

protected:
    void enabled() override;
    void disabled() override;
    virtual void listen() = 0; // once, when it is first shown
    virtual void putAway() {}  // when it ends

    bool canShow() const; // nor when the player has switched them off
    void play(Task display);
    void hide();
    void Freeze();
    void SetDisplayUIScene(bool display); // the rest of the interface

private:
    bool m_IsListening = false;
    float m_oldTimeScale = 0; // above 0 while this one holds the battle

    DESCRIBED(BattleCutinPanel, Component)
};
