#include "game/battle/hud/battle_freeze.h"

#include "engine/object/scene_object.h"
#include "engine/object/static.h"
#include "engine/time/clocks.h"
#include "game/battle/effects/hitted_flash_effect.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/unit.h"

#include <algorithm>

namespace {

Static<std::vector<Ref<Component>>> s_Owners;
Static<double> s_ScaleBefore{1};

void request(double scale)
{
    if (BattleManager* battle = BattleManager::I()) battle->RequestChangeTimeScale(float(scale));
}

void goOn()
{
    request(s_ScaleBefore);
    // A battle that was decided meanwhile ignores the request and would never move again. A paused one is continued by
    // its menu.
    const BattleManager* battle = BattleManager::I();
    const bool isPaused = battle && battle->m_GameState == BattleState::PAUSED;
    if (clocks().scale() == 0 && !isPaused) clocks().setScale(s_ScaleBefore);
}

// Whoever has just been hit would stay white as long as time stands still.
void endFlashes()
{
    for (const Ref<Unit>& unit : Unit::livingUnits())
        for (HittedFlashEffect* flash : unit->object().getBelow<HittedFlashEffect>()) flash->Stop();
}

// The end of a pause lets the battle go on; here it must wait for the close-up.
Task keepStill()
{
    for (; BattleFreeze::isHeld(); co_await nextFrame())
        if (clocks().scale() > 0) request(0);
}

}

void BattleFreeze::Begin(Component& owner)
{
    auto& owners = *s_Owners;
    if (owners.empty()) {
        s_ScaleBefore = clocks().scale() > 0 ? clocks().scale() : 1;
        endFlashes();
    }
    std::erase_if(owners, [&](const Ref<Component>& held) { return !held || held.get() == &owner; });
    owners.push_back(&owner);
    owner.start(keepStill());
}

bool BattleFreeze::isHeld()
{
    return std::ranges::any_of(*s_Owners, [](const Ref<Component>& owner) { return bool(owner); });
}

void BattleFreeze::End(Component& owner)
{
    auto& owners = *s_Owners;
    const bool wasFrozen = !owners.empty();
    std::erase_if(owners, [&](const Ref<Component>& held) { return !held || held.get() == &owner; });
    if (wasFrozen && owners.empty()) goOn();
}
