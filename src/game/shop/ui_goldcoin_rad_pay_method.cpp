#include "engine/event/event.h"
#include "engine/object/component.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

// A button for one of several ways to pay. m_ButtonClickEvent gets its PayMethodId.
class UIGoldcoinRadPayMethod : public Component {
public:
    int PayMethodId = 0;
    Event<int> m_ButtonClickEvent;
    void OnButtonClick() { m_ButtonClickEvent(PayMethodId); }

private:
    Ref<UIButton> m_Button;
    Ref<UILabel> m_PayMethodName, m_DiscountText;

    DESCRIBED(UIGoldcoinRadPayMethod, Component)
};

DESCRIBE(UIGoldcoinRadPayMethod)
{
    OPTIONAL_FIELDS(m_Button, m_PayMethodName, m_DiscountText);
    OPERATIONS(OnButtonClick);
}
