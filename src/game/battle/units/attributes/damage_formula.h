#pragma once
#include "game/battle/attack/attack_interfaces.h"

// Damage of a hit before shields: 1 to 999,999 with its flags, or a miss. Random numbers are drawn in a
// fixed order: the miss (only when it is in doubt), two spreads, the critical hit.
DamageResult calcAttackDamage(IAttacker* attacker, DamageType attackerDamageType,
                              const UnitBattleAttrib& attackerBattleAttrib, const HitStrength& strength,
                              IAttacked* defender, const UnitBattleAttrib& defenderBattleAttrib, int defenderMaxHp);

// Hit points that a heal restores, at least one.
int healAmount(int hpAdd, int hpPerMax, int hpMax);
