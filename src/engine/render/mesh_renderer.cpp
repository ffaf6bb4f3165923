/*
 * Hands meshes to a draw list, one entry for each material, either at the object's own place or
 * bent by bones. Bone matrices lead straight to world space, so the entries of a skinned mesh get
 * an identity world matrix and a box measured from the moved bones. A cheap box around the figure
 * decides whether it is in view until a pose is found to leave it; from then on the pose itself is
 * measured. The same matrices serve to bake a pose into another mesh.
 */
#include "engine/render/mesh_renderer.h"

#include "engine/object/scene_object.h"
#include "engine/render/bone_pose.h"
#include "engine/render/draw_list.h"

DESCRIBE(MeshRenderer)
{
    OPTIONAL_FIELDS(mesh);
    FIELDS(shadow);
}
DESCRIBE(SkinnedRenderer) { OPTIONAL_FIELDS(bones); }

Box MeshRenderer::bounds()
{
    if (!mesh) return {object().position(), {0, 0, 0}};
    return mesh->bounds().placed(object().world());
}

void MeshRenderer::draw(DrawList& list) { addParts(list, bounds(), object().world().matrix(), nullptr); }

void MeshRenderer::addParts(DrawList& list, const Box& bounds, const Matrix4& world, BonePose* bones)
{
    if (!mesh) return;
    // The share is computed only for meshes that have something for the distance. One answer holds
    // for all parts of the mesh.
    const bool isFar = mesh->far().count && list.view().share(bounds) < 0.22f;
    for (size_t part = 0; part < materials.size(); ++part)
        list.add({mesh.get(), int(part), materials[part].get(), &overrides(), bones, world, bounds, object().layer(),
                  order, isFar, shadow});
}

SkinnedRenderer::SkinnedRenderer() : m_Pose(std::make_unique<BonePose>()) {}
SkinnedRenderer::~SkinnedRenderer() = default;

std::vector<Matrix4> SkinnedRenderer::boneMatrices() const
{
    std::vector<Matrix4> matrices(mesh ? mesh->bindPoses().size() : 0);
    for (size_t i = 0; i < matrices.size(); ++i) {
        // A missing bone leaves its vertices where the object's own matrix puts them, without a
        // bind pose.
        if (i < bones.size() && bones[i])
            matrices[i] = bones[i]->world().matrix() * mesh->bindPoses()[i];
        else
            matrices[i] = object().world().matrix();
    }
    return matrices;
}

Box SkinnedRenderer::bounds()
{
    if (!mesh || !mesh->isSkinned()) return MeshRenderer::bounds();
    return mesh->boundsOf(boneMatrices());
}

// The original figure's box with room for any pose. Asking the bones would compute the whole pose.
Box SkinnedRenderer::reach() const
{
    Box room = mesh->bounds().placed(object().world());
    // The diagonal fits the box however it is turned: extents of (1, 2, 2) have the length 3, so
    // the room reaches 4.8 along each axis.
    room.extents = Vector3(glm::length(room.extents) * 1.6f);
    return room;
}

void SkinnedRenderer::compareWithReach(const Box& bounds)
{
    const Box room = reach();
    // One axis is enough: a center 2 away with an extent of 3 needs 5, which is more than 4.8.
    m_Strays = glm::any(glm::greaterThan(glm::abs(bounds.center - room.center) + bounds.extents, room.extents));
}

bool SkinnedRenderer::isInView(const View& view)
{
    if (!mesh || !mesh->isSkinned()) return MeshRenderer::isInView(view);
    // The flag starts as true, so the first check measures the pose. Later only a measured pose
    // changes it, here or in draw(). reach() uses the mesh unchecked, so the test above must come
    // first.
    if (!m_Strays) return view.sees(reach());
    const Box place = bounds();
    compareWithReach(place);
    return view.sees(place);
}

void SkinnedRenderer::draw(DrawList& list)
{
    if (!mesh || !mesh->isSkinned()) return MeshRenderer::draw(list);
    std::vector<Matrix4> moved = boneMatrices();
    const Box place = mesh->boundsOf(moved);
    compareWithReach(place);
    m_Pose->set(moved);
    addParts(list, place, Matrix4(1), m_Pose.get());
}

void SkinnedRenderer::bakeInto(Mesh& baked)
{
    if (!mesh) return baked.clear();
    const Placement& stands = object().world();
    // Only position and rotation are undone, so the object's scale stays in the baked positions.
    Matrix4 toObject = glm::inverse(Placement{stands.position, stands.rotation, {1, 1, 1}}.matrix());
    std::vector<Matrix4> placed = boneMatrices();
    for (Matrix4& bone : placed) bone = toObject * bone;
    // Without bind poses there are no bone matrices; the object's own one takes their place.
    if (placed.empty()) placed.push_back(toObject * stands.matrix());

    std::vector<Vector3> positions = mesh->positions();
    for (size_t i = 0; i < positions.size(); ++i) positions[i] = mesh->placedBy(placed, i);
    Ref<Mesh> source = mesh; // `baked` may be the same mesh
    std::vector<Mesh::Part> parts = source->parts();
    std::vector<uint32_t> triangles = source->triangles();
    std::vector<Vector2> places = source->texturePlaces();
    std::vector<Color32> colors = source->colors();
    baked.clear();
    baked.setPositions(std::move(positions));
    baked.setTexturePlaces(std::move(places));
    baked.setColors(std::move(colors));
    baked.setTriangles(std::move(triangles), std::move(parts));
}
