#include "game/channels/store_picture.h"

#include "engine/crypto/bytes.h"
#include "engine/render/texture.h"
#include "engine/scene/resources.h"

std::string StorePicture(const std::string& mark)
{
    const Ref<Texture> picture = Resources::load<Texture>("Pictures/Marks/" + mark);
    return picture ? toBase64(writePng(picture->image())) : std::string();
}
