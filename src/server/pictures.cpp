#include "server/pictures.h"

#include "engine/crypto/digest.h"
#include "engine/device/files.h"
#include "engine/render/image.h"

#include <cstdlib>
#include <map>

// The others are too tall for a banner: one would only see a sail, a wall or a deck.
static constexpr int SHIPS[] = {5001, 5002, 5003, 5004, 5008, 5009, 5012};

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
    // What is sold shows no ship, or players would expect to get it.
    const auto numberAfter = [&](std::string_view word) { return std::to_string(std::atoi(&name[word.size()])); };
    if (name.starts_with("machine-"))
        return readFile("build/made/Pictures/Units/" + numberAfter("machine-") + "_Card.png").value_or("");
    if (name.starts_with("place-"))
        return readFile("build/made/Pictures/Places/" + numberAfter("place-") + ".png").value_or("");
    if (name.starts_with("together") || name.starts_with("return")) // a ship would be cut to pieces on such broad pages
        return middleOf(readPicture(readFile("build/made/Pictures/Places/8.png").value_or("")), 640);
    const std::string ship =
        "build/made/Pictures/Ships/" + std::to_string(SHIPS[md5(name).bytes[0] % std::size(SHIPS)]);
    if (name.starts_with("logo")) return readFile(ship + "_Head.png").value_or("");

    // The middle of the card, with the whole ship; among the lines of the news it has to be lower.
    const int height = name.starts_with("news") ? 240 : 450;
    static std::map<std::pair<std::string, int>, std::string> s_Banners; // by ship, as drawing takes long
    std::string& known = s_Banners[{ship, height}];
    if (!known.empty()) return known;
    return known = middleOf(readPicture(readFile(ship + "_Card.png").value_or("")), height);
}

std::string pictureNamed(const std::string& name)
{
    static std::map<std::string, std::string> made; // drawing takes long
    std::string& picture = made[name];
    if (picture.empty()) picture = makePicture(name);
    return picture;
}
