/*
 * Makes a card and a head for each pilot, captain, unit, enemy and ship in the tables. A row gives
 * an id, a series and a rarity; the last two choose the backdrop, and its sketches together with
 * those of the person or the files of the model form the text by which the album knows whether to
 * draw. People are drawn from sketches, while machines are filmed in a studio and their picture is
 * put on the paper.
 */
#include "cards.h"

#include "album.h"
#include "drawing.h"
#include "people.h"
#include "studio.h"

#include "engine/device/files.h"

#include <algorithm>
#include <array>
#include <optional>
#include <stdexcept>
#include <yaml-cpp/yaml.h>

static constexpr int FACE = 256, CARD_WIDTH = 600, CARD_HEIGHT = 840;
// What they show, in the units of the drawings.
static constexpr double CARD_MIDDLE = -80, CARD_WIDE = 300, FACE_WIDE = 184;
// A card is 300 units wide and so 420 high, from -290 to 130 around its middle. Machines therefore
// stand 40 units above its lower edge.
static constexpr double GROUND = -250; // where machines stand

// The background of cards and faces: one for each series, with the decoration of a rarity.
class Backdrop {
public:
    // A rarity without a finish is allowed and leaves the card plain. The sketches are kept by
    // reference or pointer, so `drawings` has to outlive the backdrop.
    Backdrop(const Sketches& drawings, int series, const std::string& rare, bool mirrored)
        : m_Card(drawings.find("ground " + std::to_string(series))),
          m_Face(drawings.find("behind " + std::to_string(series))),
          m_Finish(drawings.has("finish " + rare) ? &drawings.find("finish " + rare) : nullptr), m_Mirrored(mirrored)
    {
    }
    // Mirroring is not part of it, because it follows from the id, which the name of the picture
    // already holds.
    std::string source() const { return m_Card.source + m_Face.source + (m_Finish ? m_Finish->source : ""); }

    void drawCard(Paper& paper) const
    {
        paper.draw(m_Card, COLORS, {.mirrored = m_Mirrored});
        // Lies over the ground and is never mirrored with it.
        if (m_Finish) paper.draw(*m_Finish, COLORS);
    }
    void drawFace(Paper& paper) const { paper.draw(m_Face, COLORS, {.mirrored = m_Mirrored}); }

    static const Palette COLORS;

private:
    const Sketch &m_Card, &m_Face;
    const Sketch* m_Finish;
    bool m_Mirrored;
};
const Palette Backdrop::COLORS = {{"white", {}}, {"ink", {14, 20, 32, 255}}};

// ---- people

void makePeople(Album& album, const Sketches& drawings)
{
    const People people(drawings, YAML::LoadFile("content/pictures/people.yaml"));
    // The album calls the drawing functions before make() returns, so they can hold the person and
    // the backdrop by reference.
    const auto make = [&](const std::string& group, const std::string& folder, int id, int series,
                          const std::string& rare) {
        try {
            const People::Person person = people.person(group, id, series);
            // Odd ids are mirrored: 2001 is, 2002 is not.
            const Backdrop backdrop(drawings, series, rare, id % 2);
            const std::string name = folder + "/" + std::to_string(id),
                              from = people.description(person) + backdrop.source();
            album.make(name + "_Card", from, [&] {
                Paper paper(CARD_WIDTH, CARD_HEIGHT, 0, CARD_MIDDLE, CARD_WIDE);
                backdrop.drawCard(paper);
                people.drawFigure(paper, person);
                return paper.image();
            });
            album.make(name + "_Head", from, [&] {
                Paper paper(FACE, FACE, 0, 2, FACE_WIDE);
                backdrop.drawFace(paper);
                people.drawHead(paper, person);
                return paper.image();
            });
        } catch (const std::exception& error) {
            // Says which row failed, as in "pilots 2001: ...".
            throw std::runtime_error(group + " " + std::to_string(id) + ": " + error.what());
        }
    };
    for (const YAML::Node& pilot : YAML::LoadFile("content/tables/pilots.yaml"))
        make("pilots", "Pilots", pilot["pilotInfoId"].as<int>(), pilot["pilotSeriesIndex"].as<int>(),
             pilot["rare"].as<std::string>());
    // The stars are an index from 0, so 2 means SR; at() throws for 4 and above.
    for (const YAML::Node& captain : YAML::LoadFile("content/tables/captains.yaml"))
        make("captains", "Captains", captain["shipCaptainInfoId"].as<int>(),
             captain["shipCaptainSeriesIndex"].as<int>(),
             std::array{"N", "R", "SR", "SSR"}.at(captain["initStar"].as<size_t>()));
}

// ---- machines

