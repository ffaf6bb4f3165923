#include "engine/render/picture_load.h"

PictureLoad::PictureLoad(std::string file)
    : m_decoding([file = std::move(file)] {
          Decoded decoded;
          decoded.image = readPicture(file, &decoded.error);
          return decoded;
      })
{
}

std::string PictureLoad::error()
{
    return m_decoding && done() ? m_decoding.result().error : std::string();
}

Ref<Texture> PictureLoad::texture()
{
    if (!m_texture && m_decoding && done() && !m_decoding.result().image.empty())
        m_texture = makeAsset<Texture>(std::move(m_decoding.result().image));
    return m_texture;
}
