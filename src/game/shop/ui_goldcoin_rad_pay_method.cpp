#include "game/shop/ui_goldcoin_rad_pay_method.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

DESCRIBE(UIGoldcoinRadPayMethod)
{
    OPTIONAL_FIELDS(m_Button, m_PayMethodName, m_DiscountText);
    OPERATIONS(OnButtonClick);
}
