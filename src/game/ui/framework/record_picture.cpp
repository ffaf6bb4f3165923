#include "game/ui/framework/record_picture.h"

#include "engine/object/scene_object.h"
#include "engine/render/texture.h"

DESCRIBE(RecordPicture)
{
    FIELDS(keep);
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

// Nothing stands in for a picture that is still on its way.
void RecordPicture::draw(UIBrush& brush)
{
    if (texture()) UIPicture::draw(brush);
}
