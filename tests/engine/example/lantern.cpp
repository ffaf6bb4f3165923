#include "lantern.h"

#include "engine/ui/label.h"

DESCRIBE(Lantern)
{
    FIELDS(m_Hours, m_Display);
    OPTIONAL_FIELDS(wentOut);
    OPERATIONS(Refill);
}

void Lantern::started() { start(Burn()); }

void Lantern::Refill(int hours)
{
    const bool wasOut = !IsBurning();
    m_Hours += hours;
    Show();
    if (wasOut) start(Burn());
}

Task Lantern::Burn()
{
    Show();
    while (IsBurning()) {
        co_await seconds(1);
        --m_Hours;
        Show();
    }
    wentOut();
}

void Lantern::Show() { m_Display->setText(std::to_string(m_Hours) + " h"); }
