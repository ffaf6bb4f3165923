/*
 * Collects what one camera shows and draws it in few device calls. begin() stores the view and
 * lights and picks the sun, the add() methods file meshes and shapes as solids, see-through items
 * or shadow throwers, and draw() sends the bones, fills the shadow map if needed, and then draws
 * solids, ground paint and see-through items. Poses are laid out in the bone buffer so that
 * figures alike become neighbours and share a call. use() remembers the last look in m_Look and
 * skips setting it again.
 */
#include "engine/render/draw_list.h"

#include "engine/math/placement.h"
#include "engine/render/bone_pose.h"
#include "engine/render/gl.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh.h"
#include "engine/render/program.h"
#include "engine/render/shapes.h"
#include "engine/time/clocks.h"

#include <glm/gtc/type_ptr.hpp>
#include <tuple>
#include <unordered_map>

void DrawList::begin(const View& view, const Fog& fog, std::vector<LightSource> lights)
{
    m_View = view;
    m_View.sight.hidden.reset();
    m_Fog = fog;
    m_Lights = std::move(lights);
    // The first light with shadows becomes the sun; further ones throw none.
    const auto sun =
        std::find_if(m_Lights.begin(), m_Lights.end(), [](const LightSource& light) { return light.shadows > 0; });
    m_Sun.reset();
    if (ShadowMap::areWanted && sun != m_Lights.end()) {
        // The others keep their order: A, B, sun, C becomes sun, A, B, C.
        std::rotate(m_Lights.begin(), sun, sun + 1); // the shader darkens the first light
        m_ShadowReach = m_Lights[0].shadows;
        m_Sun = ShadowMap::seenBySun(view, m_Lights[0].direction, m_ShadowReach);
    }
    m_Unseen = false;
    m_Throwers.clear();
    m_Solids.clear();
    m_SeeThrough.clear();
    m_Spots.clear();
}

// Files a mesh by its material. Incomplete draws and parts out of range are dropped here, so later
// steps use mesh, material and part unchecked. A solid wall with its centre 10 away and extents of
// length 8 gets distance 18 and comes after a figure at 12; a see-through mesh counts from its
// centre alone.
void DrawList::add(const MeshDraw& draw)
{
    if (!draw.mesh || !draw.material || !draw.material->shader()) return;
    if (draw.part < 0 || draw.part >= static_cast<int>(draw.mesh->parts().size())) return;
    // Marks the pose as not yet gathered. sendBones() relies on this to store a pose once even
    // when several parts share it.
    if (draw.bones) draw.bones->place = -1;
    bool seeThrough = draw.material->shader()->seeThrough();
    // Tested against the sun's view and before the return below, so that things outside the
    // picture can still throw shadows into it.
    if (m_Sun && draw.shadow && !seeThrough && m_Sun->sees(draw.bounds)) m_Throwers.push_back(draw);
    if (m_Unseen) return;
    // Ground and walls are large: sorted by their far side, they come after things that stand before them.
    float distance =
        glm::distance(draw.bounds.center, m_View.eye) + (seeThrough ? 0 : glm::length(draw.bounds.extents));
    (seeThrough ? m_SeeThrough : m_Solids).push_back({draw, nullptr, distance});
}

// Shapes are filed with the see-through items. The item keeps a pointer, so the shapes must live
// until draw() has finished.
void DrawList::add(Shapes& shapes, const Matrix4& world, const Vector3& center, int order, int layer)
{
    if (shapes.empty() || m_Unseen) return;
    Item item{{}, &shapes, glm::distance(center, m_View.eye)};
    item.draw.world = world;
    item.draw.order = order;
    item.draw.layer = layer;
    m_SeeThrough.push_back(item);
}

