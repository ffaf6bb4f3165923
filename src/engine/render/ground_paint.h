#pragma once
#include "engine/math/color.h"
#include "engine/math/layer_mask.h"
#include "engine/math/vector.h"
#include "engine/render/device_object.h"
#include <optional>
#include <vector>

class Mesh;

// Round shadows and marked areas on the ground. A battle has dozens, so the ground under them is cut out and drawn
// again in one step.
class GroundPaint {
public:
    // Falls along the z axis of `placement`, `depth` metres far.
    struct Spot {
        static constexpr float CRACKS = -1, RING = -2; // as a mark's opening; see ground_crack.h and particles.h
        struct Mark {                                  // see ground_mark.h
            float opening;
            float filled;
        };
        Matrix4 placement{1};
        Vector2 halfSize{1, 1};
        float depth = 10;
        Color color;
        LayerMask layers = LayerMask::all();
        std::optional<Mark> mark; // none: a round shadow

        Matrix4 box() const; // brings -1..1 to where it can fall
    };

    void clear() { m_Corners.clear(); }
    bool empty() const { return m_Corners.empty(); }
    // Paints one part of a mesh.
    void add(const Spot& spot, Mesh& ground, int part, const Matrix4& world);
    void draw();

private:
    struct Corner {
        Vector3 position;
        Vector3 inside; // the spot's box, from -1 to 1
        Vector4 color;
        Vector4 area; // the mark's half width, half length, opening and filled share; 0 for shadows
    };
    void cut(int axis, float side);

    std::vector<Corner> m_Corners; // three for each triangle
    std::vector<Corner> m_Piece, m_Rest;
    DeviceObject m_Layout{DeviceObject::VERTICES};
    DeviceObject m_Buffer{DeviceObject::BUFFER};
};
