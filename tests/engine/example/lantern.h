#pragma once
#include "engine/object/component.h"

class UILabel;

// The example that a new component is copied from: it burns down, shows how long it lasts and tells when it is out.
class Lantern : public Component {
public:
    Event<> wentOut;

    void Refill(int hours);
    bool IsBurning() const { return m_Hours > 0; }

protected:
    void started() override;

private:
    Task Burn();
    void Show();

    int m_Hours = 3;
    Ref<UILabel> m_Display;

    DESCRIBED(Lantern, Component)
};
