#pragma once
#include "engine/object/component.h"

class SceneObject;

// Holds what only shapes the walkable ground of a map; in the running game nobody sees it.
class NavMeshBakingRoot : public Component {
public:
    std::vector<Ref<SceneObject>> colliderRoots;
    bool applyInactive = false; // hidden ones, too

    void ChildRendererOn() { setRenderers(true); }
    void ChildRendererOff() { setRenderers(false); }

protected:
    void created() override;

private:
    void setRenderers(bool on);

    DESCRIBED(NavMeshBakingRoot, Component)
};
