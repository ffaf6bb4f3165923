/*
 * Reads colour codes into bytes, carries colours between bytes and floats, where going to bytes
 * cuts off what glows past 1, and blends them part by part.
 */
#include "engine/math/color.h"

#include "engine/math/numbers.h"

#include <charconv>

std::optional<Color32> readColorCode(std::string_view code)
{
    if (!code.starts_with('#') || (code.size() != 7 && code.size() != 9)) return {};
    Color32 color;
    uint8_t* parts[] = {&color.r, &color.g, &color.b, &color.a};
    // For '#ffb454' i runs over 1, 3 and 5 and fills parts 0, 1 and 2, so alpha keeps its default
    // of 255.
    for (size_t i = 1; i < code.size(); i += 2) {
        const char* end = code.data() + i + 2;
        if (std::from_chars(end - 2, end, *parts[i / 2], 16).ptr != end) return {};
    }
    return color;
}

// 0.5 gives 127.5, which rounds to the even 128.
static uint8_t toByte(float part) { return static_cast<uint8_t>(roundToInt(clamp01(part) * 255)); }

Color32 toBytes(const Color& color) { return {toByte(color.r), toByte(color.g), toByte(color.b), toByte(color.a)}; }

Color toFloats(Color32 color) { return {color.r / 255.0f, color.g / 255.0f, color.b / 255.0f, color.a / 255.0f}; }

Color blend(const Color& from, const Color& to, float factor)
{
    return {blend(from.r, to.r, factor), blend(from.g, to.g, factor), blend(from.b, to.b, factor),
            blend(from.a, to.a, factor)};
}
