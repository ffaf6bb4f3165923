/*
 * Keeps the newest battle controls reachable for other code through one static reference.
 */
#include "game/battle/hud/ui_scene_battle.h"

#include "engine/object/static.h"

DESCRIBE(UISceneBattle) {}

static Static<Ref<UISceneBattle>> s_Instance;

UISceneBattle* UISceneBattle::I() { return s_Instance->get(); }
void UISceneBattle::created() { s_Instance = this; }

void UISceneBattle::destroyed()
{
    // A newer instance may have taken the place already, and must keep it.
    if (s_Instance->get() == this) s_Instance = nullptr;
}
