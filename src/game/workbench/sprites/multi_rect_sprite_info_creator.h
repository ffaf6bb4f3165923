#pragma once
#include "engine/render/texture.h"
#include "engine/ui/scaler.h"
#include "game/ui/widgets/multi_rect_sprite.h"
#include "game/workbench/sprites/multi_rect_creator_section.h"

// Cuts a picture into sections, which are laid out again in a picture of another size, and writes down where each one
// was and went, as the game needs it to put them together. It stands at the root of its scene.
//
// One looks at the picture that is cut (source) or at the new one (dest); all sections are shown as they lie there.
class MultiRectSpriteInfoCreator : public Component {
public:
    Ref<MultiRectCreatorSection> sourceSectionPrefab;
    Ref<Texture> sourceTexture;
    int destWidth = 0, destHeight = 0;
    Ref<MultiRectSpriteInfo> destSpriteInfo; // what is exported into
    // For whoever draws the new picture.
    std::string destRectFile;
    Color destTextureBackground{0, 0, 0, 0};
    Ref<Texture> destTexture;

    Ref<UIRect> modeImageSize; // as large as what is looked at, a unit for each pixel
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

    // Note where the sections lie in the present view; those with New in their name only where nothing is noted yet.
    void CaptureNewSectionSourceState();
    void CaptureSectionSourceState();
    void CaptureNewSectionDestState();
    void CaptureSectionDestState();
    void CaptureSectionState(bool overwrite);
    bool IsSectionStateDirty() const;

    void ExportDestSpriteInfo();
    void ExportMultiRectSpriteInfo(MultiRectSpriteInfo& destInfo) const;

    // Where something lies in what is looked at, in fractions of it and at whole pixels.
    Rectangle cornersToUVRect(const std::array<Vector3, 4>& sectionWorldCorners);

private:
    void setBaseSize(int width, int height);

    std::optional<std::array<Vector3, 4>> m_BaseCorners; // for which the matrix holds
    Matrix4 m_ToBase{1};                                 // from the world to fractions

    DESCRIBED(MultiRectSpriteInfoCreator, Component)
};
