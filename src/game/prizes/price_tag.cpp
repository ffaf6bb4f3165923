/*
 * Shows an amount beside the icon of its currency. Every way in ends in Write, which sets all
 * three icons anew, so a tag can be used again for another currency.
 */
#include "game/prizes/price_tag.h"

#include "engine/text/number.h"
#include "game/account/shop_records.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(PriceTag) { FIELDS(m_Cash, m_Goldcoin, m_Pibocoin, m_Amount); }

using enum ResourceDataEnum;

void PriceTag::Write(ResourceDataEnum money, const std::string& amount)
{
    show(m_Cash, money == CASH);
    show(m_Goldcoin, money == GOLDCOIN);
    show(m_Pibocoin, money == PIBOCOIN);
    write(m_Amount, amount);
}

void PriceTag::Show(ResourceDataEnum money, int amount) { Write(money, std::to_string(amount)); }
// NONE matches none of the icons, so only the text with its sign remains. 650 fen become 6.5.
void PriceTag::ShowRmb(int fen) { Write(NONE, "¥" + toText(float(fen) / 100)); }

static ResourceDataEnum moneyOf(const ItemmallData& product)
{
    // Pibo coins go before gold coins, and cash is what remains, even when its cost is 0.
    return product.CostPibocoin > 0 ? PIBOCOIN : product.CostGoldcoin > 0 ? GOLDCOIN : CASH;
}

std::string amountOf(const ResourceData& goods) { return say(UIText::SO_MANY, goods.GetDisplayName(), goods.Qty); }

void PriceTag::Show(const ItemmallData& product)
{
    const ResourceDataEnum money = moneyOf(product);
    // A price in Rmb wins over all game currencies that the product may also list.
    if (product.Rmb > 0)
        ShowRmb(product.Rmb);
    else
        Show(money, money == PIBOCOIN   ? product.CostPibocoin
                    : money == GOLDCOIN ? product.CostGoldcoin
                                        : product.CostCash);
}

void PriceTag::ShowOld(const ItemmallData& product)
{
    // OriginalCost has no currency of its own: it is fen when the product has an Rmb price,
    // otherwise it is in the currency that moneyOf finds.
    if (product.Rmb > 0)
        ShowRmb(product.OriginalCost);
    else
        Show(moneyOf(product), product.OriginalCost);
}
