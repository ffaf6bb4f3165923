#pragma once
#include "engine/event/event.h"
#include "engine/render/renderer.h"
#include "engine/render/shapes.h"

// Lines over the scene, for developers: colliders, ways. All are equally thick on the screen, and faintly visible
// behind other things.
//
// The scene needs this component. Whoever has something to show subscribes and is called in each frame:
//
//     void enabled() override { Wires::onDraw().add(this, &Probe::ShowWay); }
//     void disabled() override { Wires::onDraw().remove(this, &Probe::ShowWay); }
class Wires : public Renderer {
public:
    Wires() { order = 1000; }
    static Event<Wires&>& onDraw();

    // For what is drawn next. The matrix leads to the world.
    Color color;
    Matrix4 matrix{1};

    void line(const Vector3& from, const Vector3& to);
    void ray(const Vector3& from, const Vector3& way) { line(from, from + way); }
    void box(const Vector3& center, const Vector3& size);
    void sphere(const Vector3& center, float radius);
    // Three indices for each triangle; the edge between two of them is drawn once.
    void mesh(std::span<const Vector3> positions, std::span<const uint32_t> triangles);
    void ball(const Vector3& center, float radius); // a solid one

    struct Line {
        Vector3 from, to; // in the world
        Color color;
    };
    const std::vector<Line>& lines() const { return m_Lines; }

    Box bounds() override;
    bool isInView(const View&) override { return true; }
    void draw(DrawList& list) override;

protected:
    void beforeCameras() override;

private:
    struct Ball {
        Vector3 center;
        float radius;
        Color color;
    };
    Vector3 placed(const Vector3& point) const { return Vector3(matrix * Vector4(point, 1)); }
    void circle(const Vector3& center, const Vector3& right, const Vector3& up);

    std::vector<Line> m_Lines;
    std::vector<Ball> m_Balls;
    Shapes m_Strips;

    DESCRIBED(Wires, Renderer)
};
