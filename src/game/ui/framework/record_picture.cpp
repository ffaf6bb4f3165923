/*
 * Shows a picture that comes from an asset record. Show() stores the record and drops the old
 * texture, and shown() starts Load(), which holds the asset through m_Use and sets the texture
 * once that wait is over. The presence of a texture is the sign that nothing needs loading.
 */
#include "game/ui/framework/record_picture.h"

#include "engine/object/scene_object.h"
#include "engine/render/texture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"

DESCRIBE(RecordPicture)
{
    FIELDS(keep, reaches);
    OPTIONAL_FIELDS(m_Record);
}

void RecordPicture::Show(const DynLoadedInlineTexture2D& picture, const Rectangle& part)
{
    setPlace(part);
    if (texture() && picture.assetPath == m_Record.assetPath && picture.assetName == m_Record.assetName) return;
    m_Record = picture;
    GiveBack();
    if (object().isActive()) shown();
}

void RecordPicture::shown()
{
    if (texture()) return;
    stop(m_Loading);
    m_Loading = start(Load());
}

void RecordPicture::hidden()
{
    // Even with `keep`, a picture that has not arrived yet is given up; shown() then starts again.
    if (!keep || !texture()) GiveBack();
}

void RecordPicture::GiveBack()
{
    setTexture(nullptr);
    m_Use = {};
}

Task RecordPicture::Load()
{
    m_Use = AssetUse(m_Record);
    co_await m_Use;
    setTexture(m_Record.getResLoaded());
}

void RecordPicture::draw(UIBrush& brush)
{
    if (!texture()) return;
    const UICanvas* canvas = reaches ? rect().canvas() : nullptr;
    const float beyond = canvas ? (canvas->size().x - brush.area.width) / 2 : 0;
    if (beyond <= 0) return UIPicture::draw(brush);
    constexpr float SIDE = 0.1f; // the part of the picture that is stretched at each side
    const Rectangle &area = brush.area, &all = place();
    // On a canvas 2400 wide, an area of 2000 gives beyond = 200 and side = 200: each outer tenth
    // of the picture fills 400, and the middle 1600 keeps its proportions.
    const float side = area.width * SIDE;
    const auto draw = [&](float x, float width, float from, float part) {
        drawFilled(brush, texture(), {x, area.y, width, area.height},
                   {all.x + from * all.width, all.y, part * all.width, all.height}, tinted());
    };
    draw(area.x - beyond, side + beyond, 0, SIDE);
    draw(area.x + side, area.width - 2 * side, SIDE, 1 - 2 * SIDE);
    draw(area.x + area.width - side, side + beyond, 1 - SIDE, SIDE);
}
