#pragma once
#include "engine/ui/element.h"

// The curved route of a supply ship on the chart. The part behind the ship glows.
class SupplyLine : public UIElement {
public:
    SupplyLine() : UIElement(false) {}

    void SetShip(float way); // 0 is the harbour, 1 the far end; below 0 hides the ship

protected:
    void draw(UIBrush& brush) override;

private:
    Vector2 At(float way) const; // in the element's own space
    void MoveShip();

    Ref<class UIRect> m_Ship;
    Vector2 m_From{0, 0.5f}, m_To{1, 0.5f}, m_Bend{0.5f, 1}; // as fractions of the element
    float m_Way = -1;

    DESCRIBED(SupplyLine, UIElement)
};
