#pragma once
#include "engine/math/vector.h"
#include "engine/render/device_object.h"
#include <span>
#include <vector>

// How far each bone of a skinned mesh has moved from where it stood when the mesh was built, as the device reads it.
class BonePose {
public:
    void set(std::span<const Matrix4> moved);
    void onDevice();

private:
    std::vector<Vector4> m_Rows; // three for each bone
    bool m_Changed = true;
    DeviceObject m_Buffer{DeviceObject::BUFFER};
};
