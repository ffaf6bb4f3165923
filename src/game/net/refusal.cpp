/*
 * Shows one fixed message for every code but 0, if the popup panel exists.
 */
#include "game/net/refusal.h"

#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

void tellRefusal(int code)
{
    PopupPanel* popups = PopupPanel::Instance();
    if (code && popups) popups->Confirm(say(PopupText::CANT_DO_THAT));
}
