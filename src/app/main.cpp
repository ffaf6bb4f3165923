#include "options.h"

#include "engine/app/engine.h"
#include "engine/app/layout_view.h"
#include "engine/audio/sound_device.h"
#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/settings.h"
#include "engine/device/system_device.h"
#include "engine/math/random.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/image.h"
#include "engine/render/shadow_map.h"
#include "engine/scene/content.h"
#include "engine/scene/resources.h"
#include "engine/time/clocks.h"
#include "engine/time/frame_times.h"
#include "game/core/config/game_config.h"

#include <filesystem>
#include <thread>

static std::unique_ptr<Graphics> openGraphics(const Options& options, const Device::Screen& screen)
{
    if (!options.pictures && Options::hasDisplay())
        if (auto window = Graphics::inWindow("Tarvex", screen.width, screen.height)) return window;
    if (!options.pictures)
        Log::info("There is no display: the game plays unseen. With --pictures DIR it shows itself in images.");
    return Graphics::offscreen(screen.width, screen.height);
}

// One picture for each second of game time.
static void savePicture(const std::string& folder, int number)
{
    char name[32];
    std::snprintf(name, sizeof name, "%04d.png", number);
    writeFile(folder + "/" + name, writePng(Graphics::current()->screen().image()));
}

static bool savePictureOfLayout(Engine& engine, Content& content, const Options& options)
{
    std::string name = *options.layout;
    std::replace(name.begin(), name.end(), '/', '-');
    return saveLayoutPicture(engine, content, *options.layout, *options.pictures + "/" + name + ".png");
}

// False, and told, if there is no such scene.
static bool opens(Engine& engine, const std::string& scene)
{
    const SceneRequest request = engine.scenes().open(scene);
    engine.step(0);
    return !request.failed();
}

// While the game does nothing but load, the next frame begins as soon as there is something for it to do.
static bool isAwaited()
{
    return device().backgroundLoading == Device::Priority::High &&
           (device().workers.hasFinished() || Resources::isAsked());
}

// Many displays hold each frame back until they can show it. Waiting beside them as well would miss one now and then,
// so only frames that end clearly too early wait here.
static void keepFrameRate(double begin)
{
    constexpr double CLEARLY = 0.9, LOOK_AGAIN = 0.004;
    const double length = device().shortestFrame();
    if (device().secondsSinceStart() - begin >= CLEARLY * length) return;
    while (!isAwaited()) {
        const bool isShown = !Graphics::current() || Graphics::current()->showPainted();
        const bool isCalm = isShown && device().backgroundLoading != Device::Priority::High;
        const double left = begin + length - device().secondsSinceStart();
        if (left <= 0) return;
        std::this_thread::sleep_for(std::chrono::duration<double>(isCalm ? left : std::min(left, LOOK_AGAIN)));
    }
}

static void run(Engine& engine, const Options& options)
{
    // Without a window each frame is a sixtieth of a second, however long it took.
    constexpr double FRAME = 1.0 / 60;
    const bool inWindow = Graphics::current() && Graphics::current()->hasWindow();
    const bool isPlayed = inWindow || (options.frames < 0 && !options.pictures);
    int pictures = 0;
    double last = device().secondsSinceStart();
    for (long frame = 0; frame != options.frames && !device().isQuitting(); ++frame) {
        const double now = device().secondsSinceStart();
        const double length = inWindow ? now - std::exchange(last, now) : FRAME;
        // Without a window only the frames that are kept need drawing, which is nearly all of the work.
        if (!inWindow) Drawing::setSwitchedOn(options.pictures && clocks().unscaled() + 1.5 * FRAME >= pictures);
        engine.step(length);
        if (isPlayed) keepFrameRate(now);
        if (options.pictures && clocks().unscaled() >= pictures) savePicture(*options.pictures, pictures++);
    }
}

int main(int argc, char** argv)
{
    try {
        const Options options = Options::read(argc, argv);
        keepProgramFilesIn(options.packs);
        settings().takeFrom(argc, argv);
        if (!settings().has("language")) settings().set("language", GameConfig::MachineLanguage());
        const std::string folder =
            settings().has("user_folder") ? settings().text("user_folder") : SystemDevice::dataFolder("tarvex");
        SystemDevice device({.userFolder = folder, .programFolder = options.packs});
        device.targetFrameRate = settings().integer("frame_rate", 60);
        ShadowMap::areWanted = settings().flag("shadows", true);
        if (options.size) device.screen = *options.size;
        if (options.pictures) std::filesystem::create_directories(*options.pictures);
        std::unique_ptr<Graphics> graphics = openGraphics(options, device.screen);
        std::unique_ptr<SoundDevice> sound;
        if (graphics && graphics->hasWindow()) sound = SoundDevice::speakers();

        if (settings().has("frame_times")) FrameTimes::writeTo(settings().text("frame_times"));

        Engine engine(device);
        // A run without bundles has everything in one pack.
        const bool withBundles = settings().flag("enable_asset_bundle_mode");
        const std::string pack = device.programFolder + (withBundles ? "/Resources.pack" : "/alone/Resources.pack");
        if (!Resources::open(pack)) throw std::runtime_error("The game's own files are missing: " + pack);
        clocks().setFixedLength(settings().number("fixed_step"));
        clocks().setLongestFrame(settings().number("longest_frame"));
        physics().applySettings();
        chance() = Random(uint64_t(device.calendar().time_since_epoch().count()));
        std::optional<Content> content; // players have only the packs
        if (options.layout) content.emplace(std::vector<std::string>{"content", "build/made"});
        if (options.layout && options.pictures) return savePictureOfLayout(engine, *content, options) ? 0 : 1;
        if (options.layout)
            showLayout(engine, *content, *options.layout);
        else if (!opens(engine, options.scene))
            return 1;
        run(engine, options);
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
