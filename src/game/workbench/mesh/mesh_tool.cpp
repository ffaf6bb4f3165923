/*
 * Shows facts about the mesh of the thing picked in the workbench and changes that mesh. Each pick
 * runs Follow, which cuts if the same renderer is pressed again while cutting is on, and then
 * refreshes the panel. The snapshot is a MeshEditorData on the renderer's own object, whereas a
 * cut uses a short-lived one on the tool's object. Functions that need a mesh rely on their
 * callers having tested shown() first.
 */
#include "engine/input/input.h"
#include "engine/math/ray.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_detail.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/wires.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "game/workbench/mesh/mesh_editor_data.h"
#include "game/workbench/mesh/mesh_filter.h"
#include "game/workbench/workbench.h"
#include <limits>
#include <set>

// Tools for the mesh of the picked thing: take a snapshot and write it back, set blend shapes, and cut out triangles by
// pressing them.
class MeshTool : public Component {
public:
    void TakeSnapshot();
    void WriteBack();
    void Bend();

protected:
    void created() override;
    void enabled() override { Wires::onDraw().add(this, &MeshTool::ShowAim); }
    void disabled() override { Wires::onDraw().remove(this, &MeshTool::ShowAim); }

private:
    // One primitive of a part, and where its corners lie in the world.
    struct Aim {
        size_t part = 0, start = 0;
        std::vector<Vector3> corners;
    };
    MeshRenderer* shown() const;
    MeshEditorData& editor();
    void Follow();
    void ShowAim(Wires& wires);
    std::optional<Aim> underMouse() const;
    void Cut(const Aim& aim);
    void Tell();

    Ref<SceneObject> m_Box; // all below the title
    Ref<UILabel> m_Facts;
    Ref<UIToggle> m_Cuts;
    // Slider i sets shape i of the mesh. Tell hides the sliders that have no shape.
    std::vector<Ref<UISlider>> m_Shapes;
    Ref<MeshRenderer> m_Shown; // since the last press

    DESCRIBED(MeshTool, Component)
};
DESCRIBE(MeshTool)
{
    FIELDS(m_Box, m_Facts, m_Cuts, m_Shapes);
    OPERATIONS(TakeSnapshot, WriteBack, Bend);
}

void MeshTool::created()
{
    Workbench::live()->onPicked.add(this, &MeshTool::Follow);
    // Catches up with a thing that was picked before this tool began to listen.
    Follow();
}

MeshRenderer* MeshTool::shown() const
{
    const SceneObject* picked = Workbench::live()->Picked();
    MeshRenderer* renderer = picked ? picked->getFirstBelow<MeshRenderer>(false) : nullptr;
    // A renderer without a mesh counts as none, so whoever gets a result can use its mesh without
    // another test.
    return renderer && renderer->mesh ? renderer : nullptr;
}

void MeshTool::Follow()
{
    // Stores the new renderer and hands back the old one in one step. A cut needs both to be the
    // same, so the press that picks a thing does not cut it yet.
    const Ref<MeshRenderer> before = std::exchange(m_Shown, Ref<MeshRenderer>(shown()));
    if (m_Cuts->isOn() && m_Shown && m_Shown.get() == before.get())
        if (const std::optional<Aim> aim = underMouse()) Cut(*aim);
    Tell();
}

// ---- the snapshot

MeshEditorData& MeshTool::editor()
{
    SceneObject& picked = shown()->object();
    // The filter has to be there before the editor loads, because loadMeshFilterData looks for it
    // on the same object.
    if (!picked.get<MeshFilter>()) picked.add<MeshFilter>();
    if (MeshEditorData* editor = picked.get<MeshEditorData>()) return *editor;
    MeshEditorData& editor = picked.add<MeshEditorData>();
    // A new editor is filled at once, so writing back without an earlier snapshot has a whole mesh
    // to write rather than empty lists.
    editor.loadMeshFilterData();
    return editor;
}

