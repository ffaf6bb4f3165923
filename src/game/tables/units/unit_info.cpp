/*
 * Answers what unit records are asked for: the weapon category that fits, the price of an upgrade,
 * the bonus of a star or union, and the assets to load. Loading is gathered in layers: tables list
 * their records, and a unit lists its models, attacks and skills, to which CharInfo adds pictures
 * and its transformed shape. Lookups that find nothing give 0 or null, so callers of the pointer
 * ones must check.
 */
#include "game/tables/units/unit_info.h"

#include "engine/render/texture.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/cost_groups.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/skills/skill_patterns.h"
#include "game/tables/units/pilot_info.h"

#include <algorithm>

DESCRIBE(CharBaseInfo)
{
    FIELDS(charInfoId, charUniqueNameId, tarvexSeriesIndex, defaultDamageElementType, initUnitAttrib, incUnitAttrib,
           skillAttacks, painDef, dashPtRegen, bodyRadius, bodyHeight, modelUnscaledRadius, showModelOffset,
           walkAnimationSpeed, unitWalkVernierType, aimPositions, headIconRef, cardGraphicRef, weaponCategories,
           weaponOnHandParam, soundEffectsLooped, bodyTrailCustomization, noTransformState, transformIdleAnimName,
           transformWalkAnimName, transformFootDustDisable, transformMoveSpeedGain, transformMoveSpeedAdd,
           transformWalkVernierType, transformSoundEffectsLooped);
    OPTIONAL_FIELDS(modelPrefabRef, defaultWeaponPrefab, altWeaponModelPrefabRef, soundEffects, flySoundEffect,
                    readyCutinSkill, transformModelPrefabRef, transformSkill, transformSoundEffects,
                    transformFlySoundEffect);
}

DESCRIBE(CharStarCollectBonus) { FIELDS(starRank, attribType, value); }

DESCRIBE(CharInfo)
{
    FIELDS(charType, initStar, maxStar, initQuality, rare, crystalUnlockCost, starShardCost, levelUpCostGroup,
           qualityMaterialCostGroup, skillUnlockPattern, collectStarBonus, sortOrderOverride, showMission, showEggDraw,
           showGift, showShop, showPvpShop, showStarWarShop, showTryUse, showCoop, IsBigTarvex);
}

DESCRIBE(NPCInfo) {}

DESCRIBE(CharInfoRes) { FIELDS(firstInfoId, charInfoArray); }

DESCRIBE(NPCInfoRes) { FIELDS(firstInfoId, npcInfoArray); }

DESCRIBE(CharUnionInfo) { FIELDS(unionNameId, reqOwnedCharInfo, reqOwnedPilotInfo, bonusBattlePoint); }

DESCRIBE(CharUnionInfoRes) { FIELDS(unionInfoArray); }

// ---- every unit

WeaponOnHandCategory* CharBaseInfo::findWeaponOnHandCategory(WeaponType weaponType) const
{
    // Empty entries are skipped and the first match wins, so the order of the list decides between
    // two categories of the same type.
    for (const Ref<WeaponOnHandCategory>& category : weaponCategories)
        if (category && category->weaponType == weaponType) return category.get();
    return nullptr;
}

WeaponOnHandCategory* CharBaseInfo::findFirstTwoWeaponOnHandCategory() const
{
    for (const Ref<WeaponOnHandCategory>& category : weaponCategories)
        if (category && isTwoWeaponOnHandType(category->weaponType)) return category.get();
    return nullptr;
}

bool CharBaseInfo::isTwoWeaponOnHandType(WeaponType weaponType)
{
    // PISTOL_2H and BAZOOKA_2H do not count here, so findFirstTwoWeaponOnHandCategory passes over
    // them.
    return weaponType == WeaponType::WSWORD_2H || weaponType == WeaponType::CLAW_2H || weaponType == WeaponType::GUN_2H;
}

bool CharBaseInfo::isLongWeaponType(WeaponType weaponType)
{
    return weaponType == WeaponType::SWORD || weaponType == WeaponType::SPEAR;
}

DamageType CharBaseInfo::getWeaponDamageType(WeaponType weaponType)
{
    switch (weaponType) {
    // BOW needs its own case because its value, 3, lies below CLAW_2H and would otherwise count as
    // physical.
    case WeaponType::BOW:
    case WeaponType::GUN_1H:
    case WeaponType::GUN_2H: return DamageType::SP_MELEE;
    // The comparison takes in NONE as well, so a unit without a weapon deals PHY_MELEE. Pistols,
    // bazookas and the later weapons give DamageType::NONE.
    default: return weaponType <= WeaponType::CLAW_2H ? DamageType::PHY_MELEE : DamageType::NONE;
    }
}

