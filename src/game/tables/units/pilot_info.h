#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/dyn_loaded_inline_texture.h"
#include "game/tables/indexed_info.h"
#include "game/tables/units/unit_attrib.h"
#include "game/tables/units/unit_enums.h"

class CharInfo;
class LevelUpCostGroup;

// What a pilot is good at, in or out of the seat.
class PilotPassiveSkillInfo : public Component {
public:
    enum class CostType { LOW, MID, HIGH };
    enum class TargetType {
        CHAR_ALL,
        CHAR_INFO,
        CHAR_ELEMENT,
        CHAR_SERIES,
        CHAR_SKILLED,
        ENEMY_ALL,
        ENEMY_INFO,
        ENEMY_ELEMENT,
        ENEMY_SERIES,
        ENEMY_TYPE,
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
        FREE_MP_CHANCE,
        HP_RECOVER,
        SP_COST_DOWN,
    };
    enum class EffectParaType { PLAIN, PERCENT };

    struct PassiveSkillEffect {
        TargetType targetType = TargetType::CHAR_ALL;
        int targetId = 0; // a unit, an element minus 1, a series or a kind of enemy, as the target type says
        EffectType effectType = EffectType::HP;
        EffectParaType effectParaType = EffectParaType::PLAIN;
        int effectPara = 0; // for each level of the skill

        // One line for the player: "Their Tarvex: HP +15%".
        std::string GetEffectDesc(int level) const;
        // False when the effect is meant for other enemies.
        bool IsEnemyMatch(int charInfoId, DamageElementType element, int seriesIndex, int enemyType) const;

        DESCRIBED(PassiveSkillEffect)
    };

    int pilotPassiveSkillInfoId = 0;
    int skillNameId = 0;
    CostType skillCostType = CostType::LOW;
    std::vector<PassiveSkillEffect> passiveSkillInfo;

    static const int SKILL_POINT_COST[3][20];

    std::string DisplayName() const;
    // One line for each effect.
    std::string GetEffectDesc(int level) const;
    // 0 at level 0 and at the last one, 20.
    int GetLevelUpSkillPointCost(int currentLevel) const;

    DESCRIBED(PilotPassiveSkillInfo, Component)
};
ENUM_NAMES(PilotPassiveSkillInfo::CostType, LOW, MID, HIGH)
ENUM_NAMES(PilotPassiveSkillInfo::TargetType, CHAR_ALL, CHAR_INFO, CHAR_ELEMENT, CHAR_SERIES, CHAR_SKILLED, ENEMY_ALL,
           ENEMY_INFO, ENEMY_ELEMENT, ENEMY_SERIES, ENEMY_TYPE)
ENUM_NAMES(PilotPassiveSkillInfo::EffectType, HP, LUK, PHY_ATK, PHY_DEF, SP_ATK, SP_DEF, ALL_ATTRIB, DAMAGE_MOD,
           CRI_DAMAGE, DASH_RECOVER, ELEMENT_MOD, MP_RECOVER, MOVE_SPEED, EVADE, FREE_MP_CHANCE, HP_RECOVER,
           SP_COST_DOWN)
ENUM_NAMES(PilotPassiveSkillInfo::EffectParaType, PLAIN, PERCENT)

// A unit that the pilot has trained with.
struct PilotSkilledInfo {
    Ref<CharInfo> targetChar;
    int displayPercent = 0;
    UnitAttrib incUnitAttrib;

    DESCRIBED(PilotSkilledInfo)
};

class PilotInfo : public Component, public IIndexedInfo, public MultiStoreAssetPath {
public:
    int pilotInfoId = 0;
    int pilotUniqueNameId = 0;
    int pilotSkillMsgId = 0;
    int rare = 0;           // 0 (N) to 6 (UR)
    int rareForDrawEgg = 0; // lists are sorted by this one
    int pilotSeriesIndex = 0;
    int initStar = 0;
    int maxStar = 0;
    std::vector<int> starShardCost;
    Ref<LevelUpCostGroup> levelUpCostGroup;
    UnitAttrib initUnitAttrib;
    DynLoadedInlineTexture2D headIconRef;
    DynLoadedInlineTexture2DWithUVRect cardGraphicRef;
    std::vector<PilotSkilledInfo> skilledInfo;
    std::vector<Ref<PilotPassiveSkillInfo>> passiveSkillInfo;
    int sortOrderOverride = 0;
    // Where the shards come from.
    bool showMission = false;
    bool showEggDraw = false;
    bool showGift = false;
    bool showShop = false;
    bool showPvpShop = false;
    bool showStarWarShop = false;
    bool showCoop = false;

    int InfoId() const override { return pilotInfoId; }
    std::string DisplayName() const;
    std::string SkillMsg() const; // what the pilot says when a skill begins
    Texture* headIcon() const { return headIconRef.getResLoaded(); }
    virtual Texture* cardGraphic() const { return cardGraphicRef.getResLoaded(); }
    int GetStarUpgradeShardCost(int currentStar) const;
    int GetShardUnlockCost() const { return GetStarUpgradeShardCost(initStar - 1); }
    int GetLevelUpCashCost(int currentLevel) const;
    Members loadResMembers() override { return {&headIconRef, &cardGraphicRef}; }

    DESCRIBED(PilotInfo, Component)
};

class PilotInfoRes : public Component, public MultiStoreAssetPath {
public:
    std::vector<Ref<PilotInfo>> pilotInfoArray;

    Members loadResMembers() override { return membersOf(pilotInfoArray); }

    DESCRIBED(PilotInfoRes, Component)
};
