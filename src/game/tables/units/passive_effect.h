#pragma once
#include "game/tables/units/unit_enums.h"

#include <string>

// What the passive skills of pilots and of captains have in common.

// False when the effect is meant for other enemies.
template<class Effect>
bool meansEnemy(const Effect& effect, int charInfoId, DamageElementType element, int seriesIndex, int enemyType)
{
    using Target = decltype(effect.targetType);
    switch (effect.targetType) {
    case Target::ENEMY_INFO: return charInfoId == effect.targetId;
    case Target::ENEMY_ELEMENT: return int(element) == effect.targetId + 1;
    case Target::ENEMY_SERIES: return seriesIndex == effect.targetId;
    case Target::ENEMY_TYPE: return enemyType == effect.targetId;
    default: return true;
    }
}

// Names for the lines that describe what a skill does; "???" when the tables have no such record.
std::string nameOfUnit(int charInfoId);
std::string nameOfPilot(int pilotInfoId);
std::string nameOfShip(int shipInfoId);
