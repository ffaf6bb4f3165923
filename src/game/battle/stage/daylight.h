#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class Light;
class Renderer;
class SceneFog;

// Gives a map the light of the hour at which its stage is fought. At noon it looks as it was built.
class Daylight : public Component {
public:
    // What an hour makes of the noon. In between it changes evenly.
    struct Hour {
        float hour = 12;
        float height = 1;      // at which the sun stands, times that of noon
        float further = 0;     // it has gone, in degrees
        Color sun, shade, air; // through which one sees its light, the light of the shade, and haze and sky
        float sight = 1;       // how far one sees, times that of noon

        DESCRIBED(Hour)
    };

    void setHour(float hour); // once; 0 leaves everything as it is

protected:
    void started() override;

private:
    std::vector<Hour> hours; // in their order
    Ref<Light> sun;
    std::vector<Ref<Light>> shade;
    std::vector<Ref<SceneFog>> haze;
    std::vector<Ref<Renderer>> sky;

    DESCRIBED(Daylight, Component)
};
