#pragma once
#include "engine/object/scene_object.h"
#include "engine/ui/pointer.h"

// A touch area that turns what stands behind it.
class TurnByDrag : public Component, public IBeginDrag, public IDrag {
public:
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;

private:
    Ref<SceneObject> target;

    DESCRIBED(TurnByDrag, Component)
};
