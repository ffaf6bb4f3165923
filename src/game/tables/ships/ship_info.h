#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/dyn_loaded_inline_texture.h"
#include "game/tables/indexed_info.h"
#include "game/tables/skills/skill_level_info.h"

class ItemInfo;
class LearnSkillPatternInfo;
class SkillInfo;

// One of the skills that a ship fires together.
struct ShipSkillInfo {
    Ref<SkillInfo> m_SkillInfo;
    Ref<LearnSkillPatternInfo> m_learnSkillPattern; // how the skill follows the ship's level
    int shipSkillDescId = 0;
    SkillLevelInfo level1Info;
    SkillLevelInfo level2Info;
    SkillLevelInfo level3Info;
    Vector3 spawnPosition{0, 0, 0}; // relative to the player's unit

    int CalcSkillLevel(int shipLevel) const;
    float CalcCoolDown(int skillLevel, int shipQuality) const;
    // How much each of the three level rows above counts at a level.
    static void CalcLevelInfoWeight(int skillLevel, int& level1Weight, int& level2Weight, int& level3Weight);

    DESCRIBED(ShipSkillInfo)
};

// One condition of a refit.
struct ShipQualityUnlockQuest {
    enum class ShipUnlockQuestType {
        PLAYER_LEVEL,
        VIP_LEVEL,
        CHAR_TOTAL,
        PILOT_TOTAL,
        STAGE_FINISH,
        STAR_COUNT,
        CHAR_STAR,
        PILOT_STAR,
        CHAR_QUALITY,
        CHAR_LEVEL,
        PILOT_LEVEL,
    };
    ShipUnlockQuestType questType = ShipUnlockQuestType::PLAYER_LEVEL;
    int questReqId = 0; // the stage, unit or pilot that is meant
    int questReqQty = 0;

    std::string Desc() const;

    DESCRIBED(ShipQualityUnlockQuest)
};
ENUM_NAMES(ShipQualityUnlockQuest::ShipUnlockQuestType, PLAYER_LEVEL, VIP_LEVEL, CHAR_TOTAL, PILOT_TOTAL, STAGE_FINISH,
           STAR_COUNT, CHAR_STAR, PILOT_STAR, CHAR_QUALITY, CHAR_LEVEL, PILOT_LEVEL)

// One refit: all conditions must hold, and the stock must be there.
struct ShipQualityUnlockInfo {
    std::vector<ShipQualityUnlockQuest> questInfoList;
    Ref<ItemInfo> materialInfo;
    int reqQty = 0;

    DESCRIBED(ShipQualityUnlockInfo)
};

class ShipInfo : public Component, public IIndexedInfo, public MultiStoreAssetPath {
public:
    int shipInfoId = 0;
    int shipUniqueNameId = 0;
    int shipSkillNameId = 0;
    int rare = 0;
    int shipSeriesIndex = 0;
    int initQuality = 0;
    int shipSkillBaseCooldown = 0;
    int shipSkillQualityCooldownReduce = 0;
    int ShipSkillLevelupText_1 = 0;
    int ShipSkillLevelupText_2 = 0;
    std::vector<ShipSkillInfo> shipSkillInfo;
    std::vector<ShipQualityUnlockInfo> shipQualityUnlockList; // building the ship, then its refits
    DynLoadedInlineTexture2D headIconRef;
    DynLoadedInlineTexture2DWithUVRect cardGraphicRef;

    int InfoId() const override { return shipInfoId; }
    std::string DisplayName() const;
    std::string SkillDisplayName() const;
    Texture* headIcon() const { return headIconRef.getResLoaded(); }
    Texture* cardGraphic() const { return cardGraphicRef.getResLoaded(); }
    int maxQuality() const { return 4; }
    // What the skill does when the ship has this level.
    std::string GetSkillEffectDesc(int curLevel) const;
    std::string GetLevelupEffectInfo(int level) const;

    virtual Members resRefToLoad();
    Members loadResMembers() override { return resRefToLoad(); }

    DESCRIBED(ShipInfo, Component)
};

class ShipInfoRes : public Component, public MultiStoreAssetPath {
public:
    std::vector<Ref<ShipInfo>> shipInfoArray;

    Members loadResMembers() override { return membersOf(shipInfoArray); }

    DESCRIBED(ShipInfoRes, Component)
};
