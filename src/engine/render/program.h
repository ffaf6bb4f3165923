#pragma once
#include "engine/math/vector.h"
#include "engine/render/shader.h"
#include <cstdint>

// What a program is fed with.
enum class Geometry : uint8_t {
    PlainMesh, // without a texture
    PlainSkinnedMesh,
    PlainRigidMesh, // each vertex follows one bone
    Mesh,
    SkinnedMesh,
    RigidMesh,
    ColorShapes,
    Shapes1, // with so many textures at the most: each one costs time, whether or not a shape uses it
    Shapes2,
    Shapes4,
    Shapes8,
};

// A shader as the device runs it, for one kind of geometry.
class Program {
public:
    // In the sun it looks for what throws shadows, which costs time.
    Program(const Shader& shader, Geometry geometry, bool inSun);
    ~Program();
    Program(const Program&) = delete;

    void use() const;
    void set(int place, const Vector4& value) const;
    void set(int place, const Matrix4& value) const;
    void set(int place, uint32_t one, uint32_t other) const;

    // Where each value goes; -1 when this program has no use for it.
    int world = -1;
    int mainTexturePlace = -1; // scale and offset
    int figures = -1;          // the first row of the first one's bones, and how many rows each has
    int clips = -1;
    int spot = -1;
    int ambient = -1;
    int lightDirections = -1;
    int lightColors = -1;
    std::vector<int> properties; // in the shader's order

private:
    uint32_t m_Name = 0;
};

// Vertex attributes and shared blocks have the same number in all programs.
enum VertexPart { POSITION, TEXTURE_PLACE, COLOR, SLOTS, BONES, WEIGHTS, NORMAL };
enum SharedBlock { VIEW_BLOCK, BONE_BLOCK };
inline constexpr int MOST_BONES = 256;
inline constexpr int MOST_LIGHTS = 2;
inline constexpr int TEXTURE_SLOTS = 8;
inline constexpr int SHADOW_SLOT = TEXTURE_SLOTS;
inline constexpr uint8_t NO_TEXTURE = 255;
inline constexpr int CLIP_SLOTS = 16;

// The values that hold for everything one camera draws, laid out as the device reads them.
struct ViewBlock {
    Matrix4 toClip;
    Matrix4 toShadows;
    Vector4 eye;
    Vector4 forward;
    Vector4 hazeColor;
    Vector4 hazeRange; // where it begins, one through its length, 1 when switched on; seconds for what moves by itself
    Vector4 shadowRange; // where shadows begin to fade, one through the length
};
