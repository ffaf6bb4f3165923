/*
 * Draws a cut-up picture piece by piece. The authored sections are first brought into one form,
 * fractions counted from the bottom; then each is scaled into the area of the widget and into the
 * sprite's place in its texture.
 */
#include "game/ui/widgets/multi_rect_sprite.h"

DESCRIBE(MultiRectSpriteBaseInfo) {}
DESCRIBE_AS(MultiRectSpriteBaseInfo::SectionRecord, "SectionRecord", __COUNTER__) { FIELDS(originalRect, graphicRect); }
DESCRIBE(MultiRectSpriteInfo)
{
    FIELDS(originalWidth, originalHeight, graphicWidth, graphicHeight, sectionRectType, pixelSections);
}
DESCRIBE(MultiRectSpriteImage) { OPTIONAL_FIELDS(m_MultiRectSpriteInfo); }

std::vector<MultiRectSpriteBaseInfo::SectionRecord> MultiRectSpriteInfo::NormalizedSections() const
{
    // Relies on the order of RectEnum: both pixel forms come after both normalized ones.
    const bool isInPixels = sectionRectType >= RectEnum::BOTTOM_UP_PIXEL;
    const bool isTopDown =
        sectionRectType == RectEnum::TOP_DOWN_NORMALIZED || sectionRectType == RectEnum::TOP_DOWN_PIXEL;
    const auto normalize = [&](Rectangle& part, int width, int height) {
        if (isInPixels)
            part = {part.x / float(width), part.y / float(height), part.width / float(width),
                    part.height / float(height)};
        // Must come after the division, since it counts in fractions: a part at 0.1 from the top,
        // 0.3 high, starts at 0.6 from the bottom.
        if (isTopDown) part.y = 1 - part.y - part.height;
    };
    // A copy, because normalize writes in place and each draw starts again from the authored
    // numbers.
    std::vector<SectionRecord> sections = pixelSections;
    for (SectionRecord& section : sections) {
        normalize(section.originalRect, originalWidth, originalHeight);
        normalize(section.graphicRect, graphicWidth, graphicHeight);
    }
    return sections;
}

// For a whole at x 100 with width 200, a part at 0.25 with width 0.5 starts at 150 and is 100
// wide.
static Rectangle inside(const Rectangle& whole, const Rectangle& part)
{
    return {whole.x + whole.width * part.x, whole.y + whole.height * part.y, whole.width * part.width,
            whole.height * part.height};
}

void MultiRectSpriteImage::draw(UIBrush& brush)
{
    if (!sprite() || !sprite()->texture() || !m_MultiRectSpriteInfo) return;
    const Rectangle place = sprite()->texturePlace();
    for (const MultiRectSpriteBaseInfo::SectionRecord& section : m_MultiRectSpriteInfo->NormalizedSections())
        brush.quad(sprite()->texture(), inside(brush.area, section.originalRect), inside(place, section.graphicRect),
                   tinted());
}
