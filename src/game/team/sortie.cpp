#include "game/team/sortie.h"

#include "engine/scene/scenes.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/config/scene_names.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/http_command_executer.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

bool Sortie::prepare()
{
    if (RuntimeDataManager::I()->SetDefaultBattleInfo()) return true;
    PopupPanel::Instance()->Confirm(say(PopupText::BATTLE_WITHOUT_UNITS), HttpCommandExecuter::Relogin);
    return false;
}

void Sortie::checkPilots(Callback<> go, Callback<> choose)
{
    if (InventoryNet::I()->CheckTeamPilotFunction())
        PopupPanel::Instance()->PopupSelectPilot(std::move(go), std::move(choose));
    else
        go();
}

void Sortie::enlist(StartStageData& request)
{
    if (const auto party = InventoryNet::I()->GetCurrentPartyInfo()) {
        const auto units = party->EnumCharInfoId(), pilots = party->EnumPilotInfoId();
        request.CharInfoIds.assign(units.begin(), units.end());
        request.PilotInfoIds.assign(pilots.begin(), pilots.end());
    }
    request.ShipInfoId = GameConfigManager::I()->TeamShipId;
}

void Sortie::begin() { Scenes::current().open(SceneNames::Loading); }
