#include "engine/math/color.h"

#include "engine/math/numbers.h"

static uint8_t toByte(float part) { return static_cast<uint8_t>(roundToInt(clamp01(part) * 255)); }

Color32 toBytes(const Color& color) { return {toByte(color.r), toByte(color.g), toByte(color.b), toByte(color.a)}; }

Color toFloats(Color32 color) { return {color.r / 255.0f, color.g / 255.0f, color.b / 255.0f, color.a / 255.0f}; }

Color blend(const Color& from, const Color& to, float factor)
{
    return {blend(from.r, to.r, factor), blend(from.g, to.g, factor), blend(from.b, to.b, factor),
            blend(from.a, to.a, factor)};
}
