#include "game/battle/hud/panels/ui_hide_model_camera_controller.h"

#include "engine/object/scene_object.h"
#include "engine/render/renderer.h"

DESCRIBE(UIHideModelCameraController) { FIELDS(m_ShowObjectLayer, m_HideObjectLayer, m_HideObjects); }

void UIHideModelCameraController::beforeCulling(Camera&) { putOnLayerOf(m_HideObjectLayer); }
void UIHideModelCameraController::afterDrawing(Camera&) { putOnLayerOf(m_ShowObjectLayer); }

void UIHideModelCameraController::putOnLayerOf(const Ref<SceneObject>& object)
{
    for (const Ref<SceneObject>& model : m_HideObjects)
        if (model)
            for (const Renderer* renderer : model->getBelow<Renderer>(false))
                renderer->object().setLayer(object->layer());
}