// All files that decide how the model looks in its ready pose.
static std::string modelSource(const std::string& made, const std::string& model)
{
    // Models need not have all these parts: a file that cannot be read adds nothing.
    std::string all;
    for (const char* part : {"", "_body", "_weapon0", "_machine"})
        all += readFile(made + "/" + model + part + ".yaml").value_or("");
    // The pose may belong to another model, so its path is cut out of the text: from "Models/" up
    // to the first "_Ready".
    const size_t ready = all.find("_Ready");
    if (ready != std::string::npos) {
        const size_t begin = all.rfind("Models/", ready);
        all += readFile(made + "/" + all.substr(begin, ready - begin) + "_Ready.yaml").value_or("");
    }
    return all;
}

// As large as fits into this space around (x, y).
static void putInto(Paper& paper, const Image& picture, double x, double y, double wide, double high)
{
    // The width may limit the height: a picture of 400x200 in a space of 284x320 becomes min(320,
    // 284 * 200 / 400) = 142 high. put() wants the lower edge, hence half the height below y.
    high = std::min(high, wide * picture.height / picture.width);
    paper.put(picture, x, y - high / 2, high);
}

static void drawOnGround(Paper& paper, const Studio::Shots& shots)
{
    const Image& whole = shots.whole;
    // Taller machines look taller, within limits: a height of 2 gives 230 + 60 = 290, a height of
    // 4 would give 350 and is held at 345. Those without a picture of the head get 150.
    const double tall = shots.head.empty() ? 150 : std::clamp(230 + 30 * shots.height, 200.0, 345.0);
    // Two shadows, one within the other, make it darker towards the middle. They have to be drawn
    // before the machine.
    paper.mark("soft ink O 0 -244 96 15", Backdrop::COLORS);
    paper.mark("soft ink O 0 -244 70 9", Backdrop::COLORS);
    // A broad machine is made lower, so that it is at most 310 wide.
    paper.put(whole, 0, GROUND, std::min(tall, 310.0 * whole.height / whole.width));
}

void makeMachines(Album& album, const Sketches& drawings, const std::string& made)
{
    std::unique_ptr<Studio> studio; // only made when needed, since starting it is slow
    const auto make = [&](const std::string& folder, int id, int series, const std::string& rare) {
        const std::string name = folder + "/" + std::to_string(id), model = "Models/" + name;
        const Backdrop backdrop(drawings, series, rare, id % 2);
        const std::string from = modelSource(made, model) + backdrop.source();
        std::optional<Studio::Shots> shots;
        // Both pictures share these shots: whichever is drawn first films the machine, and nothing
        // is filmed when both are up to date. Each drawing function has to call this before it
        // uses the shots.
        const auto film = [&] {
            if (!studio) studio = std::make_unique<Studio>(made);
            if (!shots) shots = studio->film(model);
        };
        album.make(name + "_Card", from, [&] {
            film();
            Paper paper(CARD_WIDTH, CARD_HEIGHT, 0, CARD_MIDDLE, CARD_WIDE);
            backdrop.drawCard(paper);
            paper.mark("soft glow white O 0 -90 165 165", Backdrop::COLORS); // haze between the machine and the land
            // Ships hang around the middle of the card, all others stand on the ground with a
            // shadow.
            if (folder == "Ships")
                putInto(paper, shots->whole, 0, CARD_MIDDLE, 284, 320);
            else
                drawOnGround(paper, *shots);
            return paper.image();
        });
        album.make(name + "_Head", from, [&] {
            film();
            Paper paper(FACE, FACE, 0, 0, FACE_WIDE);
            backdrop.drawFace(paper);
            // Without a picture of the head the whole machine is fitted in with a small margin; a
            // head starts at the lower edge and is as high as the face.
            if (shots->head.empty())
                putInto(paper, shots->whole, 0, 0, FACE_WIDE * 0.94, FACE_WIDE * 0.9);
            else
                paper.put(shots->head, 0, -FACE_WIDE / 2, FACE_WIDE);
            return paper.image();
        });
    };

    // Gives the series to units that name none. The lookup runs for each unit, even one with a
    // series, so its damage type must be one of these three or at() throws.
    static const std::map<std::string, int> SCHOOLS = {{"PAPER", 1}, {"SHEAR", 2}, {"ROCK", 3}};
    static constexpr int HUSH = 4;
    for (const YAML::Node& unit : YAML::LoadFile("content/tables/units.yaml"))
        make("Units", unit["charInfoId"].as<int>(),
             unit["tarvexSeriesIndex"].as<int>(SCHOOLS.at(unit["defaultDamageElementType"].as<std::string>())),
             unit["rare"].as<std::string>());
    // Enemies all get the same series, and only bosses the rarity SR.
    for (const YAML::Node& enemy : YAML::LoadFile("content/tables/enemies.yaml")["records"])
        make("Enemies", enemy["charInfoId"].as<int>(), HUSH, enemy["rank"].as<std::string>() == "boss" ? "SR" : "N");
    for (const YAML::Node& ship : YAML::LoadFile("content/tables/ships.yaml"))
        make("Ships", ship["shipInfoId"].as<int>(), ship["shipSeriesIndex"].as<int>(), ship["rare"].as<std::string>());
}
