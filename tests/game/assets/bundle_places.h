/*
 * Simulates a phone and the servers it talks to, so that tests can load real packed bundles
 * without a network. bundleOf() and textBundle() pack and sign bundles, and filesOfLocation()
 * turns them into the files of one place. The fixture serves these files from memory, notes which
 * bundles were asked for, and steps the engine until loads are done. Tests change files directly,
 * and a change holds from the next request on.
 */
#pragma once
#include "diary.h"

#include "engine/device/memory_device.h"
#include "engine/device/settings.h"
#include "engine/scene/bundle.h"
#include "engine/scene/packer.h"
#include "engine/scene/resources.h"
#include "game/assets/bundles/asset_bundle_manager.h"
#include "game/assets/bundles/asset_bundle_manager_singleton.h"
#include "game/assets/bundles/bundle_location.h"

#include <gtest/gtest.h>

using Bundles = AssetBundleManagerSingleton;

// One bundle with these files.
inline LocatedBundle bundleOf(const std::string& name, const std::map<std::string, std::string>& files,
                              std::vector<std::string> dependencies = {})
{
    Content content("");
    // Builds the list of bundles for the packer. For textBundle("b", "new") it becomes 'b':
    // [b.txt, ] and the comma before the bracket is allowed in YAML.
    std::string list = "'" + name + "': [";
    for (const auto& [path, text] : files) {
        content.put(path, text);
        list += path + ", ";
    }
    content.put("bundles.yaml", list + "]\n");
    Packer packer(content);
    PackedBundle packed = packer.pack().back();
    // A mistake in the test's own content shows up here, and not later as a puzzling load error.
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    // Set by hand, since the packer sees one bundle alone and cannot know of others.
    packed.dependencies = std::move(dependencies);
    Settings keys;
    keys.read("content/development-keys.yaml");
    return LocatedBundle::make(packed, packer.bytes(name),
                               *RsaKey::fromPrivateText(keys.text("encrypt_asym_private_key")));
}

// One bundle with one text.
inline LocatedBundle textBundle(const std::string& name, const std::string& text,
                                std::vector<std::string> dependencies = {})
{
    // The asset is called like the last part of the name: prefab/textres holds prefab/textres.txt,
    // found as textres.
    return bundleOf(name, {{name + ".txt", text}}, std::move(dependencies));
}

// A phone and the three places where a run finds its bundles: what the program brought along, the content server and
// the server with the master's table.
class BundlePlaces : public testing::Test {
protected:
    // Indexes both files and NAMES, so their order must agree. PLACES is the number of places.
    enum Place { PROGRAM, CONTENT, MASTER, PLACES };
    static constexpr std::string_view NAMES[PLACES] = {"program", "content", "master"};

    // Declared before the engine, which refers to it and so must be destroyed first.
    std::unique_ptr<MemoryDevice> phone = std::make_unique<MemoryDevice>();
    std::unique_ptr<Engine> engine = std::make_unique<Engine>(*phone);
    std::map<std::string, std::string> files[PLACES];
    std::vector<std::string> asked; // "content/b.bytes", without tables
    int slowness = 1;               // frames until an answer is whole

    BundlePlaces()
    {
        diary.clear();
        // Gives each place a valid table without bundles, so that a test only fills the places it
        // is about.
        for (auto& place : files) place = filesOfLocation({});
        connect();
    }
    void connect()
    {
        phone->server.serve([this](const Request& request) { return answer(request.address.substr(7)); });
    }

    StandInTransport::Reply answer(std::string path)
    {
        // The query goes first, so "master/ABManifest.csv?v=7" is recognized as a table and not
        // noted. The part before the slash then picks the place and the rest the file.
        path = path.substr(0, path.find('?'));
        if (!path.ends_with(".csv")) asked.push_back(path);
        const size_t slash = path.find('/');
        const auto& place = files[std::find(NAMES, NAMES + PLACES, path.substr(0, slash)) - NAMES];
        const auto file = place.find(path.substr(slash + 1));
        if (file == place.end()) return {.body = "<html>Not here</html>", .status = 404, .polls = slowness};
        return {.body = file->second, .polls = slowness};
    }
    std::vector<std::string> takeAsked() { return std::exchange(asked, {}); }

    static LoadWait initialize()
    {
        std::vector<std::string> prefixes;
        for (std::string_view name : NAMES) prefixes.push_back("http://" + std::string(name) + "/");
        return Bundles::Initialize(std::move(prefixes), MASTER, 7);
    }
    // Starts the game with the present content of the three places.
    void begin()
    {
        initialize();
        run();
    }
    // The game ends and starts again on the same phone.
    void restart()
    {
        // The old engine has to end before the new one starts on the same phone. The assignment
        // alone would build the new one first.
        engine.reset();
        engine = std::make_unique<Engine>(*phone);
        connect();
        begin();
    }
    // Runs until all loads have ended.
    void run(int frames = 40)
    {
        while (frames-- > 0) engine->step(0.01);
    }
    // Adds a use that the caller has to free, and returns whatever state is reached after 40
    // frames, which may also be LOADING.
    LoadState load(const std::string& name)
    {
        Bundles::LoadAssetBundle(name);
        run();
        return Bundles::GetLoadStatus(name);
    }
    static void destroyManager()
    {
        // Does nothing without a manager. The object goes with a later frame, so step one before
        // relying on it.
        if (Component* manager = Bundles::CoroutineHost()) manager->object().destroy();
    }
};
