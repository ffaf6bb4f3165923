/*
 * Turns text into placed glyphs and glyphs into pictures on shared pages. shape() cuts text into
 * runs of one typeface and direction and lets HarfBuzz shape each; the typeface's number travels
 * in the upper bits of the glyph number, from which picture() finds the right font again. FreeType
 * draws a picture when it is first asked for, and it is then kept. Shaping works in static
 * buffers, so it must not run on two threads at once.
 */
#include "engine/render/font.h"

#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/settings.h"
#include "engine/render/glyph_page.h"
#include "engine/text/unicode.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>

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
    // Neither FreeType nor the blob copies the bytes, so they must stay in place, unchanged, as
    // long as the face and the shaper exist. They are moved here before a pointer to them is
    // taken.
    font->m_File = std::move(file);
    FT_Face face = nullptr;
    const std::string& bytes = font->m_File;
    if (FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes.data()), FT_Long(bytes.size()), 0, &face))
        return {};
    font->m_Face = face;
    // Font units become fractions of the em: 1900 of 2000 gives 0.95. FreeType's descender is
    // usually negative, so the descent becomes positive.
    font->m_Ascent = float(face->ascender) / face->units_per_EM;
    font->m_Descent = -float(face->descender) / face->units_per_EM;

    hb_blob_t* blob = hb_blob_create(bytes.data(), unsigned(bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* shaped = hb_face_create(blob, 0);
    font->m_Shaper = hb_font_create(shaped);
    // HarfBuzz counts references: the shaper holds the face and the face holds the blob, so ours
    // can be given up.
    hb_face_destroy(shaped);
    hb_blob_destroy(blob);
    return font;
}

Ref<Font> Font::standard()
{
    static Ref<Font> font;
    if (font) return font;
    auto open = [](const std::string& path) {
        std::optional<std::string> file = readFile(path);
        Ref<Font> opened = file ? fromFile(std::move(*file)) : Ref<Font>();
        if (!opened) Log::error("There is no font at " + path);
        return opened;
    };
    font = open(settings().text("font"));
    if (!font) return font;
    // Fonts that fail to open are left out, so typeface numbers count only the opened ones, from 1
    // in the order of the setting.
    for (const std::string& path : split(settings().text("more_fonts", ""), " ", EmptyPieces::Drop))
        if (Ref<Font> more = open(path)) font->m_More.push_back(more);
    return font;
}

Font::~Font()
{
    if (m_Shaper) hb_font_destroy(static_cast<hb_font_t*>(m_Shaper));
    if (m_Face) FT_Done_Face(static_cast<FT_Face>(m_Face));
}

const Font& Font::typeface(uint32_t number) const { return number ? *m_More[number - 1] : *this; }

bool Font::has(std::string_view text) const
{
    // FreeType gives index 0 for a character that the face lacks.
    while (!text.empty())
        if (!FT_Get_Char_Index(static_cast<FT_Face>(m_Face), takeCharacter(text))) return false;
    return true;
}

// Looks at the first letter and the accents right after it. A typeface that has them all wins over
// an earlier one with the letter alone; if none has even the letter, the font itself is used. For
// e and U+0301 it looks for the single character U+00E9, so a face without a separate accent can
// still serve.
uint32_t Font::typefaceFor(std::string_view text) const
{
    std::string letter, accents;
    appendCharacter(letter, takeCharacter(text));
    while (!text.empty()) {
        const char32_t next = takeCharacter(text);
        if (!(U_GET_GC_MASK(next) & U_GC_M_MASK)) break;
        // Variation selectors and the like have no shape of their own, so a typeface isn't
        // rejected for lacking them.
        if (!u_hasBinaryProperty(UChar32(next), UCHAR_DEFAULT_IGNORABLE_CODE_POINT)) appendCharacter(accents, next);
    }
    // Both may be one character together.
    for (const std::string& wanted : {accents.empty() ? letter : toNfc(letter + accents), letter})
        for (uint32_t i = 0; i <= m_More.size(); ++i)
            if (typeface(i).has(wanted)) return i;
    return 0;
}

std::vector<Font::Glyph> Font::shape(std::string_view text) const
{
    static UBiDi* const directions = ubidi_open();
    const std::u16string units = toUnits(text);
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(directions, units.data(), int(units.size()), UBIDI_DEFAULT_LTR, nullptr, &error);

    // Splits the text into runs with one typeface and one direction.
    std::vector<Glyph> glyphs;
    // Two positions advance together: bytes for the UTF-8 text and HarfBuzz, UTF-16 units for the
    // direction levels. A character above 0xFFFF takes two units.
    size_t begin = 0, unit = 0;
    uint32_t face = 0;
    uint8_t turns = 0;
    auto endRun = [&](size_t end) {
        size_t first = glyphs.size();
        typeface(face).shapeRun(glyphs, text, begin, end, turns);
        for (size_t i = first; i < glyphs.size(); ++i) glyphs[i].number |= face << FACE_SHIFT;
        begin = end;
    };
    for (std::string_view rest = text; !rest.empty();) {
        size_t at = text.size() - rest.size();
        char32_t character = takeCharacter(rest);
        // Accents and joiners use the typeface of the letter before them.
        bool joins = at > 0 && U_GET_GC_MASK(character) & (U_GC_M_MASK | U_GC_CF_MASK);
        uint32_t itsFace = joins ? face : typefaceFor(text.substr(at));
        uint8_t itsTurns = ubidi_getLevelAt(directions, int(unit));
        // The finished run must be shaped with the old typeface and direction, so this comes
        // before they are replaced.
        if (at > 0 && (itsFace != face || itsTurns != turns)) endRun(at);
        face = itsFace;
        turns = itsTurns;
        unit += character > 0xFFFF ? 2 : 1;
    }
    endRun(text.size());
    return glyphs;
}

void Font::shapeRun(std::vector<Glyph>& glyphs, std::string_view text, size_t begin, size_t end, uint8_t turns) const
{
    hb_font_t* shaper = static_cast<hb_font_t*>(m_Shaper);
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    // HarfBuzz gets the whole text, so letters at the edge of a run can still join their
    // neighbours, and clusters are byte offsets into the whole text.
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(begin), int(end - begin));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, turns % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_shape(shaper, buffer, nullptr, 0);
    // HarfBuzz returns right-to-left runs from left to right. Reversing restores reading order:
    // clusters 4, 2, 0 become 0, 2, 4.
    if (turns % 2) hb_buffer_reverse(buffer);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    float unit = 1.0f / hb_face_get_upem(hb_font_get_face(shaper));
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back({infos[i].codepoint,
                          infos[i].cluster,
                          {places[i].x_offset * unit, places[i].y_offset * unit},
                          places[i].x_advance * unit,
                          turns});
}

