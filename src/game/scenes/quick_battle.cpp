/*
 * Opens a battle directly from two settings. It waits, frame by frame, until the tables and then
 * the account are loaded, since the stage comes from the first and the team from the second. Team
 * and stage are put into the shared state before the scenes are opened.
 */
#include "engine/device/settings.h"
#include "engine/object/component.h"
#include "engine/scene/scenes.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

#include <sstream>

// Starts a fight at once, for developers: `./play --scene Battle`, with the settings `battle_stage` and `battle_team`.
// Skips the loading scene.
class QuickBattle : public Component {
protected:
    void started() override;

private:
    Task Begin();
    static void chooseTeam();

    DESCRIBED(QuickBattle, Component)
};

DESCRIBE(QuickBattle) {}

void QuickBattle::started() { start(Begin()); }

Task QuickBattle::Begin()
{
    while (!StaticResManager::I() || !StaticResManager::I()->loadFinished) co_await nextFrame();
    while (!InventoryNet::I() || !account().loadFinished) co_await nextFrame();
    StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(settings().integer("battle_stage", 10101));
    // Ends the start with an error instead of opening a battle without a stage.
    if (!stage) throw std::runtime_error("There is no such stage; see the setting battle_stage");
    chooseTeam();
    state().battleStageInfo = stage;
    if (kindOf(stage->stageType).isFoughtInRoom) BattleCoopManager::EnterAlone();
    Scenes::current().open(stage->levelName);
    // Added on top of the map that was opened just before.
    Scenes::current().open(kindOf(stage->stageType).scene, Scenes::Mode::ADD);
}

void QuickBattle::chooseTeam()
{
    // The default stays in force unless at least one of the wished units is found.
    state().SetDefaultBattleInfo();
    std::istringstream wished(settings().text("battle_team", ""));
    std::vector<RuntimeDataManager::BattleUnitInfo> team;
    // Reads ids separated by blanks and stops at the first word that isn't a number: "101 102 x
    // 103" yields 101 and 102. Ids that the account doesn't know are left out.
    for (int id; wished >> id;)
        if (const auto unit = account().GetUnitInfo(id)) team.push_back({"", unit, nullptr});
    if (!team.empty()) state().battleUnitArray = team;
}
