#pragma once
#include "engine/math/vector.h"
#include "engine/object/asset.h"
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/dyn_loaded_inline_texture.h"
#include "game/tables/indexed_info.h"
#include "game/tables/units/trail_mesh.h"
#include "game/tables/units/unit_attrib.h"
#include "game/tables/units/unit_enums.h"
#include "game/tables/units/weapon_on_hand.h"

class CharQualityMaterialGroup;
class DynLoadedAnimator;
class LevelUpCostGroup;
class PilotInfo;
class SkillInfo;
class UnlockSkillPatternInfo;
struct CharQualityMaterial;

// What every fighting machine has, the player's and the enemy's.
class CharBaseInfo : public Component, public IIndexedInfo, public MultiStoreAssetPath {
public:
    int charInfoId = 0;
    int charUniqueNameId = 0;
    int tarvexSeriesIndex = 0;
    DamageElementType defaultDamageElementType = DamageElementType::NONE;
    UnitAttrib initUnitAttrib; // at level 1
    UnitAttrib incUnitAttrib;  // for each further level
    std::vector<Ref<SkillInfo>> skillAttacks;
    int painDef = 0;
    int dashPtRegen = 0;
    float bodyRadius = 0;
    float bodyHeight = 0;
    float modelUnscaledRadius = 0; // above 0.01 the model is scaled to fit the body
    float showModelOffset = 0;
    float walkAnimationSpeed = 1;
    TerrainMask unitWalkVernierType = TerrainMask::NONE;
    std::vector<Vector3> aimPositions;
    DynLoadedInlineTexture2D headIconRef;
    DynLoadedInlineTexture2DWithUVRect cardGraphicRef;
    std::vector<Ref<WeaponOnHandCategory>> weaponCategories;
    Ref<DynLoadedAnimator> modelPrefabRef;
    Ref<AbstractWeaponOnHand> defaultWeaponPrefab;
    WeaponOnHandParam weaponOnHandParam;
    std::vector<Ref<DynLoadedAnimator>> altWeaponModelPrefabRef;
    std::vector<Ref<Asset>> soundEffects;
    Ref<Asset> flySoundEffect;
    std::vector<uint8_t> soundEffectsLooped; // 1: until it is stopped
    Ref<SkillInfo> readyCutinSkill;
    TrailMesh::SampleCustomization bodyTrailCustomization;

    // ---- the other shape of units that transform
    bool noTransformState = false;
    Ref<DynLoadedAnimator> transformModelPrefabRef;
    Ref<SkillInfo> transformSkill;
    std::string transformIdleAnimName;
    std::string transformWalkAnimName;
    bool transformFootDustDisable = false;
    float transformMoveSpeedGain = 0;
    float transformMoveSpeedAdd = 0;
    TerrainMask transformWalkVernierType = TerrainMask::NONE;
    std::vector<Ref<Asset>> transformSoundEffects;
    std::vector<uint8_t> transformSoundEffectsLooped;
    Ref<Asset> transformFlySoundEffect;

    int InfoId() const override { return charInfoId; }
    virtual std::string DisplayName() const { return {}; }
    Texture* headIcon() const { return headIconRef.getResLoaded(); }
    virtual Texture* cardGraphic() const { return cardGraphicRef.getResLoaded(); }

    WeaponOnHandCategory* findWeaponOnHandCategory(WeaponType weaponType) const;
    WeaponOnHandCategory* findFirstTwoWeaponOnHandCategory() const;
    static bool isTwoWeaponOnHandType(WeaponType weaponType);
    static bool isLongWeaponType(WeaponType weaponType);
    static DamageType getWeaponDamageType(WeaponType weaponType);

    // What a battle needs: models and skills.
    virtual Members resRefToLoad();
    Members loadResMembers() override { return resRefToLoad(); }

    DESCRIBED(CharBaseInfo, Component)
};

// What the collection gives for a unit of exactly this many stars.
struct CharStarCollectBonus {
    int starRank = 0;
    CharGemType attribType = CharGemType::GEM_HP;
    int value = 0;

    DESCRIBED(CharStarCollectBonus)
};