const Font::Picture& Font::picture(uint32_t glyph, int pixels, int quarter, int outline)
{
    if (uint32_t face = glyph >> FACE_SHIFT)
        return m_More[face - 1]->picture(glyph & ((1u << FACE_SHIFT) - 1), pixels, quarter, outline);
    // Bits 0 to 31 hold the glyph, 32 to 43 the pixels, 44 and 45 the quarter, and the next eight
    // the outline. Keys are distinct for pixels up to 4095 and outlines up to 255.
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
    // Light hinting aligns letters with the rows of pixels and keeps their widths.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
    // FreeType counts in 64ths of a pixel, so quarter 3 moves the outline by 48, or 0.75 pixels.
    // This must happen before FT_Get_Glyph copies it.
    FT_Outline_Translate(&face->glyph->outline, quarter * 16, 0);
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face->glyph, &shape)) return {};
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        // The radius is in quarter pixels too: an outline of 4 gives 64, one whole pixel. Only the
        // outer border is kept, which yields a filled, wider letter.
        FT_Stroker_Set(stroker, outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    Picture picture;
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        FT_BitmapGlyph drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
        // A space has no pixels, and a glyph of half a page or more isn't stored; both give a
        // picture without a page.
        if (width > 0 && height > 0 && width < GlyphPage::SIDE / 2 && height < GlyphPage::SIDE / 2) {
            int x = 0, y = 0;
            Ref<GlyphPage> page = GlyphPage::withRoom(width, height, x, y);
            page->write(x, y, width, height, drawn->bitmap.buffer, drawn->bitmap.pitch);
            const float side = float(page->width());
            picture.page = page;
            // The rows of the page run from top to bottom.
            picture.place = {x / side, (y + height) / side, width / side, -height / side};
            // The lower edge is measured from the baseline: top 10 and height 12 give -2, two
            // pixels below it.
            picture.area = {float(drawn->left), float(drawn->top - height), float(width), float(height)};
        }
    }
    // The conversion has replaced the outline by the bitmap, or left it if it failed, so this
    // frees whichever remains.
    FT_Done_Glyph(shape);
    return picture;
}
