/*
 * Packs and unpacks strings with the LZF library, trying ever larger buffers when unpacking
 * because the stream does not tell its full size.
 */
#include "engine/net/lzf.h"

#include <cerrno>
#include <lzf.h>

std::string packLzf(std::string_view bytes)
{
    // Bytes that cannot be packed cost one more for each run of up to 32, so 320 bytes get room
    // for 334.
    std::string stream(bytes.size() + bytes.size() / 32 + 4, '\0');
    stream.resize(lzf_compress(bytes.data(), unsigned(bytes.size()), stream.data(), unsigned(stream.size())));
    return stream;
}

std::optional<std::string> unpackLzf(std::string_view stream)
{
    constexpr size_t MOST = 1 << 20;
    if (stream.empty()) return "";
    for (size_t room = std::min(MOST, stream.size() * 4);; room = std::min(MOST, room * 4)) {
        std::string bytes(room, '\0');
        const unsigned size = lzf_decompress(stream.data(), unsigned(stream.size()), bytes.data(), unsigned(room));
        if (size > 0) {
            bytes.resize(size);
            return bytes;
        }
        // Only too little room is worth another try: 100 bytes start with 400, then get 1600.
        if (errno != E2BIG || room == MOST) return {};
    }
}
