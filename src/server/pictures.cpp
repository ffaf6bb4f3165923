#include "server/pictures.h"

#include "engine/crypto/digest.h"
#include "engine/device/files.h"
#include "engine/render/image.h"

#include <map>

static constexpr int SHIPS = 12, FIRST_SHIP = 5001;

static std::string middleOf(const Image& card, int height)
{
    if (card.empty()) return "";
    Image banner(card.width, height);
    const uint8_t* top = card.at(0, card.height / 2 - banner.height / 2);
    std::copy_n(top, banner.pixels.size(), banner.pixels.begin());
    return writePng(banner);
}

static std::string makePicture(const std::string& name)
{
    if (name.starts_with("together"))
        return middleOf(readPicture(readFile("build/made/Pictures/Places/8.png").value_or("")), 640);
    const std::string ship = "build/made/Pictures/Ships/" + std::to_string(FIRST_SHIP + md5(name).bytes[0] % SHIPS);
    if (name.starts_with("logo")) return readFile(ship + "_Head.png").value_or("");

    static std::map<std::string, std::string> s_Banners; // by ship, as drawing takes long
    std::string& known = s_Banners[ship];
    if (!known.empty()) return known;
    // Cuts the middle out of the card: a banner is as wide but lower.
    return known = middleOf(readPicture(readFile(ship + "_Card.png").value_or("")), 240);
}

std::string pictureNamed(const std::string& name)
{
    static std::map<std::string, std::string> made; // drawing takes long
    std::string& picture = made[name];
    if (picture.empty()) picture = makePicture(name);
    return picture;
}
