#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/dyn_loaded_inline_texture.h"
#include "game/tables/indexed_info.h"
#include "game/tables/units/unit_enums.h"

// A passive skill of a captain, for the team or for his ship.
class ShipCaptainPassiveSkillInfo : public Component {
public:
    enum class TargetType {
        CHAR_ALL,
        CHAR_INFO,
        CHAR_ELEMENT,
        CHAR_SERIES,
        CHAR_SKILLED,
        PILOT_ALL,
        PILOT_INFO,
        PILOT_ELEMENT,
        PILOT_SERIES,
        PILOT_TYPE,
        ENEMY_ALL,
        ENEMY_INFO,
        ENEMY_ELEMENT,
        ENEMY_SERIES,
        ENEMY_TYPE,
        SHIP,
    };
    enum class EffectType {
        HP,
        LUK,
        PHY_ATK,
        PHY_DEF,
        SP_ATK,
        SP_DEF,
        ALL_ATTRIB,
        DAMAGE_MOD,
        CRI_DAMAGE,
        DASH_RECOVER,
        ELEMENT_MOD,
        MP_RECOVER,
        MOVE_SPEED,
        EVADE,
        SHIP_SKILL_CD,
        SHIP_SKILL_DURATION,
        SHIP_SKILL_DAMAGE,
        STAGE_EXP,
    };
    enum class EffectParaType { PLAIN, PERCENT };

    struct PassiveSkillEffect {
        TargetType targetType = TargetType::CHAR_ALL;
        // A unit, pilot or ship, an element minus 1, a series or a kind of enemy, as the target type says.
        int targetId = 0;
        EffectType effectType = EffectType::HP;
        EffectParaType effectParaType = EffectParaType::PLAIN;
        int effectPara = 0; // at the level of this effect

        // One line for the player. The amount is the effect's own, whatever the level.
        std::string GetEffectDesc(int level) const;
        bool IsEnemyMatch(int charInfoId, DamageElementType element, int seriesIndex, int enemyType) const;

        DESCRIBED(PassiveSkillEffect)
    };

    int shipCaptainPassiveSkillInfoId = 0;
    int skillNameId = 0;
    std::vector<PassiveSkillEffect> passiveSkillInfo; // one for each level

    // Empty for level 0 and past the last one.
    std::string GetEffectDesc(int level) const;

    DESCRIBED(ShipCaptainPassiveSkillInfo, Component)
};
ENUM_NAMES(ShipCaptainPassiveSkillInfo::TargetType, CHAR_ALL, CHAR_INFO, CHAR_ELEMENT, CHAR_SERIES, CHAR_SKILLED,
           PILOT_ALL, PILOT_INFO, PILOT_ELEMENT, PILOT_SERIES, PILOT_TYPE, ENEMY_ALL, ENEMY_INFO, ENEMY_ELEMENT,
           ENEMY_SERIES, ENEMY_TYPE, SHIP)
ENUM_NAMES(ShipCaptainPassiveSkillInfo::EffectType, HP, LUK, PHY_ATK, PHY_DEF, SP_ATK, SP_DEF, ALL_ATTRIB, DAMAGE_MOD,
           CRI_DAMAGE, DASH_RECOVER, ELEMENT_MOD, MP_RECOVER, MOVE_SPEED, EVADE, SHIP_SKILL_CD, SHIP_SKILL_DURATION,
           SHIP_SKILL_DAMAGE, STAGE_EXP)
ENUM_NAMES(ShipCaptainPassiveSkillInfo::EffectParaType, PLAIN, PERCENT)

class ShipCaptainInfo : public Component, public IIndexedInfo, public MultiStoreAssetPath {
public:
    int shipCaptainInfoId = 0;
    int shipCaptainUniqueNameId = 0;
    int initStar = 0;
    int maxStar = 0;
    int shipCaptainSeriesIndex = 0;
    std::vector<int> starShardCost;
    DynLoadedInlineTexture2D headIconRef;
    DynLoadedInlineTexture2DWithUVRect cardGraphicRef;
    std::vector<Ref<ShipCaptainPassiveSkillInfo>> passiveSkillInfo; // the first three count

    int InfoId() const override { return shipCaptainInfoId; }
    std::string DisplayName() const;
    Texture* headIcon() const { return headIconRef.getResLoaded(); }
    Texture* cardGraphic() const { return cardGraphicRef.getResLoaded(); }
    int GetStarUpgradeShardCost(int currentStar) const;
    int GetShardUnlockCost() const { return GetStarUpgradeShardCost(initStar - 1); }
    // The level of a skill at this many stars, 0 if it is not active yet. Each of the first three stars activates a
    // skill, further ones raise the levels.
    int SkillLevel(size_t place, int star) const;
    // The effects that are active at this many stars.
    std::vector<const ShipCaptainPassiveSkillInfo::PassiveSkillEffect*> ActiveEffects(int star) const;
    Members loadResMembers() override { return {&headIconRef, &cardGraphicRef}; }

    DESCRIBED(ShipCaptainInfo, Component)
};

class ShipCaptainInfoRes : public Component, public MultiStoreAssetPath {
public:
    std::vector<Ref<ShipCaptainInfo>> shipCaptainInfoArray;

    Members loadResMembers() override { return membersOf(shipCaptainInfoArray); }

    DESCRIBED(ShipCaptainInfoRes, Component)
};
