/*
 * Translates passive effects of pilots and captains into unit modifiers through one table. Each
 * row gives the modifier for a plain amount and the one for a percentage; addPassiveEffect picks
 * between them.
 */
#include "game/account/roster/passive_modifiers.h"

#include "game/tables/units/safe_mod_vector.h"

using Effect = PilotPassiveSkillInfo::EffectType;
using Modifier = UnitAttribModifierEnum;

static constexpr struct {
    Effect effect;
    // Where both are the same, as for EVADE, isPlain makes no difference.
    Modifier plain, percent;
} EFFECTS[] = {
    {Effect::HP, Modifier::HP_MAX_ADD, Modifier::HP_MAX_GAIN},
    {Effect::LUK, Modifier::LUCK_ADD, Modifier::LUCK_GAIN},
    {Effect::PHY_ATK, Modifier::PHY_ATK_ADD, Modifier::PHY_ATK_GAIN},
    {Effect::PHY_DEF, Modifier::PHY_DEF_ADD, Modifier::PHY_DEF_GAIN},
    {Effect::SP_ATK, Modifier::SP_ATK_ADD, Modifier::SP_ATK_GAIN},
    {Effect::SP_DEF, Modifier::SP_DEF_ADD, Modifier::SP_DEF_GAIN},
    {Effect::DASH_RECOVER, Modifier::DP_REGEN_ADD, Modifier::DP_REGEN_GAIN},
    {Effect::MP_RECOVER, Modifier::SP_ABSORB_ADD, Modifier::SP_ABSORB_GAIN},
    {Effect::MOVE_SPEED, Modifier::MOVE_SPEED_ADD, Modifier::MOVE_SPEED_GAIN},
    {Effect::EVADE, Modifier::EVADE_ADD, Modifier::EVADE_ADD},
    {Effect::FREE_MP_CHANCE, Modifier::FREE_SP_CHANCE, Modifier::FREE_SP_CHANCE},
    {Effect::HP_RECOVER, Modifier::HP_REGEN_ADD, Modifier::HP_REGEN_PERMAX},
    {Effect::SP_COST_DOWN, Modifier::SP_COST_DOWN, Modifier::SP_COST_DOWN},
};

void addPassiveEffect(SafeModVector& modifiers, Effect effect, bool isPlain, int amount)
{
    // Has no row of its own and is split into the six attributes: 10 percent becomes six GAIN
    // modifiers of 10 each. The recursion ends after one step, as none of the six is ALL_ATTRIB.
    if (effect == Effect::ALL_ATTRIB) {
        for (Effect one : {Effect::HP, Effect::LUK, Effect::PHY_ATK, Effect::PHY_DEF, Effect::SP_ATK, Effect::SP_DEF})
            addPassiveEffect(modifiers, one, isPlain, amount);
        return;
    }
    for (const auto& row : EFFECTS)
        if (row.effect == effect) modifiers.Add(isPlain ? row.plain : row.percent, amount);
}
