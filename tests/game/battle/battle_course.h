/*
 * Brings a test from the login scene into a battle against enemies of its own choice. SetUp loads
 * the tables and the account and chooses a stage; openBattle then writes a programme of one wave
 * into that stage and opens the map with the battle scene on top. After that the test waits for
 * states of the battle manager and fells units directly. WithGameServer wraps such a course, lets
 * a GameServer answer its requests and signs a player in. A stage has to be chosen before
 * openBattle or beginStage, because both work on the chosen one.
 */
#pragma once
#include "game_test.h"

#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/enemy_spawn_programme.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/login_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/http_command_executer.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "server/game_server.h"

// A stage on the flat practice map, with a few enemies.
class BattleCourse : public GameTest {
protected:
    // Both kinds differ only in hit points: 300 fall quickly, while a hundred million outlast a
    // test that needs its enemies alive.
    static constexpr UnitAttrib WEAK{.hpMax = 300, .phyAtk = 1, .spAtk = 1, .moveSpeed = 25};
    static constexpr UnitAttrib STUBBORN{.hpMax = 100000000, .phyAtk = 1, .spAtk = 1, .moveSpeed = 25};

    void SetUp() override
    {
        openScene("Tarvex_LoginScene"); // it brings the tables and the account
        // InventoryNet may not exist yet while the scene loads, so its presence is asked before
        // its flag.
        ASSERT_TRUE(waitFor([] {
            return StaticResManager::I()->loadFinished && InventoryNet::I() && InventoryNet::I()->loadFinished;
        }));
        state = RuntimeDataManager::I();
        state->SetDefaultBattleInfo();
        choose(10101);
    }
    void choose(int stageId)
    {
        stage = StaticResManager::GetInfoByID<StageInfo>(stageId);
        state->battleStageInfo = stage;
    }

    // Opens the battle up to the moment when its manager is there.
    BattleManager& openBattle(const char* scene, const UnitAttrib& enemy, int count = 3,
                              EnemyDieEventEnum meaning = EnemyDieEventEnum::NONE, NPCType type = NPCType::Normal)
    {
        auto& programme = SceneObject::make("Enemies").add<EnemySpawnProgramme>();
        // The programme is made before the map is opened and would go with the old scene
        // otherwise.
        World::current().survive(programme.object());
        const auto kind = std::make_shared<NPCSpawnInfo>();
        // This index ties the table entry to the spawn event below; both have to carry the same
        // word.
        kind->npcSubIndex = "Enemy";
        kind->npcType = type;
        // The cast gives null if the stage's boss model is not an NPCInfo.
        kind->npcInfo = dynamic_cast<NPCInfo*>(stage->bossModelInfo.get());
        kind->unitAttrib = enemy;
        programme.spawnNPCInfoTable = {kind};
        programme.spawnEvents = {
            {.waveNumber = 1, .spawnNPCIndex = "Enemy", .headCount = count, .npcDieEventEnum = meaning}};
        // This changes the stage entry that the tables hold, not a copy, so the battle finds the
        // programme through its stage.
        stage->spawnProgrammeRef.resRef = &programme;

        Scenes::current().open("Map_Practice");
        Scenes::current().open(scene, Scenes::Mode::ADD);
        EXPECT_TRUE(waitFor([] { return BattleManager::I() != nullptr; }));
        return *BattleManager::I();
    }
    bool reaches(BattleState wished, double seconds = 10)
    {
        return waitFor([&] { return BattleManager::I()->m_GameState == wished; }, seconds);
    }
    Unit& member(size_t place) { return *BattleManager::I()->PlayerTeamList()[place]; }
    // One point more than is left: an enemy with 300 hit points suffers 301. There is no attacker
    // to name.
    static void kill(Unit& unit) { unit.attrib().sufferDamage(nullptr, unit.attrib().CurHp() + 1); }

    Ref<RuntimeDataManager> state;
    Ref<StageInfo> stage;
};

// The same with a server that knows the rules, and a player who has signed in.
template<class Course>
struct WithGameServer : Course {
    void SetUp() override
    {
        // The course comes first, because signing in needs the scene, the tables and the account
        // that it loads.
        Course::SetUp();
        this->device.server.serve([this](const Request& request) { return server.play(request); });
        GameConfig::EnableOnlineMode = true;
        const auto login = std::make_shared<CmdX72GLogin>();
        login->Data().uId = "somebody";
        login->Data().AutoCreatePlayer = 1;
        HttpCommandExecuter::ExcuteCmd(login);
        // A command runs on over several frames, so the test may only go on when it has ended.
        ASSERT_TRUE(this->waitFor([&] { return !HttpCommandExecuter::IsRunning(*login); }));
        GameConfigManager::I()->EnableAIPlay = 1;
    }
    // Tells the server that the chosen stage begins; otherwise it refuses the result.
    void beginStage()
    {
        const auto begin = std::make_shared<CmdStartStage>();
        begin->Data().StageId = this->stage->stageId;
        HttpCommandExecuter::ExcuteCmd(begin);
        ASSERT_TRUE(this->waitFor([&] { return !HttpCommandExecuter::IsRunning(*begin); }));
    }
    GameServer server;
};
