/*
 * Turns lines of text into named drawings and paints them with cairo. A drawing is a row of marks,
 * each with a colour and a path that stay plain words until painting; only then does Pen trace the
 * path and the palette give the colour, so mistakes in either show up while painting. A Paper
 * paints marks in the order they were written, all on one cairo context. Area and position are
 * changed between save and restore on that context, so begin() and end() must come in pairs.
 */
#include "drawing.h"

#include "engine/device/files.h"

#include <algorithm>
#include <cairo.h>
#include <cmath>
#include <cstring>
#include <sstream>
#include <stdexcept>

// ---- colours

Color32 readColor(const std::string& text)
{
    const std::optional<Color32> color = readColorCode(text);
    if (!color) throw std::runtime_error(text + " is no colour");
    return *color;
}

Color32 mixed(Color32 from, Color32 to, double part)
{
    // `part` has to lie between 0 and 1, or the result may not fit into a byte. From 200 to 24
    // with 0.2 gives 164.8, so 165. Alpha stays that of `from`.
    const auto mix = [&](uint8_t a, uint8_t b) { return uint8_t(std::lround(a + (b - a) * part)); };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), from.a};
}
// Darker colours also become bluish, lighter ones warm.
Color32 darker(Color32 color, double part) { return mixed(color, {24, 20, 48, 255}, part); }
Color32 lighter(Color32 color, double part) { return mixed(color, {255, 246, 226, 255}, part); }

// Signs behind the name are added up first: "coat--+" is one step darker. Each step mixes anew, so
// two steps go about 36 percent of the way, not 40.
static Color32 named(std::string name, const Palette& palette)
{
    int steps = 0;
    // One character is left standing, so a name made only of signs does not become empty.
    for (; name.size() > 1 && (name.back() == '-' || name.back() == '+'); name.pop_back())
        steps += name.back() == '+' ? 1 : -1;
    const auto found = palette.find(name);
    // The palette goes first; only a name it lacks and that begins with # is read as a colour
    // code.
    if (found == palette.end() && name[0] != '#') throw std::runtime_error("there is no colour " + name);
    Color32 color = found == palette.end() ? readColor(name) : found->second;
    for (; steps < 0; ++steps) color = darker(color);
    for (; steps > 0; --steps) color = lighter(color);
    return color;
}

// ---- reading

void Sketch::read(const std::string& line)
{
    std::istringstream words(line);
    std::string word;
    Mark mark;
    for (; words >> word;) {
        if (word == "back")
            mark.back = true;
        else if (word == "in")
            mark.inside = true;
        else if (word == "both")
            mark.both = true;
        else if (word == "glow")
            mark.glow = true;
        else if (word == "soft")
            mark.alpha *= 0.45;
        else if (word == "line") {
            // Width 0 means filling, so a line must not have it.
            if (!(words >> mark.width) || mark.width <= 0) throw std::runtime_error("a line has a width");
        } else
            break;
    }
    // The path is kept unchecked. A # standing alone ends it, so a remark may follow.
    mark.color = word;
    while (words >> word && word != "#") mark.path.push_back(word);
    if (mark.path.empty()) throw std::runtime_error("a mark has a colour and a path");
    marks.push_back(std::move(mark));
    // The whole line with its remark, so a changed remark counts as a change, too.
    source += line + "\n";
}

void Sketches::read(const std::string& path)
{
    std::istringstream lines(readFile(path).value_or(""));
    Sketch* drawing = nullptr;
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        const size_t first = line.find_first_not_of(' ');
        // The space after # tells a remark from a mark whose colour is a code, such as "#ff8800 M
        // 0 0".
        if (first == std::string::npos || line.compare(first, 2, "# ") == 0) continue;
        const std::string place = path + ":" + std::to_string(number) + ": ";
        try {
            if (first == 0) {
                // Two spaces end the name, and what follows them is ignored. The pointer stays
                // good while more drawings are added, since a std::map does not move its elements.
                drawing = &m_All[line.substr(0, line.find("  "))];
                if (!drawing->marks.empty()) throw std::runtime_error(line + " is there twice");
            } else if (!drawing)
                throw std::runtime_error("a drawing begins with its name");
            else {
                drawing->read(line);
                // Reading either adds exactly one mark or throws, so the last mark is the one from
                // this line.
                drawing->marks.back().place = place;
            }
        } catch (const std::exception& error) {
            throw std::runtime_error(place + error.what());
        }
    }
}

