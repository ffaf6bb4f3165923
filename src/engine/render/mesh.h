#pragma once
#include "engine/math/box.h"
#include "engine/math/color.h"
#include "engine/object/asset.h"
#include "engine/render/device_object.h"
#include <array>
#include <span>
#include <vector>

// A solid of flat triangles. Both sides of a triangle are drawn, so their corners may go round either way, and each
// triangle is shaded as one plane, so there are no normals to keep.
class Mesh : public Asset {
public:
    // Up to four bones move a vertex; the weights add up to 255.
    struct BoneWeights {
        std::array<uint8_t, 4> bones{};
        std::array<uint8_t, 4> weights{255, 0, 0, 0};
    };
    // The triangles that one material of the renderer draws.
    struct Part {
        uint32_t first = 0;
        uint32_t count = 0;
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

    const std::vector<Vector3>& positions() const { return m_positions; }
    const std::vector<Vector2>& texturePlaces() const { return m_places; }
    const std::vector<Color32>& colors() const { return m_colors; }
    const std::vector<uint32_t>& triangles() const { return m_triangles; }
    const std::vector<Part>& parts() const { return m_parts; }
    const std::vector<BoneWeights>& boneWeights() const { return m_weights; }
    const std::vector<Matrix4>& bindPoses() const { return m_bindPoses; }

    // The rest is for meshes that bones move: `moved` says for each bone how far it is from where it stood.
    bool isSkinned() const { return !m_weights.empty() && !m_bindPoses.empty(); }
    Vector3 placedBy(std::span<const Matrix4> moved, size_t vertex) const;
    Box boundsOf(std::span<const Matrix4> moved) const;

    const Box& bounds() const { return m_bounds; }
    void setBounds(const Box& bounds) { m_bounds = bounds; }
    void recomputeBounds();

    // For drawing code: binds the mesh, which is brought up to date on the way.
    void onDevice();

private:
    void upload();

    std::vector<Vector3> m_positions;
    std::vector<Vector2> m_places;
    std::vector<Color32> m_colors;
    std::vector<uint32_t> m_triangles;
    std::vector<Part> m_parts;
    std::vector<BoneWeights> m_weights;
    std::vector<Matrix4> m_bindPoses;
    std::vector<Box> m_boneBounds; // around the vertices that each bone moves
    Box m_bounds;

    bool m_changed = true;
    DeviceObject m_layout{DeviceObject::VERTICES};
    DeviceObject m_vertexBuffer{DeviceObject::BUFFER};
    DeviceObject m_weightBuffer{DeviceObject::BUFFER};
    DeviceObject m_indexBuffer{DeviceObject::BUFFER};

    DESCRIBED_ASSET(Mesh, Asset)
};
