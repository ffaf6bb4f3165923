/*
 * Shows a prize row: its title, its prizes and one of three states. The prizes given to ShowPrizes
 * are kept in the row, and Claim later passes on the same list.
 */
#include "game/prizes/claim_row.h"

#include "engine/ui/layout.h"
#include "game/core/text/say.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

DESCRIBE(ClaimRow)
{
    FIELDS(m_Prizes, m_notCompleteBtn, m_GetBtn, m_GotIcon);
    OPTIONAL_FIELDS(m_SlotTitle, m_CountText, m_CantGetText);
    OPERATIONS(OnGetBtnPress);
}

void ClaimRow::ShowTitle(const std::string& title, const std::string& progress)
{
    write(m_SlotTitle, title);
    write(m_CountText, progress);
    show(m_CountText, !progress.empty());
}

void ClaimRow::ShowPrizes(std::vector<ResourceData> prizes)
{
    // Must be stored before the loop below, which gives the slots pointers into m_Shown.
    m_Shown = std::move(prizes);
    SceneObject* strip = m_Prizes.empty() ? nullptr : m_Prizes.back()->object().parent();
    // With 3 slots and 5 prizes, two copies of the last slot are added. Without a UILayout the
    // prizes beyond the existing slots are not shown. Spare slots are hidden, not removed, and
    // serve again later.
    if (strip && strip->get<UILayout>()) // makes room for more than the layout expects
        while (m_Prizes.size() < m_Shown.size()) m_Prizes.push_back(&SceneObject::copy(*m_Prizes.back(), *strip));
    for (size_t i = 0; i < m_Prizes.size(); ++i) {
        m_Prizes[i]->object().setOn(i < m_Shown.size());
        if (i < m_Shown.size()) m_Prizes[i]->SetItemInfo(&m_Shown[i], true);
    }
}

// Taken outranks reached: a claimed row shows only the got icon, whatever isReached says.
void ClaimRow::ShowState(bool isReached, bool isTaken, const std::string& notYet)
{
    m_notCompleteBtn->setOn(!isReached && !isTaken);
    m_GetBtn->setOn(isReached && !isTaken);
    m_GotIcon->setOn(isTaken);
    write(m_CantGetText, notYet.empty() ? say(UIText::NOT_REACHED) : notYet);
}
