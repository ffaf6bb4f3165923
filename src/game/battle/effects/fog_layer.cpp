/*
 * Sets the shared fog switch before its camera draws and puts the earlier value back afterwards.
 * There is room for one earlier value, so each beforeDrawing() needs its afterDrawing() before the
 * next.
 */
#include "engine/object/component.h"
#include "engine/render/light.h"
#include "engine/render/notices.h"

// Switches the fog on or off for this camera only.
class FogLayer : public Component, public ICameraHandler {
public:
    void beforeDrawing(Camera&) override;
    void afterDrawing(Camera&) override;

private:
    bool EnableFog = false;
    bool revertFogState = false;

    DESCRIBED(FogLayer, Component)
};

DESCRIBE(FogLayer) { FIELDS(EnableFog); }

void FogLayer::beforeDrawing(Camera&)
{
    revertFogState = fog().enabled;
    fog().enabled = EnableFog;
}

void FogLayer::afterDrawing(Camera&) { fog().enabled = revertFogState; }
