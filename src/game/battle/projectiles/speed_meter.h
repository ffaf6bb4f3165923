#pragma once
#include "engine/object/scene_object.h"

// Measures the speed and rotation of its object, since the last frame and as an average of the last few.
class SpeedMeter : public Component {
public:
    static constexpr size_t SAMPLE_MAX_COUNT = 4;

    Vector3 velocity1{0, 0, 0}, velocity2{0, 0, 0};
    float speed1 = 0, speed2 = 0;
    float angularSpeed1 = 0, angularSpeed2 = 0; // degrees a second

protected:
    void frame() override;

private:
    struct PosHist {
        double t;
        Vector3 pos;
        Quaternion rot;
    };
    std::vector<PosHist> m_PosHists; // oldest first

    DESCRIBED(SpeedMeter, Component)
};
