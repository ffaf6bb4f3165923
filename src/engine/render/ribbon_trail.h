#pragma once
#include "engine/render/renderer.h"
#include "engine/render/shapes.h"

// Leaves a strip behind its object. Each piece becomes thinner and fades for `time` seconds of game time. Time 0
// removes the strip, so that a reused object doesn't draw a line from its former place.
class RibbonTrail : public Renderer {
public:
    float time = 1;
    float startWidth = 0.5f;
    float endWidth = 0;
    Color startColor{1, 1, 1, 0.8f};
    Color endColor{1, 1, 1, 0};
    float pieceLength = 0.1f; // the distance between two points of the strip

    void clear() { m_Points.clear(); }

    Box bounds() override;
    void draw(DrawList& list) override;

protected:
    void beforeCameras() override;
    void disabled() override;

private:
    struct Point {
        Vector3 position;
        double left; // when the object was there
    };
    std::vector<Point> m_Points; // oldest first; the last one moves along with the object
    Shapes m_Strip;

    DESCRIBED(RibbonTrail, Renderer)
};
