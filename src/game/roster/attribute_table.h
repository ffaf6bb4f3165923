#pragma once
#include "engine/object/component.h"

class UILabel;
struct UnitAttrib;

// The six attributes of somebody: what they are, what they will be, and what that gains. A layout may leave out the
// later columns.
class AttributeTable : public Component {
public:
    void Show(const UnitAttrib& now); // nothing better will follow
    void Show(const UnitAttrib& now, const UnitAttrib& next);

private:
    std::vector<Ref<UILabel>> m_Now, m_Next, m_Gain; // each in the order of UnitAttrib::SIX

    DESCRIBED(AttributeTable, Component)
};
