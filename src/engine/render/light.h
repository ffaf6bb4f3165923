#pragma once
#include "engine/object/component.h"
#include "engine/render/registry.h"
#include "engine/render/view.h"

// Light for all that stands on certain layers, so that a scene that is added to another one does not light it too.
class Light : public Component {
public:
    enum class Kind {
        Directional, // along the object's forward axis, everywhere the same
        Ambient,     // from all sides; the newest one counts
    };

    static std::vector<LightSource> shining();

    Kind kind = Kind::Directional;
    Color color{1, 0.96f, 0.88f, 1};
    LayerMask layers = LayerMask::all();
    float shadows = 0; // are seen so far from the eye; one light of a scene throws them

protected:
    void enabled() override;
    void disabled() override;

    DESCRIBED(Light, Component)
};
ENUM_NAMES(Light::Kind, Directional, Ambient)

// The fog of the moment, read whenever a camera draws; anybody may change it.
Fog& fog();

// Brings a scene's own fog while it runs.
class SceneFog : public Component {
public:
    Fog settings() const { return {true, color, start, end}; }

    Color color{0.62f, 0.72f, 0.8f, 1};
    float start = 50; // where the haze begins, and where nothing else is left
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
