#pragma once
#include "engine/render/mesh.h"
#include "engine/render/renderer.h"

struct BonePose;

// Shows a mesh where its object stands.
class MeshRenderer : public Renderer {
public:
    Ref<Mesh> mesh;
    bool shadow = true; // is thrown where a light has shadows

    Box bounds() override;
    void draw(DrawList& list) override;
    bool throwsShadow() const override { return shadow; }

protected:
    void addParts(DrawList& list, const Box& bounds, const Matrix4& world, BonePose* bones);

    DESCRIBED(MeshRenderer, Renderer)
};

// Shows a mesh that follows bones: objects anywhere in the scene, in the order that the mesh knows.
class SkinnedRenderer : public MeshRenderer {
public:
    SkinnedRenderer();
    ~SkinnedRenderer() override;

    std::vector<Ref<SceneObject>> bones; // in the mesh's order; an empty place uses the renderer's own object

    // Writes the present pose into a mesh, relative to this object without its scale.
    void bakeInto(Mesh& mesh);

    Box bounds() override;
    bool isInView(const View& view) override;
    void draw(DrawList& list) override;

private:
    std::vector<Matrix4> boneMatrices() const;
    Box reach() const;
    void compareWithReach(const Box& bounds);

    std::unique_ptr<BonePose> m_Pose;
    bool m_Strays = true; // some bone is outside of the usual reach

    DESCRIBED(SkinnedRenderer, MeshRenderer)
};
