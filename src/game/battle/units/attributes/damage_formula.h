#pragma once
#include "game/battle/attack/attack_interfaces.h"

// What a hit does before shields: an amount from 1 to 999,999 with how it went, or a plain miss. Chance is drawn in a
// fixed order: the miss (only when it is in doubt), two spreads, the critical hit.
DamageResult calcAttackDamage(IAttacker* attacker, DamageType attackerDamageType,
                              const UnitBattleAttrib& attackerBattleAttrib, const HitStrength& strength,
                              IAttacked* defender, const UnitBattleAttrib& defenderBattleAttrib, int defenderMaxHp);

// What a heal brings to somebody who counts in whole points: never less than one.
int healAmount(int hpAdd, int hpPerMax, int hpMax);
