/*
 * Takes a mesh apart into the editor's lists, changes them and writes them back, then checks what
 * has survived. The mesh's detail carries what plain positions and triangles can't, such as
 * normals, texture channels, shapes and other primitives. Errors are announced with expectError
 * before the call that raises them. The last test compares rendered pictures instead of lists.
 */
#include "expect_error.h"
#include "game/workbench/mesh/mesh_editor_data.h"
#include "game_test.h"

#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_renderer.h"
#include "game/workbench/mesh/mesh_filter.h"

using Primitive = MeshDetail::Primitive;

struct MeshEditorTest : GameTest {
    // A square of two triangles.
    MeshEditorTest()
    {
        mesh->setPositions({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}});
        mesh->setTriangles({0, 1, 2, 0, 2, 3});
    }
    // Replaces the whole detail, so whatever is not named in it falls back to its default.
    void hold(const MeshDetail& detail) { mesh->setDetail(std::make_shared<MeshDetail>(detail)); }

    Ref<Mesh> mesh = makeAsset<Mesh>();
    MeshEditorData& editor = SceneObject::make("Thing").add<MeshEditorData>();
};

TEST_F(MeshEditorTest, TextureChannelsEndAtTheFirstGapAndAreAsWideAsTheirWidestVertex)
{
    // The width of a channel is the last component that any vertex uses. One z of 5 makes deep
    // three wide; one w of 1 makes wide four, although its z is 0 throughout.
    const std::vector<Vector4> flat(4, {1, 2, 0, 0});
    std::vector<Vector4> deep = flat, wide = flat;
    deep[1].z = 5;
    wide[3].w = 1;
    using Channels = std::array<std::vector<Vector4>, 4>;
    const struct {
        Channels channels;
        std::vector<int> sizes;
    } CASES[] = {
        {{flat, {}, flat, {}}, {2}},
        {{flat, deep, wide, {}}, {2, 3, 4}},
        {{deep, {flat[0]}, {}, {}}, {3}}, // the second is too short
        {{}, {}},
    };
    for (const auto& [channels, sizes] : CASES) {
        mesh->setTexturePlaces({});
        hold({.texturePlaces = channels});
        editor.loadMeshData(*mesh);
        EXPECT_EQ(editor.vertexUVSize, sizes);
        // Saving and loading again must give the same widths, so that editing twice loses nothing
        // more than the first load did.
        editor.saveMeshData(*mesh);
        editor.loadMeshData(*mesh);
        EXPECT_EQ(editor.vertexUVSize, sizes);
        // In the first case the third channel is full but lies behind an empty second one, so it
        // reads as zero.
        for (int i = 0; i < 4; ++i) // what comes behind a gap is gone
            EXPECT_EQ(editor.vertices[3].GetUv(i), size_t(i) < sizes.size() ? channels[size_t(i)][3] : Vector4(0));
    }
}

TEST_F(MeshEditorTest, WhatTheMeshLacksStaysAwayAndEveryVertexFollowsTheFirstBone)
{
    hold({.normals = {{0, 0, 1}}}); // fewer than vertices
    editor.loadMeshData(*mesh);
    // One normal for four vertices counts as none at all, and is not written back either.
    EXPECT_FALSE(editor.vertexNormal || editor.vertexTangent || editor.vertexColor || editor.vertexBoneWeights);
    // Without weights a vertex still hangs fully on the first bone, but that alone must not make
    // the mesh skinned.
    EXPECT_EQ(editor.vertices[2].boneWeights.weight0, 1);
    editor.saveMeshData(*mesh);
    EXPECT_TRUE(mesh->detail()->normals.empty());
    EXPECT_FALSE(mesh->isSkinned());

    editor.vertices.clear();
    editor.subMeshes.clear();
    editor.saveMeshData(*mesh);
    EXPECT_TRUE(mesh->positions().empty());
}

TEST_F(MeshEditorTest, PrimitivesGoOneByOne)
{
    // Size is how many indices one primitive uses, pitch how far the next lies behind it, and
    // removal takes out pitch indices. A strip's line uses two but removing it takes one, leaving
    // {0, 2, 3, 4}. An unknown kind has pitch 0 and loses nothing.
    const struct {
        Primitive kind;
        int size, pitch;
        std::vector<int> left; // of five indices, without the one that begins at the second
    } CASES[] = {
        {Primitive::TRIANGLES, 3, 3, {0, 4}},    {Primitive::QUADS, 4, 4, {0}},
        {Primitive::LINES, 2, 2, {0, 3, 4}},     {Primitive::LINE_STRIP, 2, 1, {0, 2, 3, 4}},
        {Primitive::POINTS, 1, 1, {0, 2, 3, 4}}, {Primitive(1), 0, 0, {0, 1, 2, 3, 4}},
    };
    for (const auto& [kind, size, pitch, left] : CASES) {
        MeshEditorData::SubMesh part{kind, {0, 1, 2, 3, 4}};
        EXPECT_EQ(part.topologySize(), size);
        EXPECT_EQ(part.topologyPitch(), pitch);
        editor.removePrimitive(part, 1);
        EXPECT_EQ(part.indices, left);
    }
}

