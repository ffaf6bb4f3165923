/*
 * Turns the text of a shape into pixels of coverage and puts these on a shared texture page as a
 * sprite. The constructor reads the text into paths of straight pieces, with curves and arcs
 * already broken up. pixels() then measures how far each pixel lies from these pieces and lays the
 * paths over one another in the order of the text. For a bundle, pack() does all this and stores
 * only the pixels; unpack() checks them and returns a function that makes the sprite.
 */
#include "engine/ui/vector_shape.h"

#include "engine/crypto/digest.h"
#include "engine/math/numbers.h"
#include "engine/render/glyph_page.h"
#include "engine/scene/asset_kind.h"

#include <map>
#include <sstream>
#include <stdexcept>

// ---- reading

namespace {
// Reads the rest of a text line, after "line" or "area". m_At is the point added last, from which
// H, V and Q go on; after Z that is the first point of the line again.
class PathReader {
public:
    explicit PathReader(std::istringstream& words) : m_Words(words) {}

    std::vector<std::vector<Vector2>> read()
    {
        std::string command;
        while (m_Words >> command) {
            if (command == "M") {
                m_Lines.emplace_back();
                // Braces fix the order of the two calls, so x is read before y. Round brackets
                // would not promise that.
                add({number(), number()});
            } else if (m_Lines.empty() && command != "A")
                throw std::runtime_error("a path begins with M or A");
            else if (command == "L")
                add({number(), number()});
            else if (command == "H")
                add({number(), m_At.y});
            else if (command == "V")
                add({m_At.x, number()});
            else if (command == "Q")
                curve();
            else if (command == "A")
                arc();
            else if (command == "Z")
                add(m_Lines.back().front());
            else
                throw std::runtime_error("there is no path command " + command);
        }
        return m_Lines;
    }

private:
    float number()
    {
        float value;
        if (!(m_Words >> value)) throw std::runtime_error("a number is missing");
        return value;
    }
    void add(Vector2 point)
    {
        m_Lines.back().push_back(point);
        m_At = point;
    }
    void curve()
    {
        // The start is copied because add() moves m_At with every step.
        const Vector2 from = m_At, bend{number(), number()}, to{number(), number()};
        for (int i = 1; i <= 12; ++i) {
            // The start is already in the line, so i begins at 1. Halfway, at t = 0.5, the start,
            // the bend and the end weigh 0.25, 0.5 and 0.25.
            const float t = float(i) / 12, back = 1 - t;
            add(from * back * back + bend * 2.0f * back * t + to * t * t);
        }
    }
    // Continues the present line if it begins where that one ends.
    void arc()
    {
        const Vector2 centre{number(), number()};
        const float radius = number(), from = number(), to = number();
        // One piece for every 8 degrees, but at least 4: a full circle gets 45, an arc of 20
        // degrees gets 4. When "to" is smaller than "from", the arc runs the other way round.
        const int steps = std::max(4, int(std::abs(to - from) / 8));
        for (int i = 0; i <= steps; ++i) {
            const float angle = (from + (to - from) * float(i) / float(steps)) * DEGREES_TO_RADIANS;
            const Vector2 point = centre + radius * Vector2(std::cos(angle), std::sin(angle));
            // A start within half a unit of the last point joins the line, so that a path can run
            // on into an arc without a break.
            if (i == 0 && (m_Lines.empty() || glm::distance(point, m_At) > 0.5f)) m_Lines.emplace_back();
            add(point);
        }
    }

    std::istringstream& m_Words;
    std::vector<std::vector<Vector2>> m_Lines;
    Vector2 m_At{0, 0};
};
}

