#include "engine/render/font.h"

#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/settings.h"
#include "engine/render/glyph_page.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>

DESCRIBE(Font) {}

static FT_Library library()
{
    static const FT_Library opened = [] {
        FT_Library library = nullptr;
        FT_Init_FreeType(&library);
        return library;
    }();
    return opened;
}

Ref<Font> Font::fromFile(std::string file)
{
    Ref<Font> font(new Font);
    font->m_File = std::move(file);
    FT_Face face = nullptr;
    const std::string& bytes = font->m_File;
    if (FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes.data()), FT_Long(bytes.size()), 0, &face))
        return {};
    font->m_Face = face;
    font->m_Ascent = float(face->ascender) / face->units_per_EM;
    font->m_Descent = -float(face->descender) / face->units_per_EM;

    hb_blob_t* blob = hb_blob_create(bytes.data(), unsigned(bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* shaped = hb_face_create(blob, 0);
    font->m_Shaper = hb_font_create(shaped);
    hb_face_destroy(shaped);
    hb_blob_destroy(blob);
    return font;
}

Ref<Font> Font::standard()
{
    static Ref<Font> font;
    if (font) return font;
    std::string path = settings().text("font");
    if (std::optional<std::string> file = readFile(path)) font = fromFile(std::move(*file));
    if (!font) Log::error("There is no font at " + path);
    return font;
}

Font::~Font()
{
    if (m_Shaper) hb_font_destroy(static_cast<hb_font_t*>(m_Shaper));
    if (m_Face) FT_Done_Face(static_cast<FT_Face>(m_Face));
}

std::vector<Font::Glyph> Font::shape(std::string_view text) const
{
    hb_font_t* shaper = static_cast<hb_font_t*>(m_Shaper);
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    float unit = 1.0f / hb_face_get_upem(hb_font_get_face(shaper));
    std::vector<Glyph> glyphs(count);
    for (unsigned i = 0; i < count; ++i)
        glyphs[i] = {infos[i].codepoint,
                     infos[i].cluster,
                     {places[i].x_offset * unit, places[i].y_offset * unit},
                     places[i].x_advance * unit};
    return glyphs;
}

const Font::Picture& Font::picture(uint32_t glyph, int pixels, int quarter, int outline)
{
    uint64_t key =
        uint64_t(glyph) | uint64_t(pixels & 0xFFF) << 32 | uint64_t(quarter & 3) << 44 | uint64_t(outline & 0xFF) << 46;
    auto [found, isNew] = m_Pictures.try_emplace(key);
    if (isNew) found->second = draw(glyph, pixels, quarter, outline);
    return found->second;
}

Font::Picture Font::draw(uint32_t glyph, int pixels, int quarter, int outline)
{
    FT_Face face = static_cast<FT_Face>(m_Face);
    FT_Set_Pixel_Sizes(face, 0, pixels);
    // Light hinting lines letters up with the rows of pixels and keeps their widths.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
    FT_Outline_Translate(&face->glyph->outline, quarter * 16, 0);
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face->glyph, &shape)) return {};
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        FT_Stroker_Set(stroker, outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    Picture picture;
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        FT_BitmapGlyph drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
        if (width > 0 && height > 0 && width < GlyphPage::SIDE / 2 && height < GlyphPage::SIDE / 2) {
            int x = 0, y = 0;
            Ref<GlyphPage> page = GlyphPage::withRoom(width, height, x, y);
            page->write(x, y, width, height, drawn->bitmap.buffer, drawn->bitmap.pitch);
            const float side = float(page->width());
            picture.page = page;
            // The rows of the page run from top to bottom.
            picture.place = {x / side, (y + height) / side, width / side, -height / side};
            picture.area = {float(drawn->left), float(drawn->top - height), float(width), float(height)};
        }
    }
    FT_Done_Glyph(shape);
    return picture;
}
