#include "engine/object/scene_object.h"

// On an overlay that covers the whole hub: hides the hub's scenery and top canvas while it is shown.
class UICrossSceneControl : public Component {
protected:
    void enabled() override { Show(false); }
    void disabled() override { Show(true); }

private:
    void Show(bool isShown)
    {
        for (const Ref<SceneObject>& hidden : {m_TopCanvas, m_Mainscene3DObj})
            if (hidden) hidden->setOn(isShown);
    }

    Ref<SceneObject> m_Mainscene3DObj, m_TopCanvas;

    DESCRIBED(UICrossSceneControl, Component)
};
DESCRIBE(UICrossSceneControl) { OPTIONAL_FIELDS(m_Mainscene3DObj, m_TopCanvas); }
