#pragma once
#include "engine/math/color.h"
#include <string>
#include <string_view>
#include <vector>

// A piece of text with one look.
struct MarkupRun {
    std::string text;
    Color color;
    float size;
};

// Takes <color=red>, <color=#rrggbb>, <size=30> and their ends out of a text. An unknown tag stays as typed, a closing
// tag without its opening one vanishes, an open tag holds to the end.
std::vector<MarkupRun> readMarkup(std::string_view text, const Color& color, float size);
