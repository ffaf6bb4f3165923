#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/physics/collider.h"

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

DESCRIBE(AxisScaleObserver::ObserveAxis) { FIELDS(m_x, m_y, m_z); }

DESCRIBE(AxisScaleObserver)
{
    FIELDS(m_enableOnValue, m_observeAxis, m_axisScaleObserveTarget);
    OPTIONAL_FIELDS(m_target);
}

void AxisScaleObserver::started()
{
    if (m_target) m_target->object().setOn(false);
}

void AxisScaleObserver::frame()
{
    const int axis = m_observeAxis.m_x ? 0 : m_observeAxis.m_y ? 1 : m_observeAxis.m_z ? 2 : -1;
    if (!m_target || !m_axisScaleObserveTarget || axis < 0) return;
    m_target->object().setOn(m_axisScaleObserveTarget->localScale()[axis] >= m_enableOnValue);
}
