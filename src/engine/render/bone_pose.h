#pragma once
#include "engine/math/vector.h"
#include "engine/render/device_object.h"
#include <span>
#include <vector>

class Mesh;

// Where the bones of a skinned mesh stand now, each seen from where it stood when the mesh was built.
class BonePose {
public:
    // The placements of the bones in the world.
    void set(std::span<const Matrix4> bones, const Mesh& mesh);
    // Where a vertex of the mesh stands in the world.
    Vector3 place(const Mesh& mesh, size_t vertex) const;
    void onDevice();

private:
    std::vector<Vector4> m_rows; // three for each bone
    bool m_changed = true;
    DeviceObject m_buffer{DeviceObject::BUFFER};
};
