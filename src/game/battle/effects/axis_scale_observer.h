#pragma once
#include "engine/object/component.h"

class Collider;

// Switches a collider on while another object is large enough: a growing shock wave hurts only from some size on.
class AxisScaleObserver : public Component {
public:
    struct ObserveAxis {
        bool m_x = false;
        bool m_y = false;
        bool m_z = true;

        DESCRIBED(ObserveAxis)
    };

protected:
    void started() override;
    void frame() override;

private:
    Ref<Collider> m_target;
    Ref<SceneObject> m_axisScaleObserveTarget;
    float m_enableOnValue = 1;
    ObserveAxis m_observeAxis; // the first one that is set is compared

    DESCRIBED(AxisScaleObserver, Component)
};