VectorShape::VectorShape(std::string_view text)
{
    std::istringstream lines{std::string(text)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        // Without a '#', find() gives npos and substr() keeps the whole line.
        std::istringstream words(line.substr(0, line.find('#')));
        std::string word;
        if (!(words >> word)) continue;
        try {
            if (word == "size") {
                if (!(words >> m_Size.x >> m_Size.y)) throw std::runtime_error("a size has a width and a height");
                continue;
            }
            if (word == "borders") {
                if (!(words >> m_Borders.x >> m_Borders.y >> m_Borders.z >> m_Borders.w))
                    throw std::runtime_error("four borders are expected");
                continue;
            }
            Path path;
            // Both words may stand before one path, in either order; a soft cut takes away 45
            // percent.
            while (word == "soft" || word == "cut") {
                if (word == "cut")
                    path.cuts = true;
                else
                    path.alpha = 0.45f;
                // This also ends the loop: a read at the end of the line would leave the old word
                // in place.
                if (!(words >> word)) throw std::runtime_error("a line or an area is missing");
            }
            if (word == "line") {
                // Zero has to be refused, since a width of 0 marks an area in coverage().
                if (!(words >> path.width) || path.width <= 0) throw std::runtime_error("a line has a width");
            } else if (word != "area")
                throw std::runtime_error("nothing in a shape is called " + word);
            path.lines = PathReader(words).read();
            m_Paths.push_back(std::move(path));
        } catch (const std::runtime_error& error) {
            // Adds the line number to errors from here and from PathReader alike.
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    // Checked after the last line, so "size" can stand anywhere and a text without it fails too.
    if (m_Size.x < 1 || m_Size.y < 1 || m_Size.x > 512 || m_Size.y > 512)
        throw std::runtime_error("a shape has a size from 1 to 512");
}

// ---- drawing

static float distanceTo(const Vector2& point, const Vector2& from, const Vector2& to)
{
    const Vector2 way = to - from;
    // This is the square of the length, which is what the division needs. Two equal points give 0
    // and are measured as a single point.
    const float length = glm::dot(way, way);
    const float along = length > 0 ? clamp01(glm::dot(point - from, way) / length) : 0;
    return glm::distance(point, from + way * along);
}

float VectorShape::coverage(const Path& path, const Vector2& point)
{
    // A path without points keeps this distance and so covers nothing.
    float nearest = 1e9f;
    int winding = 0;
    auto edge = [&](const Vector2& from, const Vector2& to) {
        nearest = std::min(nearest, distanceTo(point, from, to));
        // Counts an edge only if it crosses the height of the point. A corner at exactly that
        // height belongs to one side, so two edges that meet there are not both counted for one
        // crossing.
        if ((from.y <= point.y) == (to.y <= point.y)) return;
        const float x = from.x + (point.y - from.y) / (to.y - from.y) * (to.x - from.x);
        // Only crossings to the right count, upward as 1 and downward as -1. A sum other than 0
        // means inside, so a line within an area makes a hole only if it runs the opposite way
        // round.
        if (x > point.x) winding += from.y < to.y ? 1 : -1;
    };
    for (const std::vector<Vector2>& line : path.lines) {
        for (size_t i = 1; i < line.size(); ++i) edge(line[i - 1], line[i]);
        if (path.width == 0 || line.size() == 1)
            edge(line.back(), line.front()); // areas are closed; a single point is a dot
    }
    // Adds the exact share of each pixel that lies inside, which makes edges smooth at any angle.
    const float depth = path.width > 0 ? path.width / 2 - nearest : winding ? nearest : -nearest;
    // In pixels, a point on the edge is half covered. For a line of width 4, a point 1.9 from its
    // middle has a depth of 0.1, which gives 0.1 * 2 + 0.5 = 0.7.
    return clamp01(depth * DENSITY + 0.5f) * path.alpha;
}

std::vector<uint8_t> VectorShape::pixels() const
{
    const int width = this->width(), height = this->height();
    std::vector<uint8_t> pixels;
    pixels.reserve(size_t(width + 2) * size_t(height + 2));
    for (int row = -1; row <= height; ++row)
        for (int column = -1; column <= width; ++column) {
            // The border repeats the edge, because a stretched frame reads half a pixel beyond it.
            const Vector2 point =
                Vector2(std::clamp(column, 0, width - 1) + 0.5f, std::clamp(row, 0, height - 1) + 0.5f) /
                float(DENSITY);
            float alpha = 0;
            for (const Path& path : m_Paths) {
                const float covered = coverage(path, point);
                // A cut scales what is there so far, so it does not touch paths that follow. Two
                // soft areas give 0.45 + 0.55 * 0.45, about 0.7, and never more than 1.
                alpha = path.cuts ? alpha * (1 - covered) : alpha + (1 - alpha) * covered;
            }
            pixels.push_back(uint8_t(alpha * 255 + 0.5f));
        }
    return pixels;
}

Ref<Sprite> VectorShape::makeSprite(int width, int height, const Vector4& borders, const std::vector<uint8_t>& pixels)
{
    // A shape that is loaded again finds its old place on the page.
    struct Place {
        Ref<GlyphPage> page;
        int x = 0, y = 0;
    };
    static std::map<std::pair<int, std::array<uint8_t, 16>>, Place> places;
    // The width is part of the key because blank shapes of 10 by 4 and 4 by 10 have the same 72
    // bytes. Borders are not: shapes that differ only in them share a place, and each sprite gets
    // its own.
    auto& [page, x, y] = places[{width, md5(pixels).bytes}];
    if (!page) {
        page = GlyphPage::withRoom(width + 2, height + 2, x, y);
        page->write(x, y, width + 2, height + 2, pixels.data(), width + 2);
    }
    // The rectangle leaves out the border of one pixel that was written around the shape.
    return makeAsset<Sprite>(page, Rectangle{float(x + 1), float(y + 1), float(width), float(height)},
                             Vector2(0.5f, 0.5f), borders * float(DENSITY), float(DENSITY));
}

// ---- packing: the bundle holds the pixels

namespace {
// Copied byte for byte into the bundle, so a change to these fields makes bundles packed before
// unreadable. Width and height are in pixels, the borders in units of the canvas.
struct PackedShape {
    int32_t width, height;
    Vector4 borders;
};
}

static std::string pack(const SourceFile& file)
{
    const VectorShape shape(file.bytes);
    const PackedShape head{shape.width(), shape.height(), shape.borders()};
    const std::vector<uint8_t> pixels = shape.pixels();
    return std::string(reinterpret_cast<const char*>(&head), sizeof head) + std::string(pixels.begin(), pixels.end());
}

static AssetKind::Finish unpack(std::string_view bytes)
{
    PackedShape head;
    if (bytes.size() < sizeof head) return {};
    std::memcpy(&head, bytes.data(), sizeof head);
    const std::vector<uint8_t> pixels(bytes.begin() + sizeof head, bytes.end());
    // 1024 is the largest size of 512 times DENSITY and has to grow with either. Checking it first
    // also keeps the product below small.
    if (head.width < 1 || head.height < 1 || head.width > 1024 || head.height > 1024) return {};
    if (pixels.size() != size_t(head.width + 2) * size_t(head.height + 2)) return {};
    // Captures copies, since the bytes are only a view and may be gone when this runs.
    return [head, pixels] {
        return AssetKind::Assets{VectorShape::makeSprite(head.width, head.height, head.borders, pixels)};
    };
}

static const AssetKind s_Shapes{.name = "shape", .endings = {"shape"}, .pack = pack, .read = unpack};
// Must stay below s_Shapes: objects in one file are set up from top to bottom.
static const AssetKind::Registration s_RegisterShapes(s_Shapes);
