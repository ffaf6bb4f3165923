/*
 * Registers lights while they are enabled, so that `shining` can list them for drawing, and turns
 * the shared fog off when the scene that set it ends.
 */
#include "engine/render/light.h"

#include "engine/object/scene_object.h"
#include "engine/object/static.h"

DESCRIBE(Light) { FIELDS(kind, color, layers, shadows); }
DESCRIBE(SceneFog) { FIELDS(color, start, end); }

static Registry<Light> lights;
static Static<Fog> presentFog;

Fog& fog() { return *presentFog; }

void Light::enabled() { lights.add(this); }
void Light::disabled() { lights.remove(this); }

// Reads the lights anew at each call, so one that turns or changes its color needs no further
// notice.
std::vector<LightSource> Light::shining()
{
    std::vector<LightSource> sources;
    for (const Light* light : lights.running())
        sources.push_back(
            {light->kind == Kind::Ambient, light->object().forward(), light->color, light->layers, light->shadows});
    return sources;
}

void SceneFog::disabled()
{
    // Another scene may have set its own fog meanwhile.
    if (fog() == settings()) fog().enabled = false;
}
