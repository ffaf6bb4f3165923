#pragma once
#include "engine/render/texture.h"
#include "engine/ui/scaler.h"
#include "game/ui/widgets/multi_rect_sprite.h"
#include "game/workbench/sprites/multi_rect_creator_section.h"

// Cuts a picture into sections and arranges them in a new picture of another size. It exports the old and new place of
// each section, from which the game puts the picture together again. It belongs on the root of its scene.
//
// It shows either the original (source) or the new picture (dest), with the sections at their places there.
class MultiRectSpriteInfoCreator : public Component {
public:
    Ref<MultiRectCreatorSection> sourceSectionPrefab;
    Ref<Texture> sourceTexture;
    int destWidth = 0, destHeight = 0;
    Ref<MultiRectSpriteInfo> destSpriteInfo; // what is exported into
    // Needed to draw the new picture.
    std::string destRectFile;
    Color destTextureBackground{0, 0, 0, 0};
    Ref<Texture> destTexture;

    Ref<UIRect> modeImageSize; // has the size of the shown picture, one unit per pixel
    Ref<UIPicture> sourceRawImage;
    Ref<UIRect> destRectTransform;
    Ref<SceneObject> sectionGroupParent;
    Ref<UIScaler> zoomScaler;

    bool IsViewingSourceTexture() const;
    bool IsViewingDestTexture() const;
    void ViewSourceTexture();
    void ViewDestTexture();

    int sourceWidth() const { return sourceTexture ? sourceTexture->width() : 0; }
    int sourceHeight() const { return sourceTexture ? sourceTexture->height() : 0; }
    void OnSourceTextureChange();
    void OnDestSizeChanged();
    float ZoomScale() const;
    void setZoomScale(float scale);

    std::vector<MultiRectCreatorSection*> sections() const;
    void CreateSourceSection();

    // Store the sections' places in the current view. Those with New in their name only store missing ones.
    void CaptureNewSectionSourceState();
    void CaptureSectionSourceState();
    void CaptureNewSectionDestState();
    void CaptureSectionDestState();
    void CaptureSectionState(bool overwrite);
    bool IsSectionStateDirty() const;

    void ExportDestSpriteInfo();
    void ExportMultiRectSpriteInfo(MultiRectSpriteInfo& destInfo) const;

    // The place of an element in the shown picture, in fractions and in whole pixels.
    Rectangle cornersToUVRect(const std::array<Vector3, 4>& sectionWorldCorners);

private:
    void setBaseSize(int width, int height);

    std::optional<std::array<Vector3, 4>> m_BaseCorners; // for which the matrix holds
    Matrix4 m_ToBase{1};                                 // from the world to fractions

    DESCRIBED(MultiRectSpriteInfoCreator, Component)
};
