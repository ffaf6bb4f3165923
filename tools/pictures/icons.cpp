#include "icons.h"

#include "album.h"
#include "drawing.h"

#include <yaml-cpp/yaml.h>

static constexpr int ICON = 192;

void makeIcons(Album& album, const Drawings& drawings)
{
    static const std::map<std::string, const char*> RARE = {{"GREEN", "#6FC08A"},  {"BLUE", "#5AA9E6"},
                                                            {"PURPLE", "#A98BEB"}, {"ORANGE", "#F5A742"},
                                                            {"RED", "#FF6F61"},    {"GOLD", "#FFD873"}};
    Palette colors = {{"white", {250, 246, 240, 255}}, {"ink", {14, 20, 32, 255}}, {"signal", readColor("#FFB454")}};
    const Drawing& ground = drawings.find("ground item");
    for (const YAML::Node& item : YAML::LoadFile("content/tables/items.yaml")) {
        const std::string rare = item["itemRare"].as<std::string>(), color = item["icon"][1].as<std::string>();
        const Drawing& drawing = drawings.find("item " + item["icon"][0].as<std::string>());
        colors["rare"] = readColor(RARE.at(rare));
        colors["main"] = readColor(color);
        album.make("Items/" + item["itemInfoId"].as<std::string>(), drawing.source + ground.source + rare + color, [&] {
            Paper paper(ICON, ICON, 0, 0, 72);
            paper.draw(ground, colors);
            paper.draw(drawing, colors);
            return paper.image();
        });
    }
    for (const auto& kind : YAML::LoadFile("content/tables/skills.yaml")["kinds"]) {
        const std::string name = kind.first.as<std::string>();
        const Drawing& drawing = drawings.find("skill " + name);
        album.make("Skills/" + name, drawing.source, [&] {
            Paper paper(ICON, ICON, 0, 0, 68);
            paper.draw(drawing, colors);
            return paper.image();
        });
    }
}

void makeMarks(Album& album, const Drawings& drawings)
{
    const Palette colors = {
        {"white", {250, 246, 240, 255}}, {"ink", {14, 20, 32, 255}}, {"signal", readColor("#FFB454")}};
    static constexpr struct {
        const char* kind;
        int width, height;
        double wide;
    } KINDS[] = {{"badge", 128, 64, 64}, {"frame", 192, 192, 96}, {"base", 192, 192, 96},   {"money", 128, 128, 64},
                 {"rank", 128, 128, 66}, {"node", 192, 192, 96},  {"medal", 128, 128, 100}, {"egg", 400, 400, 200}};
    for (const auto& [kind, width, height, wide] : KINDS)
        for (const std::string& name : drawings.named(kind)) {
            const Drawing& drawing = drawings.find(kind + (" " + name));
            album.make("Marks/" + std::string(1, char(std::toupper(*kind))) + (kind + 1) + "_" + name, drawing.source,
                       [&] {
                           Paper paper(width, height, 0, 0, wide);
                           paper.draw(drawing, colors);
                           return paper.image();
                       });
        }
}

void makePlaces(Album& album, const Drawings& drawings)
{
    constexpr int WIDTH = 1600, HEIGHT = 960; // as broad as they are drawn
    for (const std::string& name : drawings.named("place")) {
        const Drawing& drawing = drawings.find("place " + name);
        album.make("Places/" + name, drawing.source, [&] {
            Paper paper(WIDTH, HEIGHT, 0, 0, WIDTH);
            paper.draw(drawing, {{"white", {250, 246, 240, 255}}});
            return paper.image();
        });
    }
}
