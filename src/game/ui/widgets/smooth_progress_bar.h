#pragma once
#include "engine/object/component.h"

class UIRect;

// A bar that moves towards its value at an even speed, and sleeps once it is there.
class SmoothProgressBar : public Component {
public:
    float maxValue() const { return m_maxValue; }
    void setMaxValue(float value);
    float minValue() const { return m_minValue; }
    void setMinValue(float value);
    // Held to the range.
    float targetValue() const;
    void setTargetValue(float value);
    float normalizedTargetValue() const;        // 1 for an empty range
    void setNormalizedTargetValue(float value); // wakes nobody: write `targetValue`

    // In units of the value, or in lengths of the bar: what was written last counts.
    float speed() const;
    void setSpeed(float unitsEachSecond);
    float normalizedSpeed() const;
    void setNormalizedSpeed(float lengthsEachSecond);

    // What is shown now.
    float smoothedNormalizedValue() const;
    void setSmoothedNormalizedValue(float value);
    float smoothedValue() const;
    void setSmoothedValue(float value);
    void updateToTarget() { setSmoothedNormalizedValue(normalizedTargetValue()); }

protected:
    void started() override { updateToTarget(); }
    void frame() override;
    virtual void onTargetValueChanged();
    virtual void onSmoothedValueChanged() { syncSmoothedValueToUI(); }
    virtual void syncSmoothedValueToUI();

private:
    enum Direction { LEFT_TO_RIGHT, RIGHT_TO_LEFT, BOTTOM_TO_TOP, TOP_TO_BOTTOM };
    float range() const { return m_maxValue - m_minValue; }

    Ref<UIRect> m_FillRect;
    int m_direction = LEFT_TO_RIGHT;
    float m_minValue = 0;
    float m_maxValue = 1;
    float m_targetValue = 1;
    bool m_isNormalizedSpeed = true;
    float m_speed = 1;
    float m_smoothedNormalizedValue = 1;
    bool autoSleep = true;

    DESCRIBED(SmoothProgressBar, Component)
};