// A machine that players can own.
class CharInfo : public CharBaseInfo {
public:
    CharType charType = CharType::Normal;
    int initStar = 0;
    int maxStar = 0;
    int initQuality = 0;
    int rare = 0; // 0 (N) to 6 (UR)
    int crystalUnlockCost = 0;
    std::vector<int> starShardCost; // from each star to the next, 0 stars first
    Ref<LevelUpCostGroup> levelUpCostGroup;
    Ref<CharQualityMaterialGroup> qualityMaterialCostGroup;
    Ref<UnlockSkillPatternInfo> skillUnlockPattern;
    std::vector<CharStarCollectBonus> collectStarBonus;
    int sortOrderOverride = 0;
    // Where its shards come from.
    bool showMission = false;
    bool showEggDraw = false;
    bool showGift = false;
    bool showShop = false;
    bool showPvpShop = false;
    bool showStarWarShop = false;
    bool showTryUse = false;
    bool showCoop = false;
    bool IsBigTarvex = false;

    std::string DisplayName() const override;
    std::string SeriesName() const;
    int maxQuality() const { return 32; }

    int GetLevelUpCashCost(int currentLevel) const;
    int GetStarUpgradeShardCost(int currentStar) const;
    int GetShardUnlockCost() const { return GetStarUpgradeShardCost(initStar - 1); }
    const CharQualityMaterial* GetQualityUpgradeMaterialCost(int currentQuality) const;
    // Gems of one kind for the next level; from level 60 on another gem is spent, so it begins anew.
    int GetGemLevelUpCost(int currentLevel) const;
    const CharStarCollectBonus* GetCollectBonusByStar(int star) const;
    // Which frame shows a quality.
    static int GetDisplayQualityIndex(int quality);

    Members resRefToLoad() override;

    DESCRIBED(CharInfo, CharBaseInfo)
};

// A machine that fights against the player. Spawn data uses it for chests, too.
class NPCInfo : public CharBaseInfo {
public:
    std::string DisplayName() const override;

    DESCRIBED(NPCInfo, CharBaseInfo)
};

class CharInfoRes : public Component, public DenseInfoRes<CharInfo>, public MultiStoreAssetPath {
public:
    static constexpr int FIRST_INFO_ID = 1001;
    int firstInfoId = FIRST_INFO_ID;
    std::vector<Ref<CharInfo>> charInfoArray;

    CharInfo* getCharInfo(int charInfoId) { return find(charInfoId); }
    Members loadResMembers() override;

    DESCRIBED(CharInfoRes, Component)

protected:
    int& first() override { return firstInfoId; }
    std::vector<Ref<CharInfo>>& records() override { return charInfoArray; }
};

class NPCInfoRes : public Component, public DenseInfoRes<NPCInfo>, public MultiStoreAssetPath {
public:
    static constexpr int FIRST_INFO_ID = 2001;
    int firstInfoId = FIRST_INFO_ID;
    std::vector<Ref<NPCInfo>> npcInfoArray;

    NPCInfo* getNPCInfo(int npcInfoId) { return find(npcInfoId); }
    void sortnpcInfoArray() { sortInfoArray(*this); }
    Members loadResMembers() override;

    DESCRIBED(NPCInfoRes, Component)

protected:
    int& first() override { return firstInfoId; }
    std::vector<Ref<NPCInfo>>& records() override { return npcInfoArray; }
};

// Units and pilots who give more when all of them are there.
class CharUnionInfo : public Component, public IIndexedInfo, public MultiStoreAssetPath {
public:
    int unionNameId = 0;
    std::vector<Ref<CharInfo>> reqOwnedCharInfo;
    std::vector<Ref<PilotInfo>> reqOwnedPilotInfo;
    std::vector<int> bonusBattlePoint; // by level, which is the lowest star among them

    int InfoId() const override { return unionNameId; }
    std::string DisplayName() const;
    int GetAttribByLevel(int star) const;
    Members loadResMembers() override;

    DESCRIBED(CharUnionInfo, Component)
};

class CharUnionInfoRes : public Component, public MultiStoreAssetPath {
public:
    std::vector<Ref<CharUnionInfo>> unionInfoArray;

    Members loadResMembers() override;

    DESCRIBED(CharUnionInfoRes, Component)
};
