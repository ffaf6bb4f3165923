/*
 * Keeps what is shown as a fraction of the bar and moves it towards the target frame by frame.
 * Writing the target or a limit wakes the component; on arrival it takes the exact target and,
 * with autoSleep, disables itself. Every change of the shown fraction goes through
 * setSmoothedNormalizedValue, which also moves the fill rectangle.
 */
#include "game/ui/widgets/smooth_progress_bar.h"

#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"
#include "engine/ui/rect.h"

DESCRIBE(SmoothProgressBar)
{
    OPTIONAL_FIELDS(m_FillRect);
    FIELDS(m_direction, m_minValue, m_maxValue, m_targetValue, m_isNormalizedSpeed, m_speed, m_smoothedNormalizedValue,
           autoSleep);
}

// The shown fraction stays at first while its value changes: half full means 50 of 100, but 100 of
// 200.
void SmoothProgressBar::setMaxValue(float value)
{
    m_maxValue = value;
    onTargetValueChanged();
}

void SmoothProgressBar::setMinValue(float value)
{
    m_minValue = value;
    onTargetValueChanged();
}

void SmoothProgressBar::setTargetValue(float value)
{
    m_targetValue = value;
    onTargetValueChanged();
}

// If the minimum lies above the maximum, the maximum wins; std::clamp would be undefined there.
float SmoothProgressBar::targetValue() const { return std::min(std::max(m_targetValue, m_minValue), m_maxValue); }
float SmoothProgressBar::normalizedTargetValue() const
{
    // An empty range counts as full, which also avoids a division by zero.
    return range() == 0 ? 1 : clamp01((m_targetValue - m_minValue) / range());
}
void SmoothProgressBar::setNormalizedTargetValue(float value) { m_targetValue = m_minValue + range() * clamp01(value); }

float SmoothProgressBar::speed() const { return m_isNormalizedSpeed ? range() * m_speed : m_speed; }

void SmoothProgressBar::setSpeed(float unitsEachSecond)
{
    m_isNormalizedSpeed = false;
    m_speed = unitsEachSecond;
}

float SmoothProgressBar::normalizedSpeed() const
{
    if (m_isNormalizedSpeed) return m_speed;
    return range() == 0 ? 0 : m_speed / range();
}

void SmoothProgressBar::setNormalizedSpeed(float lengthsEachSecond)
{
    m_isNormalizedSpeed = true;
    m_speed = lengthsEachSecond;
}

float SmoothProgressBar::smoothedNormalizedValue() const { return clamp01(m_smoothedNormalizedValue); }

// Stored as given; the getter holds it to 0 to 1.
void SmoothProgressBar::setSmoothedNormalizedValue(float value)
{
    m_smoothedNormalizedValue = value;
    onSmoothedValueChanged();
}

float SmoothProgressBar::smoothedValue() const { return m_minValue + range() * smoothedNormalizedValue(); }
void SmoothProgressBar::setSmoothedValue(float value)
{
    setSmoothedNormalizedValue(range() == 0 ? 1 : (value - m_minValue) / range());
}

void SmoothProgressBar::frame()
{
    // At a speed of 50 units, 0.1 seconds give a step of 5, which is 0.025 of a bar from 0 to 200.
    // A normalized speed is a step in fractions already.
    const float step = float(clocks().step()) * m_speed;
    if (m_isNormalizedSpeed)
        setSmoothedNormalizedValue(moveTowards(smoothedNormalizedValue(), normalizedTargetValue(), step));
    else
        setSmoothedValue(moveTowards(smoothedValue(), targetValue(), step));
    // Going through the range and back may leave the last digit off.
    if (!nearlyEqual(smoothedNormalizedValue(), normalizedTargetValue())) return;
    // onTargetValueChanged compares exactly, so a tiny rest would wake the bar again.
    updateToTarget();
    if (autoSleep) setEnabled(false);
}

void SmoothProgressBar::onTargetValueChanged()
{
    // An inactive object jumps to its value at once instead of waking to move there.
    if (!object().isActive())
        updateToTarget();
    else if (smoothedNormalizedValue() != normalizedTargetValue())
        setEnabled(true);
}

void SmoothProgressBar::syncSmoothedValueToUI()
{
    if (!m_FillRect) return;
    const float filled = smoothedNormalizedValue();
    switch (m_direction) {
    case LEFT_TO_RIGHT: return m_FillRect->setAnchors({0, 0}, {filled, 1});
    // The fill hangs on the right edge: 0.3 filled spans 0.7 to 1.
    case RIGHT_TO_LEFT: return m_FillRect->setAnchors({1 - filled, 0}, {1, 1});
    case BOTTOM_TO_TOP: return m_FillRect->setAnchors({0, 0}, {1, filled});
    case TOP_TO_BOTTOM: return m_FillRect->setAnchors({0, 1 - filled}, {1, 1});
    }
}
