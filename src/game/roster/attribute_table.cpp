/*
 * Writes a unit's attributes into columns of labels, row i taking its value through the member
 * pointer UnitAttrib::SIX[i]; a column must therefore not have more labels than SIX has entries.
 */
#include "game/roster/attribute_table.h"

#include "engine/text/format.h"
#include "game/tables/units/unit_attrib.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(AttributeTable)
{
    FIELDS(m_Now);
    OPTIONAL_FIELDS(m_Next, m_Gain);
}

void AttributeTable::Show(const UnitAttrib& now)
{
    for (size_t i = 0; i < m_Now.size(); ++i) write(m_Now[i], now.*UnitAttrib::SIX[i]);
    for (const Ref<UILabel>& next : m_Next) write(next, "---");
    for (const Ref<UILabel>& gain : m_Gain) show(gain, false);
}

void AttributeTable::Show(const UnitAttrib& now, const UnitAttrib& next)
{
    // Clears the later columns first; only gains above 0 are then shown again: from 120 to 135
    // gives +15.
    Show(now);
    for (size_t i = 0; i < m_Next.size(); ++i) write(m_Next[i], next.*UnitAttrib::SIX[i]);
    for (size_t i = 0; i < m_Gain.size(); ++i) {
        const int gain = next.*UnitAttrib::SIX[i] - now.*UnitAttrib::SIX[i];
        write(m_Gain[i], format("+{0}", gain));
        show(m_Gain[i], gain > 0);
    }
}
