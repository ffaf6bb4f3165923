#include "game/battle/hud/ui_battle_first_clear_gift_panel.h"

DESCRIBE(UIBattleFirstClearGiftPanel) {}
