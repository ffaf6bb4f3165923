#include "effects.h"

#include "album.h"

#include "engine/device/files.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr int SIZE = 128;
constexpr int FINER = 3; // samples in each direction of a pixel
constexpr double PI = std::numbers::pi;

// The picture at a place. x points right, y up, both from -1 to 1.
struct Spot {
    double alpha = 0;
    double light = 1;
};
using Form = Spot (*)(double x, double y);

double smooth(double from, double to, double value)
{
    const double part = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return part * part * (3 - 2 * part);
}

constexpr double LONG = 200, SHORT = 95; // strokes, in degrees

// What a blade leaves behind: sharp outside and at its head on the right, thin where it began on the left.
Spot arc(double x, double y, double breadth, double length = LONG)
{
    const double away = std::hypot(x, y), turn = std::atan2(y, x) * 180 / PI;
    const double back = std::fmod(turn + 370, 360) / length; // 0 at the head
    if (back > 1) return {};
    const double thick = breadth * std::pow(1 - back, 0.8) * smooth(0, 0.1, back);
    const double inside = (0.96 - away) / std::max(thick, 1e-6);
    if (inside < 0 || inside > 1) return {};
    return {std::pow(1 - inside, 0.6) * std::pow(1 - back, 0.5), 1};
}

// Paper: a white edge and its shadow in ink, which shows on snow, too.
Spot thinArc(double x, double y, double length = LONG)
{
    const Spot shadow = arc(x, y, 0.3, length), edge = arc(x, y, 0.14, length);
    return edge.alpha > 0 ? Spot{std::pow(edge.alpha, 0.5), 1} : Spot{shadow.alpha * 0.55, 0.12};
}

Spot ring(double x, double y)
{
    const double away = std::hypot(x, y);
    return {smooth(0.97, 0.93, away) * std::pow(smooth(0.62, 0.95, away), 3)};
}

// Light that bursts: four long points and four short ones.
Spot star(double x, double y)
{
    const double away = std::hypot(x, y), turn = std::atan2(y, x);
    const double point =
        std::pow(std::abs(std::cos(turn * 2)), 6) * 0.62 + std::pow(std::abs(std::sin(turn * 2)), 10) * 0.3 + 0.22;
    return {smooth(point, point * 0.35, away)};
}

// Along the way of what flies, which is upwards here.
Spot streak(double x, double y)
{
    const double half = 0.5 * std::pow(std::max(1 - y * y, 0.0), 0.6) * (0.55 + 0.45 * y);
    return {half > 0 ? std::pow(smooth(half, 0, std::abs(x)), 0.8) * smooth(-1, -0.2, y) : 0};
}

// The same breadth everywhere, soft at both sides.
Spot ray(double x, double) { return {std::pow(smooth(0.95, 0.1, std::abs(x)), 1.5)}; }

// Light in the air, soft all round.
Spot glow(double x, double y) { return {std::pow(smooth(0.95, 0.1, std::hypot(x, y)), 1.5)}; }

// A folded scrap of paper: one half in the light, one in the shade.
Spot flake(double x, double y)
{
    const bool isLeft = x < y * 0.3;
    const double edge = isLeft ? -0.75 + 0.45 * std::abs(y - 0.1) : 0.7 - 0.75 * std::abs(y + 0.15);
    const bool isIn = std::abs(y) < 0.85 && (isLeft ? x > edge : x < edge);
    return {isIn ? 1.0 : 0.0, isLeft ? 1 : 0.74};
}

// A splinter with three faces.
Spot chip(double x, double y)
{
    const double turn = std::atan2(y, x) + PI;
    const int face = int(turn / (2 * PI) * 5) % 5;
    const double middle = (face + 0.5) * 2 * PI / 5;
    const double reach = (face % 2 ? 0.62 : 0.74) / std::cos(turn - middle);
    return {std::hypot(x, y) < reach ? 1.0 : 0.0, 0.66 + 0.17 * ((face * 2) % 3)};
}

// Dust as one would cut it out: round heaps, darker below.
Spot puff(double x, double y)
{
    static constexpr double HEAPS[][3] = {{0, 0.08, 0.6},   {-0.46, -0.14, 0.42}, {0.44, -0.2, 0.44},
                                          {0.2, 0.42, 0.4}, {-0.26, 0.38, 0.36},  {0, -0.4, 0.4}};
    double inside = 0, lit = 0; // the same heaps a little higher are what the light reaches
    for (const auto& [left, up, size] : HEAPS) {
        inside = std::max(inside, 1 - std::hypot(x - left, y - up) / size);
        lit = std::max(lit, 1 - std::hypot(x - left - 0.08, y - up - 0.2) / size);
    }
    return {smooth(0, 0.12, inside), 0.82 + 0.18 * smooth(0, 0.08, lit)};
}

