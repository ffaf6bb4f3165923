#pragma once
#include "engine/navigation/walkable_ground.h"
#include "engine/object/scene_object.h"

// Stands once in each map scene and keeps the walkable ground of that map, which comes and goes with the scene. Everybody
// asks through the class; without a map nothing is found, and callers use the position as it is.
class Ground : public Component {
public:
    // See WalkableGround for what these answer.
    static bool nearest(const Vector3& position, float reach, Vector3& found, int areas = WalkableGround::ALL_AREAS);
    static bool path(const Vector3& from, const Vector3& to, std::vector<Vector3>& corners, int areas = WalkableGround::ALL_AREAS);

    // Works the ground out from all scenery of the map; takes seconds on a large one. False when nobody could walk there.
    bool build(const std::vector<SceneObject*>& roots);

protected:
    void enabled() override;
    void disabled() override;

private:
    std::string m_Data; // worked out when the map is packed
    std::unique_ptr<WalkableGround> m_Ground;

    DESCRIBED(Ground, Component)
};
