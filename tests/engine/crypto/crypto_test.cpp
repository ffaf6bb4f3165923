/*
 * Holds the digests, text encodings, ciphers and RSA keys to results made elsewhere, and then to
 * each other by round trips. The constants at the top feed the cipher and key tests, while each
 * test builds its own streams and keys, so no test depends on another. Calls that can refuse their
 * input give back something false, and the tests take the value out with * or value() only where
 * they expect success.
 */
#include "engine/crypto/cipher.h"
#include "engine/crypto/digest.h"
#include "engine/crypto/rsa.h"

#include <gtest/gtest.h>

// All fixed values were made by other programs, because servers and stored files use the same formats.

static const Bytes COUNT_TO_32 = *fromHex("000102030405060708090a0b0c0d0e0f101112131415161718191a1b1c1d1e1f");
// Has to stay below COUNT_TO_32: statics of one file are initialised in the order they are
// defined, and this one reads the other's bytes.
static const Bytes COUNT_TO_16(COUNT_TO_32.begin(), COUNT_TO_32.begin() + 16);

// Adjacent literals join without line breaks, and privateText() must give back exactly this
// string, so no breaks or header lines may be added.
static constexpr char PRIVATE_KEY[] =
    "MIICXSDVZJOYiQLkmTKUN7MLn2U7W6atxveqSpP4v7FqYsuSAbjJ8WcSrhQ6f+nhD2MGdAEe5DwvXp50VXSgpp4KTGNP+heTBXQI8vzXADk+rM"
    "mVwhvXEBzWco8bo4q086iAd1rRCxZQRuRuo7pWL3HFerMO2+AR1qZkrZDLOp+Jf2A54MAPZFtj6QIDAQABAoGBAMeSCKmbwbaJAHJ76g6x8ZYp"
    "sWbvcYaZIBFPq9vGB4CFndWH82A1nZtqFnIU5he9Biajk6+2kRiHarR0efzxaNaonv8npz7PWcGQWpV9a5JLrPfisDUlPTiRy1HzvV/CtZWvTC"
    "u2WcHRH5asK6a7X51O2dX8sJngBBP23rTo/hQBAkEA+HO+bt2bs34c068m18+T4V1QoJzW+dEHOJ0tF7oUt8rjtCW/i3iN680hfegruyk+eWmC"
    "KmojjMuQ+PT3yeVCgQJBAOV8hpecSS6jd4b0tT3oV+r+tm7DyrXSaLA6Gp1rafagmLY2b6qE5aSgpDBCeU7M+mh8et21NwEBfoQMsSKKnWkCQB"
    "8ZBa4EyPdXgq4wTzFWBxF/R5dC6lmMg1XfvoQow20Z1RR4YRhI96KbI2UKCWc8y1gRD7zVWivGUxgGOXmo24ECQQDSk97JNg7tLfDbNKcu5Inw"
    "R8RNhXn4N9f6hYawlsUIGzumT/NNjF9RHlsrMYQw6+SHhloUIVoUoTNfpmnQYVOpAkB5VyBPa7zD4b1+26d5CqJFEKLPEvDaNOgCrfPtC+XIAY"
    "S8Qny/iyNnMYo+nA7UWQcX/GCea8v64SKrPbIDkX8A";
// The public half of PRIVATE_KEY. The two must be replaced together, as publicText() of the
// private key is compared with this.
static constexpr char PUBLIC_KEY[] =
    "MIGfMA0GCSqGSIb3DQEBAQUAA4GNADCBiQKBgQDeuGQJI5CIr0Y9O3nvyshqPeQ3b8LtJhuJBlkO4LgGpgD2y+xiQ1MCjIIm7PsrFn05TUUhjf"
    "2HWHFJ+meTETAT3laOKOc+rKmVwhvXEBzWco8bo4q086iAd1rRCxZQRuRuo7pWL3HFerMO2+AR1qZkrZDLOp+Jf2A54MAPZFtj6QIDAQAB";
// A fresh signature is compared with this text, which works because signing the same digest with
// the same key gives the same bytes.
static constexpr char SIGNATURE[] = // of "Pilots, ready."
    "zqLd4GEJReMCiXPohzZbyMvGtsiv62cBzWHdCT+H2zQPCX1eymnqU64ie/o/rt2qDiyF3b3jTBIc3k8NwjU1hWz/2mHplxrgryEdZZPjw22PPq"
    "NdirjpynveuOa9DEZWQzy6HzY6Zof0f02QvRVZWbST7ZsAIebPDVZ2AwWB4AA=";
