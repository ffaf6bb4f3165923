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

// Reads the tags <color=red>, <color=#rrggbb> and <size=30> with their ends. Unknown tags stay in the text; a closing
// tag without an opening one is removed; an open tag applies up to the end.
std::vector<MarkupRun> readMarkup(std::string_view text, const Color& color, float size);
