/*
 * Puts text interfaces on the RSA and DES calls: binary results leave as Base64, and Base64 input
 * is decoded first. Keys and input pass through small helpers that turn a missing result into a
 * FormatError, while desDecrypt answers an empty text instead.
 */
#include "game/core/util/hash.h"

#include "engine/crypto/cipher.h"
#include "engine/device/settings.h"
#include "engine/text/format_error.h"

StartValue<std::string> Hash::DES_KEY([] { return settings().text("des_key"); });
StartValue<Bytes> Hash::DES_IV([] { return settings().bytes("des_iv"); });

// Unwraps an optional or throws with the given refusal, so that calls can be nested without checks
// between them.
template<class T>
static T need(std::optional<T> value, const char* refusal)
{
    if (!value) throw FormatError(refusal);
    return *std::move(value);
}

static RsaKey publicKeyOf(std::string_view text) { return need(RsaKey::fromPublicText(text), "no public RSA key"); }
static RsaKey privateKeyOf(std::string_view text) { return need(RsaKey::fromPrivateText(text), "no private RSA key"); }
static Bytes bytesOf(std::string_view base64) { return need(fromBase64(base64), "no Base64 text"); }

// The text travels as Base64 inside the cipher text, too.
std::string Hash::rsaEncrypt(std::string_view strToEncrypt, std::string_view publicKey)
{
    // The inner Base64 counts against what the key can hold: 87 bytes become 116 characters, 88
    // already 120.
    return toBase64(need(publicKeyOf(publicKey).encrypt(toBase64(strToEncrypt)), "a text too long for this RSA key"));
}

std::string Hash::rsaDecrypt(std::string_view strToDecrypt, std::string_view privateKey)
{
    const Bytes inner =
        need(privateKeyOf(privateKey).decrypt(bytesOf(strToDecrypt)), "a text that was made with another RSA key");
    // Takes the layers off in reverse: the outer Base64 before decryption, the inner one after it.
    return textOf(bytesOf(textOf(inner)));
}

bool Hash::rsaVerifyHash(std::string_view data, std::string_view signature, std::string_view publicKey)
{
    // The signature is checked against the raw digest. The "::" matters, because the member sha1
    // would give hexadecimal digits.
    return publicKeyOf(publicKey).verify(::sha1(data), bytesOf(signature));
}

RsaParts Hash::convertRsaPublicKeyParam(std::string_view publicKey) { return publicKeyOf(publicKey).parts(); }

RsaParts Hash::convertRsaPrivateKeyParam(std::string_view privateKey) { return privateKeyOf(privateKey).parts(); }

std::string Hash::desEncrypt(std::string_view strToEncrypt, std::string_view encryptKey)
{
    // The start vector is DES_IV here and in desDecrypt; both sides must use the same one.
    return toBase64(need(encrypt(Cipher::Des, strToEncrypt, encryptKey, *DES_IV), "a DES key has 8 bytes"));
}

std::string Hash::desDecrypt(std::string_view strToDecrypt, std::string_view decryptKey)
{
    // Bad Base64 skips the decryption, and either failure ends as an empty text. An encrypted
    // empty text gives the same answer.
    const std::optional<Bytes> secret = fromBase64(strToDecrypt);
    const std::optional<Bytes> plain = secret ? decrypt(Cipher::Des, *secret, decryptKey, *DES_IV) : std::nullopt;
    return plain ? textOf(*plain) : std::string();
}
