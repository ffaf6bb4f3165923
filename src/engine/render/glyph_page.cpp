/*
 * Packs the coverage bytes of glyphs into shared textures. `withRoom` reserves a place on some
 * page, `write` copies the bytes into memory and widens the range of changed rows, and `onDevice`
 * uploads that range when the texture is next asked for. The bytes stay in memory, so a newly made
 * texture can be filled in full.
 */
#include "engine/render/glyph_page.h"

#include "engine/render/gl.h"

GlyphPage::GlyphPage(int side) : Texture(side, side), m_Pixels(size_t(side) * side) {}

Ref<GlyphPage> GlyphPage::withRoom(int width, int height, int& x, int& y)
{
    static std::vector<Ref<GlyphPage>> pages;
    for (const Ref<GlyphPage>& page : pages)
        if (page->findRoom(width, height, x, y)) return page;
    // The two extra pixels are the border on both sides, so the search in the new page succeeds: a
    // glyph 1100 wide gets a side of 1102, and 1 + 1100 + 1 just fits.
    pages.push_back(makeAsset<GlyphPage>(std::max({SIDE, width + 2, height + 2})));
    pages.back()->findRoom(width, height, x, y);
    return pages.back();
}

// Glyphs of about the same height stand side by side on a shelf.
bool GlyphPage::findRoom(int width, int height, int& x, int& y)
{
    width += 1;
    height += 1;
    for (Shelf& shelf : m_Shelves) {
        // A glyph 20 high needs 21 with its gap and takes shelves from 21 to 27 high. Lower ones
        // can't hold it, higher ones would waste space.
        if (shelf.height < height || shelf.height > height * 5 / 4 + 1 || shelf.used + width > m_Width) continue;
        x = shelf.used;
        y = shelf.y;
        shelf.used += width;
        return true;
    }
    int top = m_Shelves.empty() ? 1 : m_Shelves.back().y + m_Shelves.back().height;
    if (top + height > m_Height || width + 1 > m_Width) return false;
    m_Shelves.push_back({top, height, 1 + width});
    x = 1;
    y = top;
    return true;
}

void GlyphPage::write(int x, int y, int width, int height, const uint8_t* rows, int pitch)
{
    for (int row = 0; row < height; ++row)
        std::copy_n(rows + ptrdiff_t(row) * pitch, width, &m_Pixels[size_t(y + row) * m_Width + x]);
    // Equal ends mean that nothing waits for upload. Without this the range would begin at row 0.
    if (m_FirstChanged == m_LastChanged) m_FirstChanged = y;
    m_FirstChanged = std::min(m_FirstChanged, y);
    m_LastChanged = std::max(m_LastChanged, y + height);
}

uint32_t GlyphPage::onDevice()
{
    if (!m_Texture.made()) {
        m_Texture.make();
        glBindTexture(GL_TEXTURE_2D, m_Texture.name());
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, m_Width, m_Height);
        // White, with the byte as alpha.
        for (GLenum part : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        m_FirstChanged = 0;
        m_LastChanged = m_Height;
    }
    if (m_FirstChanged != m_LastChanged) {
        glBindTexture(GL_TEXTURE_2D, m_Texture.name());
        // Rows follow each other without padding, also when the width is no multiple of 4.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_FirstChanged, m_Width, m_LastChanged - m_FirstChanged, GL_RED,
                        GL_UNSIGNED_BYTE, &m_Pixels[size_t(m_FirstChanged) * m_Width]);
        m_FirstChanged = m_LastChanged = 0;
    }
    return m_Texture.name();
}
