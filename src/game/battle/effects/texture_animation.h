#pragma once
#include "engine/object/component.h"
#include "engine/render/renderer.h"

// Plays a picture that consists of many fields, row by row from the top, and then destroys its object.
class TextureAnimation : public Component {
protected:
    void started() override;
    void frame() override;

private:
    int uvAnimationTileX = 24;
    int uvAnimationTileY = 1;
    float framesPerSecond = 10;
    int loopTime = 1; // rounds; 0 repeats for ever
    int currentLoopTime = 0;
    int lastIndex = -1;
    float timer = 0;
    Vector2 size{1, 1}; // of one field
    Ref<Material> mat;

    DESCRIBED(TextureAnimation, Component)
};
