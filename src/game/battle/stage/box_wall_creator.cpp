/*
 * Builds box colliders along closed lines of corner points. workOut() goes through the child
 * groups, joins each point to the next and the last to the first, and build() places one box per
 * side. It runs once: when walls are already listed, or there is no parent to hold them, it does
 * nothing.
 */
#include "game/battle/stage/box_wall_creator.h"

#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/physics/colliders.h"

DESCRIBE(BoxWallCreator)
{
    FIELDS(wallSize, clockwiseConcave, generatedCollidersParent);
    OPTIONAL_FIELDS(generatedColliders);
}

namespace {

// Matches only the beginning of the name, and keeps the order of the children, which is the order
// of the corners.
std::vector<SceneObject*> childrenCalled(const SceneObject& object, std::string_view beginning)
{
    std::vector<SceneObject*> found = object.children();
    std::erase_if(found, [beginning](const SceneObject* child) { return !child->name().starts_with(beginning); });
    return found;
}

}

std::vector<SceneObject*> BoxWallCreator::LoopGroups() const { return childrenCalled(object(), "group"); }
std::vector<SceneObject*> BoxWallCreator::enumPointInGroup(const SceneObject& group)
{
    return childrenCalled(group, "point");
}

std::string BoxWallCreator::workOut(const std::vector<SceneObject*>&)
{
    if (!generatedCollidersParent || !generatedColliders.empty()) return "";
    for (const SceneObject* group : LoopGroups()) {
        const std::vector<SceneObject*> points = enumPointInGroup(*group);
        if (points.size() < 2) return group->name() + " needs at least two points";
        // With 4 points the last wall runs from point 3 back to point 0.
        for (size_t i = 0; i < points.size(); ++i)
            build(points[i]->position(), points[(i + 1) % points.size()]->position());
    }
    return "";
}

// The line is its inner edge.
void BoxWallCreator::build(const Vector3& from, const Vector3& to)
{
    // The horizontal normal serves twice: it pushes the box off the line, and turned to face along
    // it the box has its x along the side. With a wallSize of (1, 6, 1) the centre is 3 above the
    // line and 0.5 beside it.
    const Vector3 way = to - from;
    const Vector3 left = normalized(glm::cross(way, UP)), aside = clockwiseConcave ? left : -left;
    SceneObject& wall = SceneObject::makeTemplate("Wall", generatedCollidersParent.get());
    wall.setLayer(generatedCollidersParent->layer());
    wall.setPosition((from + to) * 0.5f + (UP * wallSize.y + aside * wallSize.z) * 0.5f);
    wall.setRotation(lookRotation(left));
    wall.add<BoxCollider>().setSize({glm::length(way), wallSize.y, wallSize.z});
    generatedColliders.push_back(&wall);
}
