/*
 * Loads the game's tables from bundles through a server in memory, looks records up, destroys the
 * registry and does it all a second time in the same process. The lookups are static, so the end
 * of each round also checks that nothing of the destroyed registry still answers.
 */
#include "engine/app/engine.h"
#include "engine/device/files.h"
#include "engine/device/memory_device.h"
#include "engine/scene/content.h"
#include "game/assets/bundles/asset_bundle_manager_singleton.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

#include <gtest/gtest.h>

// As on a phone: tables and names come enciphered and signed in their bundle, and again after a sign-out.
TEST(EnclosedTables, AreThereAgainAfterARestart)
{
    MemoryDevice phone;
    Engine engine(phone);
    Content content("content");
    GameConfig::EnableAssetBundleMode = true;
    phone.server.serve([](const Request& request) {
        // The name keeps its slash, so an address ending in /x is read from
        // build/packs/AssetBundle/x.
        const std::string name = request.address.substr(request.address.rfind('/'));
        return StandInTransport::Reply{.body = readFile("build/packs/AssetBundle" + name).value()};
    });
    for (int start = 0; start < 2; ++start) {
        AssetBundleManagerSingleton::Initialize({"http://bundles/"}, 0, 0);
        StaticResManager* registry = content.make("managers/StaticResManager").get<StaticResManager>();
        // Loading may take many frames; the limit, 20 seconds of engine time, ends a wait for a
        // load that never finishes.
        for (int frame = 0; frame < 1000 && !registry->loadFinished; ++frame) engine.run(0.02);
        ASSERT_EQ(registry->storeAssetPathChild().size(), 24u);
        for (IStoreAssetPath* part : registry->storeAssetPathChild()) EXPECT_TRUE(part->isLoadResSuccess());
        EXPECT_TRUE(StaticResManager::GetInfoByID<StageInfo>(100001));
        EXPECT_NE(StaticResManager::GetRandomName(), "");

        registry->object().destroy();
        AssetBundleManagerSingleton::CoroutineHost()->object().destroy();
        engine.run(0.1);
        EXPECT_FALSE(StaticResManager::GetInfoByID<StageInfo>(100001));
    }
}
