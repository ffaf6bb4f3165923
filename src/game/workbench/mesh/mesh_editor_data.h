#pragma once
#include "engine/object/component.h"
#include "engine/render/mesh.h"
#include "engine/render/mesh_detail.h"

// A mesh as plain lists that can be edited. It is read from the mesh filter on the same object and written back to the
// shared mesh, so every renderer of that mesh changes.
class MeshEditorData : public Component {
public:
    static constexpr int MAX_UV_CHANNEL = 4;

    struct SubMesh {
        MeshDetail::Primitive topology = MeshDetail::Primitive::TRIANGLES;
        std::vector<int> indices;

        static SubMesh of(const Mesh& mesh, size_t number);
        // Of one triangle, line and so on: how many indices it has, and how far on the next one begins.
        static int GetTopologySize(MeshDetail::Primitive topology);
        static int GetTopologyPitch(MeshDetail::Primitive topology);
        int topologySize() const { return GetTopologySize(topology); }
        int topologyPitch() const { return GetTopologyPitch(topology); }

        DESCRIBED(SubMesh)
    };
    struct BoneWeightSe {
        int boneIndex0 = 0, boneIndex1 = 0, boneIndex2 = 0, boneIndex3 = 0;
        float weight0 = 0, weight1 = 0, weight2 = 0, weight3 = 0;

        static const BoneWeightSe Single; // follows bone 0 alone

        BoneWeightSe() = default;
        BoneWeightSe(int b0, float w0, int b1, float w1, int b2, float w2, int b3, float w3);
        explicit BoneWeightSe(const Mesh::BoneWeights& weights);
        using Record = Mesh::BoneWeights;
        explicit operator Record() const;
        bool hasBonesBelow(int count) const;

        DESCRIBED(BoneWeightSe)
    };
    struct Vertex {
        Vector3 position{0, 0, 0};
        Vector3 normal{0, 0, 0};
        Vector4 uv{0, 0, 0, 0}, uv2{0, 0, 0, 0}, uv3{0, 0, 0, 0}, uv4{0, 0, 0, 0};
        Vector4 tangent{0, 0, 0, 0};
        Color32 color{0, 0, 0, 0};
        BoneWeightSe boneWeights;

        Vector4 GetUv(int channel) const;
        void SetUv(int channel, const Vector4& value);
        Vertex Clone() const { return *this; }

        DESCRIBED(Vertex)
    };
    // How far a vertex goes in one frame of a blend shape.
    struct BlendShapeVertex {
        Vector3 position{0, 0, 0}, normal{0, 0, 0}, tangent{0, 0, 0};

        DESCRIBED(BlendShapeVertex)
    };
    struct BlendShapeFrame {
        float frameWeight = 0;
        std::vector<BlendShapeVertex> vertices;

        DESCRIBED(BlendShapeFrame)
    };
    struct BlendShape {
        std::string name;
        std::vector<BlendShapeFrame> frames;

        DESCRIBED(BlendShape)
    };

    void loadMeshFilterData();
    void saveMeshFilterData();
    void loadMeshData(const Mesh& mesh);
    // Leaves the mesh as it is, and says so in the log, when the lists name a vertex or a bone that cannot be.
    void saveMeshData(Mesh& mesh) const;

    void removeVertex(int v); // the caller has to renumber the indices
    void removePrimitive(SubMesh& subMesh, int startIndex) const;
    // How many of its values a texture place needs.
    static int GuessUvSize(const Vector4& v);

    std::vector<SubMesh> subMeshes;
    bool vertexNormal = false;
    std::vector<int> vertexUVSize; // for each texture channel that the vertices have
    bool vertexTangent = false;
    bool vertexColor = false;
    bool vertexBoneWeights = false;
    std::vector<Vertex> vertices;
    std::vector<Matrix4> bindPoses;
    std::vector<BlendShape> blendShapes;

private:
    Mesh* filteredMesh() const;
    bool canBeSaved() const;
    template<class T>
    std::vector<T> listOf(T Vertex::*member) const;
    std::vector<Vector4> places(int channel) const;
    std::shared_ptr<MeshDetail> detail() const;

    DESCRIBED(MeshEditorData, Component)
};
