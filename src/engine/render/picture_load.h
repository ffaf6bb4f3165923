#pragma once
#include "engine/render/texture.h"
#include <string>

// A PNG or JPEG file that becomes a texture beside the running frames: pictures come over the network at any moment,
// and a large one takes longer than a frame. Its state changes in `poll` only. Dropping it gives the picture up.
class PictureLoad {
public:
    PictureLoad() = default;
    explicit PictureLoad(std::string file);

    // Decoded or unreadable. So is one that was never started.
    bool done() const;
    // Why there is no picture; empty after success.
    const std::string& error() const;
    Ref<Texture> texture() const;

    // Takes over what was decoded meanwhile; the frame loop calls it once a frame.
    static void poll();

private:
    struct State;
    class Decoder;
    std::shared_ptr<State> m_state;
};