void MeshTool::TakeSnapshot()
{
    if (!shown()) return;
    editor().loadMeshFilterData();
    Tell();
}

void MeshTool::WriteBack()
{
    if (!shown()) return;
    editor().saveMeshFilterData();
    Tell();
}

void MeshTool::Bend()
{
    if (!shown()) return;
    // A slider at 0.25 sets the weight 25; Tell divides by 100 to get back.
    for (size_t i = 0; i < m_Shapes.size(); ++i) shown()->mesh->setShapeWeight(i, float(m_Shapes[i]->value()) * 100);
}

// ---- cutting

static std::optional<float> distanceTo(const Ray& ray, const Vector3& a, const Vector3& b, const Vector3& c)
{
    // Solves origin + distance * direction = a + u * (b - a) + v * (c - a) for distance, u and v.
    // The point is inside the triangle if u and v are not negative and add up to at most 1; u = v
    // = 0 is corner a.
    const Vector3 right = b - a, up = c - a, across = glm::cross(ray.direction, up);
    const float size = glm::dot(right, across);
    // Near 0 the ray runs along the triangle's plane or the triangle has no area, and the
    // divisions below would fail. The sign is not looked at, so triangles are hit from behind as
    // well.
    if (std::abs(size) < 1e-9f) return {};
    const Vector3 from = ray.origin - a, turned = glm::cross(from, right);
    const float u = glm::dot(from, across) / size, v = glm::dot(ray.direction, turned) / size;
    const float distance = glm::dot(up, turned) / size;
    if (u < 0 || v < 0 || u + v > 1 || distance < 0) return {};
    return distance;
}

// Walks through all triangles and quads and keeps the nearest one that the mouse ray hits.
// Something must be shown, which both callers test beforehand.
std::optional<MeshTool::Aim> MeshTool::underMouse() const
{
    const UIElement* top = UICanvas::hit(input().mousePosition());
    if (!top || !top->object().get<Workbench>()) return {}; // the press hit a panel
    const Ray ray = Camera::main()->rayThroughPixel(input().mousePosition());

    // Bones bring a mesh into the world as they stand now.
    MeshRenderer& renderer = *shown();
    std::vector<Vector3> places = renderer.mesh->positions();
    Matrix4 toWorld = renderer.object().world().matrix();
    if (auto* skinned = dynamic_cast<SkinnedRenderer*>(&renderer)) {
        const Ref<Mesh> pose = makeAsset<Mesh>();
        skinned->bakeInto(*pose);
        // The mesh's indices are used on these places below, so the pose has to have its vertices
        // in the same order.
        places = pose->positions();
        // The baked pose gets only the object's position and rotation, with scale 1, unlike the
        // full matrix used for other renderers.
        toWorld = Placement{renderer.object().position(), renderer.object().rotation(), {1, 1, 1}}.matrix();
    }
    for (Vector3& place : places) place = toWorld * Vector4(place, 1);

    MeshEditorData::SubMesh part;
    std::optional<Aim> nearest;
    float way = std::numeric_limits<float>::max();
    for (size_t i = 0; i < renderer.mesh->parts().size(); ++i) {
        // Part numbers here are the submesh numbers that loadMeshData gives, so Cut can use them
        // directly. A quad stays whole and is aimed at and cut as one.
        part = MeshEditorData::SubMesh::of(*renderer.mesh, i);
        const size_t size = size_t(part.topologySize());
        // Lines and points have a size below 3 and cannot be aimed at.
        for (size_t start = 0; size >= 3 && start + size <= part.indices.size(); start += size) {
            std::vector<Vector3> corners;
            for (size_t corner = 0; corner < size; ++corner)
                corners.push_back(places[size_t(part.indices[start + corner])]);
            std::optional<float> distance = distanceTo(ray, corners[0], corners[1], corners[2]);
            // The other half of the quad, split along the same diagonal as in addTriangles.
            if (!distance && size == 4) distance = distanceTo(ray, corners[0], corners[2], corners[3]);
            if (!distance || *distance >= way) continue;
            way = *distance;
            nearest = {i, start, std::move(corners)};
        }
    }
    return nearest;
}

