/*
 * Checks digests against known values, and RSA and DES by sending texts there and back. Bad input
 * is reported in two ways: the RSA calls and desEncrypt throw FormatError, while desDecrypt
 * returns an empty text.
 */
#include "game/core/util/hash.h"

#include "engine/text/format_error.h"

#include <gtest/gtest.h>

TEST(Hash, WritesDigestsAsDigits)
{
    EXPECT_EQ(Hash::md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Hash::md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Hash::sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
}

TEST(Hash, RsaTextsComeBackThroughTheOtherHalf)
{
    const RsaKey key = RsaKey::generate(1024);
    const std::string secret = Hash::rsaEncrypt("灯;key", key.publicText());
    // The padding is random, so the same text encrypts differently each time and secrets can't be
    // compared.
    EXPECT_NE(secret, Hash::rsaEncrypt("灯;key", key.publicText()));
    EXPECT_EQ(Hash::rsaDecrypt(secret, key.privateText()), "灯;key");
    EXPECT_EQ(Hash::convertRsaPublicKeyParam(key.publicText()).modulus,
              Hash::convertRsaPrivateKeyParam(key.privateText()).modulus);

    // sign() is given the digest, while rsaVerifyHash takes the text and has to hash it itself.
    const std::string signature = toBase64(*key.sign(sha1("data")));
    EXPECT_TRUE(Hash::rsaVerifyHash("data", signature, key.publicText()));
    EXPECT_FALSE(Hash::rsaVerifyHash("date", signature, key.publicText()));

    // With a key of 1024 bits 87 bytes still fit, and one more is refused instead of cut.
    EXPECT_NO_THROW(Hash::rsaEncrypt(std::string(87, 'x'), key.publicText()));
    EXPECT_THROW(Hash::rsaEncrypt(std::string(88, 'x'), key.publicText()), FormatError);
    EXPECT_THROW(Hash::rsaEncrypt("x", key.privateText()), FormatError);
    EXPECT_THROW(Hash::rsaVerifyHash("data", "?", key.publicText()), FormatError);
}

TEST(Hash, DesTextsComeBackOrAreEmpty)
{
    const std::string secret = Hash::desEncrypt("长路 light", *Hash::DES_KEY);
    EXPECT_EQ(Hash::desDecrypt(secret, *Hash::DES_KEY), "长路 light");
    EXPECT_EQ(Hash::desDecrypt(secret, "short"), "");
    EXPECT_EQ(Hash::desDecrypt("no base64!", *Hash::DES_KEY), "");
    EXPECT_THROW(Hash::desEncrypt("x", "nine bytes"), FormatError);
}
