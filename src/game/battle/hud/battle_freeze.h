#pragma once

class Component;

// Stops the battle while cut-ins and close-ups play. It goes on when the last of them has ended. Whoever calls Begin
// must call End, also when it is disabled meanwhile.
class BattleFreeze {
public:
    static void Begin(Component& owner);
    static void End(Component& owner); // does nothing without Begin
    static bool isHeld();
};