std::vector<std::string> Sketches::named(const std::string& kind) const
{
    std::vector<std::string> names;
    // The space keeps "ship" from matching "shipyard old". Names come out sorted, as the map is.
    for (const auto& [name, drawing] : m_All)
        if (name.starts_with(kind + " ")) names.push_back(name.substr(kind.size() + 1));
    return names;
}

const Sketch& Sketches::find(const std::string& name) const
{
    const auto found = m_All.find(name);
    if (found == m_All.end()) throw std::runtime_error("there is no drawing \"" + name + "\"");
    return found->second;
}

// ---- paths

namespace {
// Adds the words of a path to cairo's current path, without clearing it first or painting it. It
// keeps a reference to the words, so they must outlive it.
class Pen {
public:
    Pen(cairo_t* cairo, const std::vector<std::string>& words) : m_Cairo(cairo), m_Words(words) {}

    void trace()
    {
        char command = 'M';
        while (m_Next < m_Words.size()) {
            const std::string& word = m_Words[m_Next];
            // A single character that is no digit is a command; "5" is a number. A command stays
            // in force until the next, so its numbers can simply be repeated.
            if (word.size() == 1 && !std::isdigit(word[0])) {
                command = word[0];
                ++m_Next;
            }
            step(command);
        }
    }

private:
    double number()
    {
        if (m_Next == m_Words.size()) throw std::runtime_error("a path ends too early");
        const std::string& word = m_Words[m_Next++];
        char* end = nullptr;
        const double value = std::strtod(word.c_str(), &end);
        if (*end) throw std::runtime_error("a number is expected, not " + word);
        return value;
    }

    void step(char& command)
    {
        double x = 0, y = 0;
        switch (command) {
        case 'M':
            // The comma makes x be read before y; as arguments of one call their order would be
            // open.
            x = number(), y = number();
            cairo_move_to(m_Cairo, x, y);
            // Further pairs are lines: "M 0 0 10 0 10 5" is one move and two lines.
            command = 'L';
            return;
        case 'L':
            x = number(), y = number();
            cairo_line_to(m_Cairo, x, y);
            return;
        case 'Q': {
            cairo_get_current_point(m_Cairo, &x, &y);
            const double bendX = number(), bendY = number(), toX = number(), toY = number();
            // Cairo only knows curves with two handles. They lie two thirds of the way from each
            // end to the bend: from 0 to 12 with the bend at 6 they are at 4 and 8.
            cairo_curve_to(m_Cairo, x + (bendX - x) * 2 / 3, y + (bendY - y) * 2 / 3, toX + (bendX - toX) * 2 / 3,
                           toY + (bendY - toY) * 2 / 3, toX, toY);
            return;
        }
        case 'S': return smooth(false);
        case 'B': return smooth(true);
        case 'O': {
            const double atX = number(), atY = number(), wide = number(), high = number();
            cairo_new_sub_path(m_Cairo);
            // A unit circle stretched to both radii. The matrix is restored before anything is
            // stroked, so the line keeps an even width; the path itself is not undone by
            // restoring.
            cairo_save(m_Cairo);
            cairo_translate(m_Cairo, atX, atY);
            cairo_scale(m_Cairo, wide, high);
            cairo_arc(m_Cairo, 0, 0, 1, 0, 2 * M_PI);
            cairo_restore(m_Cairo);
            cairo_close_path(m_Cairo);
            return;
        }
        case 'A': {
            const double atX = number(), atY = number(), radius = number(), from = number() * M_PI / 180,
                         to = number() * M_PI / 180;
            // With a current point, cairo joins it to the arc by a line, so "M 0 0 A 0 0 5 0 90 Z"
            // is a slice of a pie. If `to` is less than `from`, the arc runs the other way round.
            if (!cairo_has_current_point(m_Cairo)) cairo_new_sub_path(m_Cairo);
            (to > from ? cairo_arc : cairo_arc_negative)(m_Cairo, atX, atY, radius, from, to);
            return;
        }
        case 'Z':
            cairo_close_path(m_Cairo);
            command = 'M';
            return;
        default: throw std::runtime_error(std::string("there is no path command ") + command);
        }
    }

