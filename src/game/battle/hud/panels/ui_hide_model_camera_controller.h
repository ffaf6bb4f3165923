#pragma once
#include "engine/object/component.h"
#include "engine/render/notices.h"

#include <vector>

class Renderer;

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
