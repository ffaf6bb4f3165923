// Makes the pictures that the game shows of its people, machines and things:
//
//     painter OUTPUT                           makes what is missing or has changed since
//     painter OUTPUT sheet FILE.png COLUMNS WIDTH PICTURE ...     puts finished ones side by side, to look at them
#include "drawing.h"
#include "people.h"
#include "studio.h"

#include "engine/device/files.h"

#include <cstdio>
#include <functional>
#include <yaml-cpp/yaml.h>

static constexpr int HEAD = 256, ICON = 192, CARD_WIDTH = 600, CARD_HEIGHT = 840;
// What a card shows, in the units of the drawings.
static constexpr double CARD_MIDDLE = -80, CARD_WIDE = 300, HEAD_WIDE = 184;

static std::string hex(size_t value)
{
    char text[20];
    std::snprintf(text, sizeof text, "%zx", value);
    return text;
}

// Remembers what each picture was made from, so that only those are made anew that would look different.
class Album {
public:
    explicit Album(std::string folder) : m_Folder(std::move(folder) + "/Pictures/"), m_List(m_Folder + "made.txt")
    {
        std::istringstream lines(readFile(m_List).value_or(""));
        for (std::string name, from; lines >> name >> from; ) m_Before[name] = from;
    }
    void make(const std::string& name, const std::string& from, const std::function<Image()>& draw)
    {
        const std::string mark = hex(std::hash<std::string>()(from));
        m_Now[name] = mark;
        const std::string path = m_Folder + name + ".png";
        if (m_Before[name] == mark && readFile(path)) return;
        makeFolder(path.substr(0, path.rfind('/')));
        if (!writeFile(path, writePng(draw()))) throw std::runtime_error(path + " cannot be written");
        ++made;
    }
    void close() const
    {
        std::string text;
        for (const auto& [name, from] : m_Now) text += name + " " + from + "\n";
        writeFile(m_List, text);
    }
    int made = 0;

private:
    std::string m_Folder, m_List;
    std::map<std::string, std::string> m_Before, m_Now;
};

static std::string ownSource()
{
    std::string all;
    for (const char* name : {"main", "drawing", "people", "studio"}) all += readFile(std::string("tools/pictures/") + name + ".cpp").value_or("");
    return all;
}

static void makePeople(Album& album, const Drawings& drawings, const std::string& code)
{
    const People people(drawings, YAML::LoadFile("content/pictures/people.yaml"));
    const auto make = [&](const std::string& group, const std::string& folder, int id, int series, const std::string& rare) {
        try {
            const People::Person person = people.person(group, id, series);
            const Drawing &ground = drawings.find("ground " + std::to_string(series)), &behind = drawings.find("behind " + std::to_string(series));
            const std::string finish = "finish " + rare, from = people.description(person) + code + ground.source + behind.source + (drawings.has(finish) ? drawings.find(finish).source : "");
            album.make(folder + "/" + std::to_string(id) + "_Card", from, [&] {
                Paper paper(CARD_WIDTH, CARD_HEIGHT, 0, CARD_MIDDLE, CARD_WIDE);
                paper.draw(ground, {{"white", {}}});
                if (drawings.has(finish)) paper.draw(drawings.find(finish), {{"white", {}}});
                people.drawFigure(paper, person);
                return paper.image();
            });
            album.make(folder + "/" + std::to_string(id) + "_Head", from, [&] {
                Paper paper(HEAD, HEAD, 0, 2, HEAD_WIDE);
                paper.draw(behind, {{"white", {}}});
                people.drawHead(paper, person);
                return paper.image();
            });
        } catch (const std::exception& error) {
            throw std::runtime_error(group + " " + std::to_string(id) + ": " + error.what());
        }
    };
    for (const YAML::Node& pilot : YAML::LoadFile("content/tables/pilots.yaml"))
        make("pilots", "Pilots", pilot["pilotInfoId"].as<int>(), pilot["pilotSeriesIndex"].as<int>(), pilot["rare"].as<std::string>());
    for (const YAML::Node& captain : YAML::LoadFile("content/tables/captains.yaml"))
        make("captains", "Captains", captain["shipCaptainInfoId"].as<int>(), captain["shipCaptainSeriesIndex"].as<int>(),
             std::array{"N", "R", "SR", "SSR"}.at(captain["initStar"].as<size_t>()));
}

