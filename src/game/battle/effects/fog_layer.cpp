#include "game/battle/effects/fog_layer.h"

#include "engine/render/light.h"

DESCRIBE(FogLayer) { FIELDS(EnableFog); }

void FogLayer::beforeDrawing(Camera&)
{
    revertFogState = fog().enabled;
    fog().enabled = EnableFog;
}

void FogLayer::afterDrawing(Camera&) { fog().enabled = revertFogState; }
