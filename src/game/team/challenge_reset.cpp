/*
 * Lets the player pay gold to make a tired member selectable again. A press checks the face on the
 * same object, then the gold, and asks for confirmation. Only then does a task send the command
 * for a unit or a pilot, and it unlocks the face unless the server refuses.
 */
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/PopupText.h"

// Beside the portrait of a tired unit or pilot in a challenge's grid: makes it fit to fight again, for money.
class ChallengeReset : public Component {
public:
    void OnResetBtnPress()
    {
        const UIFaceIcon& face = *object().get<UIFaceIcon>();
        const bool isUnit = face.m_isPilotItem == CharacterPanelType::Tarvex;
        // An id of 0 means that the face shows nobody, so there is nothing to pay for.
        if (face.m_CantSeletType != SelectGridPanelType::Challenge || face.GetCharInfoId() == 0) return;
        if (!isUnit && face.m_isPilotItem != CharacterPanelType::Pilot) return;
        constexpr int PRICE = GameConfig::ChallengeResetReqGoldcoin;
        if (player().Goldcoin < PRICE)
            popups().ConfirmShop(say(PopupText::GOLD_SHORT));
        else
            popups().Confirm(say(PopupText::WAKE_UP, PRICE),
                             {this, [this, isUnit] {
                                  // The two commands name their id differently, so each passes a
                                  // pointer to the field that `Wake` has to fill.
                                  start(isUnit ? Wake<CmdResetChallengeUnit>(&ResetChallengeUnitData::charInfoId)
                                               : Wake<CmdResetChallengePilot>(&ResetChallengePilotData::pilotInfoId));
                              }});
    }

private:
    template<class Command>
    Task Wake(auto id)
    {
        UIFaceIcon& face = *object().get<UIFaceIcon>();
        // The face may show another member by the time the answer arrives. The id is kept so that
        // only the member who was paid for becomes selectable.
        const int shown = face.GetCharInfoId();
        Sending<Command> wake;
        (*wake).*id = shown;
        co_await wake.send();
        if (!wake.refused() && face.GetCharInfoId() == shown) face.setCanSelect(true);
    }

    DESCRIBED(ChallengeReset, Component)
};
DESCRIBE(ChallengeReset)
{
    OPERATIONS(OnResetBtnPress);
    NEEDS(UIFaceIcon);
}
