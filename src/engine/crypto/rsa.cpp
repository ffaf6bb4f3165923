/*
 * Reads, writes and uses RSA keys through OpenSSL. A key comes from Base64 text, from XML or from
 * generate(), and is held by a shared pointer that frees it with its last owner. Reading returns
 * none for input it can't use, while generate() throws. Encrypting, decrypting and signing all go
 * through run(), which differs only in the OpenSSL functions it is given; verify() makes the same
 * settings itself, because it yields an answer and not bytes.
 */
#include "engine/crypto/rsa.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>
#include <stdexcept>

static EVP_PKEY* keyOf(const std::shared_ptr<void>& key) { return static_cast<EVP_PKEY*>(key.get()); }

RsaKey::RsaKey(void* key) : m_Key(key, [](void* used) { EVP_PKEY_free(static_cast<EVP_PKEY*>(used)); }) {}

std::optional<RsaKey> RsaKey::fromPublicText(std::string_view base64)
{
    auto der = fromBase64(base64);
    if (!der) return {};
    // The library moves this pointer past what it has read, so it gets a copy and not the vector's
    // own.
    const uint8_t* bytes = der->data();
    EVP_PKEY* key = d2i_PUBKEY(nullptr, &bytes, der->size());
    if (!key) return {};
    // Takes ownership before the kind is checked, so that a key of another kind is freed on
    // return.
    RsaKey read(key);
    if (!EVP_PKEY_is_a(key, "RSA")) return {};
    return read;
}

std::optional<RsaKey> RsaKey::fromPrivateText(std::string_view base64)
{
    auto der = fromBase64(base64);
    if (!der) return {};
    const uint8_t* bytes = der->data();
    // The kind is demanded in the call itself, so no check has to follow as it does for public
    // keys.
    EVP_PKEY* key = d2i_PrivateKey(EVP_PKEY_RSA, nullptr, &bytes, der->size());
    if (!key) return {};
    return RsaKey(key);
}

static std::optional<Bytes> elementOf(std::string_view xml, std::string name)
{
    size_t start = xml.find("<" + name + ">"), end = xml.find("</" + name + ">");
    if (start == xml.npos || end == xml.npos || end < start) return {};
    // Skips the name and its two brackets, 10 characters for <Exponent>. Its usual content "AQAB"
    // then gives the bytes 1, 0, 1, which is 65537. A tag with attributes isn't found.
    start += name.size() + 2;
    return fromBase64(xml.substr(start, end - start));
}

std::optional<RsaKey> RsaKey::fromXml(std::string_view xml)
{
    auto modulus = elementOf(xml, "Modulus"), exponent = elementOf(xml, "Exponent");
    if (!modulus || !exponent || modulus->empty() || exponent->empty()) return {};

    // The library wants its numbers in the byte order of the machine.
    std::reverse(modulus->begin(), modulus->end());
    std::reverse(exponent->begin(), exponent->end());
    // These entries only point to the two vectors, which have to live until the key is made.
    OSSL_PARAM parts[] = {
        OSSL_PARAM_construct_BN(OSSL_PKEY_PARAM_RSA_N, modulus->data(), modulus->size()),
        OSSL_PARAM_construct_BN(OSSL_PKEY_PARAM_RSA_E, exponent->data(), exponent->size()),
        OSSL_PARAM_END,
    };
    EVP_PKEY* key = nullptr;
    EVP_PKEY_CTX* context = EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr);
    // Only the public half is set, so the resulting key can encrypt and verify but neither decrypt
    // nor sign.
    bool made =
        EVP_PKEY_fromdata_init(context) == 1 && EVP_PKEY_fromdata(context, &key, EVP_PKEY_PUBLIC_KEY, parts) == 1;
    EVP_PKEY_CTX_free(context);
    if (!made) return {};
    return RsaKey(key);
}

RsaKey RsaKey::generate(int bits)
{
    EVP_PKEY* key = EVP_RSA_gen(bits);
    if (!key) throw std::runtime_error("no RSA key of this length");
    return RsaKey(key);
}

std::string RsaKey::publicText() const
{
    // A null pointer makes the library allocate the buffer itself, which is why OPENSSL_free() has
    // to release it. A failure gives a size of 0 or less and so an empty text.
    uint8_t* der = nullptr;
    int size = i2d_PUBKEY(keyOf(m_Key), &der);
    std::string text = size > 0 ? toBase64(ByteView(der, size)) : "";
    OPENSSL_free(der);
    return text;
}