void DrawList::draw(bool testDepth)
{
    // Comes first, because the shadow pass and the picture both read the places that it assigns.
    sendBones();
    // Forgets the last look, so the first use() sets its program and values again.
    m_Look = {};
    // While the shadow map itself is drawn, use() must not pick programs that read it.
    m_InSun = false;
    // Without a thrower, or without a solid to receive the shadow, the whole pass is skipped.
    const bool hasShadows = m_Sun && !m_Throwers.empty() && !m_Solids.empty();
    if (hasShadows) drawShadows();
    m_InSun = hasShadows;
    // Has to follow drawShadows(), which leaves the sun's matrix in the view block.
    prepareView();
    // Lower orders come first and, within an order, far before near, as blending needs. Ties keep
    // the order in which they were added.
    std::stable_sort(m_SeeThrough.begin(), m_SeeThrough.end(), [](const Item& a, const Item& b) {
        if (a.draw.order != b.draw.order) return a.draw.order < b.draw.order;
        return a.distance > b.distance;
    });

    (testDepth ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glFrontFace(GL_CW);
    drawSolids();

    // From here on depth is tested but not written, so see-through things don't cut holes into
    // each other.
    glDepthMask(GL_FALSE);
    glEnable(GL_BLEND);
    // Expects colours already multiplied by their alpha, as prepareView() does for the background.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    drawSpots(false);
    drawSpots(true);
    drawSeeThrough();
    glDepthMask(GL_TRUE);
    glDisable(GL_SCISSOR_TEST);
}

// ---- figures that look the same are drawn in one step

bool DrawList::MeshDraw::looksLike(const MeshDraw& other) const
{
    // Draws with overrides never share a call, even with equal values, because use() sets one
    // group of values for the whole call.
    const auto isPlain = [](const MeshDraw& draw) { return !draw.overrides || draw.overrides->empty(); };
    return mesh == other.mesh && material == other.material && layer == other.layer && far == other.far &&
           isPlain(*this) && isPlain(other);
}

// Whether the second pose is stored right behind the first.
static bool follows(const BonePose* first, const BonePose* second)
{
    // Both must lie in one block, since a call binds a single range of the buffer. A pose at place
    // 12 with 30 rows is followed by one at 42. Draws without bones never follow, so they are
    // drawn singly.
    return first && second && first->block == second->block &&
           first->place + int(first->rows.size()) == second->place && first->rows.size() == second->rows.size();
}

// Near things come first, because hidden pixels are not shaded. A group is sorted by its nearest figure.
void DrawList::drawSolids()
{
    // Packs block and part into one key: block 60 and part 2 give 60 * 256 + 2 = 15362. Draws
    // without bones get -1.
    const auto groupOf = [](const MeshDraw& draw) {
        return draw.bones ? int64_t(draw.bones->block) << 8 | draw.part : -1;
    };
    // The smallest distance in each group. Its members all take it below; with their own distances
    // the sort would scatter them among other things.
    std::unordered_map<int64_t, float> nearest;
    for (const Item& item : m_Solids)
        if (item.draw.bones) {
            const auto [known, isNew] = nearest.try_emplace(groupOf(item.draw), item.distance);
            if (!isNew) known->second = std::min(known->second, item.distance);
        }
    for (Item& item : m_Solids)
        if (item.draw.bones) item.distance = nearest[groupOf(item.draw)];
    std::stable_sort(m_Solids.begin(), m_Solids.end(), [&](const Item& a, const Item& b) {
        const auto order = [&](const Item& item) {
            // At equal distance the group and then the place decide, which brings poses into
            // buffer order, as follows() demands.
            return std::tuple(item.distance, groupOf(item.draw), item.draw.bones ? item.draw.bones->place : 0);
        };
        return order(a) < order(b);
    });
    // Takes one run of figures per round. The look is compared with the first of the run, the
    // place with the one just before. The length of the run becomes the number of instances, drawn
    // with the first figure's world matrix.
    for (size_t i = 0, end = 0; i < m_Solids.size(); i = end) {
        const MeshDraw& first = m_Solids[i].draw;
        end = i + 1;
        while (end < m_Solids.size() && first.part == m_Solids[end].draw.part && first.looksLike(m_Solids[end].draw) &&
               follows(m_Solids[end - 1].draw.bones, m_Solids[end].draw.bones))
            ++end;
        (first.mesh->isClosed() ? glEnable : glDisable)(GL_CULL_FACE);
        drawMesh(first, int(end - i));
    }
    // Later passes draw flat things that must show from both sides.
    glDisable(GL_CULL_FACE);
}

// Few triangles in one plain, unlit colour, such as the weapon of an afterimage.
static bool isSmallAndPlain(const DrawList::MeshDraw& draw)
{
    // At most 100 triangles, because addMesh() moves each corner on the processor. The last test
    // asks for instance(), which an unloaded texture still has, so such a mesh doesn't pass as
    // untextured.
    constexpr uint32_t CORNERS = 3 * 100;
    static const Ref<Shader> effect = Shader::find("Effect");
    return !draw.bones && draw.mesh->parts()[size_t(draw.part)].count <= CORNERS && draw.material->shader() == effect &&
           !draw.material->texture(Material::MAIN_TEXTURE).texture.instance();
}

static void addMesh(Shapes& shapes, const DrawList::MeshDraw& draw)
{
    // White, so that the corners alone carry the colour.
    static const Ref<Material> plain = makeAsset<Material>(Shader::find("Effect"), Color{1, 1, 1, 1});
    // The same precedence as in use(): overrides before the material.
    const Vector4* color = draw.overrides ? draw.overrides->find("_Color") : nullptr;
    if (!color) color = draw.material->values.find("_Color");
    const Mesh& mesh = *draw.mesh;
    const auto& [first, count] = mesh.parts()[size_t(draw.part)];
    std::vector<Shapes::Corner> corners;
    std::vector<uint32_t> indices;
    for (size_t i = first; i < std::min(size_t(first) + count, mesh.triangles().size()); ++i) {
        const uint32_t vertex = mesh.triangles()[i];
        // One index beyond the positions drops the whole mesh, as nothing has been handed to the
        // shapes yet.
        if (vertex >= mesh.positions().size()) return;
        Color tint = vertex < mesh.colors().size() ? toFloats(mesh.colors()[vertex]) : Color{1, 1, 1, 1};
        if (color) tint = {tint.r * color->r, tint.g * color->g, tint.b * color->b, tint.a * color->a};
        // Corners are moved into the world here, because the joined shapes are drawn with the
        // identity matrix.
        corners.push_back({Vector3(draw.world * Vector4(mesh.positions()[vertex], 1)), {0, 0}, toBytes(tint)});
        // Corners aren't shared, so the indices simply count up: 0, 1, 2 and so on.
        indices.push_back(uint32_t(indices.size()));
    }
    shapes.setMaterial(plain);
    shapes.triangles(nullptr, corners, indices);
}

// Battles have many clouds and trails that change in each frame, and signs over machines. Neighbours in the order are
// drawn at once. They are unlit, so layers don't matter.
void DrawList::drawSeeThrough()
{
    // Shapes that are fresh need the identity matrix to join, while small ones may have any
    // placement.
    const auto joins = [](const Item& item) {
        if (!item.shapes) return isSmallAndPlain(item.draw);
        return ((item.shapes->isFresh() && item.draw.world == Matrix4(1)) || item.shapes->isSmall());
    };
    // Joins only neighbours in the sorted order, so far things are still painted before near ones.
    // An item that finds no partner is drawn directly, without being copied.
    for (size_t i = 0, end = 0; i < m_SeeThrough.size(); i = end) {
        const Item& item = m_SeeThrough[i];
        end = i + 1;
        while (joins(item) && end < m_SeeThrough.size() && joins(m_SeeThrough[end])) ++end;
        if (end == i + 1) {
            if (item.shapes)
                drawShapes(*item.shapes, item.draw.world, item.draw.layer);
            else
                drawMesh(item.draw);
        } else {
            // One buffer of shapes serves every run. It can be cleared for the next because
            // drawShapes() has drawn the last one by then.
            if (!m_Together) m_Together = std::make_shared<Shapes>();
            m_Together->clear();
            for (size_t each = i; each < end; ++each)
                if (const auto& [draw, shapes, distance] = m_SeeThrough[each]; shapes)
                    m_Together->add(*shapes, draw.world);
                else
                    addMesh(*m_Together, draw);
            drawShapes(*m_Together, Matrix4(1), item.draw.layer);
        }
    }
}

// Puts the poses of all gathered draws into one buffer. They are cut into blocks of at most
// MOST_BONES * 3 rows, the range that one call binds. Each pose gets its block and place written
// back, from which follows() finds neighbours and drawTriangles() the range to bind.
void DrawList::sendBones()
{
    static GLint step = 0; // the device's alignment for buffer ranges
    if (!step) glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &step);
    // The alignment counted in rows: 256 bytes at 16 bytes a row are 16 rows. At least 1, so that
    // the rounding below never divides by zero.
    const size_t rows = std::max(size_t(step) / sizeof(Vector4), size_t(1));
    std::vector<const MeshDraw*> figures; // each pose once; figures outside of the picture come last
    const auto gather = [&](const MeshDraw& draw) {
        if (!draw.bones || draw.bones->place >= 0) return;
        // Any value from 0 up means gathered; the true place is set further down.
        draw.bones->place = 0;
        figures.push_back(&draw);
    };
    for (const std::vector<Item>* items : {&m_Solids, &m_SeeThrough})
        for (const Item& item : *items) gather(item.draw);
    for (const MeshDraw& thrower : m_Throwers) gather(thrower);
    // Mesh and far lead the order because a change of either starts a new block. The remaining
    // parts bring figures together that looksLike() can join, and keep those with overrides apart.
    std::stable_sort(figures.begin(), figures.end(), [](const MeshDraw* a, const MeshDraw* b) {
        const auto look = [](const MeshDraw& draw) {
            return std::tuple(draw.mesh, draw.far, draw.material, draw.layer,
                              draw.overrides && !draw.overrides->empty());
        };
        return look(*a) < look(*b);
    });

    m_Bones.clear();
    size_t block = 0;
    const MeshDraw* before = nullptr;
    for (const MeshDraw* figure : figures) {
        // BonePose::set() limits a pose to MOST_BONES * 3 rows, so one pose always fits into an
        // empty block.
        BonePose& pose = *figure->bones;
        // Shadows are drawn at once whatever the figures look like.
        if (!before || before->mesh != figure->mesh || before->far != figure->far ||
            m_Bones.size() - block + pose.rows.size() > MOST_BONES * 3) {
            // Rounds up to the next aligned start, as a range can't be bound elsewhere: with steps
            // of 16 rows, 40 become 48.
            m_Bones.resize((m_Bones.size() + rows - 1) / rows * rows);
            block = m_Bones.size();
        }
        pose.block = int(block);
        pose.place = int(m_Bones.size());
        m_Bones.insert(m_Bones.end(), pose.rows.begin(), pose.rows.end());
        before = figure;
    }
    if (m_Bones.empty()) return;
    m_Bones.resize(m_Bones.size() + MOST_BONES * 3); // shaders can read so many rows from each place on
    if (!m_BoneBlock.made()) m_BoneBlock.make();
    glBindBuffer(GL_UNIFORM_BUFFER, m_BoneBlock.name());
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(m_Bones.size() * sizeof(Vector4)), m_Bones.data(), GL_STREAM_DRAW);
}

