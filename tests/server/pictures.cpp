/*
 * Paints a PNG from nothing but its name and keeps each one in memory, so a name is painted once.
 */
#include "pictures.h"

#include "engine/crypto/digest.h"
#include "engine/render/image.h"

#include <map>

static std::string paint(const std::string& name)
{
    const bool isLogo = name.starts_with("logo");
    Image picture(isLogo ? 128 : 600, isLogo ? 128 : 240);
    const Hash128 colours = md5(name);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            // Slanted bands: x + y = 47 gives 0, 48 gives 3, the second colour's first byte.
            const size_t colour = (x + y) / 48 % 2 * 3; // folds, as on everything of the house
            // Halving and adding 32 keeps each part between 32 and 159.
            for (size_t part = 0; part < 3; ++part)
                picture.at(x, y)[part] = uint8_t(32 + colours.bytes[colour + part] / 2);
            picture.at(x, y)[3] = 255;
        }
    return writePng(picture);
}

std::string pictureNamed(const std::string& name)
{
    static std::map<std::string, std::string> painted;
    std::string& picture = painted[name];
    if (picture.empty()) picture = paint(name);
    return picture;
}
