#include "game/battle/effects/axis_scale_observer.h"

#include "engine/object/scene_object.h"
#include "engine/physics/collider.h"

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