static void drawInside(const Rectangle& pixels)
{
    glScissor(int(pixels.x), int(pixels.y), int(pixels.width), int(pixels.height));
}

void DrawList::prepareView()
{
    const Rectangle& area = m_View.area;
    glViewport(int(area.x), int(area.y), int(area.width), int(area.height));
    // glClear ignores the viewport but obeys the scissor. Without it a camera with a small area
    // would wipe the whole target.
    glEnable(GL_SCISSOR_TEST);
    drawInside(m_View.seen());

    if (m_View.clearing != Clearing::Nothing) {
        const Color& color = m_View.background;
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        // glClear leaves the depth alone while writing it is off.
        glDepthMask(GL_TRUE);
        glClear(GL_DEPTH_BUFFER_BIT | (m_View.clearing == Clearing::Color ? GL_COLOR_BUFFER_BIT : 0));
    }

    sendView(m_View.toClip);
}

// The time in shaders starts again after this many seconds. Speeds in tenths of a radian per second have finished whole
// rounds by then, so nothing jumps.
static constexpr double MOVING = 62.83185307;

// Fills the block of values that describe the view. In a frame with shadows it runs twice, first
// with the sun's matrix and then with the camera's; the eye, fog and sight are the camera's both
// times. m_ToClip keeps the matrix for drawTriangles().
void DrawList::sendView(const Matrix4& toClip)
{
    m_ToClip = toClip;
    const float length = std::max(m_Fog.end - m_Fog.start, 0.001f);
    // Shadows fade over the last quarter of their reach: a reach of 40 gives a start of 30 and a
    // slope of 1 / 10.
    const float fading = m_ShadowReach * 0.25f;
    const Sight& sight = m_View.sight;
    // Divided by its squared length further down, this vector gives a dot product of 0 at the eye
    // and 1 at the middle of the sight. The lower limits avoid dividing by zero when the eye is
    // there or the radius is 0.
    const Vector3 toSight = sight.middle() - m_View.eye;
    ViewBlock block{toClip,
                    m_Sun ? ShadowMap::toMap(*m_Sun) : Matrix4(1),
                    Vector4(m_View.eye, 0),
                    Vector4(m_View.forward(), 0),
                    {m_Fog.color.r, m_Fog.color.g, m_Fog.color.b, 1},
                    {m_Fog.start, 1 / length, m_Fog.enabled, float(std::fmod(clocks().game(), MOVING))},
                    {m_ShadowReach - fading, 1 / std::max(fading, 0.001f), 0, 0},
                    Vector4(toSight, 1 / std::max(sight.radius * sight.radius, 0.001f)),
                    Vector4(toSight / std::max(glm::dot(toSight, toSight), 0.001f), sight.feet.y - m_View.eye.y)};
    if (!m_ViewBlock.made()) m_ViewBlock.make();
    glBindBufferBase(GL_UNIFORM_BUFFER, VIEW_BLOCK, m_ViewBlock.name());
    glBufferData(GL_UNIFORM_BUFFER, sizeof block, &block, GL_STREAM_DRAW);
}

