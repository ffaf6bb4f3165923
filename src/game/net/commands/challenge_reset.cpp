// The portraits of challenge grids wake a tired unit or pilot for money. They stand below the commands, so this is here.
#include "engine/text/format.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/http_command_executer.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/PopupText.h"

// The two requests name their number differently, so the caller passes a pointer to the right
// field along with the command type.
template<class Command>
static void wake(UIFaceIcon& icon, auto id)
{
    // Kept by value, because the icon may show somebody else when the reply comes. Sent for 12 and
    // now showing 30, it is left as it is.
    const int shown = icon.GetCharInfoId();
    auto cmd = std::make_shared<Command>();
    cmd->Data().*id = shown;
    HttpCommandExecuter::ExcuteCmd(cmd, {&icon, [&icon, shown] {
                                       if (icon.GetCharInfoId() == shown) icon.setCanSelect(true);
                                   }});
}

void UIFaceIcon::OnResetBtnPress()
{
    const bool isUnit = m_isPilotItem == CharacterPanelType::Tarvex;
    if (m_CantSeletType != SelectGridPanelType::Challenge || m_CharInfoId == 0) return;
    if (!isUnit && m_isPilotItem != CharacterPanelType::Pilot) return;
    constexpr int price = GameConfig::ChallengeResetReqGoldcoin;
    // Having exactly the price is enough.
    if (player().Goldcoin < price) {
        popups().ConfirmShop(say(PopupText::GOLD_SHORT));
        return;
    }
    // Runs only once the player has agreed. It captures isUnit by value, since the local is gone
    // by then.
    const auto pay = [this, isUnit] {
        if (isUnit)
            wake<CmdResetChallengeUnit>(*this, &ResetChallengeUnitData::charInfoId);
        else
            wake<CmdResetChallengePilot>(*this, &ResetChallengePilotData::pilotInfoId);
    };
    popups().Confirm(say(PopupText::WAKE_UP, price), {this, pay});
}
