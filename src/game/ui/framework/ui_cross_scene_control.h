#pragma once
#include "engine/object/scene_object.h"

// On an overlay with its own full-screen content: hides the hub's scenery and top canvas while it is shown.
class UICrossSceneControl : public Component {
protected:
    void enabled() override { Show(false); }
    void disabled() override { Show(true); }

private:
    void Show(bool show);

    Ref<SceneObject> m_Mainscene3DObj;
    Ref<SceneObject> m_TopCanvas;

    DESCRIBED(UICrossSceneControl, Component)
};
