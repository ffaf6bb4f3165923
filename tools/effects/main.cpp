// Draws effects for the eye, a row each: the course of their time, beside a machine as a battle shows it.
//
//     effects PICTURE.png Units/1003 1.2 effects/SlashPaper bullets/Shot
//     effects PICTURE.png Units/1003 0.5 effects/Hit@0,1.4,1      somewhere else than at its feet
#include "engine/app/engine.h"
#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/memory_device.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/content.h"
#include "engine/text/number.h"

#include <cstdio>

static constexpr int WIDTH = 260, HEIGHT = 230, MOMENTS = 6;

static void build(float distance)
{
    Camera& camera = SceneObject::make("Camera").add<Camera>();
    camera.fieldOfView = 34;
    camera.background = toFloats({0x8F, 0xA3, 0xB8});
    const Quaternion view = rotationFromAngles(32, 38, 0);
    camera.object().setLocal({Vector3(0, 1, 0.6f) - view * FORWARD * distance, view, {1, 1, 1}});
    SceneObject::make("Sun").add<Light>().object().setLocalRotation(rotationFromAngles(48, 205, 0));
    Light& sky = SceneObject::make("Sky").add<Light>();
    sky.kind = Light::Kind::Ambient;
    sky.color = toFloats({0x6C, 0x74, 0x8C});
    Ref<Mesh> floor = makeAsset<Mesh>();
    floor->setPositions({{-90, 0, -90}, {-90, 0, 90}, {90, 0, 90}, {90, 0, -90}});
    floor->setTriangles({0, 1, 2, 0, 2, 3});
    MeshRenderer& ground = SceneObject::make("Ground").add<MeshRenderer>();
    ground.mesh = floor;
    ground.setMaterial(makeAsset<Material>(Shader::find("Solid"), toFloats({0xB4, 0xA0, 0x82})));
}

int main(int argc, char** argv)
{
    if (argc < 5) return std::puts("effects PICTURE.png UNIT SECONDS TEMPLATE[@x,y,z] ..."), 2;
    try {
        std::unique_ptr<Graphics> graphics = Graphics::offscreen(WIDTH, HEIGHT);
        MemoryDevice device;
        device.screen.width = WIDTH;
        device.screen.height = HEIGHT;
        Engine engine{device};
        Content content(std::vector<std::string>{"content", "build/made"});
        build(9);
        content.make("Models/" + std::string(argv[2]));
        const double length = readNumber<double>(argv[3]).value_or(1);

        Image sheet(MOMENTS * WIDTH, (argc - 4) * HEIGHT);
        for (int row = 0; row < argc - 4; ++row) {
            const std::string wanted = argv[4 + row];
            Vector3 place{0, 0, 0};
            const size_t at = wanted.find('@');
            if (at != std::string::npos && std::sscanf(wanted.c_str() + at, "@%f,%f,%f", &place.x, &place.y, &place.z) != 3)
                throw std::invalid_argument("a place is x,y,z: " + wanted);
            const std::string file = "battle/" + wanted.substr(0, at);
            const SceneObject* found = content.object(file);
            for (const Problem& problem : content.problems()) std::printf("%s\n", problem.full().c_str());
            if (!found) throw std::invalid_argument("there is no " + file);
            const Ref<SceneObject> effect = &SceneObject::copy(*found, place + found->localPosition(), found->localRotation());
            for (int column = 0; column < MOMENTS; ++column) {
                Drawing::setSwitchedOn(false);
                for (double left = length / MOMENTS * (column ? 1 : 0.5); left > 1e-6; left -= 1.0 / 60) engine.step(std::min(left, 1.0 / 60));
                Drawing::setSwitchedOn(true);
                engine.step(0);
                const Image picture = Graphics::current()->screen().image();
                for (int y = 0; y < HEIGHT; ++y)
                    std::memcpy(sheet.at(column * WIDTH, row * HEIGHT + y), picture.at(0, y), size_t(WIDTH) * 4);
            }
            if (effect) effect->destroy();
        }
        writeFile(argv[1], writePng(sheet));
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
