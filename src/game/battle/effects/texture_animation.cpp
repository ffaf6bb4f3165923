/*
 * Shows one field of a texture at a time by scaling the texture to a field and moving its offset.
 * The game's clock chooses the field, so the picture stands while the game is paused. Without a
 * material the rounds are still counted and the object is still destroyed.
 */
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/render/renderer.h"
#include "engine/time/clocks.h"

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

DESCRIBE(TextureAnimation) { FIELDS(uvAnimationTileX, uvAnimationTileY, framesPerSecond, loopTime); }

void TextureAnimation::started()
{
    uvAnimationTileX = std::max(uvAnimationTileX, 1);
    // At least one field each way keeps the divisions below from dividing by zero.
    uvAnimationTileY = std::max(uvAnimationTileY, 1);
    size = {1 / float(uvAnimationTileX), 1 / float(uvAnimationTileY)};
    timer = 0;
    if (auto* renderer = get<Renderer>()) mat = renderer->ownMaterial();
    if (!mat) return;
    mat->setTextureOffset(Material::MAIN_TEXTURE, {0, 1 - size.y});
    mat->setTextureScale(Material::MAIN_TEXTURE, size);
}

void TextureAnimation::frame()
{
    timer += float(clocks().step());
    const int index = int(timer * framesPerSecond) % (uvAnimationTileX * uvAnimationTileY);
    if (index == lastIndex) return;
    lastIndex = index;
    // The first frame already counts as round 1, so with loopTime 1 the second arrival at field 0
    // ends it.
    if (loopTime > 0 && index == 0 && ++currentLoopTime > loopTime) return object().destroy();
    const int column = index % uvAnimationTileX, row = index / uvAnimationTileX;
    // Offsets count from the bottom: with 4 by 2 fields, index 5 is column 1, row 1, at (0.25, 0).
    if (mat) mat->setTextureOffset(Material::MAIN_TEXTURE, {float(column) * size.x, 1 - size.y - float(row) * size.y});
}
