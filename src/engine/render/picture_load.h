#pragma once
#include "engine/device/background.h"
#include "engine/render/texture.h"

// A PNG or JPEG file that becomes a texture beside the running frames: pictures come over the network at any moment,
// and a large one takes longer than a frame. Its state changes between frames only. Dropping it gives the picture up.
class PictureLoad {
public:
    PictureLoad() = default;
    explicit PictureLoad(std::string file);

    // Decoded or unreadable. So is one that was never started.
    bool done() const { return m_Decoding.done(); }
    // Why there is no picture; empty after success.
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
