/*
 * Draws many shapes from one text into a single image and notes where each of them lies. The
 * constructor reads all lines first, filling m_Entries and a list of shapes side by side, so that
 * one index fits both. arrange() then gives each shape its place and creates the image, and draw()
 * fills in the alpha of one shape at a time; the colour stays white everywhere. Places count from
 * the bottom of the image, while its rows are stored from the top.
 */
#include "engine/ui/vector_sheet.h"

#include <sstream>
#include <stdexcept>

static constexpr int WIDTH = 1024;
// draw() also writes one pixel around each shape, so two neighbours fill a gap of 2 exactly. With
// less, one would overwrite the edge of the other.
static constexpr int GAP = 2; // between shapes, so that none shines into the next one

// ---- reading

namespace {
// Turns the rest of a text line into points joined by straight pieces. Every command goes through
// add(), which keeps m_At at the point added last; H and V take their missing coordinate from it.
// M always begins a new line, A only if it starts elsewhere.
class PathReader {
public:
    explicit PathReader(std::istringstream& words) : m_Words(words) {}

    std::vector<std::vector<Vector2>> read()
    {
        std::string command;
        while (m_Words >> command) {
            if (command == "M") {
                m_Lines.emplace_back();
                // The braces make sure that x is read before y.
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
    void add(const Vector2& point)
    {
        m_Lines.back().push_back(point);
        m_At = point;
    }
    void curve()
    {
        // "from" has to be a copy, since add() moves m_At while the curve is being drawn.
        const Vector2 from = m_At, bend{number(), number()}, to{number(), number()};
        for (int i = 1; i <= 12; ++i) {
            const float t = float(i) / 12, back = 1 - t;
            add(from * back * back + bend * 2.0f * back * t + to * t * t);
        }
    }
    // Goes on from the present line when it begins where that one ends.
    void arc()
    {
        const Vector2 centre{number(), number()};
        const float radius = number(), from = number(), to = number();
        // A quarter circle of 90 degrees gets 11 pieces; short arcs still get 4 so that they look
        // round.
        const int steps = std::max(4, int(std::abs(to - from) / 8));
        for (int i = 0; i <= steps; ++i) {
            const float angle = (from + (to - from) * float(i) / float(steps)) * 0.0174532925f;
            const Vector2 point = centre + radius * Vector2(std::cos(angle), std::sin(angle));
            // Only the first point can open a new line. Within half a unit of m_At it is added to
            // the present one, and a short piece bridges the gap.
            if (i == 0 && (m_Lines.empty() || glm::distance(point, m_At) > 0.5f)) m_Lines.emplace_back();
            add(point);
        }
    }

    std::istringstream& m_Words;
    std::vector<std::vector<Vector2>> m_Lines;
    Vector2 m_At{0, 0};
};
}

VectorSheet::VectorSheet(std::string_view text)
{
    std::vector<Shape> shapes;
    std::istringstream lines{std::string(text)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) try {
            std::istringstream words(line.substr(0, line.find('#')));
            std::string word;
            if (!(words >> word)) continue;
            if (word == "density") {
                words >> m_Density;
                continue;
            }
            if (word == "shape") {
                Entry entry;
                Shape shape;
                if (!(words >> entry.name >> shape.size.x >> shape.size.y)) throw std::runtime_error("a shape has a name, a width and a height");
                // Both lists grow together, and the borders and paths that follow belong to the
                // last entry.
                m_Entries.push_back(entry);
                shapes.push_back(shape);
                continue;
            }
            // Has to come before the lines below, which use back() and need at least one shape.
            if (shapes.empty()) throw std::runtime_error("a shape is missing");
            if (word == "borders") {
                Vector4& borders = m_Entries.back().borders;
                if (!(words >> borders.x >> borders.y >> borders.z >> borders.w)) throw std::runtime_error("four borders are expected");
                continue;
            }
            Path path;
            for (; word == "soft" || word == "cut"; words >> word) (word == "soft" ? path.alpha = 0.45f : path.cuts = true);
            if (word == "line") {
                // draw() takes a width of 0 for an area, so a line can't have it.
                if (!(words >> path.width) || path.width <= 0) throw std::runtime_error("a line has a width");
            } else if (word != "area")
                throw std::runtime_error("there is no " + word + " in a shape");
            path.lines = PathReader(words).read();
            shapes.back().paths.push_back(std::move(path));
        } catch (const std::runtime_error& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    // Runs after the whole text is read, so a density holds for the shapes above it as well. It
    // must come before draw(), which needs the places and the image.
    arrange(shapes);
    for (size_t i = 0; i < shapes.size(); ++i) draw(shapes[i], m_Entries[i].place);
}

// ---- drawing

// In rows, the highest shapes first.
void VectorSheet::arrange(const std::vector<Shape>& shapes)
{
    // Indices are sorted instead of the shapes, so that shapes and m_Entries keep matching. Shapes
    // of equal height stay in the order of the text.
    std::vector<size_t> order(shapes.size());
    for (size_t i = 0; i < order.size(); ++i) order[i] = i;
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return shapes[a].size.y > shapes[b].size.y; });
    int x = GAP, y = GAP, highest = 0;
    for (size_t i : order) {
        // Rounded up so that a part of a pixel still has room: a width of 10.3 at density 2 takes
        // 21 pixels.
        const int width = int(std::ceil(shapes[i].size.x * m_Density)), height = int(std::ceil(shapes[i].size.y * m_Density));
        // A row that is full ends here, and the next begins above its highest shape. That is the
        // first one in the row, because the heights only fall.
        if (x + width + GAP > WIDTH) {
            x = GAP;
            y += highest + GAP;
            highest = 0;
        }
        m_Entries[i].place = {float(x), float(y), float(width), float(height)};
        // Borders were read in units of the shape and are in pixels from here on, so this may run
        // only once.
        m_Entries[i].borders *= m_Density;
        x += width + GAP;
        highest = std::max(highest, height);
    }
    m_Image = Image(WIDTH, std::max(y + highest + GAP, 1));
    // Every fourth byte is the alpha. Clear pixels are white too, so that blending between
    // neighbours does not darken the edges.
    for (size_t i = 0; i < m_Image.pixels.size(); ++i) m_Image.pixels[i] = i % 4 == 3 ? 0 : 255;
}

static float distanceTo(const Vector2& point, const Vector2& from, const Vector2& to)
{
    const Vector2 way = to - from;
    // The squared length; it is 0 for two equal points, where dividing would fail.
    const float length = glm::dot(way, way);
    const float along = length > 0 ? std::clamp(glm::dot(point - from, way) / length, 0.0f, 1.0f) : 0;
    return glm::distance(point, from + way * along);
}

// How much of a pixel an edge at this distance leaves, which is smooth enough at any angle.
static float coverage(float inside) { return std::clamp(inside + 0.5f, 0.0f, 1.0f); }

void VectorSheet::draw(const Shape& shape, const Rectangle& place)
{
    for (int row = -1; row <= int(place.height); ++row)
        for (int column = -1; column <= int(place.width); ++column) {
            // The pixels around a shape repeat its edge: a stretched frame reaches half a pixel out.
            const Vector2 inside(std::clamp(float(column), 0.0f, place.width - 1), std::clamp(float(row), 0.0f, place.height - 1));
            // The middle of the pixel, back in units of the shape: at density 2, column 0 lies at
            // 0.25, and column -1 gets the same value through the clamp.
            const Vector2 point = (inside + 0.5f) / m_Density;
            float alpha = 0;
            for (const Path& path : shape.paths) {
                float nearest = 1e9f;
                int winding = 0;
                for (const std::vector<Vector2>& line : path.lines)
                    for (size_t i = 0; i < line.size(); ++i) {
                        // The last point has no next one. In an area the remainder below leads
                        // back to the first point and closes it; a line stays open here.
                        if (i + 1 == line.size() && (path.width > 0 || line.size() < 2)) {
                            if (line.size() == 1) nearest = std::min(nearest, glm::distance(point, line[0])); // a dot
                            continue;
                        }
                        const Vector2 &from = line[i], &to = line[(i + 1) % line.size()];
                        if (from != to || line.size() == 2) nearest = std::min(nearest, distanceTo(point, from, to));
                        // Edges that don't cross the height of the point can't change the winding.
                        // This also skips level edges, for which the division below would be by 0.
                        if ((from.y <= point.y) == (to.y <= point.y)) continue;
                        const float x = from.x + (point.y - from.y) / (to.y - from.y) * (to.x - from.x);
                        // Counts crossings to the right of the point, so a square around it gives
                        // 1 or -1, and a point outside gives 0.
                        if (x > point.x) winding += from.y < to.y ? 1 : -1;
                    }
                // How deep the point lies inside, negative when outside: a line of width 4 reaches
                // 2 units to either side of its middle.
                const float depth = path.width > 0 ? path.width / 2 - nearest : winding ? nearest : -nearest;
                const float covered = coverage(depth * m_Density) * path.alpha;
                // Paths work in the order of the text: a cut lessens only what was drawn before
                // it, and anything else fills part of what is still clear.
                alpha = path.cuts ? alpha * (1 - covered) : alpha + (1 - alpha) * covered;
            }
            // Rows of an image run from top to bottom.
            m_Image.at(int(place.x) + column, m_Image.height - 1 - int(place.y) - row)[3] = uint8_t(alpha * 255 + 0.5f);
        }
}
