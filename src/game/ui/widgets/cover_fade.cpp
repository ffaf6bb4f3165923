/*
 * Hides the setting up of a scene behind a cover. ForceInitController switches its panels and the
 * cover on when it is created, switches the panels off in its first frame, and then lets fadeCover
 * lift the cover. Afterwards it destroys its own object and the cover's; without a cover it goes
 * at once.
 */
#include "game/ui/widgets/cover_fade.h"

#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "game/ui/widgets/parts.h"

Task fadeCover(Ref<UIImage> cover, Color from)
{
    constexpr double LENGTH = 0.3;
    cover->setColor(from);
    show(cover, true);
    // Leaves the cover in its full colour for one frame before the fading begins.
    co_await nextFrame();
    // The cover is tested again after each wait, since it may be destroyed in between.
    for (double passed = 0; cover && passed < LENGTH; passed += clocks().step()) {
        const float left = float(1 - passed / LENGTH);
        // Colour and opacity sink together: after 0.15 of the 0.3 seconds an alpha of 0.5 is down
        // to 0.25.
        cover->setColor({from.r * left, from.g * left, from.b * left, from.a * left});
        co_await nextFrame();
    }
}

// Shows hidden panels for the first frame of a scene, so that they are set up, behind a cover that then fades away.
class ForceInitController : public Component {
protected:
    void created() override;
    void frame() override;

private:
    Task FadeOut();

    std::vector<Ref<SceneObject>> initPanelArray;
    Ref<UIImage> m_FadeOutImage;
    Color initColor{0, 0, 0, 0.5f};
    bool m_IsDone = false;

    DESCRIBED(ForceInitController, Component)
};

DESCRIBE(ForceInitController)
{
    FIELDS(initPanelArray, initColor);
    OPTIONAL_FIELDS(m_FadeOutImage);
}

void ForceInitController::created()
{
    for (const Ref<SceneObject>& panel : initPanelArray) show(panel, true);
    if (!m_FadeOutImage) return;
    m_FadeOutImage->setColor(initColor);
    show(m_FadeOutImage, true);
}

void ForceInitController::frame()
{
    // The object lives on while the cover fades, so later frames must not start a second fade.
    if (std::exchange(m_IsDone, true)) return;
    for (const Ref<SceneObject>& panel : initPanelArray) show(panel, false);
    initPanelArray.clear();
    if (m_FadeOutImage)
        start(FadeOut());
    else
        object().destroy();
}

Task ForceInitController::FadeOut()
{
    co_await fadeCover(m_FadeOutImage, initColor);
    object().destroy();
    if (m_FadeOutImage) m_FadeOutImage->object().destroy();
}
