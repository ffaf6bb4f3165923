#pragma once
#include "engine/object/component.h"

class SceneObject;

// Parent of objects that are only used to build the walkable ground. It is hidden in the game.
class NavMeshBakingRoot : public Component {
public:
    std::vector<Ref<SceneObject>> colliderRoots;
    bool applyInactive = false; // includes inactive objects

    void ChildRendererOn() { setRenderers(true); }
    void ChildRendererOff() { setRenderers(false); }

protected:
    void created() override;

private:
    void setRenderers(bool on);

    DESCRIBED(NavMeshBakingRoot, Component)
};
