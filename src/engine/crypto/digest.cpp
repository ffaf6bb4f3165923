/*
 * Computes MD5, SHA-1 and HMAC-MD5 with OpenSSL, and CRC-32 with zlib, either at once or from
 * pieces. A DigestStream holds one of two contexts, for a plain digest or for a keyed one, and
 * feed() and finish() choose by which is there. Finishing also starts the context anew, so one
 * object can serve for many values in turn.
 */
#include "engine/crypto/digest.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <zlib.h>

// Looked up once: the library searches its providers by name at every other way of asking.
static const EVP_MD* md5Method()
{
    // Never freed: the method is shared by all callers until the program ends.
    static const EVP_MD* method = EVP_MD_fetch(nullptr, "MD5", nullptr);
    return method;
}

static const EVP_MD* sha1Method()
{
    static const EVP_MD* method = EVP_MD_fetch(nullptr, "SHA1", nullptr);
    return method;
}

std::optional<Hash128> Hash128::parse(std::string_view digits)
{
    auto bytes = fromHex(digits);
    Hash128 hash;
    // fromHex() takes any even number of digits; 30 of them give 15 bytes and are refused here.
    if (!bytes || bytes->size() != hash.bytes.size()) return {};
    std::copy(bytes->begin(), bytes->end(), hash.bytes.begin());
    return hash;
}

Hash128 md5(ByteView bytes)
{
    Hash128 hash;
    EVP_Digest(bytes.data(), bytes.size(), hash.bytes.data(), nullptr, md5Method(), nullptr);
    return hash;
}

Sha1Value sha1(ByteView bytes)
{
    Sha1Value hash;
    EVP_Digest(bytes.data(), bytes.size(), hash.data(), nullptr, sha1Method(), nullptr);
    return hash;
}

// For two pieces, crc32(second, crc32(first)) equals the value of both joined.
uint32_t crc32(ByteView bytes, uint32_t before) { return crc32_z(before, bytes.data(), bytes.size()); }

struct DigestStream::State {
    const EVP_MD* method = nullptr;
    EVP_MD_CTX* digest = nullptr;
    EVP_MAC_CTX* mac = nullptr;

    // Only one of the two is ever set; freeing the other, a null pointer, does nothing.
    ~State()
    {
        EVP_MD_CTX_free(digest);
        EVP_MAC_CTX_free(mac);
    }
};

DigestStream::DigestStream(Kind kind, ByteView key) : m_State(std::make_unique<State>())
{
    if (kind != HMAC_MD5) {
        m_State->method = kind == MD5 ? md5Method() : sha1Method();
        m_State->digest = EVP_MD_CTX_new();
        EVP_DigestInit_ex(m_State->digest, m_State->method, nullptr);
        return;
    }
    EVP_MAC* hmac = EVP_MAC_fetch(nullptr, "HMAC", nullptr);
    m_State->mac = EVP_MAC_CTX_new(hmac);
    // The context keeps its own reference to the algorithm, so this one can go.
    EVP_MAC_free(hmac);
    // An array and not a literal, because the parameter takes a pointer to writable text. Length 0
    // lets the library count the characters.
    char method[] = "MD5";
    OSSL_PARAM parameters[] = {OSSL_PARAM_construct_utf8_string(OSSL_MAC_PARAM_DIGEST, method, 0), OSSL_PARAM_END};
    // An empty key is a key too, but no key at all would mean "the one before".
    EVP_MAC_init(m_State->mac, key.empty() ? reinterpret_cast<const uint8_t*>("") : key.data(), key.size(), parameters);
}

DigestStream::~DigestStream() = default;

void DigestStream::feed(ByteView piece)
{
    if (m_State->mac)
        EVP_MAC_update(m_State->mac, piece.data(), piece.size());
    else
        EVP_DigestUpdate(m_State->digest, piece.data(), piece.size());
}

void DigestStream::finish(uint8_t* value, size_t size)
{
    if (m_State->mac) {
        EVP_MAC_final(m_State->mac, value, &size, size);
        // Here no key does mean the one before, so the stream needn't keep a copy of it.
        EVP_MAC_init(m_State->mac, nullptr, 0, nullptr);
    } else {
        // Writes the full digest, 16 or 20 bytes, without looking at size; the callers' arrays
        // have to be that long.
        EVP_DigestFinal_ex(m_State->digest, value, nullptr);
        EVP_DigestInit_ex(m_State->digest, m_State->method, nullptr);
    }
}

Hash128 Md5::finish()
{
    Hash128 hash;
    // The base has to be named, as this method hides the one it calls.
    DigestStream::finish(hash.bytes.data(), hash.bytes.size());
    return hash;
}

Sha1Value Sha1::finish()
{
    Sha1Value hash;
    DigestStream::finish(hash.data(), hash.size());
    return hash;
}

Hash128 HmacMd5::finish()
{
    Hash128 hash;
    DigestStream::finish(hash.bytes.data(), hash.bytes.size());
    return hash;
}
