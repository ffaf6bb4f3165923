#pragma once
#include "engine/render/device_object.h"
#include "engine/render/view.h"

// The distance from the sun to the nearest surface, for everything near the camera. Whatever lies farther away in the
// same direction is in the shadow.
class ShadowMap {
public:
    // Can be switched off for slow devices; figures keep their round shadows.
    static inline bool areWanted = true;

    // The sun's view of everything that can throw shadows into the first `reach` metres of the camera's picture.
    static View seenBySun(const View& camera, const Vector3& rays, float reach);

    // What is drawn between these calls goes into the map.
    void begin();
    void end();
    // From the world to the place in the map.
    static Matrix4 toMap(const View& sun);

private:
    void make();

    DeviceObject m_Texture{DeviceObject::TEXTURE};
    DeviceObject m_Frame{DeviceObject::FRAME};
    int m_Drawn = 0; // the target to return to
};
