/*
 * Puts people together from words in a YAML file and paints them in layers. read() gathers the
 * words and colours of a Person, parts() turns the words into names of sketches, and description()
 * makes a text of them. drawFigure() paints from back to front, calling head() and arm() once for
 * what lies behind and once for what lies in front. drawHead() paints a simplified copy by the
 * same path. Coordinates have the middle of the body at x = 0 and grow upwards, so that shoulders
 * and hands have negative heights.
 */
#include "people.h"

#include <cmath>
#include <sstream>
#include <stdexcept>
#include <yaml-cpp/yaml.h>

// Half of the breadth of shoulders and waist, and how thick the arms are.
struct Build {
    // `size` scales the whole figure and `head` scales the head once more. Somebody small has a
    // head of 0.82 * 1.14 = 0.93 of the usual, so it shrinks less than the body does.
    double shoulder, waist, arm, size, head;
};
static const std::map<std::string, Build> BUILDS = {
    {"slim", {62, 44, 26, 1, 1}},  {"plain", {70, 54, 30, 1, 1}},       {"broad", {83, 66, 36, 1, 1}},
    {"heavy", {91, 84, 40, 1, 1}}, {"small", {66, 54, 31, 0.82, 1.14}},
};
static const Build& buildOf(const People::Person& person)
{
    const auto found = BUILDS.find(person.build);
    if (found == BUILDS.end()) throw std::runtime_error("there is no build " + person.build);
    return found->second;
}

static constexpr double NECK = -52; // height around which the head leans

// Keeps only a reference to the sketches, which therefore have to outlive this object.
People::People(const Sketches& drawings, const YAML::Node& file) : m_Drawings(drawings), m_File(new YAML::Node(file)) {}
// Stands here because destroying m_File needs the complete YAML::Node, which the header only
// declares.
People::~People() = default;

// ---- reading

static std::vector<std::string> words(const YAML::Node& list)
{
    std::vector<std::string> all;
    for (const YAML::Node& word : list) all.push_back(word.as<std::string>());
    return all;
}

People::Person People::person(const std::string& group, int id, int series) const
{
    const YAML::Node line = (*m_File)[group][id];
    if (!line)
        throw std::runtime_error("content/pictures/people.yaml doesn't say how " + std::to_string(id) + " looks");
    return read(line, series);
}

// Words are looked for in the person's own line, then in the series, then under "usual". What is
// worn on or over the rest, tilt and turn come from the own line alone.
People::Person People::read(const YAML::Node& line, int series) const
{
    const YAML::Node& file = *m_File;
    const auto value = [&](const char* key) {
        // The first that has the key wins, so the order of this list is the order of precedence.
        for (const YAML::Node& from : {line, file["series"][series], file["usual"]})
            if (from[key]) return from[key];
        return YAML::Node(YAML::NodeType::Undefined);
    };
    const auto word = [&](const char* key) { return value(key).as<std::string>(""); };

    // Filled in the order in which Person declares its strings. All have the same type, so a wrong
    // order would compile and mix up the parts.
    Person person{word("skin"),  word("face"), word("build"), word("eyes"), word("brows"), word("nose"),
                  word("mouth"), word("hair"), word("wear"),  word("hold"), word("left")};
    person.on = words(line["on"]);
    person.over = words(line["over"]);
    person.arms = words(value("arms"));
    person.tilt = line["tilt"].as<double>(0);
    person.turn = line["turn"].as<double>(0);
    // One thing on the head that the file lists under "hats" is enough; head() then cuts the hair
    // off below the hat.
    for (const std::string& hat : words(file["hats"]))
        person.hat |= std::ranges::find(person.on, hat) != person.on.end();

    const Color32 skin = readColor(file["skins"][person.skin].as<std::string>());
    person.colors = {{"white", {250, 246, 240, 255}},
                     {"ink", {38, 29, 42, 255}},
                     {"skin", skin},
                     {"lip", mixed(darker(skin, 0.45), {150, 40, 56, 255}, 0.4)}};
    for (const char* name : {"iris", "coat", "trim", "signal"}) person.colors[name] = readColor(word(name));
    // The colour has a key of its own, "dye", since "hair" already names the sketch.
    person.colors["hair"] = readColor(word("dye"));
    const YAML::Node sleeve = file["sleeves"][person.wear];
    // Some clothes have sleeves in a colour of their own; otherwise they are like the coat.
    person.colors["sleeve"] = sleeve ? readColor(sleeve.as<std::string>()) : person.colors["coat"];
    // Those beside are full persons, read with the same series. What they lack comes from there,
    // not from the person they stand by.
    for (const YAML::Node& friendly : line["beside"]) person.beside.push_back(read(friendly, series));
    return person;
}

