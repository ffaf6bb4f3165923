#include "engine/device/files.h"
#include "engine/math/placement.h"
#include "engine/math/rotation.h"
#include "engine/render/draw_list.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh.h"
#include "engine/render/shapes.h"
#include "engine/render/text.h"

#include <glm/gtc/matrix_inverse.hpp>
#include <gtest/gtest.h>

static Ref<Mesh> cone(int sides, float bottom, float top, float height)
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
    auto mesh = makeAsset<Mesh>();
    mesh->setPositions(positions);
    mesh->setTriangles(triangles);
    return mesh;
}

TEST(ScenePicture, Draws)
{
    auto graphics = Graphics::offscreen(1280, 720);
    ASSERT_TRUE(graphics);
    Ref<Mesh> ground = cone(4, 400, 400, 1);
    Ref<Mesh> rock = cone(5, 3, 1.6f, 4), box = cone(4, 1, 1, 1.4f), spike = cone(4, 1, 0, 4);
    auto solid = Shader::find("Solid");
    auto sand = makeAsset<Material>(solid, Color{0.76f, 0.6f, 0.45f});
    auto brick = makeAsset<Material>(solid, Color{0.85f, 0.41f, 0.31f});
    auto teal = makeAsset<Material>(solid, Color{0.25f, 0.78f, 0.74f});

    View view;
    view.eye = {0, 6, -14};
    view.clearing = Clearing::Color;
    view.background = {0.62f, 0.72f, 0.80f};
    view.area = {0, 0, 1280, 720};
    Matrix4 toWorld = Placement{view.eye, rotationFromAngles(14, 0, 0)}.matrix();
    view.toClip = View::perspective(50, 1280.0f / 720, 0.3f, 1000) * glm::inverse(toWorld);

    DrawList list;
    Fog fog{true, {0.62f, 0.72f, 0.80f}, 15, 220};
    list.begin(view, fog, {0.45f, 0.5f, 0.62f}, {{glm::normalize(Vector3(-0.5f, -0.8f, 0.4f)), {1.0f, 0.93f, 0.8f}}});
    auto put = [&](Ref<Mesh>& mesh, Ref<Material>& material, Vector3 at, float turn = 0, float scale = 1) {
        list.add({.mesh = mesh.get(),
                  .material = material.get(),
                  .world = Placement{at, rotationFromAngles(0, turn, 0), Vector3(scale)}.matrix(),
                  .center = at,
                  .layer = int(&mesh == &ground ? 0 : 1)});
    };
    put(ground, sand, {0, -1, 0});
    for (int i = 0; i < 40; ++i)
        put(rock, sand, {std::sin(i * 2.4f) * (20 + i * 4), -0.3f, 20 + i * 6}, i * 40, 1 + i % 5 * 0.8f);
    put(box, brick, {-2, 1, 0}, 20);
    put(spike, teal, {2, 1, 1}, 30);
    DrawList::ShadowSpot spot;
    spot.layers = LayerMask::of(0);
    spot.placement = Placement{{-2, 1, 0}, rotationFromAngles(90, 0, 0)}.matrix();
    spot.halfSize = 2;
    list.add(spot);
    spot.placement = Placement{{2, 1, 1}, rotationFromAngles(90, 0, 0)}.matrix();
    list.add(spot);

    Shapes shapes;
    shapes.quad({}, {20, 20, 300, 60}, {0x17, 0x21, 0x33, 0xE0});
    shapes.quad({}, {340, 20, 600, 250}, {0x17, 0x21, 0x33, 0xFF});
    Text("灯塔海峡 Lantern Reach", {.size = 22}).draw(shapes, {20, 20, 300, 60}, TextAlignment::Center);
    Text("灯一盏一盏地熄灭，航道也随之关闭。<color=orange>Ninth Edge</color> 号收到了一封没有署名的信。\nThe lights "
         "that keep the "
         "lanes open are going out, one by one. <size=30>Big 大字</size> small AVA To 0123456789 ★▲●→×…",
         {.size = 20}, 560)
        .draw(shapes, {360, 30, 560, 230}, TextAlignment::TopLeft);
    Text("Body 16 正文十六号 small text\nBody 15 正文十五号", {.size = 16, .color = {0.62f, 0.69f, 0.78f}}, 560)
        .draw(shapes, {360, 30, 560, 230}, TextAlignment::BottomLeft);
    Text("-1280 暴击!", {.size = 44, .color = {1, 0.7f, 0.33f}, .outline = 2.5f, .outlineColor = {0.05f, 0.08f, 0.12f}})
        .draw(shapes, {560, 420, 300, 60}, TextAlignment::Center);
    graphics->screen().begin();
    list.draw();
    DrawList flat;
    flat.begin(View::ofPixels(1280, 720), {}, {}, {});
    flat.add(shapes, Matrix4(1), {0, 0, 0});
    flat.draw(false);
    graphics->screen().end();
    makeFolder("build/pictures");
    writeFile("build/pictures/scene.png", writePng(graphics->screen().image()));
}