// Picks the program for a shader and geometry and sets its values and lights, unless the last call
// had the same look. The world matrix isn't part of the look, so callers set it after each call.
// The comparison with ColorShapes depends on the order of Geometry: kinds from there on get no sun
// shadows.
Program& DrawList::use(const Shader& shader, const Material* material, const ShaderValues* overrides, Geometry geometry,
                       int layer, bool givesWay)
{
    Program& program =
        Graphics::current()->program(shader, geometry, m_InSun && geometry < Geometry::ColorShapes, givesWay);
    // Empty overrides count as none, so they don't end a run of equal looks. Others are compared
    // by address and not by content.
    const Look look{&program, material, overrides && !overrides->empty() ? overrides : nullptr, layer};
    if (look == m_Look) return program;
    m_Look = look;
    program.use();
    // The program's places and the shader's properties share their index. A value comes from the
    // overrides, then the material, then the property's standard.
    for (size_t i = 0; i < program.properties.size(); ++i) {
        const Shader::Property& property = shader.properties()[i];
        const Vector4* value = overrides ? overrides->find(property.name) : nullptr;
        if (!value && material) value = material->values.find(property.name);
        program.set(program.properties[i], value ? *value : property.standard);
    }
    // A negative place means that the program has no such uniform, so lights would be set in vain.
    if (program.ambient < 0) return program;

    Vector4 directions[MOST_LIGHTS]{}, colors[MOST_LIGHTS]{};
    Vector4 ambient(0.5f, 0.52f, 0.58f, 0); // for scenes without an ambient light
    int count = 0;
    for (const LightSource& light : m_Lights) {
        if (!light.layers.has(layer)) {
            // When the sun doesn't reach this layer its place stays black. Otherwise the next
            // light would move up and be darkened by the sun's shadow.
            if (light.shadows > 0) ++count; // the first place is for the light with shadows
            continue;
        }
        Vector4 color(light.color.r, light.color.g, light.color.b, 0);
        if (light.ambient) {
            // Of several ambient lights on a layer the last one counts.
            ambient = color;
        } else if (count < MOST_LIGHTS) {
            // Lights beyond MOST_LIGHTS are left out, and unused places stay zero.
            directions[count] = Vector4(light.direction, 0);
            colors[count++] = color;
        }
    }
    program.set(program.ambient, ambient);
    glUniform4fv(program.lightDirections, MOST_LIGHTS, glm::value_ptr(directions[0]));
    glUniform4fv(program.lightColors, MOST_LIGHTS, glm::value_ptr(colors[0]));
    return program;
}

