#pragma once
#include "engine/ui/control.h"

// A value from 0 to 1, shown as a length. A finger can change it, unless it is only a bar.
class UISlider : public UIControl, public IDragPossible, public IDrag {
public:
    double value() const { return m_Value; }
    // Tells when it changes.
    void setValue(double value);
    void setValueQuietly(double value);

    std::shared_ptr<Event<double>> onChange = std::make_shared<Event<double>>();

    void OnPointerDown(PointerEvent& event) override;
    void OnDragPossible(PointerEvent& event) override { event.usesThreshold = false; }
    void OnDrag(PointerEvent& event) override;
    void OnMove(KeyEvent& event) override;
    void fieldsWritten() override;

protected:
    void created() override;

private:
    void show();
    void follow(const PointerEvent& event);

    double m_Value = 0;
    bool m_Bar = false;         // ignores pointers
    Ref<class UIRect> m_Fill;   // reaches from the left to the value
    Ref<class UIRect> m_Handle; // stands there

    DESCRIBED(UISlider, UIControl)
};
