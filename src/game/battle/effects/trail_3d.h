#pragma once
#include "engine/object/component.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/notices.h"

#include <deque>

// The trail of a weapon: a ribbon between two points of its edge.
class Trail3D : public Component, public IDrawHandler {
public:
    bool isTakingSample = false;
    float fadeOutTime = 0.3f;
    int sampleSize = 30; // pairs of points at most

    void clearSamples();

    void aboutToBeDrawn() override { buildMesh(); }

protected:
    void created() override;
    void frame() override;

private:
    struct TrailSample {
        Vector3 outwardPoint, inwardPoint; // in the world
        double pointTime;
    };
    void takeSample();
    void trim();
    void buildMesh();

    Vector3 outwardLocalPos{0, 0, 1}, inwardLocalPos{0, 0, 0};
    Color outwardStartColor, outwardEndColor{1, 1, 1, 0};
    Color inwardStartColor{1, 1, 1, 0.5f}, inwardEndColor{1, 1, 1, 0};
    std::deque<TrailSample> sampleQueue; // oldest first

    // rebuilt for each frame
    Ref<Mesh> m_Strip;

    DESCRIBED(Trail3D, Component)
};
