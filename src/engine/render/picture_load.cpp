/*
 * Reads a picture file in a background task and makes a texture of the image when one is first
 * asked for after the end.
 */
#include "engine/render/picture_load.h"

PictureLoad::PictureLoad(std::string file)
    : m_Decoding([file = std::move(file)] {
          Decoded decoded;
          decoded.image = readPicture(file, &decoded.error);
          return decoded;
      })
{
}

std::string PictureLoad::error() { return m_Decoding && done() ? m_Decoding.result().error : std::string(); }

Ref<Texture> PictureLoad::texture()
{
    // The image is moved out of the result, so this must happen only once; m_Texture answers later
    // calls.
    if (!m_Texture && m_Decoding && done() && !m_Decoding.result().image.empty())
        m_Texture = makeAsset<Texture>(std::move(m_Decoding.result().image));
    return m_Texture;
}