// Only decrypted, never compared with a fresh encryption: the padding of RSA encryption holds
// random bytes, so the same text gives other bytes each time.
static constexpr char ENCRYPTED[] = // "银河 lantern"
    "Ppl63qQfuR/XIvZLZkyFbfIV5Bki7s+4Z/R9SV4uMXJ2Rmyazmv2c7rGrTSuzZSupUSS2rsASfRNmZEzPvB9jNQVyp/AamBnhviubdftn+uOe/"
    "oYBJVbt147xgW8zCGMtFDFaN1X1oRlMSEWfjLMhuCnrEjYwxAuq17b03+/KfY=";

TEST(Digests, AgreeWithTheirStandards)
{
    EXPECT_EQ(md5("").text(), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("message digest").text(), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(toHex(sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(crc32("123456789"), 0xcbf43926u);
    // The second argument is the checksum so far. Going on from "123" with "456789" must end where
    // "123456789" in one piece does.
    EXPECT_EQ(crc32("456789", crc32("123")), 0xcbf43926u);
}

TEST(Digests, TakePiecesAndBeginAnewAfterEachResult)
{
    Md5 md5Stream;
    Sha1 sha1Stream;
    HmacMd5 hmac("lamp");
    // The second round uses the same three objects, so it passes only if finish() leaves no trace
    // of the first. The empty piece must change nothing.
    for (int round = 0; round < 2; ++round) {
        for (const char* piece : {"The lan", "", "terns burn."}) {
            md5Stream.feed(piece);
            sha1Stream.feed(piece);
            hmac.feed(piece);
        }
        EXPECT_EQ(md5Stream.finish(), md5("The lanterns burn."));
        EXPECT_EQ(sha1Stream.finish(), sha1("The lanterns burn."));
        // The key has to survive finish(), because the second round expects the same code without
        // being given "lamp" again.
        EXPECT_EQ(hmac.finish().text(), "c34c2a9ab6c9a742ff40c62ecf6e6031");
    }
}

TEST(Hash128, ReadsItsOwnTextAndNothingElse)
{
    Hash128 hash = md5("bundle");
    EXPECT_EQ(Hash128::parse(hash.text()), hash);
    EXPECT_TRUE(hash.valid());
    // All zeros can be read but count as no valid hash, so callers need valid() besides a
    // successful parse.
    EXPECT_FALSE(Hash128::parse("00000000000000000000000000000000")->valid());
    // Nothing, too few digits, a character that is no hex digit, and one digit too many.
    for (const char* broken : {"", "00", "0000000000000000000000000000000g", "000000000000000000000000000000000"})
        EXPECT_FALSE(Hash128::parse(broken)) << broken;
}

TEST(Base64, IsStrictAboutAllButWhiteSpace)
{
    // Lengths from 0 to 4 go through each amount of padding: none for "foo", one sign for "fo",
    // two for "f". The last text has bytes that are no valid UTF-8.
    for (std::string plain : {"", "f", "fo", "foo", "foob", "\xff\xfe\xfd"})
        EXPECT_EQ(textOf(fromBase64(toBase64(plain)).value()), plain);
    EXPECT_EQ(toBase64("foob"), "Zm9vYg==");
    // White space may stand anywhere, even between the two padding signs.
    EXPECT_EQ(textOf(fromBase64(" Zm9v\r\n Yg = =\t").value()), "foob");
    // Missing, short or surplus padding, a foreign character, data after the padding, and the -
    // and _ of the URL alphabet are all refused.
    for (const char* broken : {"Zm9vYg", "Zm9vYg=", "Zm9v!g==", "Zg==Zm9v", "Z===", "====", "Zm9vYg===", "-_-_"})
        EXPECT_FALSE(fromBase64(broken)) << broken;
}

TEST(Ciphers, AgreeWithOtherPrograms)
{
    // These 18 bytes fill no whole number of blocks, so padding is tested too: DES with its 8-byte
    // blocks gives 24 bytes, AES with 16-byte blocks gives 32.
    const char* text = "The lanterns burn.";
    Bytes desVector = *fromHex("0102030405060708");
    EXPECT_EQ(toBase64(*encrypt(Cipher::Des, text, "12345678", desVector)), "w9uI/4JeTh1XcpSYp5UTR0djL2Df1R7s");
    EXPECT_EQ(toBase64(*encrypt(Cipher::Aes256, text, COUNT_TO_32, COUNT_TO_16)),
              "JS1/T6I7E64mxSKXQ3EvNLZ8/y/0HUHSKVVullfWB10=");
    // A DES key must have 8 bytes, and this one has 7. The 12 bytes in the next line are one and a
    // half blocks, which no encryption can have produced.
    EXPECT_FALSE(encrypt(Cipher::Des, text, "1234567", desVector));
    EXPECT_FALSE(decrypt(Cipher::Des, "half a block", "12345678", desVector));
}

TEST(Ciphers, DecryptPieceByPieceAndNoticeACutEnd)
{
    // Padding brings 99,999 bytes to 100,000, which is 6,250 AES blocks, with a single byte of
    // padding in the last one.
    std::string text(99'999, 'x');
    Bytes secret = *encrypt(Cipher::Aes256, text, COUNT_TO_32, COUNT_TO_16);
    for (bool cut : {false, true}) {
        DecryptStream stream(Cipher::Aes256, COUNT_TO_32, COUNT_TO_16);
        Bytes plain;
        // The flag counts as 0 or 1, so the second pass loses exactly the last byte.
        size_t size = secret.size() - cut;
        // 777 is no multiple of 16, so pieces end inside blocks and the stream must carry the rest
        // over to the next call. Each feed succeeds even for the cut text, because only finish()
        // can tell that the last block is incomplete.
        for (size_t i = 0; i < size; i += 777)
            ASSERT_TRUE(stream.feed(ByteView(&secret[i], std::min<size_t>(777, size - i)), plain));
        EXPECT_EQ(stream.finish(plain), !cut);
        EXPECT_EQ(textOf(plain) == text, !cut);
    }
}

TEST(Ciphers, ASealOpensOnlyUntouchedAndWithItsKey)
{
    Bytes sealed = *seal("credential", COUNT_TO_32);
    // Sealing the same text twice must give different bytes, so a seal can't be compared with a
    // fixed value and is checked by opening it.
    EXPECT_NE(sealed, *seal("credential", COUNT_TO_32));
    EXPECT_EQ(textOf(*unseal(sealed, COUNT_TO_32)), "credential");
    EXPECT_FALSE(unseal(sealed, randomBytes(32)));
    EXPECT_FALSE(unseal("short", COUNT_TO_32));
    // Flips the lowest bit of each byte in turn and puts it back, so that exactly one byte is
    // wrong at a time and no part of the seal goes unchecked.
    for (uint8_t& byte : sealed) {
        byte ^= 1;
        EXPECT_FALSE(unseal(sealed, COUNT_TO_32));
        byte ^= 1;
    }
}

// A stricter setting of the installed library may refuse SHA-1 or short keys, which all signed files rely on.
TEST(RsaKey, WorksWithKeysAndSignaturesOfOtherPrograms)
{
    auto open = RsaKey::fromPublicText(PUBLIC_KEY), secret = RsaKey::fromPrivateText(PRIVATE_KEY);
    // Stops the test here if a key can't be read, since all that follows dereferences both.
    ASSERT_TRUE(open && secret);

    EXPECT_EQ(textOf(*secret->decrypt(*fromBase64(ENCRYPTED))), "银河 lantern");
    EXPECT_EQ(toBase64(*secret->sign(sha1("Pilots, ready."))), SIGNATURE);
    EXPECT_TRUE(open->verify(sha1("Pilots, ready."), *fromBase64(SIGNATURE)));
    EXPECT_FALSE(open->verify(sha1("Pilots, steady."), *fromBase64(SIGNATURE)));

    // 117 bytes are the most this key can take: its 128-byte modulus less the 11 bytes that PKCS
    // #1 v1.5 padding needs at least. One more byte is refused, not split.
    std::string full(117, 'x');
    EXPECT_EQ(textOf(*secret->decrypt(*open->encrypt(full))), full);
    EXPECT_FALSE(open->encrypt(full + 'x'));
    // A key read from public text can encrypt and verify, but decrypting and signing need the
    // private half and give nothing.
    EXPECT_FALSE(open->decrypt(*open->encrypt("x")));
    EXPECT_FALSE(open->sign(sha1("x")));
}

TEST(RsaKey, TravelsInEachOfItsTextForms)
{
    auto key = RsaKey::fromPrivateText(PRIVATE_KEY);
    EXPECT_EQ(key->privateText(), PRIVATE_KEY);
    EXPECT_EQ(key->publicText(), PUBLIC_KEY);
    EXPECT_EQ(key->xml().size(), 243u);
    auto fromXml = RsaKey::fromXml(key->xml());
    EXPECT_EQ(fromXml->publicText(), PUBLIC_KEY);
    EXPECT_EQ(key->parts().prime1.size(), 64u);
    // The XML form carries the public half alone, even when written by a private key, so the
    // primes are gone after this round trip.
    EXPECT_TRUE(fromXml->parts().prime1.empty());

    // Each reader takes its own form only; a private text isn't accepted where a public one is
    // asked for.
    for (const char* broken : {"", "AAAA", "no base64", PRIVATE_KEY}) EXPECT_FALSE(RsaKey::fromPublicText(broken));
    for (const char* broken : {"", "AAAA", PUBLIC_KEY}) EXPECT_FALSE(RsaKey::fromPrivateText(broken));
    EXPECT_FALSE(RsaKey::fromXml("<Modulus></Modulus><Exponent>AQAB</Exponent>"));
}
