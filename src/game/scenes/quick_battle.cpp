#include "game/scenes/quick_battle.h"

#include "engine/device/settings.h"
#include "engine/object/world.h"
#include "engine/scene/resources.h"
#include "engine/scene/scenes.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/stage/enemy_spawn_programme.h"
#include "game/scenes/scene_names.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

#include <sstream>

DESCRIBE(QuickBattle) {}

void QuickBattle::started() { start(Begin()); }

Task QuickBattle::Begin()
{
    while (!StaticResManager::I() || !StaticResManager::I()->loadFinished) co_await nextFrame();
    while (!InventoryNet::I() || !InventoryNet::I()->loadFinished) co_await nextFrame();
    StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(settings().integer("battle_stage", 10101));
    if (!stage) throw std::runtime_error("There is no such stage; see the setting battle_stage");
    chooseTeam();
    provideEnemies(*stage);
    RuntimeDataManager::I()->battleStageInfo = stage;
    const bool hasMap = Resources::scene(stage->levelName) != nullptr;
    Scenes::current().open(hasMap ? stage->levelName : "Map_Practice");
    Scenes::current().open(SceneNames::battleOf(stage->stageType), Scenes::Mode::ADD);
}

void QuickBattle::chooseTeam()
{
    RuntimeDataManager& state = *RuntimeDataManager::I();
    state.SetDefaultBattleInfo();
    std::istringstream wished(settings().text("battle_team", ""));
    std::vector<RuntimeDataManager::BattleUnitInfo> team;
    for (int id; wished >> id;)
        if (const auto unit = InventoryNet::I()->GetUnitInfo(id)) team.push_back({"", unit, nullptr});
    if (!team.empty()) state.battleUnitArray = team;
}

// Three waves of the stage's own boss, weaker than it will be.
void QuickBattle::provideEnemies(StageInfo& stage)
{
    auto* boss = dynamic_cast<NPCInfo*>(stage.bossModelInfo.get());
    if (stage.spawnProgramme() || !boss) return;
    SceneObject& holder = SceneObject::make("Enemies");
    World::current().survive(holder);
    auto& programme = holder.add<EnemySpawnProgramme>();
    for (const bool isBoss : {false, true}) {
        auto enemy = std::make_shared<NPCSpawnInfo>();
        enemy->npcSubIndex = isBoss ? "Boss" : "Enemy";
        enemy->npcInfo = boss;
        enemy->npcType = isBoss ? NPCType::Boss : NPCType::Normal;
        enemy->damageElementType = stage.bossElement;
        enemy->unitAttrib = {.hpMax = stage.bossMaxHP / (isBoss ? 1 : 6), .phyAtk = 60, .phyDef = stage.bossPhyDef, .spAtk = 60, .spDef = stage.bossSpDef, .moveSpeed = 25};
        programme.spawnNPCInfoTable.push_back(enemy);
    }
    for (int wave = 1; wave <= 3; ++wave)
        for (int i = 0; i < (wave == 3 ? 1 : 3); ++i) {
            EnemySpawnEvent event;
            event.waveNumber = wave;
            event.eventSpawnTime = float(wave - 1) * 8 + float(i);
            event.spawnNPCIndex = wave == 3 ? "Boss" : "Enemy";
            event.headCount = 1;
            event.assignEnemyWeight = 10;
            event.mostHeadCount = 3;
            programme.spawnEvents.push_back(event);
        }
    stage.spawnProgrammeRef.resRef = &programme;
}
