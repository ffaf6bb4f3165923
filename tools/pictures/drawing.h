#pragma once
#include "engine/math/color.h"
#include "engine/render/image.h"

#include <istream>
#include <map>
#include <memory>
#include <string>
#include <vector>

struct Transform {
    double x = 0, y = 0, scale = 1, turn = 0; // in degrees, against the clock
    bool mirrored = false;
};

// The colours that a drawing asks for by name: skin, hair, coat, ...
using Palette = std::map<std::string, Color32>;
Color32 readColor(const std::string& text); // #rrggbb or #rrggbbaa
Color32 mixed(Color32 from, Color32 to, double part);
Color32 darker(Color32 color, double part = 0.2);
Color32 lighter(Color32 color, double part = 0.2);

// The things that pictures are put together from, as content/pictures/README.md describes them.
class Sketch {
public:
    struct Mark {
        std::string color; // a name with any number of - and + behind it, or two colours for a gradient: sky>sea
        double width = 0;  // of a line; 0 fills
        double alpha = 1;
        bool back = false;   // belongs behind the things that are drawn between the two halves
        bool inside = false; // only where the last mark without `in` is
        bool both = false;   // also mirrored
        bool glow = false;   // fades out towards its rim
        std::vector<std::string> path;
        std::string place; // where it is written, for whoever has to mend it
    };

    void read(const std::string& line); // throws
    std::string source;                 // what it was read from, for telling whether it changed
    std::vector<Mark> marks;
};

class Sketches {
public:
    void read(const std::string& path);
    // Throws when there is none.
    const Sketch& find(const std::string& name) const;
    bool has(const std::string& name) const { return m_All.contains(name); }
    // The names of all drawings that are called "KIND NAME".
    std::vector<std::string> named(const std::string& kind) const;

private:
    std::map<std::string, Sketch> m_All;
};

// A picture in the making. y points upwards.
class Paper {
public:
    enum Half { ALL, BACK, FRONT };

    // Shows the area around (x, y) that is `wide` units broad.
    Paper(int width, int height, double x, double y, double wide);
    ~Paper();
    Paper(const Paper&) = delete;

    void draw(const Sketch& drawing, const Palette& palette, const Transform& at = {}, Half half = ALL)
    {
        marks(drawing, palette, nullptr, at, half);
    }
    void mark(const std::string& line, const Palette& palette, const Transform& at = {});
    // The same shapes in one colour, for shadows.
    void shade(const Sketch& drawing, Color32 color, const Transform& at, Half half = ALL)
    {
        marks(drawing, {}, &color, at, half);
    }
    // With (x, y) as its lower middle, `high` units high.
    void put(const Image& picture, double x, double y, double high);
    // What is drawn until end() only shows inside the first mark of this drawing.
    void begin(const Sketch& drawing, const Transform& at = {});
    void end();

    Image image() const;

private:
    void marks(const Sketch& drawing, const Palette& palette, const Color32* only, const Transform& at, Half half);

    struct Surface;
    std::unique_ptr<Surface> m_Surface;
};