// Seen from above: the ground has split from the middle outwards.
Spot crack(double x, double y)
{
    const double away = std::hypot(x, y);
    double alpha = smooth(0.2, 0.08, away);
    for (int arm = 0; arm < 7; ++arm) {
        const double length = arm % 2 ? 0.72 : 0.95, start = arm * 2 * PI / 7 + 0.3 * (arm % 3);
        const double bend = 0.22 * (std::abs(std::fmod(away * 4 + arm * 0.37, 2) - 1) - 0.5);
        const double aside = std::abs(std::remainder(std::atan2(y, x) - start - bend, 2 * PI)) * away;
        const double half = 0.085 * (1 - away / length);
        if (half > 0) alpha = std::max(alpha, smooth(half, half * 0.5, aside));
    }
    return {alpha};
}

// A shield: clear in the middle, bright towards its rim, with seams.
Spot bubble(double x, double y)
{
    const double away = std::hypot(x, y);
    if (away > 0.98) return {};
    // Six-sided plates, which grow smaller towards the rim as on a ball.
    const double bulge = std::asin(std::min(away, 1.0)) / std::max(away, 1e-6) * 2.3;
    double px = x * bulge, py = y * bulge;
    const double row = std::round(py / 0.866), shift = std::fmod(std::abs(row), 2) / 2;
    px -= std::round(px - shift) + shift;
    py -= row * 0.866;
    const double seam = std::max(std::abs(px), std::abs(px) / 2 + std::abs(py) * 0.866) * 2;
    return {smooth(0.98, 0.95, away) * (0.1 + 0.75 * std::pow(away, 4) + 0.3 * smooth(0.86, 0.96, seam))};
}

Spot chevron(double x, double y)
{
    const double line = y + std::abs(x) * 0.8;
    return {std::abs(x) < 0.8 ? smooth(0.62, 0.56, line) * smooth(0.06, 0.12, line) +
                                    smooth(0.0, -0.06, line) * smooth(-0.4, -0.34, line) * 0.6
                              : 0};
}

Spot cross(double x, double y)
{
    const double across = std::min(std::abs(x), std::abs(y)), along = std::max(std::abs(x), std::abs(y));
    return {smooth(0.26, 0.2, across) * smooth(0.82, 0.76, along)};
}

// What shines behind a large card, to be seen 48 beyond its edges.
Spot halo(double x, double y)
{
    constexpr double WIDTH = 220, HEIGHT = 308, SHINE = 48; // half a card
    const double beside = std::max(std::abs(x) * (WIDTH + SHINE) - WIDTH, 0.0),
                 above = std::max(std::abs(y) * (HEIGHT + SHINE) - HEIGHT, 0.0);
    return {std::pow(smooth(SHINE, 0, std::hypot(beside, above)), 1.5)};
}

constexpr struct {
    const char* name;
    Form form;
} FORMS[] = {
    // clang-format off
    {"Arc",      [](double x, double y) { return arc(x, y, 0.42); }},
    {"ThinArc",  [](double x, double y) { return thinArc(x, y); }  },
    {"BroadArc", [](double x, double y) { return arc(x, y, 0.7); } },
    {"ShortArc",      [](double x, double y) { return arc(x, y, 0.42, SHORT); }},
    {"ShortThinArc",  [](double x, double y) { return thinArc(x, y, SHORT); }  },
    {"ShortBroadArc", [](double x, double y) { return arc(x, y, 0.7, SHORT); } },
    {"Ring",     ring                                              },
    {"Star",     star                                              },
    {"Streak",   streak                                            },
    {"Ray",      ray                                               },
    {"Glow",     glow                                              },
    {"Flake",    flake                                             },
    {"Chip",     chip                                              },
    {"Puff",     puff                                              },
    {"Crack",    crack                                             },
    {"Bubble",   bubble                                            },
    {"Chevron",  chevron                                           },
    {"Cross",    cross                                             },
    {"Halo",     halo                                              },
    // clang-format on
};

Image drawn(Form form)
{
    Image image(SIZE, SIZE);
    for (int row = 0; row < SIZE; ++row)
        for (int column = 0; column < SIZE; ++column) {
            double alpha = 0, light = 0;
            for (int part = 0; part < FINER * FINER; ++part) {
                const double x = (column + (part % FINER + 0.5) / FINER) / SIZE * 2 - 1,
                             y = 1 - (row + (part / FINER + 0.5) / FINER) / SIZE * 2;
                const Spot spot = form(x, y);
                alpha += spot.alpha;
                light += spot.light * spot.alpha;
            }
            uint8_t* pixel = image.at(column, row);
            std::fill(pixel, pixel + 3, uint8_t(255 * (alpha > 0 ? std::min(light / alpha, 1.0) : 1)));
            pixel[3] = uint8_t(255 * std::clamp(alpha / (FINER * FINER), 0.0, 1.0));
        }
    return image;
}

}

void makeEffects(Album& album)
{
    const std::string source = readFile("tools/pictures/effects.cpp").value_or("");
    for (const auto& [name, form] : FORMS)
        album.make(std::string("Effects/") + name, source, [form] { return drawn(form); });
}
