#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class Renderer;

// The ribbon that something fast leaves behind.
class TrailMesh : public Component {
public:
    // Colours of a unit's own.
    struct SampleCustomization {
        bool customizeColor = false;
        Color startColor;
        Color endColor;

        DESCRIBED(SampleCustomization)
    };

    Ref<Renderer> sourceRenderer;
    SampleCustomization sampleCustomization;

    void takeSamples(int sampleSize, float sampleIntervalTime)
    {
        m_SampleSize = sampleSize;
        m_SampleIntervalTime = sampleIntervalTime;
        m_IsTakingSample = true;
    }
    void stopSamples() { m_IsTakingSample = false; }

protected:
    int m_SampleSize = 1;
    float m_SampleIntervalTime = 0;
    bool m_IsTakingSample = false;

    DESCRIBED(TrailMesh, Component)
};
