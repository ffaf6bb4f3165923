/*
 * Turns fields into bytes or bytes into fields with the same calls, depending on how the object
 * was made. Numbers pass through number and, when reading, all bytes come from take. Once take or
 * text refuses, later reads yield nothing and the fields keep their values, so a caller can check
 * isWhole once at the end.
 */
#include "game/net/room/packet_fields.h"

#include <bit>

std::string PacketFields::take(size_t count)
{
    if (count > m_Left.size()) refuse();
    if (!m_IsWhole) return {};
    const std::string_view taken = m_Left.substr(0, count);
    m_Left.remove_prefix(count);
    return std::string(taken);
}

uint32_t PacketFields::number(uint32_t value, size_t bytes)
{
    if (!m_IsReading) {
        for (size_t i = 0; i < bytes; ++i) m_Written += char(value >> (8 * i));
        return value;
    }
    const std::string taken = take(bytes);
    if (taken.size() < bytes) return value;
    uint32_t read = 0;
    for (size_t i = 0; i < bytes; ++i) read |= uint32_t(uint8_t(taken[i])) << (8 * i);
    return read;
}

// The cast restores the sign: the bytes FE FF read as -2 here, but as 65534 in uint16.
void PacketFields::int16(int& value) { value = int16_t(number(uint32_t(value), 2)); }
void PacketFields::uint16(int& value)
{
    const int read = int(number(uint32_t(value), 2));
    if (m_IsReading) value = read;
}
void PacketFields::int32(int& value) { value = int(number(uint32_t(value), 4)); }
void PacketFields::real(float& value) { value = std::bit_cast<float>(number(std::bit_cast<uint32_t>(value), 4)); }
void PacketFields::flag(bool& value) { value = number(value, 1) != 0; }

void PacketFields::text(std::string& value)
{
    constexpr int MOST_GROUPS = 5;
    if (!m_IsReading) {
        size_t rest = value.size();
        // The lowest seven bits go first, and the high bit says that more follow: a length of 300
        // becomes AC 02, read back as 44 + (2 << 7).
        for (; rest >= 0x80; rest >>= 7) m_Written += char(rest | 0x80);
        m_Written += char(rest);
        m_Written += value;
        return;
    }
    size_t length = 0;
    for (int group = 0; m_IsWhole; ++group) {
        const std::string byte = take(1);
        if (byte.empty()) return;
        length |= size_t(uint8_t(byte[0]) & 0x7F) << (7 * group);
        if (!(uint8_t(byte[0]) & 0x80)) break;
        if (group + 1 == MOST_GROUPS) return refuse();
    }
    std::string read = take(length);
    if (m_IsWhole) value = std::move(read);
}
