// Draws one layout alone, or a screen of the hub as it looks there: layout screens/Stage [WIDTHxHEIGHT] [picture.png]
#include "engine/app/engine.h"
#include "engine/app/layout_view.h"
#include "engine/device/log.h"
#include "engine/device/memory_device.h"
#include "engine/device/settings.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/scene/content.h"
#include "engine/scene/packer.h"
#include "engine/scene/resources.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"

#include <cstdio>

static constexpr const char* HUB = "scenes/Tarvex_MainScene.yaml";

static bool isShown(const std::string& screen)
{
    const UIFadePanel* panel = UIMiddlePanel::Instance() ? UIMiddlePanel::Instance()->ShowingPanel() : nullptr;
    return panel && panel->IsReadyFade() && (screen.empty() || panel->object().name() == screen);
}

// What the hub calls the screen that it makes of this layout; empty when it has none.
static std::string nameInHub(const Authored& place, const std::string& layout)
{
    const Authored *use = place.member("use"), *name = place.member("name");
    if (use && name && use->word == layout) return name->word;
    std::string found;
    for (size_t i = 0; i < place.members.size() && found.empty(); ++i)
        found = nameInHub(place.members[i].second, layout);
    for (size_t i = 0; i < place.items.size() && found.empty(); ++i) found = nameInHub(place.items[i], layout);
    return found;
}

// Screens of the hub hide what they know nothing about, so they get an account that has everything. The tables come out
// of the packs, and the hub from its files as they are now. False when the layout is no such screen.
static bool openInHub(Engine& engine, Content& content, const std::string& path)
{
    const std::string screen = nameInHub(content.authored(HUB)->root, path);
    const SceneObject* layout = content.object(path);
    if (screen.empty() || !layout || !layout->get<UIFadePanel>()) return false;
    if (!Resources::open("build/packs/alone/Resources.pack")) {
        Log::warning("The content is not packed (run ninja packs), so this screen of the hub is drawn alone");
        return false;
    }
    GameConfig::EnableOnlineMode = false;
    GameConfig::EnableAssetBundleMode = false;
    InventoryNet::I();
    Drawing::setSwitchedOn(false); // only the last frame is looked at
    engine.scenes().open("Tarvex_LoginScene");
    engine.run(0.1);
    engine.scenes().provide("Hub", [&] {
        const std::vector<SceneObject*> roots = content.scene(HUB);
        Packer(content, Packer::Mode::ALONE).complete(HUB, roots); // finds the pictures that layouts name
        return roots;
    });
    engine.scenes().open("Hub");
    const auto await = [&engine](const std::string& name) {
        if (!engine.runUntil([&] { return isShown(name); }, 10))
            throw std::runtime_error("The hub does not open " + name);
    };
    await("");
    UIMiddlePanel::Instance()->GoTo(screen);
    await(screen);
    engine.run(0.5);
    Drawing::setSwitchedOn(true);
    return true;
}

// Nobody else tells a writer that his text reaches out of its place.
static void tellLongTexts()
{
    static constexpr float SLIGHTLY = 4;
    for (const SceneObject* root : World::current().roots())
        for (const UILabel* label : root->getBelow<UILabel>(false)) {
            const float high = label->preferredHeight(), wide = label->preferredWidth();
            const bool isOneLine = high < 2 * label->lineOf("|").height();
            if (high > label->rect().height() + SLIGHTLY || (isOneLine && wide > label->rect().width() + SLIGHTLY))
                Log::warning(label->pathText() + " has no room for \"" + label->text() + '"');
        }
}

static bool draw(Engine& engine, Content& content, const std::string& path, const std::string& picture)
{
    if (!openInHub(engine, content, path)) {
        content.make("managers/TextResLang"); // the words of the game
        const bool isRight = saveLayoutPicture(engine, content, path, picture);
        tellLongTexts();
        return isRight;
    }
    engine.step(0);
    content.logNewProblems();
    tellLongTexts();
    return Drawing::savePicture(picture) && content.problems().empty();
}

int main(int argc, char** argv)
{
    if (argc < 2) {
        std::puts("layout PATH [WIDTHxHEIGHT] [PICTURE.png]   draws content/PATH.yaml, 1280x720 into layout.png");
        return 2;
    }
    try {
        settings().takeFrom(argc, argv);
        if (!settings().has("language")) settings().set("language", GameConfig::MachineLanguage());
        MemoryDevice device;
        if (argc > 2 && std::sscanf(argv[2], "%dx%d", &device.screen.width, &device.screen.height) != 2)
            throw std::runtime_error("a size is written as 1280x720");
        const std::unique_ptr<Graphics> graphics = Graphics::offscreen(device.screen.width, device.screen.height);
        Engine engine(device);
        Content content(std::vector<std::string>{"content", "build/made"});
        return draw(engine, content, argv[1], argc > 3 ? argv[3] : "layout.png") ? 0 : 1;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
