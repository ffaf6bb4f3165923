#pragma once
#include "engine/ui/image.h"
#include "game/assets/loading/asset_use.h"
#include "game/assets/references/dyn_loaded_inline_texture.h"

// The picture of a unit, pilot, ship or item. It is loaded while the element is shown, and freed when it is hidden or
// gets another picture:
//
//     m_Face->Show(unit.headIconRef);
//
// A layout may name the picture itself: `RecordPicture: {m_Record: {assetPath: Assets/Pictures/Places/7.png}}`. With
// `keep: true` it stays loaded while it is hidden; large pictures would otherwise appear late each time. With
// `reaches: true`, for pictures behind a whole page, its sides are stretched to the edges of a broader screen.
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
