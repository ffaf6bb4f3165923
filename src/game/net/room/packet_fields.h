#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Writes the fields of a packet, or reads them, so that each packet lists them once. All numbers are little-endian.
class PacketFields {
public:
    static PacketFields writer() { return PacketFields(); }
    static PacketFields reader(std::string_view bytes) { return PacketFields(bytes); }

    bool isReading() const { return m_IsReading; }
    // False as soon as data was missing or invalid. All further fields then keep their values.
    bool isWhole() const { return m_IsWhole; }
    void refuse() { m_IsWhole = false; }

    void int16(int& value); // the lower 16 bits
    void uint16(int& value);
    void int32(int& value);
    void real(float& value);
    void flag(bool& value);
    void text(std::string& value); // its length first, in groups of seven bits

    std::string_view left() const { return m_Left; } // not read yet
    std::string take(size_t count);
    void put(std::string_view bytes) { m_Written += bytes; }
    std::string written() { return std::move(m_Written); }

private:
    PacketFields() = default;
    explicit PacketFields(std::string_view bytes) : m_IsReading(true), m_Left(bytes) {}
    uint32_t number(uint32_t value, size_t bytes);

    bool m_IsReading = false;
    bool m_IsWhole = true;
    std::string_view m_Left;
    std::string m_Written;
};