// As large as it fits around the place.
static void putInto(Paper& paper, const Image& picture, double x, double y, double wide, double high)
{
    high = std::min(high, wide * picture.height / picture.width);
    paper.put(picture, x, y - high / 2, high);
}

// Everything that the figures on a machine's pictures come from.
static std::string modelSource(const std::string& made, const std::string& model)
{
    std::string all;
    for (const char* part : {"", "_body", "_weapon0", "_machine"}) all += readFile(made + "/" + model + part + ".yaml").value_or("");
    // The machine names its movements by what they begin with.
    const size_t ready = all.find("_Ready");
    if (ready != std::string::npos) {
        const size_t begin = all.rfind("Models/", ready);
        all += readFile(made + "/" + all.substr(begin, ready - begin) + "_Ready.yaml").value_or("");
    }
    return all;
}

static void makeMachines(Album& album, const Drawings& drawings, const std::string& code, const std::string& made)
{
    std::unique_ptr<Studio> studio; // building it takes longer than looking whether anything changed
    const auto make = [&](const std::string& folder, const std::string& id, int series, const std::string& rare) {
        const std::string model = "Models/" + folder + "/" + id, finish = "finish " + rare;
        const Drawing &ground = drawings.find("ground " + std::to_string(series)), &behind = drawings.find("behind " + std::to_string(series));
        const std::string from = modelSource(made, model) + code + ground.source + behind.source + (drawings.has(finish) ? drawings.find(finish).source : "");
        std::optional<Studio::Shots> shots;
        const auto film = [&]() -> const Studio::Shots& {
            if (!studio) studio = std::make_unique<Studio>(made);
            if (!shots) shots = studio->film(model);
            return *shots;
        };
        const Palette colors = {{"white", {}}, {"ink", {14, 20, 32, 255}}};
        album.make(folder + "/" + id + "_Card", from, [&] {
            const Image& whole = film().whole;
            Paper paper(CARD_WIDTH, CARD_HEIGHT, 0, CARD_MIDDLE, CARD_WIDE);
            paper.draw(ground, colors);
            if (drawings.has(finish)) paper.draw(drawings.find(finish), colors);
            paper.mark("soft glow white O 0 -90 165 165", colors); // haze between the machine and the land
            if (folder == "Ships") {
                putInto(paper, whole, 0, -76, 284, 320);
                return paper.image();
            }
            const double tall = shots->head.empty() ? 150 : std::clamp(230 + 30 * shots->height, 200.0, 345.0);
            paper.mark("soft ink O 0 -244 96 15", colors);
            paper.mark("soft ink O 0 -244 70 9", colors);
            paper.put(whole, 0, -250, std::min(tall, 310.0 * whole.height / whole.width));
            return paper.image();
        });
        album.make(folder + "/" + id + "_Head", from, [&] {
            Paper paper(HEAD, HEAD, 0, 0, HEAD_WIDE);
            paper.draw(behind, colors);
            const Studio::Shots& shots = film();
            if (shots.head.empty()) putInto(paper, shots.whole, 0, 0, HEAD_WIDE * 0.94, HEAD_WIDE * 0.9);
            else paper.put(shots.head, 0, -HEAD_WIDE / 2, HEAD_WIDE);
            return paper.image();
        });
    };
    static const std::map<std::string, int> SERIES = {{"PAPER", 1}, {"SHEAR", 2}, {"ROCK", 3}};
    for (const YAML::Node& unit : YAML::LoadFile("content/tables/units.yaml"))
        make("Units", unit["charInfoId"].as<std::string>(), unit["tarvexSeriesIndex"].as<int>(SERIES.at(unit["defaultDamageElementType"].as<std::string>())), unit["rare"].as<std::string>());
    for (const YAML::Node& enemy : YAML::LoadFile("content/tables/enemies.yaml")["records"])
        make("Enemies", enemy["charInfoId"].as<std::string>(), 4, enemy["rank"].as<std::string>() == "boss" ? "SR" : "N");
    for (const YAML::Node& ship : YAML::LoadFile("content/tables/ships.yaml"))
        make("Ships", ship["shipInfoId"].as<std::string>(), ship["shipSeriesIndex"].as<int>(), ship["rare"].as<std::string>());
}

