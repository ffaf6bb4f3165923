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
