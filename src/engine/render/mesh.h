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

// A solid of flat triangles. Both sides of a triangle are drawn unless the mesh is closed, so their corners may go
// round either way, and each triangle is shaded as one plane, so there are no normals to keep.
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

    // Empties everything; the memory stays for the next filling, which may come in every frame.
    void clear();
    void setPositions(std::vector<Vector3> positions);
    // Vertices beyond the end of these two lists lie at (0, 0) and are white.
    void setTexturePlaces(std::vector<Vector2> places);
    void setColors(std::vector<Color32> colors);
    // Three indices each. The bounds are recomputed. Without parts, all of them are one.
    void setTriangles(std::vector<uint32_t> triangles, std::vector<Part> parts = {});
    // The inverse of each bone's placement in the pose in which the mesh was built. Comes after the positions.
    void setBones(std::vector<BoneWeights> weights, std::vector<Matrix4> bindPoses);

    const std::vector<Vector3>& positions() const override { return m_Positions; }
    const std::vector<Vector2>& texturePlaces() const { return m_Places; }
    const std::vector<Color32>& colors() const { return m_Colors; }
    const std::vector<uint32_t>& triangles() const override { return m_Triangles; }
    const std::vector<Part>& parts() const { return m_Parts; }
    // In place of the only part, where the whole is small in the picture; empty when there is nothing simpler.
    const Part& far() const { return m_Far; }
    // All triangles turn their corners clockwise to whoever looks from outside, so the half that faces away stays
    // undrawn.
    bool isClosed() const { return m_Closed; }
    const std::vector<BoneWeights>& boneWeights() const { return m_Weights; }
    const std::vector<Matrix4>& bindPoses() const { return m_BindPoses; }

    // The rest is for meshes that bones move: `moved` says for each bone how far it is from where it stood.
    bool isSkinned() const { return !m_Weights.empty() && !m_BindPoses.empty(); }
    bool isRigid() const { return m_Rigid; } // one bone for each vertex
    Vector3 placedBy(std::span<const Matrix4> moved, size_t vertex) const;
    Box boundsOf(std::span<const Matrix4> moved) const;

    // For those who edit the mesh; none on most.
    const MeshDetail* detail() const { return m_Detail.get(); }
    void setDetail(std::shared_ptr<MeshDetail> detail); // comes last
    // Bends the mesh; `positions` are where its vertices then lie, these where they were built.
    void setShapeWeight(size_t shape, float weight);
    const std::vector<Vector3>& builtPositions() const;

    const Box& bounds() const { return m_Bounds; }
    void setBounds(const Box& bounds) { m_Bounds = bounds; }
    void recomputeBounds();

    void loaded() override;

    // For drawing code: binds the mesh, which is brought up to date on the way.
    void onDevice();
    // All triangles of a part that reach into the box which `toBox` brings to -1..1, and those that stand between them.
    Part near(int part, const Matrix4& toBox);

private:
    // Triangles that follow each other, mostly neighbours.
    struct Patch {
        Part triangles;
        Box bounds;
    };
    void upload();
    void findPatches();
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
    std::vector<Box> m_BoneBounds;             // around the vertices that each bone moves
    std::vector<std::vector<Patch>> m_Patches; // of each part, from the first question on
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

// Authored as the number of the one bone that moves the vertex, or as [bone, weight, bone, weight] with weights up
// to 1.
HAS_FORM(Mesh::BoneWeights)
