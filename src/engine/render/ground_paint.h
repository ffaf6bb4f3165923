#pragma once
#include "engine/math/color.h"
#include "engine/math/layer_mask.h"
#include "engine/math/vector.h"
#include "engine/render/device_object.h"
#include <vector>

class Mesh;

// Round shadows, marked areas, cracks and rings on the ground. A battle has dozens, so the ground under them is cut out
// and drawn again in one step.
class GroundPaint {
public:
    // Falls along the z axis of `placement`, `depth` metres far.
    struct Spot {
        enum class Kind { Shadow, Mark, Cracks, Ring }; // see blob_shadow.h, ground_mark.h, ground_crack.h, particles.h
        Kind kind = Kind::Shadow;
        Matrix4 placement{1};
        Vector2 halfSize{1, 1};
        float depth = 10;
        Color color;
        LayerMask layers = LayerMask::all();
        float opening = 0, filled = 0; // of a mark; the opening in radians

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
        Vector4 area; // a mark's half width, half length, opening and filled share
        float kind;
    };
    void cut(int axis, float side);

    std::vector<Corner> m_Corners; // three for each triangle
    std::vector<Corner> m_Piece, m_Rest;
    DeviceObject m_Layout{DeviceObject::VERTICES};
    DeviceObject m_Buffer{DeviceObject::BUFFER};
};
