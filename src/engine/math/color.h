#pragma once
#include "engine/reflect/has_form.h"

#include <cstdint>
#include <optional>
#include <string_view>

// A colour as light: parts from 0 to 1, and past 1 for what glows.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    bool operator==(const Color&) const = default;
};

// A colour as bytes, as pictures and vertices store it.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    bool operator==(const Color32&) const = default;
};

// '#ffb454' or, with its alpha, '#ffb45480'.
std::optional<Color32> readColorCode(std::string_view code);
Color32 toBytes(const Color& color);
Color toFloats(Color32 color);
Color blend(const Color& from, const Color& to, float factor);
// Seen through tinted glass.
inline Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

HAS_FORM(Color)
HAS_FORM(Color32)
