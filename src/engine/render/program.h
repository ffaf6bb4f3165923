#pragma once
#include "engine/math/vector.h"
#include "engine/render/shader.h"
#include <cstdint>

// The kinds of vertices that a program can draw.
enum class Geometry : uint8_t {
    PlainMesh, // without a texture
    PlainSkinnedMesh,
    PlainRigidMesh, // each vertex follows one bone
    Mesh,
    SkinnedMesh,
    RigidMesh,
    ColorShapes,
    Shapes1, // shapes with up to this number of textures; each costs time, even if a shape doesn't use it
    Shapes2,
    Shapes4,
    Shapes8,
    GroundPaint, // see ground_paint.h
};

// A shader as the device runs it, for one kind of geometry.
class Program {
public:
    // `inSun`: looks up shadows; `givesWay`: leaves out what hides the one in sight. Both cost time.
    Program(const Shader& shader, Geometry geometry, bool inSun, bool givesWay);
    ~Program();
    Program(const Program&) = delete;

    void use() const;
    void set(int place, const Vector4& value) const;
    void set(int place, const Matrix4& value) const;
    void set(int place, uint32_t one, uint32_t other) const;

    // The places of its uniforms; -1: this program doesn't have it.
    int world = -1;
    int mainTexturePlace = -1; // scale and offset
    int figures = -1;          // the first row of the first one's bones, and how many rows each has
    int clips = -1;
    int ambient = -1;
    int lightDirections = -1;
    int lightColors = -1;
    std::vector<int> properties; // in the shader's order

private:
    uint32_t m_Name = 0;
};

// Vertex attributes and shared blocks have the same number in all programs.
enum VertexPart { POSITION, TEXTURE_PLACE, COLOR, SLOTS, BONES, WEIGHTS, NORMAL, INSIDE, AREA, KIND };
enum SharedBlock { VIEW_BLOCK, BONE_BLOCK };
inline constexpr int MOST_BONES = 256;
inline constexpr int MOST_LIGHTS = 2;
inline constexpr int TEXTURE_SLOTS = 8;
inline constexpr int SHADOW_SLOT = TEXTURE_SLOTS;
inline constexpr uint8_t NO_TEXTURE = 255;
inline constexpr int CLIP_SLOTS = 16;

// Values for everything that one camera draws, in the layout that the device expects.
struct ViewBlock {
    Matrix4 toClip;
    Matrix4 toShadows;
    Vector4 eye;
    Vector4 forward;
    Vector4 hazeColor;
    Vector4 hazeRange;   // start, 1 / length, 1 if switched on, seconds for things that move by themselves
    Vector4 shadowRange; // where shadows begin to fade, 1 / the length of the fade
    Vector4 sight;       // from the eye to whoever is in sight, and 1 / the oval's radius squared
    Vector4 sightWay;    // the same way divided by its length squared, and his feet's height over the eye's
};
