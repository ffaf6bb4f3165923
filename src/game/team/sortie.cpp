/*
 * Leads the player's party into battle: prepare has to succeed first, then checkPilots runs `go`
 * at once or hands both callbacks to a popup, and begin changes the scene. If prepare fails,
 * Relogin is the popup's callback.
 */
#include "game/team/sortie.h"

#include "engine/scene/scenes.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/scene_names.h"
#include "game/net/http_command_executer.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

bool Sortie::prepare()
{
    if (state().SetDefaultBattleInfo()) return true;
    popups().Confirm(say(PopupText::BATTLE_WITHOUT_UNITS), HttpCommandExecuter::Relogin);
    return false;
}

void Sortie::checkPilots(Callback<> go, Callback<> choose)
{
    if (account().CheckTeamPilotFunction())
        popups().PopupSelectPilot(std::move(go), std::move(choose));
    else
        go();
}

void Sortie::begin() { Scenes::current().open(SceneNames::Loading); }