// The pose decides first; whether a mesh is rigid matters only when it has one.
static Geometry geometryOf(const DrawList::MeshDraw& draw, bool hasTexture)
{
    if (!draw.bones) return hasTexture ? Geometry::Mesh : Geometry::PlainMesh;
    if (draw.mesh->isRigid()) return hasTexture ? Geometry::RigidMesh : Geometry::PlainRigidMesh;
    return hasTexture ? Geometry::SkinnedMesh : Geometry::PlainSkinnedMesh;
}

// Draws the throwers into the shadow map as the sun sees them. Material and layer don't matter
// here, so figures join more often than in drawSolids(): mesh, part, far and neighbouring poses
// are enough.
void DrawList::drawShadows()
{
    static const Ref<Shader> thrower = Shader::shadowThrower();
    m_Shadows.begin();
    sendView(m_Sun->toClip);
    glDisable(GL_BLEND);
    // Open meshes throw a shadow whichever side faces the sun.
    glDisable(GL_CULL_FACE);
    std::stable_sort(m_Throwers.begin(), m_Throwers.end(), [](const MeshDraw& a, const MeshDraw& b) {
        const auto order = [](const MeshDraw& draw) {
            // Draws without bones come first with equal keys; the others follow in buffer order,
            // so that follows() finds runs.
            return draw.bones ? std::tuple(draw.bones->block, draw.part, draw.bones->place) : std::tuple(-1, 0, 0);
        };
        return order(a) < order(b);
    });
    for (size_t i = 0, end = 0; i < m_Throwers.size(); i = end) {
        const MeshDraw& draw = m_Throwers[i];
        end = i + 1;
        while (end < m_Throwers.size() && draw.part == m_Throwers[end].part && draw.mesh == m_Throwers[end].mesh &&
               draw.far == m_Throwers[end].far && follows(m_Throwers[end - 1].bones, m_Throwers[end].bones))
            ++end;
        Program& program = use(*thrower, nullptr, nullptr, geometryOf(draw, false), draw.layer);
        program.set(program.world, draw.world);
        drawTriangles(program, draw, int(end - i));
    }
    m_Shadows.end();
}

