#include "game/ui/widgets/texture_motion.h"

#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"
#include "engine/ui/image.h"

DESCRIBE(UVScrollerRawImage)
{
    FIELDS(play, uscrollSpeed, vscrollSpeed, framesInterval);
    OPERATIONS(Play, Stop, Reset);
}

DESCRIBE(TextureSheetAnimation) { FIELDS(m_TextureSheet, m_Tiles, m_FrameOverTime); }

void UVScrollerRawImage::created() { image = get<UIPicture>(); }

void UVScrollerRawImage::Reset()
{
    if (image) image->setPlace({0, 0, 0.5f, 1});
}

void UVScrollerRawImage::frame()
{
    if (!play || !image || ++frames % std::max(framesInterval, 1) != 0) return;
    frames = 0;
    const auto scrolled = [](float speed) { // in double: after hours a float would jump
        const double way = clocks().real() * double(speed);
        return float(way - std::floor(way));
    };
    if (uscrollSpeed != 0) tmpRect.x = scrolled(uscrollSpeed);
    if (vscrollSpeed != 0) tmpRect.y = scrolled(vscrollSpeed);
    image->setPlace(tmpRect);
}

void TextureSheetAnimation::created()
{
    m_RawImage = get<UIPicture>();
    if (m_RawImage) m_RawImage->setTexture(m_TextureSheet);
}

void TextureSheetAnimation::frame()
{
    m_CurPlayTime += float(clocks().step());
    m_FrameOverTime.at(m_CurPlayTime);
}