    // A curve through all places that follow; a closed one comes back to its beginning without a corner.
    void smooth(bool closed)
    {
        std::vector<std::pair<double, double>> places;
        if (!closed) {
            double x = 0, y = 0;
            cairo_get_current_point(m_Cairo, &x, &y);
            places.push_back({x, y});
        }
        // The reverse of the test in trace(): stops at the next command and leaves it there.
        while (m_Next < m_Words.size() && (m_Words[m_Next].size() > 1 || std::isdigit(m_Words[m_Next][0]))) {
            const double x = number(), y = number();
            places.push_back({x, y});
        }
        // Four places make four curves when closed, three when open.
        const int count = int(places.size()), last = closed ? count : count - 1;
        if (closed) cairo_move_to(m_Cairo, places[0].first, places[0].second);
        // Neighbours beyond the ends: a closed curve wraps around, where adding `count` keeps -1
        // from staying negative; an open one repeats its end place.
        const auto at = [&](int i) {
            return closed ? places[size_t((i + count) % count)] : places[size_t(std::clamp(i, 0, count - 1))];
        };
        for (int i = 0; i < last; ++i) {
            const auto before = at(i - 1), from = at(i), to = at(i + 1), after = at(i + 2);
            // At each place the curve runs parallel to the line between its neighbours, so
            // adjoining pieces meet without a corner. For 0, 6, 12 and 18 the piece from 6 to 12
            // has its handles at 8 and 10.
            cairo_curve_to(m_Cairo, from.first + (to.first - before.first) / 6,
                           from.second + (to.second - before.second) / 6, to.first - (after.first - from.first) / 6,
                           to.second - (after.second - from.second) / 6, to.first, to.second);
        }
        if (closed) cairo_close_path(m_Cairo);
    }

    cairo_t* m_Cairo;
    const std::vector<std::string>& m_Words;
    size_t m_Next = 0;
};
}

// ---- drawing

struct Paper::Surface {
    cairo_surface_t* surface;
    cairo_t* cairo;

    // Needs the path to be traced already, since gradients are fitted to its extents. These do not
    // count the width of a line.
    void source(const Sketch::Mark& mark, const Palette& palette)
    {
        const auto stop = [&](cairo_pattern_t* pattern, double at, Color32 color, double alpha) {
            cairo_pattern_add_color_stop_rgba(pattern, at, color.r / 255.0, color.g / 255.0, color.b / 255.0,
                                              color.a / 255.0 * alpha);
        };
        const size_t two = mark.color.find('>');
        double left, low, right, high;
        cairo_path_extents(cairo, &left, &low, &right, &high);
        if (mark.glow) {
            const Color32 color = named(mark.color, palette);
            const double x = (left + right) / 2, y = (low + high) / 2;
            // Half the breadth is the radius, whatever the height; beyond it the last stop goes
            // on, which is transparent.
            cairo_pattern_t* pattern = cairo_pattern_create_radial(x, y, 0, x, y, (right - left) / 2);
            stop(pattern, 0, color, mark.alpha);
            stop(pattern, 0.35, color, mark.alpha * 0.5);
            stop(pattern, 1, color, 0);
            cairo_set_source(cairo, pattern);
            // The context holds its own reference to the pattern.
            cairo_pattern_destroy(pattern);
        } else if (two != std::string::npos) {
            // Runs from top to bottom: in "sky>sea" the sky is above.
            cairo_pattern_t* pattern = cairo_pattern_create_linear(0, high, 0, low);
            stop(pattern, 0, named(mark.color.substr(0, two), palette), mark.alpha);
            stop(pattern, 1, named(mark.color.substr(two + 1), palette), mark.alpha);
            cairo_set_source(cairo, pattern);
            cairo_pattern_destroy(pattern);
        } else {
            const Color32 color = named(mark.color, palette);
            cairo_set_source_rgba(cairo, color.r / 255.0, color.g / 255.0, color.b / 255.0,
                                  color.a / 255.0 * mark.alpha);
        }
    }