std::vector<std::string> People::parts(const Person& person) const
{
    std::vector<std::string> parts{"face " + person.face, "eyes " + person.eyes,   "brows " + person.brows,
                                   "nose " + person.nose, "mouth " + person.mouth, "hair " + person.hair,
                                   "wear " + person.wear};
    // A "look" belongs to the face and moves with its turn, while an "on" goes around the head and
    // has a back and a front half.
    for (const std::string& name : person.on)
        parts.push_back((m_Drawings.has("look " + name) ? "look " : "on ") + name);
    for (const std::string& name : person.over) parts.push_back("over " + name);
    for (const std::string& name : {person.hold, person.left})
        if (!name.empty()) parts.push_back("hold " + name);
    return parts;
}

// Holds the source of the sketches as well as the words and numbers, so that a change to a sketch
// changes the text of those who use it. Those beside are added in the same way.
std::string People::description(const Person& person) const
{
    std::ostringstream text;
    for (const std::string& part : parts(person)) text << part << '\n' << m_Drawings.find(part).source;
    for (const auto& [name, color] : person.colors)
        text << name << int(color.r) << ' ' << int(color.g) << ' ' << int(color.b) << '\n';
    for (const std::string& arm : person.arms) text << arm << ' ';
    text << person.build << ' ' << person.tilt << ' ' << person.turn << ' ' << person.hat << '\n';
    for (const Person& friendly : person.beside) text << description(friendly);
    return text.str();
}

// ---- the head

void People::head(Paper& paper, const Person& person, const Transform& at, Paper::Half half) const
{
    const Palette& colors = person.colors;
    // A place on the head, as the leaning head carries it.
    const auto on = [&](double x, double y, bool mirrored = false) {
        // Turns the place around the middle of the head, then scales and moves it. With a turn of
        // 90 degrees, 19 to the right becomes 19 upwards.
        const double turn = at.turn * M_PI / 180;
        return Transform{at.x + at.scale * (x * std::cos(turn) - y * std::sin(turn)),
                         at.y + at.scale * (x * std::sin(turn) + y * std::cos(turn)), at.scale, at.turn, mirrored};
    };
    // All below a height of 46. Hair is painted within this shape under a hat, or it would stick
    // out above it. Read once and kept for all heads.
    static const Sketch BELOW_HAT = [] {
        Sketch drawing;
        drawing.read("white M -300 46 L 300 46 L 300 -400 L -300 -400 Z");
        return drawing;
    }();
    const Sketch &hair = m_Drawings.find("hair " + person.hair), &face = m_Drawings.find("face " + person.face);

    if (half == Paper::BACK) {
        if (person.hat) paper.begin(BELOW_HAT, at);
        paper.draw(hair, colors, at, Paper::BACK);
        if (person.hat) paper.end();
        for (const std::string& name : person.on)
            if (m_Drawings.has("on " + name)) paper.draw(m_Drawings.find("on " + name), colors, at, Paper::BACK);
        return;
    }

    // Painted ahead of the face, which then lies over their inner side.
    paper.mark("both skin O 46 -5 8 12", colors, at);
    paper.mark("both skin- O 47 -5 4 7", colors, at);
    paper.draw(face, colors, at);
    for (const bool left : {true, false}) {
        // Eyes and brows are drawn for one side and mirrored for the other. A turn of 4 moves them
        // from -19 and 19 to -15 and 23.
        const double x = (left ? -19 : 19) + person.turn;
        paper.draw(m_Drawings.find("eyes " + person.eyes), colors, on(x, 0, left));
        paper.draw(m_Drawings.find("brows " + person.brows), colors, on(x, 15, left));
    }
    // What stands out farther from the face moves more when it turns: with a turn of 5 the eyes
    // move by 5, the mouth by 5.5 and the nose by 8.
    paper.draw(m_Drawings.find("nose " + person.nose), colors, on(person.turn * 1.6, 0));
    paper.draw(m_Drawings.find("mouth " + person.mouth), colors, on(person.turn * 1.1, 0));
    for (const std::string& name : person.on)
        if (m_Drawings.has("look " + name)) paper.draw(m_Drawings.find("look " + name), colors, on(person.turn, 0));

    // Hair and hats throw their shadow on the forehead.
    const Color32 shadow = darker(colors.at("skin"));
    // The shapes are moved down a little and kept within the face. The hair itself is painted
    // later and covers most of its shadow, so that a rim remains. Under a hat only the things worn
    // on the head throw one.
    paper.begin(face, at);
    if (!person.hat) paper.shade(hair, shadow, on(2, -5), Paper::FRONT);
    for (const std::string& name : person.on)
        if (m_Drawings.has("on " + name)) paper.shade(m_Drawings.find("on " + name), shadow, on(2, -6), Paper::FRONT);
    paper.end();

    if (person.hat) paper.begin(BELOW_HAT, at);
    paper.draw(hair, colors, at, Paper::FRONT);
    if (person.hat) paper.end();
    // After the hair, so that a hat covers it.
    for (const std::string& name : person.on)
        if (m_Drawings.has("on " + name)) paper.draw(m_Drawings.find("on " + name), colors, at, Paper::FRONT);
}

