/*
 * Works out a unit's attributes in two stages: applyLevel from level, star and quality, and
 * applyModifier from summed modifiers. Both overwrite this object from their arguments. The loops
 * run over SIX, whose order has to match the ADD and GAIN pairs of UnitAttribModifierEnum.
 */
#include "game/tables/units/unit_attrib.h"

#include "game/tables/units/safe_mod_vector.h"

#include <algorithm>
#include <limits>

DESCRIBE(UnitAttrib) { FIELDS(hpMax, luck, phyAtk, phyDef, spAtk, spDef, moveSpeed, orderSpeed); }

// Bosses have so many hit points that only wide numbers hold the products.
static int inRange(int64_t value)
{
    using Limits = std::numeric_limits<int>;
    return int(std::clamp(value, int64_t(Limits::min()), int64_t(Limits::max())));
}

void UnitAttrib::applyLevel(const UnitAttrib& initUnitAttrib, const UnitAttrib& incUnitAttrib, int lvInc, int star,
                            int quality)
{
    static constexpr int PERCENT[] = {100, 110, 120, 130, 150, 170, 190}; // from 1 star to 7
    // Stars outside 1 to 7 count as the nearest end.
    const int percent = PERCENT[std::clamp(star - 1, 0, 6)];
    // Initial 100, quality 2 and 9 levels of 10 make 100 + 160 + 90 = 350, which at 3 stars (120
    // per cent) becomes 420.
    for (int UnitAttrib::*attribute : SIX)
        this->*attribute =
            inRange((int64_t(initUnitAttrib.*attribute) + 80 * quality + int64_t(lvInc) * incUnitAttrib.*attribute) *
                    percent / 100);
    moveSpeed = initUnitAttrib.moveSpeed;
    orderSpeed = initUnitAttrib.orderSpeed;
}

int UnitAttrib::attribAddGain(int baseValue, int addValue, int gainValue, int minValue)
{
    // Base 200 with 50 added and a gain of 20 gives 300. The minimum also applies before the gain:
    // a sum of -50 with a gain of -150 would otherwise turn into a positive 25.
    const int64_t sum = std::max(int64_t(baseValue) + addValue, int64_t(minValue));
    return inRange(std::max(sum * (int64_t(gainValue) + 100) / 100, int64_t(minValue)));
}

void UnitAttrib::applyModifier(const UnitAttrib& srcAttrib, const SafeModVector& modifierVector)
{
    const auto apply = [&](int UnitAttrib::*attribute, int addSlot) {
        this->*attribute = attribAddGain(srcAttrib.*attribute, modifierVector.GetValue(addSlot),
                                         modifierVector.GetValue(addSlot + 1), 0);
    };
    // Each GAIN directly follows its ADD, so a step of 2 goes from HP_MAX_ADD to LUCK_ADD and ends
    // with SP_DEF_ADD.
    int slot = int(UnitAttribModifierEnum::HP_MAX_ADD);
    for (int UnitAttrib::*attribute : SIX) {
        apply(attribute, slot);
        slot += 2;
    }
    apply(&UnitAttrib::moveSpeed, int(UnitAttribModifierEnum::MOVE_SPEED_ADD));
    apply(&UnitAttrib::orderSpeed, int(UnitAttribModifierEnum::ORDER_SPEED_ADD));
}

int UnitAttrib::GetTotalBattlePoint() const
{
    int64_t sum = 0;
    for (int UnitAttrib::*attribute : SIX) sum += this->*attribute;
    // Six attributes of 100 give 600 / 5 = 120; the speeds do not count.
    return inRange(sum / 5);
}

UnitAttrib UnitAttrib::operator+(const UnitAttrib& other) const
{
    UnitAttrib sum = *this;
    for (int UnitAttrib::*attribute : SIX) sum.*attribute += other.*attribute;
    sum.moveSpeed += other.moveSpeed;
    sum.orderSpeed += other.orderSpeed;
    return sum;
}
