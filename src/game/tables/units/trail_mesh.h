#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

#include <deque>

class Renderer;
class TrailMeshSample;

// Fading copies of a mesh that a fast unit leaves behind.
class TrailMesh : public Component {
public:
    // Replaces the colours of the template.
    struct SampleCustomization {
        bool customizeColor = false;
        Color startColor;
        Color endColor;

        DESCRIBED(SampleCustomization)
    };

    // `size` is how many copies there may be at once.
    void takeSamples(int size, float intervalTime)
    {
        sampleSize = size;
        sampleIntervalTime = intervalTime;
        isTakingSample = true;
    }
    void stopSamples() { isTakingSample = false; }

    void clearSamples();
    void clearCache();

    Ref<TrailMeshSample> trailSamplePrefab;
    Ref<Renderer> sourceRenderer;
    SampleCustomization sampleCustomization;
    int sampleSize = 7;
    float sampleIntervalTime = 0.08f;
    float fadeOutTime = 0.5f;
    bool isTakingSample = false;

protected:
    void created() override;
    void frame() override;
    void destroyed() override;

private:
    using Samples = std::deque<Ref<TrailMeshSample>>;
    bool canTakeSample() const;
    void takeSample();
    void trim();
    static void drop(Samples& samples);

    Samples sampleQueue; // oldest first
    Samples sampleQueueCache;
    double previousSampleTime = 0;

    DESCRIBED(TrailMesh, Component)
};