// ---- the body

static std::string path(std::initializer_list<double> numbers, const char* command)
{
    std::ostringstream text;
    text << command;
    for (const double number : numbers) text << ' ' << number;
    return text.str();
}

// Paints one arm, or nothing if its pose belongs to the other layer: drawFigure() asks for each
// arm twice, with `front` false and then true. Places are reckoned for the right side, and `own`
// mirrors them for the left.
void People::arm(Paper& paper, const Person& person, bool right, bool front, const Transform& at) const
{
    const Build& build = buildOf(person);
    // The first word is the left arm and the second the right one; at() throws if there are fewer.
    const std::string& pose = person.arms.at(right ? 1 : 0);
    const double s = build.shoulder, w = build.waist;
    struct Way {
        double elbowX, elbowY, handX, handY;
        bool front;
    };
    // The hand of a folded arm crosses the middle: with plain shoulders it is at -70 + 44 = -26.
    // The two sides differ in height so that one forearm doesn't hide the other.
    const std::map<std::string, Way> ways = {
        {"down", {s + 14, -190, s + 6, -276, false}},
        {"hip", {s + 46, -190, w + 8, -236, false}},
        {"up", {s + 34, -172, s + 26, -104, true}},
        {"wave", {s + 34, -166, s + 46, -76, false}},
        {"hold", {s + 16, -204, 54, -186, true}},
        {"chin", {s - 2, -206, 22, -70, true}},
        {"fold", {s + 8, -196, -s + 44, right ? -170.0 : -188.0, true}},
    };
    const auto found = ways.find(pose);
    if (found == ways.end()) throw std::runtime_error("arms can't be " + pose);
    const Way& way = found->second;
    if (way.front != front) return;

    Transform own = at;
    own.mirrored = !right;
    // Starts inside the shoulder, by less than half of the arm's thickness: for the plain build at
    // 70 - 12.6 = 57.4.
    const double thick = build.arm, x = s - thick * 0.42, y = -104 - thick * 0.1;
    const std::string sleeve = path({x, y, way.elbowX, way.elbowY, way.handX, way.handY}, "M");
    // The wider line is painted first and the sleeve over it, which leaves an edge of 2.5 on each
    // side.
    const std::string width = std::to_string(thick), wider = std::to_string(thick + 5);
    // Used to get the direction of the forearm as a vector of length 1. A pose must therefore not
    // have elbow and hand in the same place.
    const double long_ = std::hypot(way.handX - way.elbowX, way.handY - way.elbowY);
    const double alongX = (way.handX - way.elbowX) / long_, alongY = (way.handY - way.elbowY) / long_;
    const std::string& thing = right ? person.hold : person.left;
    const double palm = thick * 0.44 + 1;
    // The hand lies beyond the end of the sleeve, in the direction of the forearm: 18.6 farther
    // for a thickness of 30.
    const double handX = way.handX + alongX * thick * 0.62, handY = way.handY + alongY * thick * 0.62;

    // The sleeve grows out of the shoulder: its edge shows from the armpit on.
    const double outX = x + (way.elbowX - x) * 0.42, outY = y + (way.elbowY - y) * 0.42;
    paper.mark("line " + wider + " sleeve-- " + path({outX, outY, way.elbowX, way.elbowY, way.handX, way.handY}, "M"),
               person.colors, own);
    if (!thing.empty()) {
        // The thing isn't drawn with `own`, so its place is mirrored by the sign of handX. In a
        // raised hand it leans outwards by 7 degrees.
        const Transform hand{at.x + at.scale * (right ? handX : -handX), at.y + at.scale * handY, at.scale,
                             pose == "up" ? (right ? -7.0 : 7.0) : 0, !right};
        paper.draw(m_Drawings.find("hold " + thing), person.colors, hand);
    }
    // Over the thing, so that the hand closes around it, and slightly bigger than the next circle,
    // to leave an edge.
    paper.mark("skin- " + path({handX, handY, palm + 1.5, palm + 1.5}, "O"), person.colors, own);
    paper.mark("skin " + path({handX - 1, handY + 1, palm, palm}, "O"), person.colors, own);
    if (pose == "up" || pose == "hold") {
        // Fingers around what it holds.
        std::ostringstream fingers;
        for (const double along : {-0.42, 0.0, 0.42})
            fingers << " M " << handX - palm * 0.95 << ' ' << handY + along * palm << " L " << handX - palm * 0.15
                    << ' ' << handY + along * palm;
        paper.mark("line 1.8 skin--" + fingers.str(), person.colors, own);
    }
    if (pose == "wave") {
        std::ostringstream fingers;
        // The first is the thumb, shorter than the others and pointing towards the body.
        for (const double angle : {150, 112, 92, 72, 50}) {
            const double turn = angle * M_PI / 180, reach = angle == 150 ? palm * 1.6 : palm * 2;
            fingers << " M " << handX << ' ' << handY << " L " << handX + std::cos(turn) * reach << ' '
                    << handY + std::sin(turn) * reach;
        }
        paper.mark("line " + std::to_string(palm * 0.62) + " skin" + fingers.str(), person.colors, own);
    }
    // Only now, so that the sleeve covers the start of the hand.
    paper.mark("line " + width + " sleeve " + sleeve, person.colors, own);
    // The side away from the light, and the cuff.
    if (right)
        paper.mark("line " + std::to_string(thick * 0.34) + " sleeve- " +
                       path({x + thick * 0.3, y, way.elbowX + thick * 0.3, way.elbowY - thick * 0.1,
                             way.handX + (front ? 0 : thick * 0.3), way.handY - (front ? thick * 0.3 : 0)},
                            "M"),
                   person.colors, own);
    // The cuff is a short line across the forearm, 4 before its end. Swapping the parts of the
    // direction and negating one gives the crosswise direction: a forearm that points straight
    // down gets a level cuff.
    const double backX = way.handX - alongX * 4, backY = way.handY - alongY * 4, half = thick * 0.5;
    paper.mark("line " + std::to_string(thick * 0.34) + " trim " +
                   path({backX - alongY * half * 0.8, backY + alongX * half * 0.8, backX + alongY * half * 0.8,
                         backY - alongX * half * 0.8},
                        "M"),
               person.colors, own);
}

