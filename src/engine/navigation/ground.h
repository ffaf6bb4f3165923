#pragma once
#include "engine/navigation/walkable_ground.h"
#include "engine/object/scene_object.h"
#include "engine/scene/content.h"

// Stands once in each map scene and keeps the walkable ground of that map, which comes and goes with the scene.
// Everybody asks through the class; without a map nothing is found, and callers use the position as it is.
class Ground : public Component, public IWorkedOut {
public:
    // See WalkableGround for what these answer.
    static bool nearest(const Vector3& position, float reach, Vector3& found, int areas = WalkableGround::ALL_AREAS);
    static bool path(const Vector3& from, const Vector3& to, std::vector<Vector3>& corners,
                     int areas = WalkableGround::ALL_AREAS);
    static bool isCut(const Vector3& from, const Vector3& to, Vector3& stop, Vector3& back,
                      int areas = WalkableGround::ALL_AREAS);

    // When the map is packed: makes the ground from all of its scenery.
    std::string workOut(const std::vector<SceneObject*>& roots) override;

protected:
    void enabled() override;
    void disabled() override;

private:
    std::string m_Data;
    std::unique_ptr<WalkableGround> m_Ground;

    DESCRIBED(Ground, Component)
};
