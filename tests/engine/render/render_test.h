#pragma once
#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"

#include <gtest/gtest.h>

// A block with as many sides as wanted, standing on the ground; a top of 0 makes a spike.
inline Ref<Mesh> column(int sides, float bottom, float top, float height)
{
    std::vector<Vector3> positions{{0, 0, 0}, {0, height, 0}};
    std::vector<uint32_t> triangles;
    for (int i = 0; i < sides; ++i) {
        float angle = (i + 0.5f) * 6.2831853f / sides;
        positions.push_back({std::cos(angle) * bottom, 0, std::sin(angle) * bottom});
        positions.push_back({std::cos(angle) * top, height, std::sin(angle) * top});
        uint32_t a = 2 + i * 2, b = 2 + (i + 1) % sides * 2;
        for (uint32_t index : {a, b, a + 1, b, b + 1, a + 1, 0u, a, b, 1u, a + 1, b + 1}) triangles.push_back(index);
    }
    Ref<Mesh> mesh = makeAsset<Mesh>();
    mesh->setPositions(std::move(positions));
    mesh->setTriangles(std::move(triangles));
    return mesh;
}

// A small screen, a camera that looks along z and a drawing device that all tests share.
class RenderTest : public testing::Test {
protected:
    static void SetUpTestSuite() { graphics = Graphics::offscreen(64, 64); }
    static void TearDownTestSuite() { graphics.reset(); }

    RenderTest() { device.screen = {64, 64}; }

    Camera& addCamera(const Vector3& position = {0, 0, -10})
    {
        SceneObject& object = SceneObject::make("Camera");
        object.setLocalPosition(position);
        Camera& camera = object.add<Camera>();
        camera.background = BLACK;
        return camera;
    }

    // It shines by itself, so that its colour can be read from the picture.
    MeshRenderer& addBlock(const Vector3& position, const Color& color)
    {
        SceneObject& object = SceneObject::make("Block");
        object.setLocalPosition(position - Vector3(0, 1, 0));
        MeshRenderer& block = object.add<MeshRenderer>();
        block.mesh = column(4, 1.5f, 1.5f, 2);
        block.setMaterial(makeAsset<Material>(Shader::find("Solid"), BLACK));
        block.material()->values.set("_EmissionColor", color);
        return block;
    }

    // The colour in the middle of a picture, as "r", "g", "b", "white", "black" or its digits.
    static std::string middle(const Image& image)
    {
        const uint8_t* pixel = image.at(image.width / 2, image.height / 2);
        std::string digits;
        for (int part = 0; part < 3; ++part) digits += pixel[part] > 250 ? '1' : pixel[part] < 5 ? '0' : '?';
        const std::map<std::string, std::string> NAMES{
            {"100", "red"}, {"010", "green"}, {"001", "blue"}, {"111", "white"}, {"000", "black"}};
        auto name = NAMES.find(digits);
        return name == NAMES.end() ? digits : name->second;
    }
    static std::string middleOfScreen() { return middle(Drawing::takePicture()->image()); }
    void frame() { engine.step(1.0 / 60); }

    static constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, BLACK{0, 0, 0, 1};
    static inline std::unique_ptr<Graphics> graphics;
    MemoryDevice device;
    Engine engine{device};
};