static void drawPart(const Mesh& mesh, const Mesh::Part& triangles, int times = 1)
{
    auto [first, count] = triangles;
    // Rounds down to whole triangles: 100 indices count as 99.
    uint32_t all = static_cast<uint32_t>(mesh.triangles().size()) / 3 * 3;
    // Also keeps the unsigned subtraction below from wrapping round.
    if (first >= all) return;
    ++DrawList::steps;
    // The offset is in bytes, at 4 for each index.
    glDrawElementsInstanced(GL_TRIANGLES, std::min(count, all - first), GL_UNSIGNED_INT, bufferOffset(first * 4),
                            times);
}

// Whether a solid thing without bones stands between the eye and the sight and should let it show.
// A radius of 0 turns this off, and the test of the mesh itself comes last, after the cheap ones.
bool DrawList::givesWay(const MeshDraw& draw)
{
    Sight& sight = m_View.sight;
    return sight.radius > 0 && sight.through.has(draw.layer) && !draw.bones && !draw.material->shader()->seeThrough() &&
           sight.isBehind(*draw.mesh, draw.part, draw.world, m_View.eye, m_View.nearest);
}

void DrawList::drawMesh(const MeshDraw& draw, int figures)
{
    const Material& material = *draw.material;
    const Material::TexturePlace& main = material.texture(Material::MAIN_TEXTURE);
    if (!main.texture && main.texture.instance()) return; // the texture was unloaded
    Program& program = use(*material.shader(), &material, draw.overrides, geometryOf(draw, bool(main.texture)),
                           draw.layer, givesWay(draw));
    program.set(program.world, draw.world);
    if (main.texture) {
        program.set(program.mainTexturePlace, Vector4(main.scale.x, main.scale.y, main.offset.x, main.offset.y));
        // Fetched before the slot is bound, since making the texture can change the binding.
        uint32_t name = main.texture->onDevice();
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, name);
    }
    drawTriangles(program, draw, figures);
}

