#pragma once

// What only a fight shows at somebody: a mark at the edge of the view, a plate over the head.
class IFightSign {
public:
    virtual ~IFightSign() = default;
    virtual void Init(bool isBoss) { (void)isBoss; } // its bearer has come
    virtual void takeAway() = 0;                     // its bearer only stands in a screen
};
