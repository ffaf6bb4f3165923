/*
 * Loads what a battle needs while the bar fills, and registers how it is freed again.
 * LoadBattleResources runs the steps: the stage takes the first half of the bar, and the enemies
 * and members share the second. A group is first announced with expect, which fixes its byte
 * total, and then goes through LoadOne asset by asset. showStep maps a group's rate onto the
 * present part of the bar, so stepStartProgress and stepProgress must be set before it is called.
 */
#include "engine/scene/resources.h"
#include "engine/time/clocks.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/stage/enemy_spawn_programme.h"
#include "game/net/room/nl_room_manager.h"
#include "game/scenes/scene_unload_tracker.h"
#include "game/scenes/ui_loading_scene.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "texts/UIText.h"

// A battle's things load one after the other: the stage, its enemies, then both teams of a duel or everybody in the
// room.

static std::string mapSceneName(const StageInfo& stage)
{
    // The asset name of levelRef wins; levelName is the fallback when the reference is null or its
    // name is empty.
    return stage.levelRef && !stage.levelRef->assetName.empty() ? stage.levelRef->assetName : stage.levelName;
}

// The machines of both sides that are on the field from the start. Loads and frees the entries of the tables, because
// the record of the duel is gone before the map is closed.
static std::vector<IStoreAssetPath*> duellists()
{
    constexpr size_t ON_FIELD = 4;
    // The first record that is set wins, in this order. With none of them the list is empty, and
    // LoadMembers then loads nothing.
    const auto result = state().ExpeditionAttackResult ? state().ExpeditionAttackResult
                        : state().GuildWarResult       ? state().GuildWarResult
                                                       : state().PvpShowBattleResult;
    std::vector<IStoreAssetPath*> members;
    if (!result) return members;
    // A team of six gives its first four, a team of three all three. An entry without a charInfo
    // is skipped but still uses up one of the four places.
    for (PvpTeamDetail* team : {&result->m_AttackTeam, &result->m_DefendTeam})
        for (size_t i = 0; i < std::min(ON_FIELD, team->m_TeamList.size()); ++i)
            if (CharInfo* unit = team->m_TeamList[i].charInfo()) members.push_back(unit);
    return members;
}

static std::vector<IStoreAssetPath*> roomMembers()
{
    std::vector<IStoreAssetPath*> members;
    if (NLRoomManager::IsDestroy()) return members;
    for (const auto& [place, player] : NLRoomManager::I()->m_RoomPlayerMap) {
        // Machine and pilot are tested apart, so a player who has chosen just one of them still
        // contributes that one.
        if (player->m_UnitInfo && player->m_UnitInfo->charInfo()) members.push_back(player->m_UnitInfo->charInfo());
        if (player->m_PilotInfo && player->m_PilotInfo->pilotInfo())
            members.push_back(player->m_PilotInfo->pilotInfo());
    }
    return members;
}

Task UILoadingScene::LoadBattleResources()
{
    const Ref<StageInfo> stage = state().battleStageInfo;
    stepStartProgress = 0;
    stepProgress = 0.5f;
    showPhase(say(UIText::LOADING_ENEMIES));
    showStep(0);
    // Must exist before the first LoadOne, which adds the freeing of its asset to it.
    sceneUnloadTracker = std::make_shared<SceneUnloadTracker>(mapSceneName(*stage));
    sceneUnloadTracker->attach();

    expect({stage.get()});
    co_await LoadOne(stage.get());
    // 0 + 0.5: the second half of the bar begins here, also when the stage has failed to load.
    stepStartProgress += stepProgress;
    showStep(0);
    if (stage->isLoadResSuccess()) {
        if (EnemySpawnProgramme* programme = stage->spawnProgrammeRef.getResLoaded()) co_await LoadEnemies(programme);
        if (stage->stageType == StageType::PVPStage) co_await LoadMembers(duellists());
        if (kindOf(stage->stageType).isFoughtInRoom) co_await LoadMembers(roomMembers());
    }
    // 0.5 + 0.5 = 1, so a rate of 0 now draws the full bar, even if there was nothing to load in
    // the second half.
    stepStartProgress += stepProgress;
    showStep(0);
    co_await Resources::unloadUnused(); // takes one frame, which shows the full bar
    showPhase("");
}

Task UILoadingScene::LoadEnemies(Ref<EnemySpawnProgramme> programme)
{
    std::vector<IStoreAssetPath*> enemies;
    for (const auto* table : {&programme->spawnNPCInfoTable, &programme->helperInfoArray})
        for (const std::shared_ptr<NPCSpawnInfo>& entry : *table)
            if (entry && entry->npcInfo) enemies.push_back(entry->npcInfo.get());
    expect(enemies);
    for (IStoreAssetPath* enemy : enemies) {
        co_await LoadOne(enemy);
        co_await Resources::unloadUnused();
        showStep(reportProgressSet.progressRate());
    }
}

Task UILoadingScene::LoadMembers(std::vector<IStoreAssetPath*> memberList)
{
    expect(memberList);
    for (IStoreAssetPath* member : memberList) {
        co_await LoadOne(member, true);
        co_await Resources::unloadUnused();
    }
    if (!memberList.empty()) showStep(reportProgressSet.progressRate());
}

void UILoadingScene::expect(const std::vector<IStoreAssetPath*>& group)
{
    // The groups share this set. Without clearing it, the bytes of the group before would count in
    // the new total.
    reportProgressSet.Clear();
    for (const IStoreAssetPath* resource : group) resource->collectLoadResProgress(reportProgressSet);
    totalFileSize = reportProgressSet.totalFileSize();
}

void UILoadingScene::showStep(float rate)
{
    SetProgressDisplayF(stepStartProgress + rate * stepProgress);
    updateProgressTime = clocks().unscaled();
}

// Each asset is freed when the map has been closed, also when the record itself no longer exists.
Task UILoadingScene::LoadOne(IStoreAssetPath* resource, bool showsRaw)
{
    constexpr double EVERY = 1;
    // Registered before the load starts, so the freeing is in place however the load ends.
    sceneUnloadTracker->unloadAction.add(resource->freeResLater());
    // Started and polled instead of awaited, so that the bar can be redrawn about once a second
    // while the load runs.
    const TaskHandle loading = start(resource->loadRes());
    while (!loading.done()) {
        if (clocks().unscaled() - updateProgressTime >= EVERY) {
            const float rate = ReportProgressResult::calcProgressRate(reportProgressSet.totalProgress(), totalFileSize);
            showStep(rate);
            // Draws over the scaled value: in the second half a rate of 0.4 gives 0.7 from
            // showStep, then 0.4 here. showStep is still needed, because it stamps
            // updateProgressTime.
            if (showsRaw) SetProgressDisplayF(rate);
        }
        co_await nextFrame();
    }
}