// Paints those beside first, then the back of the head, the torso, the arms that hang behind, the
// neck, the clothes, the face, and at last the arms in front. The order alone decides what covers
// what.
void People::drawFigure(Paper& paper, const Person& person, double x, double y, double scale) const
{
    if (!person.beside.empty()) {
        // Shift and scale of each one beside, by index; three fit. The loop runs backwards, so the
        // first of them is painted last and covers the others.
        static constexpr double PLACES[][3] = {{-92, -4, 0.74}, {92, -8, 0.74}, {4, 62, 0.66}};
        for (size_t i = person.beside.size(); i-- > 0;)
            drawFigure(paper, person.beside[i], x + PLACES[i][0] * scale, y + PLACES[i][1] * scale,
                       scale * PLACES[i][2]);
        // Only after the others have their places, which are reckoned from the unchanged values.
        // The main person stands lower and so in front.
        y -= 56 * scale;
        scale *= 0.94;
    }

    const Build& build = buildOf(person);
    // Broad people with a raised arm step aside for it.
    if (person.arms.at(1) == "up") x -= (build.shoulder - 54) * 0.5 * scale;
    // A small body is also set lower, by 0.18 * 150 = 27 units at scale 1.
    const Transform body{x, y - (1 - build.size) * 150 * scale, scale * build.size};
    // The head turns around the neck.
    const double lean = person.tilt * M_PI / 180, size = body.scale * build.head;
    // Moves the head so that the neck stays where it is. With a tilt of 10 degrees it goes 9 to
    // the left and 0.8 down. A bigger head is also raised, by 0.14 * 52 = 7.3 for the small build,
    // or it would sink into the shoulders.
    const Transform top{body.x + NECK * std::sin(lean) * size,
                        body.y + (NECK - NECK * std::cos(lean)) * size + (build.head - 1) * 52 * body.scale, size,
                        person.tilt};

    head(paper, person, top, Paper::BACK);
    const double s = build.shoulder, w = build.waist;
    std::ostringstream line;
    // The outline depends on the build, so it is written here in the language of the sketches
    // rather than kept in a file.
    line << "coat M -17 -62 S -34 -76 " << -s + 10 << " -86 " << -s - 3 << " -104 " << -s - 2 << " -140 " << -w
         << " -214 " << -w - 8 << " -330 L " << w + 8 << " -330 S " << w << " -214 " << s + 2 << " -140 " << s + 3
         << " -104 " << s - 10 << " -86 34 -76 17 -62 Z";
    Sketch torso;
    torso.read(line.str());
    const Sketch& wear = m_Drawings.find("wear " + person.wear);
    paper.draw(torso, person.colors, body);
    // The back half of the clothes may not reach beyond the torso; the front half, painted after
    // the neck, may.
    paper.begin(torso, body);
    paper.draw(wear, person.colors, body, Paper::BACK);
    paper.end();
    for (const bool right : {false, true}) arm(paper, person, right, false, body);
    paper.mark("skin- M -16 -20 L -18 -74 L 0 -92 L 18 -74 L 16 -20 Z", person.colors, body);
    paper.draw(wear, person.colors, body, Paper::FRONT);
    for (const std::string& name : person.over) paper.draw(m_Drawings.find("over " + name), person.colors, body);
    head(paper, person, top, Paper::FRONT);
    // Last of all, so that a hand at the chin lies over the face.
    for (const bool right : {false, true}) arm(paper, person, right, true, body);
}

// Works on a copy with lowered arms and empty hands, so that nothing gets in front of the face.
void People::drawHead(Paper& paper, const Person& person) const
{
    Person alone = person;
    alone.arms = {"down", "down"};
    alone.hold = alone.left = "";
    for (Person& friendly : alone.beside) friendly.arms = alone.arms, friendly.hold = friendly.left = "";
    const Build& build = buildOf(person);
    // Undoes the scale of the build, so that heads come out at nearly the same size: for the small
    // one 1 / 0.82 / 1.06 = 1.15, which leaves its head 1.08 times as big as the others.
    const double size = 1 / build.size / (build.head > 1 ? 1.06 : 1);
    if (!alone.beside.empty()) return drawFigure(paper, alone, 0, 0, size * 0.62); // all of them, from farther away
    // Raising small people by 22 makes up for most of the 31 by which drawFigure() lowers them at
    // this size.
    drawFigure(paper, alone, 0, build.size < 1 ? 22 : 0, size);
}