std::string RsaKey::privateText() const
{
    uint8_t* der = nullptr;
    int size = i2d_PrivateKey(keyOf(m_Key), &der);
    std::string text = size > 0 ? toBase64(ByteView(der, size)) : "";
    OPENSSL_free(der);
    return text;
}

std::string RsaKey::xml() const
{
    // Only the two public numbers are written, in the form that fromXml() reads.
    RsaParts numbers = parts();
    return "<RSAKeyValue><Modulus>" + toBase64(numbers.modulus) + "</Modulus><Exponent>" + toBase64(numbers.exponent) +
           "</Exponent></RSAKeyValue>";
}

RsaParts RsaKey::parts() const
{
    auto number = [this](const char* name) {
        // Has to start as null, so that the library creates the number. One that the key can't
        // supply becomes empty bytes.
        BIGNUM* value = nullptr;
        if (!EVP_PKEY_get_bn_param(keyOf(m_Key), name, &value)) return Bytes();
        // Highest byte first and without leading zeros, so 65537 takes 3 bytes, and a part may
        // come out shorter than its nominal length.
        Bytes bytes(BN_num_bytes(value));
        BN_bn2bin(value, bytes.data());
        // Wipes the memory as well, since the number may belong to the private half.
        BN_clear_free(value);
        return bytes;
    };
    return {
        .modulus = number(OSSL_PKEY_PARAM_RSA_N),
        .exponent = number(OSSL_PKEY_PARAM_RSA_E),
        .privateExponent = number(OSSL_PKEY_PARAM_RSA_D),
        .prime1 = number(OSSL_PKEY_PARAM_RSA_FACTOR1),
        .prime2 = number(OSSL_PKEY_PARAM_RSA_FACTOR2),
        .exponent1 = number(OSSL_PKEY_PARAM_RSA_EXPONENT1),
        .exponent2 = number(OSSL_PKEY_PARAM_RSA_EXPONENT2),
        .coefficient = number(OSSL_PKEY_PARAM_RSA_COEFFICIENT1),
    };
}

using Work = int(EVP_PKEY_CTX*, uint8_t*, size_t*, const uint8_t*, size_t);

// OpenSSL's functions for encrypting, decrypting and signing share one signature, so the step and
// its preparation can be passed in. None is returned as soon as one call fails.
static std::optional<Bytes> run(EVP_PKEY* key, int prepare(EVP_PKEY_CTX*), Work* work, ByteView input, bool hashed)
{
    std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(EVP_PKEY_CTX_new(key, nullptr),
                                                                        EVP_PKEY_CTX_free);
    Bytes result(EVP_PKEY_get_size(key));
    // Tells the call how much room there is, and afterwards how much was used: with a key of 2048
    // bits there are 256 bytes, of which decrypted text fills fewer.
    size_t size = result.size();
    // The preparation has to come first, because padding is a setting of the operation it begins.
    if (prepare(context.get()) != 1 || EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) != 1) return {};
    // The input is a finished hash and isn't hashed again. Naming SHA-1 puts its identifier into
    // the signature, where verify() expects it.
    if (hashed && EVP_PKEY_CTX_set_signature_md(context.get(), EVP_sha1()) != 1) return {};
    // The padding takes at least 11 bytes when encrypting, so a key of 2048 bits accepts up to 245
    // bytes and fails on more.
    if (work(context.get(), result.data(), &size, input.data(), input.size()) != 1) return {};
    result.resize(size);
    return result;
}

std::optional<Bytes> RsaKey::encrypt(ByteView plain) const
{
    return run(keyOf(m_Key), EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, plain, false);
}

std::optional<Bytes> RsaKey::decrypt(ByteView secret) const
{
    return run(keyOf(m_Key), EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, secret, false);
}

std::optional<Bytes> RsaKey::sign(const Sha1Value& hash) const
{
    return run(keyOf(m_Key), EVP_PKEY_sign_init, EVP_PKEY_sign, hash, true);
}

bool RsaKey::verify(const Sha1Value& hash, ByteView signature) const
{
    std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(EVP_PKEY_CTX_new(keyOf(m_Key), nullptr),
                                                                        EVP_PKEY_CTX_free);
    // OpenSSL answers 0 for a wrong signature and may answer with a negative number for other
    // errors. Comparing with 1 makes both false, where a plain test for non-zero would accept the
    // negative ones.
    return EVP_PKEY_verify_init(context.get()) == 1 &&
           EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) == 1 &&
           EVP_PKEY_CTX_set_signature_md(context.get(), EVP_sha1()) == 1 &&
           EVP_PKEY_verify(context.get(), signature.data(), signature.size(), hash.data(), hash.size()) == 1;
}
