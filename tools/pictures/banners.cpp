/*
 * Composes each banner of a table from a ground, pilots and machines, and hands it to the album
 * together with a text of what it shows. The drawing itself waits in a function that the album
 * calls only when the picture has to be made. Pilots are drawn from sketches, while machines are
 * filmed in a studio.
 */
#include "banners.h"

#include "album.h"
#include "drawing.h"
#include "people.h"
#include "studio.h"

#include <optional>
#include <yaml-cpp/yaml.h>

namespace {

const Palette COLORS = {{"white", {}}, {"ink", {14, 20, 32, 255}}};
constexpr int HEIGHT = 540;
constexpr double WIDE = 320, MIDDLE = 2; // the part of the ground that is shown
constexpr double STANDS = -52;           // height at which machines stand

// A model that begins with a digit is a pilot, anything else a path below Models/. For a machine
// `high` is its height on the paper, for a pilot it becomes a scale: 120 gives 120 / 240 = 0.5.
struct Figure {
    const char* model; // or a pilot, by number
    double x, high;
};
struct Banner {
    const char* name;
    int ground;
    bool isBroad;                // 2 to 1, else 16 to 9
    std::vector<Figure> figures; // the farthest first
};

// In the order in which the loading scene knows them.
const Banner BANNERS[] = {
    {"Basic1", 0, false, {{"Units/1004", 104, 84}, {"Units/1009", -96, 92}, {"Units/1003", 34, 112}}},
    {"Basic2", 2, false, {{"Enemies/2102", -70, 128}, {"Units/1031", 62, 96}}},
    {"Newcomer", 1, true, {{"Units/1001", 70, 104}, {"2001", -92, 118}}},
    {"Level12", 3, true, {{"Units/1005", -100, 78}, {"Units/1015", 104, 80}, {"Units/1009", 20, 108}}},
    {"SevenDay", 0, true, {{"Units/1058", 78, 108}, {"2002", -88, 118}}},
    {"Daily", 4, true, {{"Enemies/2003", -88, 90}, {"Units/1002", 58, 104}}},
    {"Vip1", 5, true, {{"Ships/5001", 10, 70}}},
    {"Vip2", 2, true, {{"Units/1157", 40, 128}}},
    {"PilotRare", 1, false, {{"2085", -78, 132}, {"2107", 10, 126}, {"2121", 96, 130}}},
    {"UnitRare", 4, false, {{"Units/1139", -78, 112}, {"Units/1188", 60, 124}}},
    {"Gift", 3, true, {{"Units/1062", 84, 104}, {"Units/1068", -84, 104}}},
};

}

void makeBanners(Album& album, const Sketches& drawings, const std::string& made)
{
    const People people(drawings, YAML::LoadFile("content/pictures/people.yaml"));
    std::optional<Studio> studio;
    for (const Banner& banner : BANNERS) {
        const Sketch& ground = drawings.find("ground " + std::to_string(banner.ground));
        // The album's mark does not cover the code of this file, so the numbers go into the text:
        // a figure that moves changes the mark.
        std::string from = ground.source + std::to_string(STANDS);
        for (const Figure& figure : banner.figures)
            from += std::string(figure.model) + std::to_string(figure.x) + std::to_string(figure.high);
        album.make(std::string("Loading/") + banner.name, from, [&] {
            // 1080 or 960 pixels. The multiplication has to come first, since 16 / 9 alone would
            // be 1 in whole numbers.
            const int width = banner.isBroad ? 2 * HEIGHT : HEIGHT * 16 / 9;
            Paper paper(width, HEIGHT, 0, MIDDLE, WIDE);
            paper.draw(ground, COLORS);
            for (const Figure& figure : banner.figures) {
                if (std::isdigit(figure.model[0])) {
                    people.drawFigure(paper, people.person("pilots", std::stoi(figure.model), 0), figure.x, -14,
                                      figure.high / 240);
                    continue;
                }
                // Made for the first machine that is really drawn and kept for the other banners.
                if (!studio) studio.emplace(made);
                // The shadow comes before the machine, which then covers it, and grows with it: a
                // height of 112 makes it 1.12 times as large.
                paper.mark("soft ink O 0 0 26 4", COLORS, {.x = figure.x, .y = STANDS + 2, .scale = figure.high / 100});
                paper.put(studio->film(std::string("Models/") + figure.model).whole, figure.x, STANDS, figure.high);
            }
            return paper.image();
        });
    }
}
