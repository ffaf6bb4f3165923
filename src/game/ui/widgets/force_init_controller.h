#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class UIImage;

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
