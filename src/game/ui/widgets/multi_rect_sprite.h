#pragma once
#include "engine/ui/image.h"

// Where the pieces of a picture lie that was cut up to fit tightly into a texture.
class MultiRectSpriteBaseInfo : public Component {
public:
    struct SectionRecord {
        Rectangle originalRect; // in the whole picture
        Rectangle graphicRect;  // in the texture
        DESCRIBED(SectionRecord)
    };
    // In fractions, upwards, in drawing order.
    virtual std::vector<SectionRecord> NormalizedSections() const = 0;

private:
    DESCRIBED(MultiRectSpriteBaseInfo, Component)
};

// The same as the tools write it, in any of four forms.
class MultiRectSpriteInfo : public MultiRectSpriteBaseInfo {
public:
    enum class RectEnum { BOTTOM_UP_NORMALIZED, TOP_DOWN_NORMALIZED, BOTTOM_UP_PIXEL, TOP_DOWN_PIXEL };

    std::vector<SectionRecord> NormalizedSections() const override;

    int originalWidth = 0, originalHeight = 0; // of the whole picture
    int graphicWidth = 0, graphicHeight = 0;   // of the texture
    RectEnum sectionRectType = RectEnum::BOTTOM_UP_NORMALIZED;
    std::vector<SectionRecord> pixelSections;

    DESCRIBED(MultiRectSpriteInfo, MultiRectSpriteBaseInfo)
};
ENUM_NAMES(MultiRectSpriteInfo::RectEnum, BOTTOM_UP_NORMALIZED, TOP_DOWN_NORMALIZED, BOTTOM_UP_PIXEL, TOP_DOWN_PIXEL)

// Puts the pieces together again.
class MultiRectSpriteImage : public UIImage {
protected:
    void draw(UIBrush& brush) override;

private:
    Ref<MultiRectSpriteBaseInfo> m_MultiRectSpriteInfo;

    DESCRIBED(MultiRectSpriteImage, UIImage)
};
