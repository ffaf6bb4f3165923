#include "game/prizes/claim_row.h"

#include "game/account/inventory_net.h"
#include "game/ui/widgets/ui_inv_item_slot.h"

DESCRIBE(ClaimRow) { FIELDS(m_Prizes, m_notCompleteBtn, m_GetBtn, m_GotIcon); }

void ClaimRow::ShowPrizes(std::vector<ResourceData> prizes)
{
    m_Shown = std::move(prizes);
    for (size_t i = 0; i < m_Prizes.size(); ++i) {
        m_Prizes[i]->object().setOn(i < m_Shown.size());
        if (i < m_Shown.size()) m_Prizes[i]->SetItemInfo(&m_Shown[i], true);
    }
}

void ClaimRow::ShowState(bool isReached, bool isTaken)
{
    m_notCompleteBtn->setOn(!isReached);
    m_GetBtn->setOn(isReached && !isTaken);
    m_GotIcon->setOn(isReached && isTaken);
}

void ClaimRow::add(const std::vector<ResourceData>& prizes)
{
    for (const ResourceData& prize : prizes) account().UpdateInventoryByResourceData(prize);
}
