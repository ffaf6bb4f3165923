#pragma once

// Signs of a unit that are shown only in battle: its marker at the screen's edge, its health bar.
class IFightSign {
public:
    virtual ~IFightSign() = default;
    virtual void Init(bool isBoss) { (void)isBoss; } // called when the unit enters the battle
    virtual void takeAway() = 0;                     // called when the model is only shown in a screen
};