void DrawList::drawTriangles(const Program& program, const MeshDraw& draw, int figures)
{
    if (const BonePose* pose = draw.bones) {
        // The range starts at the block, which is aligned, and not at the pose, which need not be.
        // The shader therefore gets the distance between them: block 96 and place 132 give 36.
        // Further figures of the run lie one pose's rows apart.
        glBindBufferRange(GL_UNIFORM_BUFFER, BONE_BLOCK, m_BoneBlock.name(),
                          GLintptr(size_t(pose->block) * sizeof(Vector4)), MOST_BONES * 3 * sizeof(Vector4));
        program.set(program.figures, uint32_t(pose->place - pose->block), uint32_t(pose->rows.size()));
    }
    draw.mesh->onDevice();
    const Mesh& mesh = *draw.mesh;
    // The far version stands in for a whole mesh, so it is used only when there is a single part.
    const bool isFar = draw.far && mesh.far().count && mesh.parts().size() == 1;
    const Mesh::Part& whole = isFar ? mesh.far() : mesh.parts()[size_t(draw.part)];
    // Without a graphics card, vertices out of sight cost as much as others, and maps have many.
    constexpr uint32_t MANY = 3 * 500;
    // Cutting into pieces is for large solid meshes without bones on slow devices. Such draws
    // never come in runs, so the loop below can leave out the number of figures.
    if (draw.bones || isFar || whole.count < MANY || !Graphics::current()->isSlow() ||
        draw.material->shader()->seeThrough())
        return drawPart(mesh, whole, figures);
    // m_ToClip is the sun's matrix during the shadow pass, so the pieces are chosen for whichever
    // view is being drawn.
    for (const Mesh::Part& piece : draw.mesh->near(draw.part, m_ToClip * draw.world)) drawPart(mesh, piece);
}

