#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/scene/content.h"

// Invisible walls around the playable area. Each child "group..." is a closed line whose children "point..." are the
// corners. The packer makes a box for each side. It must stand before the Ground in the map, so that the walkable
// ground ends there.
class BoxWallCreator : public Component, public IWorkedOut {
public:
    Vector3 wallSize{1, 6, 1}; // y is how high the walls are, z how thick
    // Seen from above, a line that runs clockwise goes round the playground, not round a rock.
    bool clockwiseConcave = true;
    Ref<SceneObject> generatedCollidersParent;
    std::vector<Ref<SceneObject>> generatedColliders;

    std::vector<SceneObject*> LoopGroups() const;
    static std::vector<SceneObject*> enumPointInGroup(const SceneObject& group);

    std::string workOut(const std::vector<SceneObject*>& roots) override;

private:
    void build(const Vector3& from, const Vector3& to);

    DESCRIBED(BoxWallCreator, Component)
};
