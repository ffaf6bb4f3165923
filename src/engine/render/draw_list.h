#pragma once
#include "engine/render/material.h"
#include "engine/render/shadow_map.h"
#include "engine/render/view.h"

struct BonePose;
class Mesh;
class Program;
class Shapes;
enum class Geometry : uint8_t;

// What one camera draws in one frame. Renderers in view add themselves, and after them those that only throw a shadow
// into the picture; then solids are drawn, then spots of shadow on them, then see-through things by order number and
// from far to near. All that is added must stay until the list is drawn.
class DrawList {
public:
    struct MeshDraw {
        Mesh* mesh = nullptr;
        int part = 0; // of the mesh
        Material* material = nullptr;
        const ShaderValues* overrides = nullptr;
        BonePose* bones = nullptr; // then the world matrix stays the unit matrix
        Matrix4 world{1};
        Box bounds; // in the world
        int layer = 0;
        int order = 0;
        bool far = false;    // so small that the mesh may show its simpler form
        bool shadow = false; // thrown where a light has shadows

        bool looksLike(const MeshDraw& other) const; // but for its pose
    };

    // A dark spot thrown along the z axis of `placement`, from its place to `depth`.
    struct ShadowSpot {
        Matrix4 placement{1};
        float halfSize = 1;
        float depth = 10;
        float darkness = 0.5f;
        LayerMask layers = LayerMask::all();
    };

    void begin(const View& view, const Fog& fog = {}, std::vector<LightSource> lights = {});
    const View& view() const { return m_View; }
    // What the sun sees, when it throws shadows into this picture.
    const std::optional<View>& sun() const { return m_Sun; }
    // All that is added next stands beside the picture and throws at most a shadow into it.
    void addUnseen() { m_Unseen = true; }

    void add(const MeshDraw& draw);
    // Trails, particles, canvases in the world: `center` and `order` say what lies in front.
    void add(Shapes& shapes, const Matrix4& world, const Vector3& center, int order = 0, int layer = 0);
    void add(const ShadowSpot& spot) { m_Spots.push_back(spot); }

    // What the device was asked to draw since somebody set it to 0.
    static inline int steps = 0;

    // Into the present target. Canvases that lie over everything test no depth.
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
    // The bones of so many figures lie one after the other.
    void drawMesh(const MeshDraw& draw, int figures = 1);
    void drawTriangles(const Program& program, const MeshDraw& draw, int figures);
    void drawShapes(Shapes& shapes, const Matrix4& world, int layer);
    void drawSeeThrough();
    void drawSpot(const ShadowSpot& spot);
    Program& use(const Shader& shader, const Material* material, const ShaderValues* overrides, Geometry geometry,
                 int layer);

    View m_View;
    std::optional<View> m_Sun;
    float m_ShadowReach = 0;
    bool m_Unseen = false;
    bool m_InSun = false; // what is drawn now looks for shadows
    Fog m_Fog;
    std::vector<LightSource> m_Lights;
    std::vector<Item> m_Solids;
    std::vector<MeshDraw> m_Throwers;
    std::vector<Item> m_SeeThrough;
    std::vector<ShadowSpot> m_Spots;
    std::shared_ptr<Shapes> m_Together; // clouds that follow each other
    DeviceObject m_ViewBlock{DeviceObject::BUFFER};
    ShadowMap m_Shadows;
    std::vector<Vector4> m_Bones; // of all figures, sent at once
    DeviceObject m_BoneBlock{DeviceObject::BUFFER};

    // What the device is set to: most figures of a battle follow another one that looks the same.
    struct Look {
        const Program* program = nullptr;
        const Material* material = nullptr;
        const ShaderValues* overrides = nullptr;
        int layer = 0;
        bool operator==(const Look&) const = default;
    } m_Look;
};
