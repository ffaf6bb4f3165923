#include "engine/object/scene_object.h"
#include "engine/render/notices.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "engine/ui/label.h"

// Frames for each second of game time, on a text of the interface: green is good, red is bad.
class UIFPSText : public Component {
protected:
    void started() override
    {
        if (!m_FPSText) m_FPSText = get<UILabel>();
    }
    void frame() override;

private:
    Ref<UILabel> m_FPSText;
    float updateInterval = 0.5f;
    float accum = 0;
    int frames = 0;
    float timeleft = 0;

    DESCRIBED(UIFPSText, Component)
};

DESCRIBE(UIFPSText)
{
    OPTIONAL_FIELDS(m_FPSText);
    FIELDS(updateInterval, accum, frames, timeleft);
}

void UIFPSText::frame()
{
    // The game's own clock passes over a part of very long frames.
    const double length = clocks().unscaledStep() * clocks().scale();
    if (length <= 0) return; // time stands still
    timeleft -= float(length);
    accum += float(clocks().scale() / length);
    ++frames;
    if (timeleft > 0) return;

    const float rate = accum / float(frames);
    if (m_FPSText) {
        m_FPSText->setText(format("{0:F2} FPS", rate));
        m_FPSText->setColor(rate < 10   ? Color(1, 0, 0, 1)
                            : rate < 30 ? Color(1, 235 / 255.0f, 4 / 255.0f, 1)
                                        : Color(0, 1, 0, 1));
    }
    timeleft = updateInterval;
    accum = 0;
    frames = 0;
}

// Pictures for each second of real time, of the camera on whose object it stands, on a text that stands in the scene.
class FPSTextMesh : public Component, public ICameraHandler {
public:
    void afterDrawing(Camera&) override;

protected:
    void created() override
    {
        frameCounted = 0;
        lastSecRealTimer = clocks().real();
    }

private:
    int frameCounted = 0;
    double lastSecRealTimer = 0; // since the start of the program
    double lastFrameRealTime = 0;
    Ref<UILabel> targetTextMesh;

    DESCRIBED(FPSTextMesh, Component)
};

DESCRIBE(FPSTextMesh) { FIELDS(frameCounted, lastSecRealTimer, lastFrameRealTime, targetTextMesh); }

void FPSTextMesh::afterDrawing(Camera&)
{
    ++frameCounted;
    lastFrameRealTime = clocks().real();
    const double passed = lastFrameRealTime - lastSecRealTimer;
    if (passed < 1 || frameCounted < 5) return;
    if (targetTextMesh) targetTextMesh->setText(format("{0:F1} fps", frameCounted / passed));
    frameCounted = 0;
    lastSecRealTimer = lastFrameRealTime;
}
