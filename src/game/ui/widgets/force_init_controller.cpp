/*
 * Turns the listed panels on at creation and off again in the first frame, then lets the cover
 * fade, if there is one, and destroys its own object.
 */
#include "game/ui/widgets/force_init_controller.h"

#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "game/ui/widgets/cover_fade.h"
#include "game/ui/widgets/parts.h"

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
    // The object stays until the fade is over, so later frames must not start a second fade.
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
