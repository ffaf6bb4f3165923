#pragma once
#include "engine/device/background.h"
#include "engine/render/texture.h"

// Decodes a PNG or JPEG file in the background, because a large one takes longer than a frame. The state changes
// between frames only. Destroying this cancels it.
class PictureLoad {
public:
    PictureLoad() = default;
    explicit PictureLoad(std::string file);

    // Also true after a failure, and before a picture was asked for.
    bool done() const { return m_Decoding.done(); }
    // Why it failed; empty after success.
    std::string error();
    Ref<Texture> texture();

private:
    struct Decoded {
        Image image;
        std::string error;
    };
    Background<Decoded> m_Decoding;
    Ref<Texture> m_Texture;
};
