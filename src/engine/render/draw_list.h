#pragma once
#include "engine/render/ground_paint.h"
#include "engine/render/material.h"
#include "engine/render/shadow_map.h"
#include "engine/render/view.h"

struct BonePose;
class Mesh;
class Program;
class Shapes;
enum class Geometry : uint8_t;

// Everything that one camera draws in a frame. Visible renderers add themselves first, then those outside of the
// picture that only throw a shadow into it. Solid things are drawn first, then round shadows and marks on them, then
// see-through things by order and distance. Whatever is added must exist until the list is drawn.
class DrawList {
public:
    struct MeshDraw {
        Mesh* mesh = nullptr;
        int part = 0; // of the mesh
        Material* material = nullptr;
        const ShaderValues* overrides = nullptr;
        BonePose* bones = nullptr; // the world matrix is not used then
        Matrix4 world{1};
        Box bounds; // in the world
        int layer = 0;
        int order = 0;
        bool far = false;    // small on the screen: the mesh may use its simple form
        bool shadow = false; // throws one if a light has shadows

        bool looksLike(const MeshDraw& other) const; // apart from the pose
    };

    void begin(const View& view, const Fog& fog = {}, std::vector<LightSource> lights = {});
    const View& view() const { return m_View; }
    // The view of the light with shadows; none if there is no such light.
    const std::optional<View>& sun() const { return m_Sun; }
    // Things that are added from now on only throw shadows.
    void addUnseen() { m_Unseen = true; }

    void add(const MeshDraw& draw);
    // For trails, particles and canvases in the world. `center` and `order` decide what lies in front.
    void add(Shapes& shapes, const Matrix4& world, const Vector3& center, int order = 0, int layer = 0);
    void add(const GroundPaint::Spot& spot) { m_Spots.push_back(spot); }

    // Draw calls since it was set to 0.
    static inline int steps = 0;

    // Draws into the present target. Overlay canvases don't test depth.
    void draw(bool testDepth = true);

private:
    struct Item {
        MeshDraw draw;
        Shapes* shapes = nullptr;
        float distance = 0;
    };

    void prepareView();
    void sendView(const Matrix4& toClip);
    void sendBones();
    void drawShadows();
    void drawSolids();
    // Draws several figures at once, whose poses follow each other.
    void drawMesh(const MeshDraw& draw, int figures = 1);
    void drawTriangles(const Program& program, const MeshDraw& draw, int figures);
    void drawShapes(Shapes& shapes, const Matrix4& world, int layer);
    void drawSeeThrough();
    void drawSpots(bool areMarks);
    Program& use(const Shader& shader, const Material* material, const ShaderValues* overrides, Geometry geometry,
                 int layer, bool givesWay = false);
    bool givesWay(const MeshDraw& draw);

    View m_View;
    Matrix4 m_ToClip{1}; // of the view or the sun, whichever is being drawn
    std::optional<View> m_Sun;
    float m_ShadowReach = 0;
    bool m_Unseen = false;
    bool m_InSun = false; // shadows are looked up
    Fog m_Fog;
    std::vector<LightSource> m_Lights;
    std::vector<Item> m_Solids;
    std::vector<MeshDraw> m_Throwers;
    std::vector<Item> m_SeeThrough;
    std::vector<GroundPaint::Spot> m_Spots;
    GroundPaint m_Paint;
    std::shared_ptr<Shapes> m_Together; // see-through shapes that are drawn at once
    DeviceObject m_ViewBlock{DeviceObject::BUFFER};
    ShadowMap m_Shadows;
    std::vector<Vector4> m_Bones; // of all figures, sent at once
    DeviceObject m_BoneBlock{DeviceObject::BUFFER};

    // The present state of the device. Most figures look like the one before, so it seldom changes.
    struct Look {
        const Program* program = nullptr;
        const Material* material = nullptr;
        const ShaderValues* overrides = nullptr;
        int layer = 0;
        bool operator==(const Look&) const = default;
    } m_Look;
};