    void paint(const Sketch::Mark& mark, const Sketch::Mark* cover, const Palette& palette, const Color32* only,
               bool mirrored)
    {
        cairo_save(cairo);
        // Flips the clip below as well as the mark, around x = 0 of the drawing.
        if (mirrored) cairo_scale(cairo, -1, 1);
        if (mark.inside && cover) {
            Pen(cairo, cover->path).trace();
            cairo_clip(cairo);
        }
        // Cairo does not save the path along with its state, so leftovers must go.
        cairo_new_path(cairo);
        Pen(cairo, mark.path).trace();
        // No names are looked up here, which is why shade() gets by with an empty palette.
        if (only)
            cairo_set_source_rgb(cairo, only->r / 255.0, only->g / 255.0, only->b / 255.0);
        else
            source(mark, palette);
        if (mark.width > 0) {
            cairo_set_line_width(cairo, mark.width);
            cairo_stroke(cairo);
        } else
            cairo_fill(cairo);
        cairo_restore(cairo);
    }
};

Paper::Paper(int width, int height, double x, double y, double wide) : m_Surface(new Surface)
{
    m_Surface->surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* cairo = m_Surface->cairo = cairo_create(m_Surface->surface);
    // Cairo applies these to a point in reverse: shift, scale with y flipped, then centre. On 200
    // by 100 pixels around (0, 0) with `wide` 20, the place (5, 2) lands at pixel (150, 30).
    cairo_translate(cairo, width / 2.0, height / 2.0);
    cairo_scale(cairo, width / wide, -width / wide);
    cairo_translate(cairo, -x, -y);
    cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
}

Paper::~Paper()
{
    // The unique_ptr only deletes the struct, not what cairo allocated.
    cairo_destroy(m_Surface->cairo);
    cairo_surface_destroy(m_Surface->surface);
}

// A point is scaled and mirrored first, then turned, then moved: with x 10, scale 2 and turn 90,
// (1, 0) goes to (10, 2).
static void place(cairo_t* cairo, const Transform& at)
{
    cairo_translate(cairo, at.x, at.y);
    cairo_rotate(cairo, at.turn * M_PI / 180);
    cairo_scale(cairo, at.mirrored ? -at.scale : at.scale, at.scale);
}

void Paper::marks(const Sketch& drawing, const Palette& palette, const Color32* only, const Transform& at, Half half)
{
    cairo_t* cairo = m_Surface->cairo;
    cairo_save(cairo);
    place(cairo, at);
    const Sketch::Mark* cover = nullptr;
    for (const Sketch::Mark& mark : drawing.marks) {
        // Set before marks are skipped, so a mark in one half can still be clipped by a cover from
        // the other.
        if (!mark.inside) cover = &mark;
        // In a shadow, inner marks would add nothing outside their cover, and a glow would become
        // a solid patch.
        if ((half != ALL && mark.back != (half == BACK)) || (only && (mark.inside || mark.glow))) continue;
        try {
            m_Surface->paint(mark, cover, palette, only, false);
            if (mark.both) m_Surface->paint(mark, cover, palette, only, true);
        } catch (const std::exception& error) {
            throw std::runtime_error(mark.place + error.what());
        }
    }
    cairo_restore(cairo);
}

