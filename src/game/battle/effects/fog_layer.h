#pragma once
#include "engine/object/component.h"
#include "engine/render/notices.h"

// Haze for one camera only, or for all but one.
class FogLayer : public Component, public ICameraHandler {
public:
    void beforeDrawing(Camera&) override;
    void afterDrawing(Camera&) override;

private:
    bool EnableFog = false;
    bool revertFogState = false;

    DESCRIBED(FogLayer, Component)
};
