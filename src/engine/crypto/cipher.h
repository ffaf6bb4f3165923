#pragma once
#include "engine/crypto/bytes.h"

#include <memory>

// Both chain their blocks (CBC) and fill up the last one (PKCS#7).
enum class Cipher {
    Des,    // key and start vector of 8 bytes
    Aes256, // key of 32 bytes, start vector of 16
};

// None when key or vector have the wrong length, or when the bytes to decrypt are damaged or were not made with them.
std::optional<Bytes> encrypt(Cipher cipher, ByteView plain, ByteView key, ByteView vector);
std::optional<Bytes> decrypt(Cipher cipher, ByteView secret, ByteView key, ByteView vector);

// Decrypts what is too large to hold twice, piece by piece.
class DecryptStream {
public:
    DecryptStream(Cipher cipher, ByteView key, ByteView vector);
    ~DecryptStream();

    // Both append what has become readable, and answer false where decrypt() would give none.
    bool feed(ByteView piece, Bytes& plain);
    bool finish(Bytes& plain);

private:
    struct State;
    std::unique_ptr<State> m_State;
};

// AES-256-GCM under a key of 32 bytes: nobody without it can read or change what was sealed, and sealing the same
// twice gives different bytes. The result is nonce (12 bytes), cipher text and tag (16 bytes) in one.
std::optional<Bytes> seal(ByteView plain, ByteView key);
std::optional<Bytes> unseal(ByteView sealed, ByteView key);

// Nobody can foresee them: for keys and nonces, not for the game's dice.
Bytes randomBytes(size_t count);
