#pragma once
#include "engine/ui/element.h"

// A colour that runs out softly: the ground of texts on bright pictures.
class UIGradient : public UIElement {
public:
    enum class Side { LEFT, RIGHT, BOTTOM, TOP };

    UIGradient() : UIElement(false) {}

protected:
    void draw(UIBrush& brush) override;

private:
    Side m_From = Side::BOTTOM; // where it is full

    DESCRIBED(UIGradient, UIElement)
};
ENUM_NAMES(UIGradient::Side, LEFT, RIGHT, BOTTOM, TOP)
