/*
 * Fills one row per attribute gain, hides rows whose gain is zero or less, picks one of two titles
 * and then fades the panel in.
 */
#include "game/ui/widgets/ui_friend_power_popup.h"

#include "engine/text/format.h"
#include "game/tables/units/unit_attrib.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UIFriendPowerPopup) { FIELDS(m_Title_FriendPower, m_Title_Collection, m_InfoObjList, m_ValueTextList); }

void UIFriendPowerPopup::SetInfo(const UnitAttrib& buffInfo, bool isCollection)
{
    // The lists and UnitAttrib::SIX share the index, so neither SIX nor m_ValueTextList may be
    // shorter than m_InfoObjList.
    for (size_t i = 0; i < m_InfoObjList.size(); ++i) {
        const int gain = buffInfo.*UnitAttrib::SIX[i];
        m_InfoObjList[i]->setOn(gain > 0);
        write(m_ValueTextList[i], format("+{0}", gain));
    }
    m_Title_Collection->setOn(isCollection);
    m_Title_FriendPower->setOn(!isCollection);
    FadeInPanel();
}
