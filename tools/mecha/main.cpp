// Draws fighting machines for the eye: several side by side, or one in the course of its movements.
//
//     mecha PICTURE.png FOLDER Units/1003 Units/1004 ...        each from the front and from behind
//     mecha PICTURE.png FOLDER Units/1003 : Idle Walk Melee_A   a row of moments for each state of its machine
//                                         : Idle,lowerWalk=1,strafeLeftWeight=1    the same with parameters
#include "engine/animation/animator.h"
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

static constexpr int WIDTH = 240, HEIGHT = 280, MOMENTS = 8;

// Pictures of the same size, side by side and below each other.
class Sheet {
public:
    Sheet(int columns, int rows) : m_Image(columns * WIDTH, rows * HEIGHT) {}
    void put(int column, int row, const Image& picture)
    {
        for (int y = 0; y < HEIGHT; ++y)
            std::memcpy(m_Image.at(column * WIDTH, row * HEIGHT + y), picture.at(0, y), size_t(WIDTH) * 4);
    }
    void save(const std::string& path) const { writeFile(path, writePng(m_Image)); }

private:
    Image m_Image;
};

class Studio {
public:
    Studio(const std::string& made) : m_Content({"content", made})
    {
        m_Device.screen.width = WIDTH;
        m_Device.screen.height = HEIGHT;
        m_Camera = &SceneObject::make("Camera").add<Camera>();
        m_Camera->fieldOfView = 30;
        m_Camera->background = toFloats({0x8F, 0xA3, 0xB8});
        Light& sun = SceneObject::make("Sun").add<Light>();
        sun.object().setLocalRotation(rotationFromAngles(48, 205, 0));
        Light& sky = SceneObject::make("Sky").add<Light>();
        sky.kind = Light::Kind::Ambient;
        sky.color = toFloats({0x6C, 0x74, 0x8C});
        Ref<Mesh> floor = makeAsset<Mesh>();
        floor->setPositions({{-9, 0, -9}, {-9, 0, 9}, {9, 0, 9}, {9, 0, -9}});
        floor->setTriangles({0, 1, 2, 0, 2, 3});
        MeshRenderer& ground = SceneObject::make("Ground").add<MeshRenderer>();
        ground.mesh = floor;
        ground.setMaterial(makeAsset<Material>(Shader::find("Solid"), toFloats({0x5B, 0x66, 0x78})));
    }

    SceneObject& bring(const std::string& name)
    {
        SceneObject& unit = m_Content.make("Models/" + name);
        const Box size =
            unit.getFirstBelow<SkinnedRenderer>() ? unit.getFirstBelow<SkinnedRenderer>()->bounds() : Box();
        m_Height = std::max(size.highest().y, 1.0f);
        return unit;
    }
    // The camera walks around the unit by the angle.
    Image shoot(float angle, double seconds)
    {
        const Quaternion way = rotationFromAngles(9, 180 + angle, 0);
        m_Camera->object().setLocal(
            {Vector3(0, m_Height * 0.52f, 0) - way * FORWARD * (m_Height * 2.7f), way, {1, 1, 1}});
        // Only the last frame is looked at.
        Drawing::setSwitchedOn(false);
        m_Engine.run(seconds);
        Drawing::setSwitchedOn(true);
        m_Engine.step(0);
        return Graphics::current()->screen().image();
    }

private:
    std::unique_ptr<Graphics> m_Graphics = Graphics::offscreen(WIDTH, HEIGHT);
    MemoryDevice m_Device;
    Engine m_Engine{m_Device};
    Content m_Content;
    Camera* m_Camera;
    float m_Height = 3;
};

// "Idle,lowerWalk=1": the state, played from its start.
static void show(Animator& animator, std::string_view wanted)
{
    const size_t end = wanted.find(',');
    animator.play(wanted.substr(0, end), 0);
    for (size_t at = end; at < wanted.size();) {
        const size_t sign = wanted.find('=', at), next = std::min(wanted.find(',', at + 1), wanted.size());
        if (sign >= next) throw std::invalid_argument("a parameter needs a value: " + std::string(wanted));
        const AnimationId name = wanted.substr(at + 1, sign - at - 1);
        const float value = readNumber<float>(wanted.substr(sign + 1, next - sign - 1)).value_or(0);
        animator.setFloat(name, value); // only the one of the parameter's kind counts
        animator.setInt(name, int(value));
        animator.setBool(name, value != 0);
        at = next;
    }
}

int main(int argc, char** argv)
{
    if (argc < 4)
        return std::puts("mecha PICTURE.png FOLDER UNIT ...   or   mecha PICTURE.png FOLDER UNIT : STATE ..."), 2;
    try {
        Studio studio(argv[2]);
        const std::vector<std::string> names(argv + 3, argv + argc);
        if (names.size() < 3 || names[1] != ":") {
            Sheet sheet(int(names.size()), 2);
            for (size_t i = 0; i < names.size(); ++i) {
                SceneObject& unit = studio.bring(names[i]);
                sheet.put(int(i), 0, studio.shoot(28, 0.5));
                sheet.put(int(i), 1, studio.shoot(205, 0.5));
                unit.destroy();
            }
            sheet.save(argv[1]);
            return 0;
        }
        Sheet sheet(MOMENTS, int(names.size()) - 2);
        Animator& animator = *studio.bring(names[0]).need<Animator>();
        animator.setInt("action", 0); // nothing that would lead on to another state
        for (size_t row = 2; row < names.size(); ++row) {
            show(animator, names[row]);
            studio.shoot(0, 0);
            const double step = double(animator.state().length) / (animator.state().loops ? MOMENTS : MOMENTS - 1);
            for (int i = 0; i < MOMENTS; ++i) sheet.put(i, int(row) - 2, studio.shoot(70, i ? step : 0));
        }
        sheet.save(argv[1]);
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
