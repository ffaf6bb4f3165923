/*
 * Moves a set of models to another layer while one camera draws. beforeCulling() puts their
 * renderers on the layer of m_HideObjectLayer, afterDrawing() on that of m_ShowObjectLayer, so the
 * calls have to come in pairs or the models stay on the hidden layer.
 */
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/render/notices.h"
#include "engine/render/renderer.h"

#include <vector>

// Hides models from the camera on this object, by leaving out their layer. Other cameras still draw them.
class UIHideModelCameraController : public Component, public ICameraHandler {
public:
    void beforeCulling(Camera&) override;
    void afterDrawing(Camera&) override;

private:
    void putOnLayerOf(const Ref<SceneObject>& object);

    Ref<SceneObject> m_ShowObjectLayer;
    Ref<SceneObject> m_HideObjectLayer;
    std::vector<Ref<SceneObject>> m_HideObjects;

    DESCRIBED(UIHideModelCameraController, Component)
};

DESCRIBE(UIHideModelCameraController) { FIELDS(m_ShowObjectLayer, m_HideObjectLayer, m_HideObjects); }

void UIHideModelCameraController::beforeCulling(Camera&) { putOnLayerOf(m_HideObjectLayer); }
void UIHideModelCameraController::afterDrawing(Camera&) { putOnLayerOf(m_ShowObjectLayer); }

// The renderers' former layers are not remembered: afterwards all of them share the one of
// m_ShowObjectLayer. Empty entries in the list are skipped.
void UIHideModelCameraController::putOnLayerOf(const Ref<SceneObject>& object)
{
    for (const Ref<SceneObject>& model : m_HideObjects)
        if (model)
            for (const Renderer* renderer : model->getBelow<Renderer>(false))
                renderer->object().setLayer(object->layer());
}
