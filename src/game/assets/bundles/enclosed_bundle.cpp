#include "game/assets/bundles/enclosed_bundle.h"

#include "engine/crypto/cipher.h"
#include "engine/device/log.h"
#include "engine/device/settings.h"
#include "engine/text/format.h"
#include "game/core/config/game_config.h"

static constexpr size_t SIGNATURE_LENGTH = 128; // of the plain text; the rest is the bundle
static constexpr size_t BLOCK = 65536;

bool isEnclosed(std::string_view bundleName)
{
    const auto& names = GameConfig::encryptedAssetBundleNames;
    return std::find(names.begin(), names.end(), bundleName) != names.end();
}

std::string enclosedAssetName(std::string_view bundleName)
{
    bundleName.remove_prefix(bundleName.rfind('/') + 1);
    return std::string(bundleName.substr(0, bundleName.rfind('.')));
}

std::optional<std::string> DecryptAssetBundle(ByteView encryptedBinary, std::string_view reportName)
{
    DecryptStream stream(Cipher::Aes256, settings().bytes("encrypt_key"), settings().bytes("encrypt_iv"));
    Sha1 hash;
    Bytes plain;
    plain.reserve(encryptedBinary.size() + BLOCK);
    size_t hashed = SIGNATURE_LENGTH;
    // Piece by piece, so that what was deciphered is hashed while it is still near.
    const auto hashNew = [&] {
        if (plain.size() <= hashed) return;
        hash.feed(ByteView(plain.data() + hashed, plain.size() - hashed));
        hashed = plain.size();
    };
    bool isWhole = true;
    for (size_t at = 0; isWhole && at < encryptedBinary.size(); at += BLOCK) {
        isWhole =
            stream.feed(ByteView(encryptedBinary.data() + at, std::min(BLOCK, encryptedBinary.size() - at)), plain);
        hashNew();
    }
    if (!isWhole || !stream.finish(plain)) {
        Log::error(format("decrypting {0} exception:\n{1}", reportName,
                          "The bytes are damaged or enciphered with another key."));
        return {};
    }
    hashNew();
    plain.resize(std::max(plain.size(), SIGNATURE_LENGTH));

    const std::optional<RsaKey> key = RsaKey::fromXml(settings().text("encrypt_asym_key"));
    if (!key || !key->verify(hash.finish(), ByteView(plain.data(), SIGNATURE_LENGTH))) {
        Log::error(format("decrypting {0} verify fail", reportName));
        return {};
    }
    return std::string(plain.begin() + SIGNATURE_LENGTH, plain.end());
}

Bytes encloseAssetBundle(ByteView innerBundle, const RsaKey& signingKey)
{
    Bytes plain = signingKey.sign(sha1(innerBundle)).value();
    plain.insert(plain.end(), innerBundle.begin(), innerBundle.end());
    return encrypt(Cipher::Aes256, plain, settings().bytes("encrypt_key"), settings().bytes("encrypt_iv")).value();
}
