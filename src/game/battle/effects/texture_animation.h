#pragma once
#include "engine/object/component.h"
#include "engine/render/renderer.h"

// Turns the pages of a picture with many fields, row after row from the top, and then goes.
class TextureAnimation : public Component {
protected:
    void started() override;
    void frame() override;

private:
    int uvAnimationTileX = 24;
    int uvAnimationTileY = 1;
    float framesPerSecond = 10;
    int loopTime = 1; // how often; 0 goes on for ever
    int currentLoopTime = 0;
    int lastIndex = -1;
    float timer = 0;
    Vector2 size{1, 1}; // of one field
    Ref<Material> mat;

    DESCRIBED(TextureAnimation, Component)
};
