#pragma once
#include "engine/reflect/kind.h"

// Result of a hit: the amount in the low bits, flags above them. Healing and supplies use it, too.
enum class DamageResult : uint32_t {
    NOEFFECT = 0,
    HIT = 0xFFFFFF,   // mask of the amount
    MISS = 0x1000000, // without an amount: a miss; for heals: nothing to heal
    CRITICAL = 0x2000000,
    BLOCKED = 0x4000000, // weakened by the defender's element or a shield
    ENHANCED = 0x8000000,
    KILL = 0x10000000, // for heals: the target was revived
};
ENUM_NAMES(DamageResult, NOEFFECT, HIT, MISS, CRITICAL, BLOCKED, ENHANCED, KILL)

constexpr DamageResult operator|(DamageResult a, DamageResult b) { return DamageResult(uint32_t(a) | uint32_t(b)); }
constexpr DamageResult& operator|=(DamageResult& a, DamageResult b) { return a = a | b; }
constexpr bool has(DamageResult result, DamageResult flag) { return (uint32_t(result) & uint32_t(flag)) != 0; }
constexpr int amountOf(DamageResult result) { return int(uint32_t(result) & uint32_t(DamageResult::HIT)); }
constexpr DamageResult damageOf(int amount) { return DamageResult(uint32_t(amount) & uint32_t(DamageResult::HIT)); }
