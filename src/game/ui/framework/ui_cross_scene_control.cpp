#include "game/ui/framework/ui_cross_scene_control.h"

DESCRIBE(UICrossSceneControl) { FIELDS(m_Mainscene3DObj, m_TopCanvas); }

void UICrossSceneControl::Show(bool show)
{
    for (const Ref<SceneObject>& hidden : {m_TopCanvas, m_Mainscene3DObj})
        if (hidden) hidden->setOn(show);
}
