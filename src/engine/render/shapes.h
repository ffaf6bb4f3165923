#pragma once
#include "engine/math/color.h"
#include "engine/math/rectangle.h"
#include "engine/render/material.h"
#include <span>

// Flat shapes in the order in which they are drawn: the interface, text, particles and trails are made of them. Shapes
// that follow each other go to the device in one step as long as they share a material and have no more than eight
// textures and sixteen clip areas between them, so that a whole screen takes one or two. Filled once, they can be drawn
// in any number of frames.
class Shapes {
public:
    struct Corner {
        Vector3 position;
        Vector2 place{0, 0}; // in the texture
        Color32 color;
    };

    Shapes() { setNoClip(); }
    void clear();
    bool empty() const { return m_Indices.empty(); }

    // For the shapes that are added next. None is the plain look of the interface.
    void setMaterial(Ref<Material> material);
    // Relative to the shapes, before they are placed in the world.
    void setClip(const Rectangle& area);
    void setNoClip();

    // Without a texture only the colour is drawn. If a texture is unloaded before the drawing, its shapes are left out.
    // Corners of a quad: bottom left, top left, top right, bottom right.
    void quad(const Ref<Texture>& texture, const std::array<Corner, 4>& corners);
    void quad(const Ref<Texture>& texture, const Rectangle& area, Color32 color, const Rectangle& place = {0, 0, 1, 1});
    void triangles(const Ref<Texture>& texture, std::span<const Corner> corners, std::span<const uint32_t> indices);

    // Copies all shapes of the other one. Shapes that are filled anew in each frame take fewer device steps together.
    void add(const Shapes& others, const Matrix4& place = Matrix4(1));
    // Has so few shapes that copying them is cheaper than drawing them by themselves.
    bool isSmall() const;
    // Changed since they were last sent to the device.
    bool isFresh() const { return m_Changed; }

    int steps() const { return static_cast<int>(m_Steps.size()); }

    // For drawing code.
    struct Step {
        uint32_t firstIndex = 0;
        uint32_t count = 0;
        uint32_t firstVertex = 0;
        Ref<Material> material;
        std::vector<Ref<Texture>> textures;
        std::vector<Vector4> clips; // lowest and highest corner
    };
    const std::vector<Step>& all() const { return m_Steps; }
    // The same with at most one texture for each step. If the processor draws, it would read all textures of a step for
    // each pixel.
    const std::vector<Step>& byTexture();
    void onDevice();

private:
    struct Vertex {
        Vector3 position;
        Vector2 place;
        Color32 color;
        uint8_t texture;
        uint8_t clip;
    };

    // The numbers of the texture and the present clip area in the last step. Begins a new step if there is no room for
    // them.
    std::pair<uint8_t, uint8_t> slots(const Ref<Texture>& texture);

    std::vector<Vertex> m_Vertices;
    std::vector<uint32_t> m_Indices;
    std::vector<Step> m_Steps;
    std::vector<Step> m_ByTexture; // made by the first call of byTexture()
    Ref<Material> m_Material;
    Vector4 m_Clip;

    bool m_Changed = true;
    DeviceObject m_Layout{DeviceObject::VERTICES};
    DeviceObject m_VertexBuffer{DeviceObject::BUFFER};
    DeviceObject m_IndexBuffer{DeviceObject::BUFFER};
};
