#include "engine/app/engine.h"
#include "engine/device/files.h"
#include "engine/scene/packer.h"
#include "engine/scene/resources.h"
#include "game/core/tables/static_res_manager.h"
#include "game/core/tables/unit_info.h"

#include <gtest/gtest.h>

TEST(RunWithoutBundles, FindsItsTablesInThePackOfTheProgram)
{
    Engine engine;
    Content content(std::vector<std::string>{"content", "build/made"});
    content.put("bundles.yaml", "Resources: [scenes]\nstaticdata: [StaticTables]\n");
    content.put("scenes/Start.yaml", "roots:\n  - use: managers/StaticResManager\n");
    Packer packer(content, Packer::Mode::ALONE);
    packer.pack();
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    const std::string file = device().userFolder + "/pack";
    writeFile(file, packer.bytes(Packer::RESOURCES));
    ASSERT_TRUE(Resources::open(file));
    engine.scenes().open("Start");
    engine.run(0.2);
    ASSERT_TRUE(StaticResManager::I());
    EXPECT_TRUE(StaticResManager::I()->loadFinished);
    EXPECT_TRUE(StaticResManager::GetInfoByID<CharInfo>(1003));
}
