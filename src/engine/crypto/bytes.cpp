/*
 * Converts between bytes and their text in hexadecimal or Base64. Writing can't fail; reading
 * checks every character and returns none instead of a partial result.
 */
#include "engine/crypto/bytes.h"

static constexpr char BASE64[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

static int hexDigit(char c)
{
    if (c >= '0' && c <= '9') return c - '0';
    // Sets the bit that tells lower case from upper: 'A' (0x41) becomes 'a' (0x61).
    c |= 0x20;
    return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

static int base64Digit(char c)
{
    if (c >= 'A' && c <= 'Z') return c - 'A';
    if (c >= 'a' && c <= 'z') return c - 'a' + 26;
    if (c >= '0' && c <= '9') return c - '0' + 52;
    return c == '+' ? 62 : c == '/' ? 63 : -1;
}

std::string textOf(ByteView bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }

std::string toHex(ByteView bytes)
{
    std::string digits;
    digits.reserve(bytes.size() * 2);
    for (uint8_t byte : bytes) {
        digits += "0123456789abcdef"[byte >> 4];
        digits += "0123456789abcdef"[byte & 15];
    }
    return digits;
}

std::optional<Bytes> fromHex(std::string_view digits)
{
    if (digits.size() % 2) return {};
    Bytes bytes(digits.size() / 2);
    for (size_t i = 0; i < bytes.size(); ++i) {
        int high = hexDigit(digits[2 * i]), low = hexDigit(digits[2 * i + 1]);
        if (high < 0 || low < 0) return {};
        bytes[i] = high << 4 | low;
    }
    return bytes;
}

std::string toBase64(ByteView bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        size_t count = std::min<size_t>(3, bytes.size() - i);
        // Three bytes make 24 bits, read as four digits of 6. Missing bytes count as zero: the
        // single byte 0x4D gives 0x4D0000, digits 19 and 16, and so "TQ==".
        uint32_t group = bytes[i] << 16 | (count > 1 ? bytes[i + 1] << 8 : 0) | (count > 2 ? bytes[i + 2] : 0);
        text += BASE64[group >> 18];
        text += BASE64[group >> 12 & 63];
        text += count > 1 ? BASE64[group >> 6 & 63] : '=';
        text += count > 2 ? BASE64[group & 63] : '=';
    }
    return text;
}

std::optional<Bytes> fromBase64(std::string_view text)
{
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t group = 0;
    int digits = 0, padding = 0;
    for (char c : text) {
        if (c == ' ' || (c >= '\t' && c <= '\r')) continue;
        int digit = base64Digit(c);
        // At most two '=' are accepted, and no digit may follow one, so padding can only stand at
        // the end.
        if (c == '=' ? ++padding > 2 : digit < 0 || padding) return {};
        group = group << 6 | (c == '=' ? 0 : digit);
        if (++digits % 4) continue;
        // Each '=' takes away one byte: "TQ==" has two, so only the top byte, 0x4D, is kept.
        for (int i = 0; i < 3 - padding; ++i) bytes.push_back(group >> (16 - 8 * i));
        group = 0;
    }
    // The last group was never completed, and its digits are still waiting in it.
    if (digits % 4) return {};
    return bytes;
}