void MeshTool::ShowAim(Wires& wires)
{
    if (!m_Cuts->isOn() || !shown()) return;
    const std::optional<Aim> aim = underMouse();
    if (!aim) return;
    wires.color = {1, 0.7f, 0.3f, 1};
    // The corners are already in the world, so no further matrix may apply.
    wires.matrix = Matrix4(1);
    for (size_t i = 0; i < aim->corners.size(); ++i)
        wires.line(aim->corners[i], aim->corners[(i + 1) % aim->corners.size()]);
}

// Removes vertices that no triangle uses, and renumbers the others.
static void removeLoose(MeshEditorData& data, const std::set<int, std::greater<>>& corners)
{
    // The order from high to low is needed. Removing 7 changes only indices above 7, so 4 and 2,
    // which are still to come, keep their numbers; the other way round they would name the wrong
    // vertices.
    for (int corner : corners) {
        const auto needsIt = [corner](const MeshEditorData::SubMesh& part) {
            return std::ranges::find(part.indices, corner) != part.indices.end();
        };
        // All parts are searched, since another part may share the corner.
        if (std::ranges::any_of(data.subMeshes, needsIt)) continue;
        data.removeVertex(corner);
        // The comparison counts as 1 or 0: once vertex 4 is gone, index 6 becomes 5 and index 3
        // stays.
        for (MeshEditorData::SubMesh& part : data.subMeshes)
            for (int& index : part.indices) index -= index > corner;
    }
}

// The snapshot stays whole, so that writing it back mends the mesh.
void MeshTool::Cut(const Aim& aim)
{
    // Called for its effect: if there is no snapshot yet, it is made now, before the mesh changes.
    editor();
    MeshEditorData& cut = object().add<MeshEditorData>();
    Mesh& mesh = *shown()->mesh;
    cut.loadMeshData(mesh);
    MeshEditorData::SubMesh& part = cut.subMeshes[aim.part];
    const auto first = part.indices.begin() + ptrdiff_t(aim.start);
    // The corners are copied before removePrimitive erases them from the list and makes first
    // invalid.
    const std::set<int, std::greater<>> corners(first, first + part.topologySize());
    cut.removePrimitive(part, int(aim.start));
    removeLoose(cut, corners);
    cut.saveMeshData(mesh);
    cut.destroy();
}

void MeshTool::Tell()
{
    const MeshRenderer* renderer = shown();
    m_Box->setOn(renderer);
    if (!renderer) return;
    const Mesh& mesh = *renderer->mesh;
    const auto count = [](size_t number, const char* what) {
        return std::to_string(number) + " " + what + (number == 1 ? "" : "s");
    };
    size_t triangles = 0; // without those for the distance
    for (const Mesh::Part& part : mesh.parts()) triangles += part.count / 3;
    std::string text = count(mesh.positions().size(), "corner") + ", " + count(triangles, "triangle");
    if (mesh.isSkinned()) text += ", " + count(mesh.bindPoses().size(), "bone");
    // Looks for the editor without calling editor(), which would create a snapshot just by showing
    // the facts.
    if (const MeshEditorData* editor = renderer->object().get<MeshEditorData>())
        text += "\nSnapshot: " + count(editor->vertices.size(), "corner");
    m_Facts->setText(text);
    for (size_t i = 0; i < m_Shapes.size(); ++i) {
        const bool isThere = mesh.detail() && i < mesh.detail()->shapes.size();
        m_Shapes[i]->object().parent()->setOn(isThere);
        if (!isThere) continue;
        const MeshDetail::Shape& shape = mesh.detail()->shapes[i];
        m_Shapes[i]->object().parent()->getFirstBelow<UILabel>()->setText(shape.name);
        m_Shapes[i]->setValueQuietly(shape.weight / 100);
    }
}
