/*
 * Compares the player's level with the required one, which itself already counts as open, and
 * letters the first label below the button; there must be one.
 */
#include "game/ui/widgets/way_button.h"

#include "engine/ui/label.h"
#include "game/account/inventory_net.h"
#include "game/core/text/say.h"
#include "texts/UIText.h"

void nameWay(const SceneObject& button, int level)
{
    const bool isOpen = player().Level >= level;
    UILabel& words = *button.getFirstBelow<UILabel>();
    words.setText(isOpen ? say(UIText::GO_THERE) : say(UIText::OPENS_LATER, level));
    words.setSize(isOpen ? 22 : 16);
}
