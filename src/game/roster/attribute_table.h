#pragma once
#include "engine/object/component.h"

class UILabel;
struct UnitAttrib;

// A table of the six attributes: their values now, after the next step, and the gain. A layout may leave out the last
// columns.
class AttributeTable : public Component {
public:
    void Show(const UnitAttrib& now); // without a next step
    void Show(const UnitAttrib& now, const UnitAttrib& next);

private:
    std::vector<Ref<UILabel>> m_Now, m_Next, m_Gain; // each in the order of UnitAttrib::SIX

    DESCRIBED(AttributeTable, Component)
};
