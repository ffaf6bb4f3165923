/*
 * Paints the flat pictures of the interface from sketches that are looked up by name. Each picture
 * goes to Album::make as a name, a text of what it depends on, and a function that paints it on a
 * new Paper. Those functions hold references to the local variables around them, so they can be
 * called only while these live. The palettes give the colour names used in sketches their values.
 */
#include "icons.h"

#include "album.h"
#include "drawing.h"

#include <yaml-cpp/yaml.h>

static constexpr int ICON = 192;

void makeIcons(Album& album, const Sketches& drawings)
{
    // A rarity in the items table that isn't among these keys makes at() throw, which ends the
    // whole run.
    static const std::map<std::string, const char*> RARE = {{"GREEN", "#6FC08A"},  {"BLUE", "#5AA9E6"},
                                                            {"PURPLE", "#A98BEB"}, {"ORANGE", "#F5A742"},
                                                            {"RED", "#FF6F61"},    {"GOLD", "#FFD873"}};
    // One palette serves the whole loop: "rare" and "main" are overwritten for each item before
    // its picture is made.
    Palette colors = {{"white", {250, 246, 240, 255}}, {"ink", {14, 20, 32, 255}}, {"signal", readColor("#FFB454")}};
    const Sketch& ground = drawings.find("ground item");
    for (const YAML::Node& item : YAML::LoadFile("content/tables/items.yaml")) {
        const std::string rare = item["itemRare"].as<std::string>(), color = item["icon"][1].as<std::string>();
        const Sketch& drawing = drawings.find("item " + item["icon"][0].as<std::string>());
        colors["rare"] = readColor(RARE.at(rare));
        colors["main"] = readColor(color);
        // Rarity and colour are part of the text because they change the palette while the
        // sketches stay the same.
        album.make("Items/" + item["itemInfoId"].as<std::string>(), drawing.source + ground.source + rare + color, [&] {
            // The last number is the breadth of the paper in units of the drawing: 72 units on 192
            // pixels, so about 2.7 pixels for each.
            Paper paper(ICON, ICON, 0, 0, 72);
            paper.draw(ground, colors);
            paper.draw(drawing, colors);
            return paper.image();
        });
    }
    for (const auto& kind : YAML::LoadFile("content/tables/skills.yaml")["kinds"]) {
        const std::string name = kind.first.as<std::string>();
        const Sketch& drawing = drawings.find("skill " + name);
        album.make("Skills/" + name, drawing.source, [&] {
            Paper paper(ICON, ICON, 0, 0, 68);
            paper.draw(drawing, colors);
            return paper.image();
        });
    }
}

void makeMarks(Album& album, const Sketches& drawings)
{
    const Palette colors = {
        {"white", {250, 246, 240, 255}}, {"ink", {14, 20, 32, 255}}, {"signal", readColor("#FFB454")}};
    // Size in pixels, then the breadth in units. A badge has 128 pixels for 64 units, so 2 for
    // each, and its 64 pixels of height show 32 units.
    static constexpr struct {
        const char* kind;
        int width, height;
        double wide;
    } KINDS[] = {{"badge", 128, 64, 64},  {"frame", 192, 192, 96}, {"base", 192, 192, 96},   {"money", 128, 128, 64},
                 {"rank", 128, 128, 66},  {"node", 192, 192, 96},  {"medal", 128, 128, 100}, {"egg", 400, 400, 200},
                 {"card", 288, 200, 144}, {"safe", 512, 512, 68}};
    for (const auto& [kind, width, height, wide] : KINDS)
        for (const std::string& name : drawings.named(kind)) {
            const Sketch& drawing = drawings.find(kind + (" " + name));
            // The first letter becomes a capital and kind + 1 is the rest of the word: "badge"
            // with the name "x" gives Marks/Badge_x.
            album.make("Marks/" + std::string(1, char(std::toupper(*kind))) + (kind + 1) + "_" + name, drawing.source,
                       [&] {
                           Paper paper(width, height, 0, 0, wide);
                           paper.draw(drawing, colors);
                           return paper.image();
                       });
        }
}

// Coins on a mound: each heap is a row higher than the one before, with one coin upright on top.
static Image heapOf(int rows, const Sketches& drawings)
{
    const Sketch &coin = drawings.find("coin lying"), &top = drawings.find("money Goldcoin");
    constexpr double WIDE = 160, LOW = -46;
    Paper paper(320, 224, 0, 0, WIDE);
    // Both distances shrink once a heap would grow too big. With 3 rows they are 22 and 9; with 8
    // rows they are 128 / 9 = 14.2 and 62 / 8 = 7.75, so the highest row is at most 62 above the
    // lowest.
    const double step = std::min(22.0, 128.0 / (rows + 1)), rise = std::min(9.0, 62.0 / rows);
    // Each row has one coin less than the row below it, down to a single one: for rows = 2 that
    // makes 3, 2 and 1.
    for (int row = 0; row <= rows; ++row)
        for (int place = 0; place <= rows - row; ++place) {
            const double aside = (place * 7 + row * 5) % 4 - 1.5; // uneven, since nobody has stacked them
            // Subtracting half of the row's length centres it; 2.0 keeps the half that an integer
            // division would lose.
            paper.draw(coin, {}, {.x = (place - (rows - row) / 2.0) * step + aside, .y = LOW + row * rise + aside / 2});
        }
    paper.draw(top, {{"white", {250, 246, 240, 255}}},
               {.x = 0, .y = LOW + (rows + 1) * rise + 9, .scale = 0.42, .turn = rows % 2 ? 12.0 : -9.0});
    return paper.image();
}

// For the screens of stores and of other apps, in the sizes that they ask for.
void makeStorePictures(Album& album, const Sketches& drawings)
{
    const Palette colors = {{"white", {250, 246, 240, 255}},
                            {"ink", {14, 20, 32, 255}},
                            {"signal", readColor("#FFB454")},
                            {"rare", readColor("#FFB454")},
                            {"main", readColor("#FFD873")}};
    const Sketch &coin = drawings.find("money Goldcoin"), &lamp = drawings.find("item lamp"),
                 &ground = drawings.find("ground item"), &lying = drawings.find("coin lying");
    album.make("Marks/Store_Coin", coin.source, [&] {
        Paper paper(50, 50, 0, 0, 60);
        paper.draw(coin, colors);
        return paper.image();
    });
    album.make("Marks/Store_Share", lamp.source + ground.source, [&] {
        Paper paper(114, 114, 0, 0, 72);
        paper.draw(ground, colors);
        paper.draw(lamp, colors);
        return paper.image();
    });
    for (int heap = 1; heap <= 8; ++heap)
        album.make("Marks/Heap_" + std::to_string(heap), coin.source + lying.source,
                   [&] { return heapOf(heap, drawings); });
}

// The middle of the paper is 0 0, so a drawing shows from -800 to 800 across and from -480 to 480
// in height.
void makePlaces(Album& album, const Sketches& drawings)
{
    constexpr int WIDTH = 1600, HEIGHT = 960; // as in the drawings, one pixel for each unit
    for (const std::string& name : drawings.named("place")) {
        const Sketch& drawing = drawings.find("place " + name);
        album.make("Places/" + name, drawing.source, [&] {
            Paper paper(WIDTH, HEIGHT, 0, 0, WIDTH);
            paper.draw(drawing, {{"white", {250, 246, 240, 255}}});
            return paper.image();
        });
    }
}
