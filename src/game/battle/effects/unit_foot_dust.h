/*
 * Remembers whether a unit is walking, false until set; the class itself draws nothing.
 */
#pragma once
#include "engine/object/component.h"

// Dust behind whoever walks.
class UnitFootDust : public Component {
public:
    bool IsWalking() const { return m_IsWalking; }
    void setIsWalking(bool walking) { m_IsWalking = walking; }

private:
    bool m_IsWalking = false;

    DESCRIBED(UnitFootDust, Component)
};
