#include "engine/math/curve.h"
#include "engine/math/rectangle.h"
#include "engine/object/scene_object.h"
#include "engine/render/texture.h"
#include "engine/time/clocks.h"
#include "engine/ui/image.h"

// Lets the texture of a picture run on for ever, also while the game is paused.
class UVScrollerRawImage : public Component {
public:
    void Play() { play = true; }
    void Stop() { play = false; }
    void Reset(); // to its left half

protected:
    void created() override;
    void frame() override;

private:
    bool play = true;
    float uscrollSpeed = 0; // widths of the texture in a second
    float vscrollSpeed = 0;
    int framesInterval = 5;
    Rectangle tmpRect{0, 0, 1, 1};
    int frames = 0;
    Ref<UIPicture> image;

    DESCRIBED(UVScrollerRawImage, Component)
};

// Shows a whole sheet of pictures and keeps the time for it.
class TextureSheetAnimation : public Component {
protected:
    void created() override;
    void frame() override;

private:
    Ref<Texture> m_TextureSheet;
    Vector2 m_Tiles{1, 1};
    Curve m_FrameOverTime;
    Ref<UIPicture> m_RawImage;
    float m_CurPlayTime = 0;

    DESCRIBED(TextureSheetAnimation, Component)
};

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
