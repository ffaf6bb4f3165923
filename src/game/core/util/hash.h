#pragma once
#include "engine/crypto/rsa.h"
#include "game/core/config/start_value.h"

// Digests and ciphers of texts, in the formats that the servers use. Throws a FormatError for other formats.
class Hash {
public:
    // Lower-case hexadecimal digits.
    static std::string md5(std::string_view strToEncrypt) { return ::md5(strToEncrypt).text(); }
    static std::string sha1(std::string_view strToEncrypt) { return toHex(::sha1(strToEncrypt)); }

    // RSA keys are Base64 of their DER form. With 1,024 bits a text may have 87 bytes.
    static std::string rsaEncrypt(std::string_view strToEncrypt, std::string_view publicKey);
    static std::string rsaDecrypt(std::string_view strToDecrypt, std::string_view privateKey);
    static bool rsaVerifyHash(std::string_view data, std::string_view signature, std::string_view publicKey);
    static RsaParts convertRsaPublicKeyParam(std::string_view publicKey);
    static RsaParts convertRsaPrivateKeyParam(std::string_view privateKey);

    // The key has 8 bytes. Answers an empty text if it can't be decrypted.
    static std::string desEncrypt(std::string_view strToEncrypt, std::string_view encryptKey);
    static std::string desDecrypt(std::string_view strToDecrypt, std::string_view decryptKey);
    static StartValue<std::string> DES_KEY;
    static StartValue<Bytes> DES_IV;
};
