#pragma once
#include "engine/reflect/has_form.h"

#include <cstdint>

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

Color32 toBytes(const Color& color);
Color toFloats(Color32 color);
Color blend(const Color& from, const Color& to, float factor);

HAS_FORM(Color)
HAS_FORM(Color32)
