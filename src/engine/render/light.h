#pragma once
#include "engine/object/component.h"
#include "engine/render/registry.h"
#include "engine/render/view.h"

// A light for everything on certain layers, so that one scene's lights don't shine on another scene.
class Light : public Component {
public:
    enum class Kind {
        Directional, // parallel rays along the object's forward axis
        Ambient,     // from all sides; if there are several, the newest one
    };

    static std::vector<LightSource> shining();

    Kind kind = Kind::Directional;
    Color color{1, 0.96f, 0.88f, 1};
    LayerMask layers = LayerMask::all();
    float shadows = 0; // visible up to this distance from the camera; only one light of a scene can have them

protected:
    void enabled() override;
    void disabled() override;

    DESCRIBED(Light, Component)
};
ENUM_NAMES(Light::Kind, Directional, Ambient)

// The present fog. It is read whenever a camera draws, and may be changed at any time.
Fog& fog();

// Sets the fog of a scene while that is open.
class SceneFog : public Component {
public:
    Fog settings() const { return {true, color, start, end}; }

    Color color{0.62f, 0.72f, 0.8f, 1};
    float start = 50; // where the haze begins, and where it hides everything
    float end = 300;

protected:
    void enabled() override { fog() = settings(); }
    void disabled() override;
    void fieldsWritten() override
    {
        if (isActiveAndEnabled()) fog() = settings();
    }

    DESCRIBED(SceneFog, Component)
};