static void makeIcons(Album& album, const Drawings& drawings, const std::string& code)
{
    static const std::map<std::string, const char*> RARE = {{"GREEN", "#6FC08A"}, {"BLUE", "#5AA9E6"}, {"PURPLE", "#A98BEB"}, {"ORANGE", "#F5A742"}, {"RED", "#FF6F61"}, {"GOLD", "#FFD873"}};
    Palette colors = {{"white", {250, 246, 240, 255}}, {"ink", {14, 20, 32, 255}}, {"signal", readColor("#FFB454")}};
    const Drawing& ground = drawings.find("ground item");
    for (const YAML::Node& item : YAML::LoadFile("content/tables/items.yaml")) {
        const std::string id = item["itemInfoId"].as<std::string>(), rare = item["itemRare"].as<std::string>(), color = item["icon"][1].as<std::string>();
        const Drawing& drawing = drawings.find("item " + item["icon"][0].as<std::string>());
        colors["rare"] = readColor(RARE.at(rare));
        colors["main"] = readColor(color);
        album.make("Items/" + id, drawing.source + ground.source + rare + color + code, [&] {
            Paper paper(ICON, ICON, 0, 0, 72);
            paper.draw(ground, colors);
            paper.draw(drawing, colors);
            return paper.image();
        });
    }
    for (const auto& kind : YAML::LoadFile("content/tables/skills.yaml")["kinds"]) {
        const std::string name = kind.first.as<std::string>();
        const Drawing& drawing = drawings.find("skill " + name);
        album.make("Skills/" + name, drawing.source + code, [&] {
            Paper paper(ICON, ICON, 0, 0, 68);
            paper.draw(drawing, colors);
            return paper.image();
        });
    }
}

static void saveSheet(const std::string& path, int columns, int width, const std::vector<std::string>& names)
{
    static constexpr int GAP = 6;
    int high = 0;
    std::vector<Image> pictures;
    for (const std::string& name : names) {
        pictures.push_back(readPicture(readFile(name).value_or("")));
        if (pictures.back().empty()) throw std::runtime_error(name + " is no picture");
        high = std::max(high, width * pictures.back().height / pictures.back().width);
    }
    const int rows = (int(names.size()) + columns - 1) / columns, wide = columns * (width + GAP) + GAP, tall = rows * (high + GAP) + GAP;
    Paper paper(wide, tall, wide / 2.0, tall / 2.0, wide);
    paper.mark("#0E1420 M -9 -9 L 9999 -9 L 9999 9999 L -9 9999 Z", {});
    for (int i = 0; i < int(names.size()); ++i) {
        const Image& picture = pictures[size_t(i)];
        paper.put(picture, GAP + width / 2.0 + i % columns * (width + GAP), tall - (i / columns + 1) * (high + GAP), double(width) * picture.height / picture.width);
    }
    if (!writeFile(path, writePng(paper.image()))) throw std::runtime_error(path + " cannot be written");
}

int main(int argc, char** argv)
{
    if (argc != 2 && (argc < 7 || std::string(argv[2]) != "sheet")) return std::puts("painter OUTPUT   or   painter OUTPUT sheet FILE.png COLUMNS WIDTH PICTURE ..."), 2;
    try {
        if (argc > 2) return saveSheet(argv[3], std::stoi(argv[4]), std::stoi(argv[5]), {argv + 6, argv + argc}), 0;
        Drawings drawings;
        for (const char* name : {"heads", "clothes", "things", "grounds", "icons"}) drawings.read(std::string("content/pictures/") + name + ".drawing");
        Album album(argv[1]);
        const std::string code = ownSource();
        makePeople(album, drawings, code);
        makeIcons(album, drawings, code);
        makeMachines(album, drawings, code, argv[1]);
        album.close();
        std::printf("%d pictures made\n", album.made);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
