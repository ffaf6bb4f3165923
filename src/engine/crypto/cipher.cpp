/*
 * Encrypts and decrypts with OpenSSL, in two ways. For CBC, prepare() checks the lengths and sets
 * up a context, and convert() or a DecryptStream sends the bytes through update() and then
 * finish(). seal() and unseal() use the same two steps with AES-GCM and add nonce and tag
 * themselves. Both steps append to the result, so whatever it already holds stays in front.
 */
#include "engine/crypto/cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

static constexpr size_t NONCE = 12, TAG = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

static Context prepare(Cipher cipher, ByteView key, ByteView vector, bool encrypting)
{
    // An empty context stands for refusal; convert() and DecryptStream test for it before they use
    // it.
    Context context(nullptr, EVP_CIPHER_CTX_free);
    bool des = cipher == Cipher::Des;
    if (key.size() != (des ? 8 : 32) || vector.size() != (des ? 8 : 16)) return context;

    // Single DES has left the library, but three rounds of it with one key come to the same.
    Bytes used(key.begin(), key.end());
    // The 8 bytes become 24. They are copied from key, because a vector can't insert a range of
    // itself.
    if (des) used.insert(used.end(), key.begin(), key.end()), used.insert(used.end(), key.begin(), key.end());
    context.reset(EVP_CIPHER_CTX_new());
    auto method = des ? EVP_des_ede3_cbc() : EVP_aes_256_cbc();
    if (!EVP_CipherInit_ex(context.get(), method, nullptr, used.data(), vector.data(), encrypting)) context.reset();
    return context;
}

static bool update(EVP_CIPHER_CTX* context, ByteView piece, Bytes& result)
{
    size_t size = result.size();
    int written = 0;
    // One call can write more than it was given, since a block held back earlier may come out too.
    // The surplus is cut off below.
    result.resize(size + piece.size() + EVP_MAX_BLOCK_LENGTH);
    bool done = EVP_CipherUpdate(context, result.data() + size, &written, piece.data(), piece.size());
    result.resize(size + written);
    return done;
}

static bool finish(EVP_CIPHER_CTX* context, Bytes& result)
{
    size_t size = result.size();
    int written = 0;
    result.resize(size + EVP_MAX_BLOCK_LENGTH);
    // When decrypting, this is where wrong padding or, for GCM, a wrong tag shows.
    bool done = EVP_CipherFinal_ex(context, result.data() + size, &written);
    result.resize(size + (done ? written : 0));
    return done;
}

static std::optional<Bytes> convert(const Context& context, ByteView bytes)
{
    Bytes result;
    // Room for the spare block of both steps, so that the buffer needn't move between them.
    result.reserve(bytes.size() + 2 * EVP_MAX_BLOCK_LENGTH);
    if (!context || !update(context.get(), bytes, result) || !finish(context.get(), result)) return {};
    return result;
}

std::optional<Bytes> encrypt(Cipher cipher, ByteView plain, ByteView key, ByteView vector)
{
    return convert(prepare(cipher, key, vector, true), plain);
}

std::optional<Bytes> decrypt(Cipher cipher, ByteView secret, ByteView key, ByteView vector)
{
    return convert(prepare(cipher, key, vector, false), secret);
}

struct DecryptStream::State {
    Context context;
};

DecryptStream::DecryptStream(Cipher cipher, ByteView key, ByteView vector)
    : m_State(new State{prepare(cipher, key, vector, false)})
{
}

// Has to stand here, where State is complete, for the unique_ptr to delete it.
DecryptStream::~DecryptStream() = default;

bool DecryptStream::feed(ByteView piece, Bytes& plain)
{
    // The last block is held back until finish(), so what feed() delivers comes before the padding
    // has been checked.
    return m_State->context && update(m_State->context.get(), piece, plain);
}

// The :: is needed: without it the name would mean this method.
bool DecryptStream::finish(Bytes& plain) { return m_State->context && ::finish(m_State->context.get(), plain); }

std::optional<Bytes> seal(ByteView plain, ByteView key)
{
    if (key.size() != 32) return {};
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // The result begins as the nonce, and the cipher text is appended to it: 3 bytes of plain text
    // end up as 12 + 3 + 16 = 31.
    Bytes sealed = randomBytes(NONCE);
    // The context takes its own copy of the nonce here, so update() may move the buffer
    // afterwards.
    EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key.data(), sealed.data());
    if (!update(context.get(), plain, sealed) || !finish(context.get(), sealed)) return {};
    // The tag covers all the bytes, so it can be asked for only after finish().
    sealed.resize(sealed.size() + TAG);
    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, TAG, sealed.data() + sealed.size() - TAG);
    return sealed;
}

std::optional<Bytes> unseal(ByteView sealed, ByteView key)
{
    // The shortest sealed text is 28 bytes, for empty plain text. Anything less would make the
    // subtraction below wrap around.
    if (key.size() != 32 || sealed.size() < NONCE + TAG) return {};
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    Bytes tag(sealed.end() - TAG, sealed.end()), plain;
    EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key.data(), sealed.data());
    // Has to be set before finish(), which compares it with the tag of the bytes it has seen.
    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, TAG, tag.data());
    ByteView secret(sealed.data() + NONCE, sealed.size() - NONCE - TAG);
    // The plain text is handed out only once the tag has matched.
    if (!update(context.get(), secret, plain) || !finish(context.get(), plain)) return {};
    return plain;
}

Bytes randomBytes(size_t count)
{
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), count) != 1) throw std::runtime_error("no random numbers for keys");
    return bytes;
}
