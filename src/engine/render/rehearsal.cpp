/*
 * Draws tiny scenes into small targets that are thrown away, so that the shaders and kinds of
 * geometry in them have been through the drawing code once beforehand. rehearseDrawing() runs this
 * once for each Graphics. A Rehearsal keeps the meshes, the pose and the materials, and each of
 * its scenes goes from begin() through adding to the list's draw().
 */
#include "engine/render/rehearsal.h"

#include "engine/render/bone_pose.h"
#include "engine/render/draw_list.h"
#include "engine/render/drawing.h"
#include "engine/render/glyph_page.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh.h"
#include "engine/render/shapes.h"

namespace {

constexpr int SIDE = 8; // pixels of the picture
// The other distances follow from it: the spots lie at 4, just before the meshes at 5, and the one
// in sight stands at 20.
constexpr float AWAY = 5;

// A triangle before the eye.
Ref<Mesh> makeMesh()
{
    auto mesh = makeAsset<Mesh>();
    mesh->setPositions({{-1, -1, AWAY}, {0, 2, AWAY}, {1, -1, AWAY}});
    mesh->setTriangles({0, 1, 2});
    return mesh;
}

class Rehearsal {
public:
    Rehearsal()
    {
        // One entry of weights for each of the triangle's three vertices, and one bind pose. The
        // pose below has one matrix to match.
        m_Figure->setBones(std::vector<Mesh::BoneWeights>(3), {Matrix4(1)});
        const Matrix4 inPlace(1);
        m_Pose.set({&inPlace, 1});
    }

    void showFigure()
    {
        begin();
        add(m_Figure, "Painted", &m_Pose);
        m_List.draw();
    }

    void showPlace()
    {
        // The same two meshes are drawn once hiding somebody and once with nobody to be seen.
        for (const bool isInTheWay : {true, false}) {
            begin(isInTheWay);
            add(m_Mesh, "Solid");
            add(m_Mesh, "Painted");
            m_List.draw();
        }
        begin();
        add(m_Mesh, "Water");
        GroundPaint::Spot spot{.placement = glm::translate(Matrix4(1), {0, 0, AWAY - 1})};
        m_List.add(spot);
        spot.kind = GroundPaint::Spot::Kind::Mark;
        m_List.add(spot);
        m_List.draw();
    }

    // One by one, since neighbours may be drawn at once.
    void showEffects()
    {
        for (const char* shader : {"Effect", "Glow", "Interface"}) {
            begin();
            add(m_Mesh, "Solid");
            add(m_Mesh, shader);
            m_List.draw();
        }
        int x = 0, y = 0;
        // The call wants variables for a place on the page; they aren't needed afterwards.
        show("Interface", {GlyphPage::withRoom(1, 1, x, y)});
        // The counts match the kinds of shapes in Geometry: without a texture and with up to 1, 2,
        // 4 and 8. Each picture is a texture of its own.
        for (const char* shader : {"Effect", "Glow"})
            for (const size_t count : {0, 1, 2, 4, 8}) {
                std::vector<Ref<Texture>> pictures;
                while (pictures.size() < count) pictures.push_back(makeAsset<Texture>(Image(SIDE, SIDE)));
                show(shader, pictures);
            }
    }

    // Flat, in the world or on the screen.
    void show(const char* shader, const std::vector<Ref<Texture>>& pictures, bool isInWorld = true)
    {
        Shapes shapes;
        shapes.setMaterial(makeAsset<Material>(Shader::find(shader)));
        // Without pictures the loop adds nothing, so one quad without a texture stands in.
        if (pictures.empty()) shapes.quad({}, {-1, -1, 2, 2}, {});
        for (const Ref<Texture>& picture : pictures) shapes.quad(picture, {-1, -1, 2, 2}, {});
        begin();
        m_List.add(shapes, glm::translate(Matrix4(1), {0, 0, AWAY}), {0, 0, AWAY});
        m_List.draw(isInWorld);
    }

private:
    // The sun shines. `isInTheWay`: what is added hides somebody who must be seen.
    void begin(bool isInTheWay = false)
    {
        View view{View::perspective(60, 1, 0.1f, 100), {0, 0, 0}, {0, 0, SIDE, SIDE}, Clearing::Color};
        view.sight.feet = {0, 0, 4 * AWAY};
        view.sight.radius = isInTheWay ? 1 : 0;
        m_List.begin(view, {}, {{.direction = {0, 0, 1}, .shadows = 10 * AWAY}});
    }
    void add(const Ref<Mesh>& mesh, const char* shader, BonePose* bones = nullptr)
    {
        // The list gets a bare pointer, so the material is kept here until the rehearsal ends.
        // Growth of the vector moves the references, not the materials.
        m_Materials.push_back(makeAsset<Material>(Shader::find(shader)));
        m_List.add({.mesh = mesh.get(),
                    .material = m_Materials.back().get(),
                    .bones = bones,
                    .bounds = mesh->bounds(),
                    .shadow = true});
    }

    Ref<Mesh> m_Mesh = makeMesh(), m_Figure = makeMesh();
    BonePose m_Pose;
    std::vector<Ref<Material>> m_Materials;
    DrawList m_List;
};

}

void rehearseDrawing()
{
    static uint32_t done = 0;
    // Remembers the number of the last Graphics, so a new one is rehearsed again. While drawing is
    // off the number isn't stored, and a later call still does the work. Since it starts at 0, a
    // Graphics with the number 0 would count as done.
    if (!Drawing::isOn() || std::exchange(done, Graphics::current()->number()) == Graphics::current()->number()) return;
    const Ref<RenderTexture> screen = makeAsset<RenderTexture>(SIDE, SIDE, !Graphics::current()->isSlow());
    const Ref<RenderTexture> portrait = makeAsset<RenderTexture>(SIDE + 4, SIDE + 4);
    Rehearsal rehearsal;
    // Must be finished before the screen begins, because the last scene shows the portrait as a
    // picture.
    portrait->begin();
    rehearsal.showFigure();
    portrait->end();
    screen->begin();
    rehearsal.showFigure();
    rehearsal.showPlace();
    rehearsal.showEffects();
    // The only scene drawn as on the screen instead of in the world.
    rehearsal.show("Interface", {portrait}, false);
    screen->end();
}
