#pragma once
#include "engine/object/component.h"

class Collider;

// A wave that grows hurts only once it is large enough: switches a collider's object by the size of something else.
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
    ObserveAxis m_observeAxis; // the first of them counts

    DESCRIBED(AxisScaleObserver, Component)
};
