/*
 * Identifies attackers and targets by their scene object, so one unit compares equal through
 * either interface.
 */
#include "game/battle/attack/attack_interfaces.h"

#include "engine/object/scene_object.h"

uint32_t IAttacker::GetInstanceID() const { return object().instance(); }
bool IAttacker::Equals(const IAttacked* target) const { return target && target->GetInstanceID() == GetInstanceID(); }
uint32_t IAttacked::GetInstanceID() const { return object().instance(); }
