/*
 * Opens the item popup at the end of the frame and then waits without end; stopping the task runs
 * the guard, which hides the bubble again.
 */
#include "game/ui/widgets/item_bubble.h"

#include "engine/ui/rect.h"
#include "game/ui/framework/popup_panel.h"

Task showItemBubble(ResourceData item, Ref<UIRect> cell, ItemSlotUIType layer, Vector2 finger)
{
    co_await endOfFrame();
    PopupPanel* popups = PopupPanel::Instance();
    if (!popups) co_return;
    popups->PopupItemInfo(item, cell.get(), layer, finger);
    // Holds a Ref, as the panel may be gone by then.
    const AtEnd hide([host = Ref(popups)] {
        if (host) host->HideItemInfo();
    });
    while (true) co_await nextFrame();
}

void hideItemBubble()
{
    if (PopupPanel* popups = PopupPanel::Instance()) popups->HideItemInfo();
}
