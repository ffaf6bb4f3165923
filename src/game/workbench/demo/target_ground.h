#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// Marks on the ground which places a skill would hit, with one plate for each choice.
class TargetGround : public Component {
public:
    // Each area is given by the places that it covers.
    void Show(const std::vector<std::vector<Vector3>>& areas);
    void Hide() { Show({}); }

private:
    Ref<SceneObject> m_Plate;
    std::vector<Ref<SceneObject>> m_Shown;

    DESCRIBED(TargetGround, Component)
};