CharBaseInfo::Members CharBaseInfo::resRefToLoad()
{
    Members members{modelPrefabRef.get()};
    for (const Ref<DynLoadedAnimator>& model : altWeaponModelPrefabRef) members.push_back(model.get());
    for (const Ref<WeaponOnHandCategory>& category : weaponCategories)
        if (category)
            for (const Ref<SkillInfo>& attack : category->normalAttackSeq) members.push_back(attack.get());
    for (const Ref<SkillInfo>& skill : skillAttacks) members.push_back(skill.get());
    members.push_back(readyCutinSkill.get());
    // References may be unset anywhere above, so they are collected unchecked and the nulls
    // removed once at the end.
    std::erase(members, nullptr);
    return members;
}

// ---- the player's

std::string CharInfo::DisplayName() const { return TextResLang::get(TextResGroupEnum::Char, charUniqueNameId); }
std::string CharInfo::SeriesName() const { return TextResLang::get(TextResGroupEnum::TarvexSeries, tarvexSeriesIndex); }

int CharInfo::GetLevelUpCashCost(int currentLevel) const
{
    return levelUpCostGroup ? levelUpCostGroup->GetLevelUpCost(currentLevel) : 0;
}

int CharInfo::GetStarUpgradeShardCost(int currentStar) const { return entryAt(starShardCost, currentStar); }

const CharQualityMaterial* CharInfo::GetQualityUpgradeMaterialCost(int currentQuality) const
{
    // Null when the unit has no cost group.
    return qualityMaterialCostGroup ? qualityMaterialCostGroup->GetQualityUpgradeMaterialCost(currentQuality) : nullptr;
}

int CharInfo::GetGemLevelUpCost(int currentLevel) const
{
    // Whole division raises the cost once in five levels: level 12 costs 12 / 5 + 4 = 6 and level
    // 59 costs 15. From 60 the count begins again at 4 and rises by 4, so level 65 costs 8.
    return currentLevel < 60 ? currentLevel / 5 + 4 : (currentLevel - 60) / 5 * 4 + 4;
}

const CharStarCollectBonus* CharInfo::GetCollectBonusByStar(int star) const
{
    // The result points into this record's own list, so it is good only while that list stays
    // unchanged. A star without a bonus gives null.
    for (const CharStarCollectBonus& bonus : collectStarBonus)
        if (bonus.starRank == star) return &bonus;
    return nullptr;
}

int CharInfo::GetDisplayQualityIndex(int quality)
{
    // The highest quality of each frame; the frames hold 3, 4, 5, 6, 7 and 8 qualities. Quality 8
    // is above 6 but not above 11, so it gives 3. Anything over 32 gives 0.
    constexpr int LAST_OF_FRAME[] = {2, 6, 11, 17, 24, 32};
    for (size_t frame = 0; frame < std::size(LAST_OF_FRAME); ++frame)
        if (quality <= LAST_OF_FRAME[frame]) return int(frame) + 1;
    return 0;
}

CharInfo::Members CharInfo::resRefToLoad()
{
    // These two are members of the record, so their addresses are never null.
    Members members{&headIconRef, &cardGraphicRef};
    for (IStoreAssetPath* member : CharBaseInfo::resRefToLoad()) members.push_back(member);
    // The base list has already been cleared of nulls, so what is added after it has to be checked
    // here.
    if (transformModelPrefabRef) members.push_back(transformModelPrefabRef.get());
    if (transformSkill) members.push_back(transformSkill.get()); // without its events nothing would change its shape
    return members;
}

std::string NPCInfo::DisplayName() const { return TextResLang::get(TextResGroupEnum::Char, charUniqueNameId); }

// ---- unions

std::string CharUnionInfo::DisplayName() const { return TextResLang::get(TextResGroupEnum::CharUnion, unionNameId); }

int CharUnionInfo::GetAttribByLevel(int star) const
{
    // Must come first: with no entries the upper limit below would be -1, under the lower one, and
    // there would be nothing to read.
    if (bonusBattlePoint.empty()) return 0;
    // Star 1 reads the first entry, and stars past the end keep the last: with three entries, star
    // 5 reads the third. The wide type keeps star - 1 from overflowing.
    return bonusBattlePoint[size_t(std::clamp<int64_t>(int64_t(star) - 1, 0, int64_t(bonusBattlePoint.size()) - 1))];
}

CharUnionInfo::Members CharUnionInfo::loadResMembers()
{
    // A union needs the assets of its units and of its pilots, so both lists are joined.
    Members members = membersOf(reqOwnedCharInfo);
    for (IStoreAssetPath* pilot : membersOf(reqOwnedPilotInfo)) members.push_back(pilot);
    return members;
}

CharInfoRes::Members CharInfoRes::loadResMembers() { return membersOf(charInfoArray); }
NPCInfoRes::Members NPCInfoRes::loadResMembers() { return membersOf(npcInfoArray); }
CharUnionInfoRes::Members CharUnionInfoRes::loadResMembers() { return membersOf(unionInfoArray); }
