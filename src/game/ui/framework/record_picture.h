#pragma once
#include "engine/ui/image.h"
#include "game/assets/loading/asset_use.h"
#include "game/assets/references/dyn_loaded_inline_texture.h"

// The picture of a record: of a unit, a pilot, a ship, an item. It is there while it can be seen, and is given back
// when it is hidden or shows another one:
//
//     m_Face->Show(unit.headIconRef);
//
// A layout may name the picture itself: `RecordPicture: {m_Record: {assetPath: Assets/Pictures/Places/7.png}}`. A large
// one may say `keep: true`: once it is there it stays while it is hidden, and is at hand when it comes again. One that
// lies behind a whole page says `reaches: true`: on screens broader than itself its sides are stretched to their edges.
class RecordPicture : public UIPicture {
public:
    void Show(const DynLoadedInlineTexture2D& picture, const Rectangle& part = {0, 0, 1, 1});
    void Show(const DynLoadedInlineTexture2DWithUVRect& picture) { Show(picture, picture.uvRect); }

protected:
    void shown() override;
    void hidden() override;
    void draw(UIBrush& brush) override;

private:
    Task Load();
    void GiveBack();

    bool keep = false, reaches = false;
    DynLoadedInlineTexture2D m_Record;
    AssetUse m_Use;
    TaskHandle m_Loading;

    DESCRIBED(RecordPicture, UIPicture)
};
