#pragma once
#include "engine/crypto/digest.h"

// The numbers of a key, highest byte first. A public key has the first two only.
struct RsaParts {
    Bytes modulus, exponent;
    Bytes privateExponent, prime1, prime2, exponent1, exponent2, coefficient;
};

// An RSA key. Padding is PKCS#1 v1.5 throughout, signatures cover a SHA-1 value.
class RsaKey {
public:
    // Each gives none when the text is no such key.
    static std::optional<RsaKey> fromPublicText(std::string_view base64);  // DER subject-public-key-info
    static std::optional<RsaKey> fromPrivateText(std::string_view base64); // DER of PKCS#1
    static std::optional<RsaKey> fromXml(std::string_view xml);            // public: elements Modulus and Exponent
    static RsaKey generate(int bits);

    std::string publicText() const;
    std::string privateText() const;
    std::string xml() const;
    RsaParts parts() const;

    // One block only: with 1,024 bits at most 117 bytes, longer gives none.
    std::optional<Bytes> encrypt(ByteView plain) const;
    bool verify(const Sha1Value& hash, ByteView signature) const;

    // These need the private half, and give none without it.
    std::optional<Bytes> decrypt(ByteView secret) const;
    std::optional<Bytes> sign(const Sha1Value& hash) const;

private:
    explicit RsaKey(void* key);
    std::shared_ptr<void> m_Key;
};
