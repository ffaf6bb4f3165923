#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

// Writes numbers and texts one behind the other, as packs and the messages between players hold them: plain values in
// little-endian order, texts as UTF-8 behind the number of their bytes.
class ByteWriter {
public:
    std::string bytes;

    // Small numbers take one byte.
    void number(uint64_t value)
    {
        for (; value >= 0x80; value >>= 7) bytes += char(value | 0x80);
        bytes += char(value);
    }
    void whole(int64_t value) { number(uint64_t(value) << 1 ^ uint64_t(value >> 63)); }
    void raw(const void* from, size_t size) { bytes.append(static_cast<const char*>(from), size); }
    void text(std::string_view text)
    {
        number(text.size());
        bytes += text;
    }
    template<class T>
    void plain(const T& value)
    {
        raw(&value, sizeof(T));
    }
};

// Reads them again. Past the end, or where the bytes make no sense, everything reads as 0 and `failed` says so.
class ByteReader {
public:
    ByteReader() = default;
    explicit ByteReader(std::string_view bytes) : m_At(bytes.data()), m_End(m_At + bytes.size()) {}

    bool failed() const { return m_Failed; }
    void fail()
    {
        m_Failed = true;
        m_At = m_End;
    }
    size_t left() const { return size_t(m_End - m_At); }

    uint64_t number()
    {
        if (m_At != m_End && uint8_t(*m_At) < 0x80) return uint8_t(*m_At++); // most of them
        uint64_t value = 0;
        for (int shift = 0; shift < 64; shift += 7) {
            if (m_At == m_End) break;
            uint8_t byte = uint8_t(*m_At++);
            value |= uint64_t(byte & 0x7f) << shift;
            if (byte < 0x80) return value;
        }
        fail();
        return 0;
    }
    int64_t whole()
    {
        uint64_t value = number();
        return int64_t(value >> 1) ^ -int64_t(value & 1);
    }
    // How many things follow, each at least a byte long.
    size_t count()
    {
        uint64_t value = number();
        if (value <= left()) return size_t(value);
        fail();
        return 0;
    }
    std::string_view part(size_t size)
    {
        if (size > left()) {
            fail();
            return {};
        }
        std::string_view part(m_At, size);
        m_At += size;
        return part;
    }
    std::string_view text() { return part(count()); }
    void raw(void* to, size_t size)
    {
        std::string_view from = part(size);
        if (!m_Failed) std::memcpy(to, from.data(), size);
    }
    template<class T>
    T plain()
    {
        if constexpr (std::is_same_v<T, bool>) return plain<uint8_t>() != 0;
        T value{};
        raw(&value, sizeof(T));
        return value;
    }

private:
    const char* m_At = nullptr;
    const char* m_End = nullptr;
    bool m_Failed = false;
};