TEST_F(MeshEditorTest, OtherPrimitivesSurviveAndQuadsAreDrawn)
{
    editor.loadMeshData(*mesh);
    editor.subMeshes = {
        {Primitive::QUADS, {0, 1, 2, 3}}, {Primitive::LINES, {0, 2}}, {Primitive::TRIANGLES, {1, 2, 3}}};
    editor.saveMeshData(*mesh);
    // The quad is split into 0, 1, 2 and 0, 2, 3, and the line adds no triangle. Loading again
    // still finds the quad and the line, so they are kept beside the triangles.
    EXPECT_EQ(mesh->triangles(), (std::vector<uint32_t>{0, 1, 2, 0, 2, 3, 1, 2, 3}));
    editor.loadMeshData(*mesh);
    ASSERT_EQ(editor.subMeshes.size(), 3);
    EXPECT_EQ(editor.subMeshes[0].topology, Primitive::QUADS);
    EXPECT_EQ(editor.subMeshes[1].indices, (std::vector<int>{0, 2}));
}

TEST_F(MeshEditorTest, AMeshThatCannotBeIsNotSaved)
{
    editor.loadMeshData(*mesh);
    // Three vertices are left, numbered 0 to 2, while the triangles still name 3. The save is
    // refused as a whole, and the mesh keeps its four.
    editor.removeVertex(0); // indices keep their old numbers
    expectError("submesh 0 names a vertex that is gone");
    expectError("256 bones");
    editor.saveMeshData(*mesh);
    EXPECT_EQ(mesh->positions().size(), 4);

    // Brings back the four vertices, so that only the bone is wrong in the second try.
    editor.loadMeshData(*mesh);
    editor.vertexBoneWeights = true;
    // Bones count from 0, so 256 would be the 257th.
    editor.vertices[0].boneWeights.boneIndex2 = 256;
    editor.saveMeshData(*mesh);
    EXPECT_FALSE(mesh->isSkinned());
}

TEST_F(MeshEditorTest, WithoutAMeshThatMayBeWrittenItSaysWhy)
{
    // One error for each step: loading without a filter, saving to a filter without a mesh, and
    // saving to a mesh that is locked.
    expectError("missing Mesh filter");
    expectError("MeshFilter.mesh is empty");
    expectError("MeshFilter.mesh is not readable/writable");
    editor.loadMeshFilterData();
    MeshFilter& filter = editor.object().add<MeshFilter>();
    editor.saveMeshFilterData();
    filter.sharedMesh = mesh;
    hold({.readable = false});
    editor.loadMeshFilterData();
    // A locked mesh can still be loaded; only writing is refused, so the 9 never reaches it.
    EXPECT_EQ(editor.vertices.size(), 4);
    editor.vertices[0].position.x = 9;
    editor.saveMeshFilterData();
    EXPECT_EQ(mesh->positions()[0].x, 0);
}

// Looks at the dummy from the workbench: skinned, bent by two shapes.
struct MeshPictureTest : GameTest {
    std::unique_ptr<Graphics> graphics = Graphics::offscreen(128, 128);
};

TEST_F(MeshPictureTest, TakenAndWrittenBackItLooksTheSameInEveryPose)
{
    // Matches the size of the offscreen graphics.
    device.screen = {128, 128};
    Camera& eye = SceneObject::make("Eye").add<Camera>();
    eye.object().setLocalPosition({0, 1, -4});
    SceneObject& dummy = content.make("workbench/mesh/TrainingDummy");
    ASSERT_TRUE(content.problems().empty()) << content.problems()[0].text;
    SkinnedRenderer& shown = *dummy.getFirstBelow<SkinnedRenderer>();
    Mesh& mesh = *shown.mesh;
    // The poses set weights 0 and 1, so both shapes must be there.
    ASSERT_EQ(mesh.detail()->shapes.size(), 2);

    const struct {
        float lean, swollen, bowing;
    } POSES[] = {{0, 0, 0}, {40, 0, 0}, {0, 20, 0}, {0, 70, 0}, {-30, 100, 60}};
    const auto pictures = [&] {
        std::vector<std::vector<uint8_t>> all;
        // Each pose sets the bone and both weights, so nothing is left of the one before.
        // Afterwards the dummy stays in the last pose.
        for (const auto& [lean, swollen, bowing] : POSES) {
            shown.bones[1]->setLocalRotation(rotationFromAngles(0, 0, lean));
            mesh.setShapeWeight(0, swollen);
            mesh.setShapeWeight(1, bowing);
            frame();
            all.push_back(Drawing::takePicture()->image().pixels);
        }
        return all;
    };
    const auto before = pictures();
    // A pose that looked like the resting one would prove nothing in the comparison below.
    for (size_t i = 1; i < before.size(); ++i) EXPECT_NE(before[i], before[0]) << "pose " << i;

    SceneObject& object = shown.object();
    object.add<MeshFilter>();
    MeshEditorData& editor = object.add<MeshEditorData>();
    editor.loadMeshFilterData(); // in the last pose, which must not get into the lists
    EXPECT_EQ(editor.vertexUVSize.size(), 2);
    editor.saveMeshFilterData();
    // Nothing has been posed anew since the save, so this compares with the last picture. If the
    // bent places had been saved, they would be bent a second time here.
    EXPECT_EQ(Drawing::takePicture()->image().pixels, before.back());
    EXPECT_EQ(pictures(), before);
}
