#include "engine/time/clocks.h"

#include "engine/device/reset.h"

#include <algorithm>

Clocks Clocks::s_Running;

static const OnReset startAnew([] { clocks() = Clocks(); });

void Clocks::beginFrame(double realSeconds)
{
    ++m_Frame;
    m_Unscaled += realSeconds;
    m_UnscaledStep = realSeconds;
    m_FrameStep = std::min(realSeconds, m_LongestFrame) * m_Scale;
    m_GameTime += m_FrameStep;
}

bool Clocks::nextFixedStep()
{
    // Sums of many steps drift by a few billionths; a step due at the frame's very time must not wait for the next one.
    constexpr double DRIFT = 1e-9;
    m_InFixedStep = m_FrameStep > 0 && m_FixedTime + m_FixedLength <= m_GameTime + DRIFT;
    if (m_InFixedStep) m_FixedTime = std::min(m_FixedTime + m_FixedLength, m_GameTime);
    return m_InFixedStep;
}
