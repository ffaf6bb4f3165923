#pragma once
#include "engine/math/curve.h"
#include "engine/math/rectangle.h"
#include "engine/object/component.h"
#include "engine/render/texture.h"

class UIPicture;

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