void Paper::mark(const std::string& line, const Palette& palette, const Transform& at)
{
    Sketch drawing;
    drawing.read(line);
    draw(drawing, palette, at);
}

void Paper::begin(const Sketch& drawing, const Transform& at)
{
    cairo_t* cairo = m_Surface->cairo;
    cairo_save(cairo);
    cairo_matrix_t matrix;
    // The save stays open until end(), as restoring would drop the clip, too. So the matrix is put
    // back by hand; the path, already transformed, stays where it is.
    cairo_get_matrix(cairo, &matrix);
    place(cairo, at);
    cairo_new_path(cairo);
    Pen(cairo, drawing.marks.at(0).path).trace();
    cairo_set_matrix(cairo, &matrix);
    cairo_clip(cairo);
}

void Paper::end() { cairo_restore(m_Surface->cairo); }

void Paper::put(const Image& picture, double x, double y, double high)
{
    const int stride = cairo_format_stride_for_width(CAIRO_FORMAT_ARGB32, picture.width);
    std::vector<uint8_t> bytes(size_t(stride) * size_t(picture.height));
    for (int row = 0; row < picture.height; ++row)
        for (int column = 0; column < picture.width; ++column) {
            const uint8_t* from = picture.at(column, row);
            const uint32_t alpha = from[3];
            // Cairo wants colours multiplied by alpha, in one 32-bit number: 200 at alpha 128
            // becomes 100.
            const uint32_t pixel =
                alpha << 24 | (from[0] * alpha / 255) << 16 | (from[1] * alpha / 255) << 8 | from[2] * alpha / 255;
            std::memcpy(&bytes[size_t(row) * size_t(stride) + size_t(column) * 4], &pixel, 4);
        }
    // The surface borrows `bytes` instead of copying them, so they must last until it is
    // destroyed.
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(bytes.data(), CAIRO_FORMAT_ARGB32, picture.width, picture.height, stride);
    cairo_t* cairo = m_Surface->cairo;
    cairo_save(cairo);
    const double scale = high / picture.height;
    // Moves to the upper left corner, because the rows of a picture run downwards while y points
    // up here.
    cairo_translate(cairo, x - picture.width * scale / 2, y + high);
    cairo_scale(cairo, scale, -scale);
    cairo_set_source_surface(cairo, surface, 0, 0);
    cairo_paint(cairo);
    cairo_restore(cairo);
    cairo_surface_destroy(surface);
}

Image Paper::image() const
{
    // Makes cairo finish pending drawing before the bytes are read directly.
    cairo_surface_flush(m_Surface->surface);
    Image image(cairo_image_surface_get_width(m_Surface->surface), cairo_image_surface_get_height(m_Surface->surface));
    const uint8_t* bytes = cairo_image_surface_get_data(m_Surface->surface);
    const int stride = cairo_image_surface_get_stride(m_Surface->surface);
    for (int row = 0; row < image.height; ++row)
        for (int column = 0; column < image.width; ++column) {
            uint32_t pixel;
            std::memcpy(&pixel, bytes + size_t(row) * size_t(stride) + size_t(column) * 4, 4);
            const uint32_t alpha = pixel >> 24;
            uint8_t* into = image.at(column, row);
            // Divides alpha out again, red first. 100 at alpha 128 gives 199, so the rounding in
            // put() can cost a little. Fully transparent pixels become black, which avoids
            // dividing by zero.
            for (int part = 0; part < 3; ++part)
                into[part] = alpha ? uint8_t(std::min(255u, (pixel >> (16 - 8 * part) & 255) * 255 / alpha)) : 0;
            into[3] = uint8_t(alpha);
        }
    return image;
}
