#pragma once
#include "engine/crypto/bytes.h"

#include <array>
#include <memory>

// An MD5 value, and what stands for one: the version of a bundle, the content of a file. All zero means "not valid".
struct Hash128 {
    std::array<uint8_t, 16> bytes{};

    static std::optional<Hash128> parse(std::string_view digits); // 32 hexadecimal digits
    bool valid() const { return *this != Hash128{}; }
    std::string text() const { return toHex(bytes); }
    bool operator==(const Hash128&) const = default;
};

using Sha1Value = std::array<uint8_t, 20>;

Hash128 md5(ByteView bytes);
Sha1Value sha1(ByteView bytes);
// As in zip files. Goes on from an earlier result when that is passed.
uint32_t crc32(ByteView bytes, uint32_t before = 0);

// The same digests for what arrives in pieces. After finish() a new one begins.
class DigestStream {
public:
    void feed(ByteView piece);

protected:
    enum Kind { MD5, SHA1, HMAC_MD5 };
    explicit DigestStream(Kind kind, ByteView key = {});
    ~DigestStream();
    void finish(uint8_t* value, size_t size);

private:
    struct State;
    std::unique_ptr<State> m_State;
};

struct Md5 : DigestStream {
    Md5() : DigestStream(MD5) {}
    Hash128 finish();
};

struct Sha1 : DigestStream {
    Sha1() : DigestStream(SHA1) {}
    Sha1Value finish();
};

struct HmacMd5 : DigestStream {
    explicit HmacMd5(ByteView key) : DigestStream(HMAC_MD5, key) {}
    Hash128 finish();
};
