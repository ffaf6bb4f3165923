/*
 * Raises the input block of the popup panel and lowers it again, or does nothing without a panel.
 */
#include "game/ui/framework/input_block.h"

#include "game/ui/framework/popup_panel.h"

InputBlock::InputBlock()
{
    if (PopupPanel* popups = PopupPanel::Instance()) popups->PopupBlockInput(false);
}

InputBlock::~InputBlock()
{
    if (PopupPanel* popups = PopupPanel::Instance()) popups->HideBlockInput();
}
