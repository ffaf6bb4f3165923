#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class Light;
class Renderer;
class SceneFog;

// Changes the light of a map to the hour of the stage. Maps are built for noon.
class Daylight : public Component {
public:
    // Changes at a certain hour, relative to noon. Hours in between are interpolated.
    struct Hour {
        float hour = 12;
        float height = 1;      // height of the sun, times that at noon
        float further = 0;     // degrees that the sun has moved since noon
        Color sun, shade, air; // factors for the colours of sunlight, ambient light, and haze and sky
        float sight = 1;       // visibility, times that at noon

        DESCRIBED(Hour)
    };

    void setHour(float hour); // call it once; 0 changes nothing

protected:
    void started() override;

private:
    std::vector<Hour> hours; // sorted by hour
    Ref<Light> sun;
    std::vector<Ref<Light>> shade;
    std::vector<Ref<SceneFog>> haze;
    std::vector<Ref<Renderer>> sky;

    DESCRIBED(Daylight, Component)
};
