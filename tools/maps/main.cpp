// Draws pictures of a place where fights happen: maps PICTURE.png Map_Canyon [HOUR [X Z TURN]...]
//
// The first shows what a player sees at the start, the second the place from above. Then comes one for each further
// place and direction, with all parts that stages switch on. Without an hour it is noon.
#include "../viewing/sheet.h"
#include "engine/app/engine.h"
#include "engine/device/log.h"
#include "engine/device/memory_device.h"
#include "engine/math/rotation.h"
#include "engine/physics/physics_world.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/scene/content.h"
#include "engine/text/number.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/stage/daylight.h"

#include <cstdio>

static constexpr int WIDTH = 960, HEIGHT = 540;

// One place with its own engine, from which several pictures are taken in turn. The constructor
// has to fill the world first, because setHour() and openAll() only reach objects that are in it
// when they are called.
class Tour {
public:
    explicit Tour(const std::string& map) : m_Content(std::vector<std::string>{"content", "build/made"})
    {
        // The same size as the offscreen graphics and the cells of the sheet in main().
        m_Device.screen.width = WIDTH;
        m_Device.screen.height = HEIGHT;
        for (SceneObject* root : m_Content.scene("Maps/" + map)) SceneObject::copy(*root);
        m_Battle = m_Content.make("battle/modes/CameraRig").get<BattleCameraController>();
        m_Engine.run(0.1);
        m_Content.logNewProblems();
    }

    // Called after the first two pictures, so these show the place before its features are
    // switched on. The two seconds let the features get going before the next picture.
    void openAll()
    {
        if (const SceneObject* features = World::current().find("/Features"))
            for (SceneObject* feature : features->children()) feature->setOn(true);
        m_Engine.run(2);
    }

    void setHour(float hour)
    {
        for (SceneObject* root : World::current().roots())
            for (Daylight* light : root->getBelow<Daylight>()) light->setHour(hour);
    }

    // As a player sees it, through whatever stands before his machine.
    Image from(Vector3 place, float turn = 0)
    {
        // The search starts 30 above the given place and goes down, so callers can pass a height
        // of 0. When nothing is hit, the machine stands at the height that was given.
        const std::vector<Hit> ground = physics().alongRay(place + Vector3(0, 30, 0), {0, -60, 0});
        if (!ground.empty()) place = ground.front().point;
        SceneObject& machine = m_Content.make("Models/Units/1003");
        machine.setLocalPosition(place);
        m_Battle->object().setRotation(rotationFromAngles(0, turn, 0));
        // Sixty steps of 1/60 make one second, in which the camera is told the place before each
        // step and can come to rest there.
        for (int frame = 0; frame < 60; ++frame) {
            m_Battle->CameraPivotUpdate(place);
            m_Engine.step(1.0 / 60);
        }
        const Image picture = Graphics::current()->screen().image();
        // Otherwise this machine would still stand in the pictures that follow.
        machine.destroy();
        return picture;
    }
    Image fromAbove()
    {
        Camera& camera = SceneObject::make("Camera").add<Camera>();
        camera.fieldOfView = 30;
        camera.order = 2;
        // Looks down steeply: from 190 high and tilted by 78 degrees, the middle of the picture
        // meets ground of height 0 at about z = -20 + 190 / tan 78 = 20.
        camera.object().setLocal({{10, 190, -20}, rotationFromAngles(78, 0, 0), {1, 1, 1}});
        // A copy of all settings, put back after the picture, because later calls of from() show
        // the place with its fog.
        const Fog haze = fog();
        fog().enabled = false;
        m_Engine.run(0.3);
        const Image picture = Graphics::current()->screen().image();
        fog() = haze;
        camera.object().destroy();
        return picture;
    }

private:
    // Members are made in this order and destroyed in the reverse one. The engine takes the
    // device, so it has to stay below it.
    std::unique_ptr<Graphics> m_Graphics = Graphics::offscreen(WIDTH, HEIGHT);
    MemoryDevice m_Device;
    Engine m_Engine{m_Device};
    Content m_Content;
    Ref<BattleCameraController> m_Battle;
};

int main(int argc, char** argv)
{
    if (argc < 3) return std::puts("maps PICTURE.png Map_Canyon [HOUR [X Z TURN]...]"), 2;
    try {
        // What cannot be read as a number counts as 0.
        const auto number = [&](int i) { return readNumber<float>(argv[i]).value_or(0); };
        Tour tour(argv[2]);
        if (argc > 3) tour.setHour(number(3));
        // The braces evaluate from left to right, so the player's view is taken before the one
        // from above.
        std::vector<Image> pictures{tour.from({0, 0, 0}), tour.fromAbove()};
        tour.openAll();
        // An unfinished group at the end is left out: with X Z TURN X Z only the first three
        // count.
        for (int i = 4; i + 2 < argc; i += 3)
            pictures.push_back(tour.from({number(i), 0, number(i + 1)}, number(i + 2)));
        // Rounds up to whole rows: five pictures need (5 + 1) / 2 = 3, and the last cell stays
        // empty.
        Sheet sheet(2, int(pictures.size() + 1) / 2, WIDTH, HEIGHT);
        for (int i = 0; i < int(pictures.size()); ++i) sheet.put(i % 2, i / 2, pictures[size_t(i)]);
        sheet.save(argv[1]);
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
