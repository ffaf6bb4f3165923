#pragma once
#include "engine/math/box.h"
#include "engine/math/color.h"
#include "engine/math/triangles.h"
#include "engine/object/asset.h"
#include "engine/render/device_object.h"
#include <array>
#include <memory>
#include <span>
#include <vector>

struct MeshDetail;

// A mesh of flat triangles. Each is shaded as a plane, so there are no normals. Both sides are drawn unless the mesh is
// closed, so corners may go round either way.
class Mesh : public Asset, public ITriangleSource {
public:
    // Up to four bones move a vertex; the weights add up to 255.
    struct BoneWeights {
        std::array<uint8_t, 4> bones{};
        std::array<uint8_t, 4> weights{255, 0, 0, 0};
    };
    // The triangles that one material of the renderer draws.
    struct Part {
        uint32_t first = 0; // of the indices
        uint32_t count = 0;

        DESCRIBED(Part)
    };

    // Keeps the memory, because some meshes are filled in each frame.
    void clear();
    void setPositions(std::vector<Vector3> positions);
    // Vertices beyond the end of a list have the place (0, 0) and are white.
    void setTexturePlaces(std::vector<Vector2> places);
    void setColors(std::vector<Color32> colors);
    // Three indices for each triangle. Without parts, all triangles are one part. Recomputes the bounds.
    void setTriangles(std::vector<uint32_t> triangles, std::vector<Part> parts = {});
    // For each bone the inverse of its placement when the mesh was built. Set the positions first.
    void setBones(std::vector<BoneWeights> weights, std::vector<Matrix4> bindPoses);

    const std::vector<Vector3>& positions() const override { return m_Positions; }
    const std::vector<Vector2>& texturePlaces() const { return m_Places; }
    const std::vector<Color32>& colors() const { return m_Colors; }
    const std::vector<uint32_t>& triangles() const override { return m_Triangles; }
    const std::vector<Part>& parts() const { return m_Parts; }
    // Replaces the only part while the mesh is small on the screen; empty if there is no simple form.
    const Part& far() const { return m_Far; }
    // All triangles are clockwise, seen from outside, so those that face away need not be drawn.
    bool isClosed() const { return m_Closed; }
    const std::vector<BoneWeights>& boneWeights() const { return m_Weights; }
    const std::vector<Matrix4>& bindPoses() const { return m_BindPoses; }

    // For meshes with bones. `moved` contains the present placement of each bone relative to the original one.
    bool isSkinned() const { return !m_Weights.empty() && !m_BindPoses.empty(); }
    bool isRigid() const { return m_Rigid; } // one bone for each vertex
    Vector3 placedBy(std::span<const Matrix4> moved, size_t vertex) const;
    Box boundsOf(std::span<const Matrix4> moved) const;

    // For code that edits the mesh; most have none.
    const MeshDetail* detail() const { return m_Detail.get(); }
    void setDetail(std::shared_ptr<MeshDetail> detail); // comes last
    // Bends the mesh. `positions` are the present ones, `builtPositions` the original ones.
    void setShapeWeight(size_t shape, float weight);
    const std::vector<Vector3>& builtPositions() const;

    const Box& bounds() const { return m_Bounds; }
    void setBounds(const Box& bounds) { m_Bounds = bounds; }
    void recomputeBounds();

    void loaded() override;

    // For drawing code: binds the mesh and sends changes to the device.
    void onDevice();
    // The triangles of a part that can lie inside the box which `toBox` brings to -1..1, also by a lens.
    std::vector<Part> near(int part, const Matrix4& toBox);
    // What near() refers to: the triangles in an order in which neighbours follow each other.
    const std::vector<uint32_t>& sortedTriangles() const { return m_Sorted; }

private:
    // Triangles that lie close together.
    struct Patch {
        Part triangles;
        Box bounds;
    };
    void upload();
    void findPatches(std::vector<uint32_t>& triangles);
    void measureBones();

    std::vector<Vector3> m_Positions;
    std::vector<Vector2> m_Places;
    std::vector<Color32> m_Colors;
    std::vector<uint32_t> m_Triangles;
    std::vector<Part> m_Parts;
    Part m_Far;
    bool m_Closed = false;
    std::vector<BoneWeights> m_Weights;
    std::vector<Matrix4> m_BindPoses;
    std::vector<Box> m_BoneBounds;             // around the vertices of each bone
    std::vector<uint32_t> m_Sorted;            // from the first call of near() on
    std::vector<std::vector<Patch>> m_Patches; // of these, for each part
    bool m_HasPatches = false;
    Box m_Bounds;
    std::shared_ptr<MeshDetail> m_Detail;

    bool m_Changed = true;
    bool m_Rigid = false;
    DeviceObject m_Layout{DeviceObject::VERTICES};
    DeviceObject m_VertexBuffer{DeviceObject::BUFFER};
    DeviceObject m_WeightBuffer{DeviceObject::BUFFER};
    DeviceObject m_IndexBuffer{DeviceObject::BUFFER};

    DESCRIBED_ASSET(Mesh, Asset)
};

// Written as the number of a single bone, or as [bone, weight, bone, weight] with weights up to 1.
HAS_FORM(Mesh::BoneWeights)
