#pragma once
#include "engine/render/device_object.h"
#include "engine/render/view.h"

// How far the sun's rays get around what a camera looks at. Whatever lies behind something else, seen from the sun, is
// in its shadow.
class ShadowMap {
public:
    // Not on a device that is too slow: round spots have to do there.
    static inline bool areWanted = true;

    // What the sun sees: all that throws shadows into the first `reach` metres of the camera's picture.
    static View seenBySun(const View& camera, const Vector3& rays, float reach);

    // Between the two everything is drawn into the map.
    void begin();
    void end();
    // Brings a place in the world to where its shadow is looked up.
    static Matrix4 toMap(const View& sun);

private:
    void make();

    DeviceObject m_Texture{DeviceObject::TEXTURE};
    DeviceObject m_Frame{DeviceObject::FRAME};
    int m_Drawn = 0; // where the picture went before
};
