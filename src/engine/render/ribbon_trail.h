#pragma once
#include "engine/render/renderer.h"
#include "engine/render/shapes.h"

// Leaves a strip where its object has been. Each piece of it thins out and fades until it is gone after `time` seconds
// of game time. Time 0 removes the strip, so that something that is used again draws no streak from its last place.
class RibbonTrail : public Renderer {
public:
    float time = 1;
    float startWidth = 0.5f;
    float endWidth = 0;
    Color startColor{1, 1, 1, 0.8f};
    Color endColor{1, 1, 1, 0};
    float pieceLength = 0.1f; // the object leaves a new piece when it has moved so far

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
