/*
 * Wraps a bundle in a signed and encrypted payload and takes it out again. The plain text is an
 * RSA signature followed by the inner bundle; the signature covers the SHA-1 of that bundle, and
 * AES-256 covers both. Decrypting and encloseAssetBundle must agree on this layout and use the
 * same key settings.
 */
#include "game/assets/bundles/enclosed_bundle.h"

#include "engine/crypto/cipher.h"
#include "engine/device/log.h"
#include "engine/device/settings.h"
#include "engine/text/format.h"
#include "game/core/config/game_config.h"

// An RSA signature is as long as the key's modulus, so this fits a key of 1024 bits; another size
// would move the border between signature and bundle.
static constexpr size_t SIGNATURE_LENGTH = 128; // of the plain text; the rest is the bundle
static constexpr size_t BLOCK = 65536;

bool isEnclosed(std::string_view bundleName)
{
    const auto& names = GameConfig::encryptedAssetBundleNames;
    return std::find(names.begin(), names.end(), bundleName) != names.end();
}

std::string enclosedAssetName(std::string_view bundleName)
{
    // Without a '/', rfind gives npos, and adding 1 wraps it to 0, so nothing is removed.
    bundleName.remove_prefix(bundleName.rfind('/') + 1);
    return std::string(bundleName.substr(0, bundleName.rfind('.')));
}

std::optional<std::string> DecryptAssetBundle(ByteView encryptedBinary, std::string_view reportName)
{
    DecryptStream stream(Cipher::Aes256, settings().bytes("encrypt_key"), settings().bytes("encrypt_iv"));
    Sha1 hash;
    std::string signature, inner;
    inner.reserve(encryptedBinary.size());
    // In small pieces, so that each is still in the processor's cache when it is hashed and copied.
    Bytes piece;
    const auto take = [&] {
        // The first 128 bytes go to the signature, even if spread over several pieces. After that
        // the minimum is 0 and whole pieces go to the bundle.
        const size_t ofSignature = std::min(piece.size(), SIGNATURE_LENGTH - signature.size());
        signature.append(piece.begin(), piece.begin() + ptrdiff_t(ofSignature));
        const ByteView rest(piece.data() + ofSignature, piece.size() - ofSignature);
        hash.feed(rest);
        inner.append(reinterpret_cast<const char*>(rest.data()), rest.size());
        piece.clear();
    };
    bool isWhole = true;
    for (size_t at = 0; isWhole && at < encryptedBinary.size(); at += BLOCK) {
        isWhole =
            stream.feed(ByteView(encryptedBinary.data() + at, std::min(BLOCK, encryptedBinary.size() - at)), piece);
        take();
    }
    if (!isWhole || !stream.finish(piece)) {
        Log::error(format("decrypting {0} exception:\n{1}", reportName,
                          "The bytes are damaged or enciphered with another key."));
        return {};
    }
    // finish may have released the last deciphered bytes, which must be hashed too before the
    // signature is checked.
    take();

    const std::optional<RsaKey> key = RsaKey::fromXml(settings().text("encrypt_asym_key"));
    if (!key || !key->verify(hash.finish(), signature)) {
        Log::error(format("decrypting {0} verify fail", reportName));
        return {};
    }
    return inner;
}

Bytes encloseAssetBundle(ByteView innerBundle, const RsaKey& signingKey)
{
    Bytes plain = signingKey.sign(sha1(innerBundle)).value();
    plain.insert(plain.end(), innerBundle.begin(), innerBundle.end());
    return encrypt(Cipher::Aes256, plain, settings().bytes("encrypt_key"), settings().bytes("encrypt_iv")).value();
}