void DrawList::drawShapes(Shapes& shapes, const Matrix4& world, int layer)
{
    static const Ref<Shader> plain = Shader::find("Interface");
    shapes.onDevice();
    for (const Shapes::Step& step : Graphics::current()->isSlow() ? shapes.byTexture() : shapes.all()) {
        const Material* material = step.material.get();
        // A material that was set but is gone skips the step; only a step that never had one falls
        // back to the plain shader.
        if (!material && step.material.instance()) continue;
        const Ref<Shader>& shader = material ? material->shader() : plain;
        if (!shader) continue;
        // Textures may be made on the way, which changes the binding of the active slot. So all are made before any is
        // bound.
        uint32_t names[TEXTURE_SLOTS];
        for (size_t i = 0; i < step.textures.size(); ++i)
            names[i] = (step.textures[i] ? step.textures[i] : Texture::clear())->onDevice();
        // Runs backwards so that slot 0 is the active one afterwards.
        for (size_t i = step.textures.size(); i-- > 0;) {
            glActiveTexture(GL_TEXTURE0 + i);
            glBindTexture(GL_TEXTURE_2D, names[i]);
        }
        // Takes the smallest geometry with enough slots: 3 textures use Shapes4.
        Geometry geometry = step.textures.empty()       ? Geometry::ColorShapes
                            : step.textures.size() == 1 ? Geometry::Shapes1
                            : step.textures.size() == 2 ? Geometry::Shapes2
                            : step.textures.size() <= 4 ? Geometry::Shapes4
                                                        : Geometry::Shapes8;
        Program& program = use(*shader, material, nullptr, geometry, layer);
        program.set(program.world, world);
        // Reads the first clip unasked, so a step must have at least one.
        glUniform4fv(program.clips, static_cast<int>(step.clips.size()), glm::value_ptr(step.clips[0]));
        ++steps;
        glDrawElements(GL_TRIANGLES, step.count, GL_UNSIGNED_INT, bufferOffset(step.firstIndex * 4));
    }
}

// All round shadows or all marks, in one step.
void DrawList::drawSpots(bool areMarks)
{
    static const Ref<Shader> shadow = Shader::shadowSpot(), mark = Shader::groundMark();
    m_Paint.clear();
    // A copy, because its alpha may be changed below.
    for (GroundPaint::Spot spot : m_Spots) {
        const Matrix4 box = spot.box();
        // A determinant near zero means a box pressed flat, which has no volume to paint in.
        if ((spot.kind != GroundPaint::Spot::Kind::Shadow) != areMarks || std::abs(glm::determinant(box)) < 1e-9f)
            continue;
        if (!areMarks && m_Sun) spot.color.a *= 0.6f; // figures also have the sun's shadow
        // Half the size of the upright box around the turned one. Axes of (0.7, 0.7, 0), (-0.7,
        // 0.7, 0) and (0, 0, 1) reach (1.4, 1.4, 1).
        const Vector3 reach = glm::abs(Vector3(box[0])) + glm::abs(Vector3(box[1])) + glm::abs(Vector3(box[2]));
        for (const Item& item : m_Solids) {
            const MeshDraw& ground = item.draw;
            if (ground.bones || !spot.layers.has(ground.layer)) continue;
            // The distance of the centres less the ground's half size. If it exceeds the reach on
            // one axis, the two can't touch.
            const Vector3 apart = glm::abs(ground.bounds.center - Vector3(box[3])) - ground.bounds.extents;
            if (glm::any(glm::greaterThan(apart, reach))) continue;
            m_Paint.add(spot, *ground.mesh, ground.part, ground.world);
        }
    }
    if (m_Paint.empty()) return;
    glEnable(GL_POLYGON_OFFSET_FILL);
    // The paint lies in the same plane as the ground, so it is pulled towards the eye to pass the
    // depth test without flicker.
    glPolygonOffset(-1, -1);
    const Program& program = use(areMarks ? *mark : *shadow, nullptr, nullptr, Geometry::GroundPaint, 0);
    program.set(program.world, Matrix4(1));
    ++steps;
    m_Paint.draw();
    glDisable(GL_POLYGON_OFFSET_FILL);
}
