#include "engine/render/glyph_page.h"

#include "engine/render/gl.h"

GlyphPage::GlyphPage() : Texture(SIDE, SIDE), m_pixels(size_t(SIDE) * SIDE) {}

Ref<GlyphPage> GlyphPage::withRoom(int width, int height, int& x, int& y)
{
    static std::vector<Ref<GlyphPage>> pages;
    for (const Ref<GlyphPage>& page : pages)
        if (page->findRoom(width, height, x, y)) return page;
    pages.push_back(makeAsset<GlyphPage>());
    pages.back()->findRoom(width, height, x, y);
    return pages.back();
}

// Glyphs stand in shelves of about their own height, as books do.
bool GlyphPage::findRoom(int width, int height, int& x, int& y)
{
    width += 1;
    height += 1;
    for (Shelf& shelf : m_shelves) {
        if (shelf.height < height || shelf.height > height * 5 / 4 + 1 || shelf.used + width > SIDE) continue;
        x = shelf.used;
        y = shelf.y;
        shelf.used += width;
        return true;
    }
    int top = m_shelves.empty() ? 1 : m_shelves.back().y + m_shelves.back().height;
    if (top + height > SIDE || width + 1 > SIDE) return false;
    m_shelves.push_back({top, height, 1 + width});
    x = 1;
    y = top;
    return true;
}

void GlyphPage::write(int x, int y, int width, int height, const uint8_t* rows, int pitch)
{
    for (int row = 0; row < height; ++row)
        std::copy_n(rows + ptrdiff_t(row) * pitch, width, &m_pixels[size_t(y + row) * SIDE + x]);
    if (m_firstChanged == m_lastChanged) m_firstChanged = y;
    m_firstChanged = std::min(m_firstChanged, y);
    m_lastChanged = std::max(m_lastChanged, y + height);
}

uint32_t GlyphPage::onDevice()
{
    if (!m_texture.made()) {
        m_texture.make();
        glBindTexture(GL_TEXTURE_2D, m_texture.name());
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, SIDE, SIDE);
        // White, as see-through as the byte says.
        for (GLenum part : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        m_firstChanged = 0;
        m_lastChanged = SIDE;
    }
    if (m_firstChanged != m_lastChanged) {
        glBindTexture(GL_TEXTURE_2D, m_texture.name());
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_firstChanged, SIDE, m_lastChanged - m_firstChanged, GL_RED,
                        GL_UNSIGNED_BYTE, &m_pixels[size_t(m_firstChanged) * SIDE]);
        m_firstChanged = m_lastChanged = 0;
    }
    return m_texture.name();
}
