#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

using Bytes = std::vector<uint8_t>;

// Anything that can be read as bytes: a vector or array of them, a part of one, or the UTF-8 bytes of a text.
struct ByteView : std::span<const uint8_t> {
    using std::span<const uint8_t>::span;
    ByteView(std::string_view text) : span(reinterpret_cast<const uint8_t*>(text.data()), text.size()) {}
    ByteView(const std::string& text) : ByteView(std::string_view(text)) {}
    ByteView(const char* text) : ByteView(std::string_view(text)) {}
};

std::string textOf(ByteView bytes);

std::string toHex(ByteView bytes); // lower-case digits, two a byte
// Either letter case. None when a character is no such digit or one is left over.
std::optional<Bytes> fromHex(std::string_view digits);

std::string toBase64(ByteView bytes);
// Blanks and line breaks are skipped; any other foreign character or missing padding gives none.
std::optional<Bytes> fromBase64(std::string_view text);
