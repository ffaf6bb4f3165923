#pragma once

class Component;

// Displays that stop the battle while they play. It goes on when the last of them has ended; whoever begins also ends
// when it is disabled.
class BattleFreeze {
public:
    static void Begin(Component& owner);
    static void End(Component& owner); // nothing without a beginning
    static bool isHeld();
};
