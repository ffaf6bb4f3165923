/*
 * Defines the records for stages and chapters and the two tables that hold them. A chapter groups
 * its stages by difficulty through references, so a stage can be reached through its chapter or by
 * its id through the stage table. The table classes lend their first id and their list to a common
 * base class, which does the lookup. The stage type carried by a stage selects its battle rules
 * elsewhere, while its star conditions carry the parameters for their own texts.
 */
#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/dyn_loaded_inline_res.h"
#include "game/tables/indexed_info.h"
#include "game/tables/resource_data_slim.h"
#include "game/tables/units/unit_enums.h"

class CharBaseInfo;
class DynLoadedScene;
class EnemySpawnProgramme;
class PilotInfo;
class SceneObject;

// Has to come before StageInfo, which holds a member of this type by value and so needs it
// complete.
COMPONENT_REFERENCE(DynLoadedInlineEnemySpawnProgramme, EnemySpawnProgramme)

// The kind of a stage chooses how its battle goes.
enum class StageType {
    // The values are implicit and count from 0, so one inserted in the middle shifts the numbers
    // of those after it. A new kind also needs its name in the list below and a row in the table
    // of battle kinds; without that row it is fought as Normal.
    Normal,
    CashStage,
    CharShardStage,
    Tutorial,
    StarWarStage,
    FortressStage,
    GuildBattleFrontStage,
    SpecialEventStage,
    PVPStage,
    WorldBossStage,
    XServerBossStage,
    NetworkInfiniteStage,
    FactionWarStage,
    NetworkProtectStage,
    NetworkOccupyStage,
    NetworkTargetStage,
    ChallengeStage,
};
ENUM_NAMES(StageType, Normal, CashStage, CharShardStage, Tutorial, StarWarStage, FortressStage, GuildBattleFrontStage,
           SpecialEventStage, PVPStage, WorldBossStage, XServerBossStage, NetworkInfiniteStage, FactionWarStage,
           NetworkProtectStage, NetworkOccupyStage, NetworkTargetStage, ChallengeStage)

enum class StageBtnIconType { Canyon, City, Desert, GrassLand, Space, SnowLand };
ENUM_NAMES(StageBtnIconType, Canyon, City, Desert, GrassLand, Space, SnowLand)

enum class StarTypeEnum {
    // The number of each value picks its description from the language table: UNIT_ALIVE is 3 and
    // reads entry 3. Reordering the values would give stars the wrong texts unless the table
    // changes with them.
    STAGE_FINISH,
    BOSS_SKILL_LAST_HIT,
    HELPER_LAST_HIT,
    UNIT_ALIVE,
    PARTY_SIZE_GE,
    PARTY_SIZE_LE,
    NO_SKILL_USED,
    UNIT_TYPE_LIMIT,
    UNIT_LEVEL_LIMIT_LE,
    BOSS_CHAIN_DAMAGE,
    UNIT_TYPE_CONTAIN,
    TIME_USED,
    UNIT_RARE_CONTAIN_LE,
    STAR_COMPLETE_SAMETIME,
    DASH_TIME_LE,
    ENEMY_ALL_KILLED,
    UNIT_RARE_LIMIT_LE,
    UNIT_HURT_LE,
    UNIT_SWITCH_LE,
    UNIT_STAR_CONTAIN_GE,
    UNIT_STAR_LIMIT_GE,
    TRAP_ELEC_FENCE_NO_DAMAGE,
    TRAP_ICE_TRAP_ALL_TRIGGER,
    TRAP_CANNON_NO_DAMAGE,
    TRAP_BOMBER_NO_DAMAGE,
    TRAP_METOR_TRIGGER,
};
// Has to be kept in step with the enumerators above when one is added or renamed.
ENUM_NAMES(StarTypeEnum, STAGE_FINISH, BOSS_SKILL_LAST_HIT, HELPER_LAST_HIT, UNIT_ALIVE, PARTY_SIZE_GE, PARTY_SIZE_LE,
           NO_SKILL_USED, UNIT_TYPE_LIMIT, UNIT_LEVEL_LIMIT_LE, BOSS_CHAIN_DAMAGE, UNIT_TYPE_CONTAIN, TIME_USED,
           UNIT_RARE_CONTAIN_LE, STAR_COMPLETE_SAMETIME, DASH_TIME_LE, ENEMY_ALL_KILLED, UNIT_RARE_LIMIT_LE,
           UNIT_HURT_LE, UNIT_SWITCH_LE, UNIT_STAR_CONTAIN_GE, UNIT_STAR_LIMIT_GE, TRAP_ELEC_FENCE_NO_DAMAGE,
           TRAP_ICE_TRAP_ALL_TRIGGER, TRAP_CANNON_NO_DAMAGE, TRAP_BOMBER_NO_DAMAGE, TRAP_METOR_TRIGGER)

// What earns one of the three stars.
struct StageStarInfo {
    // The trap templates bear these very names.
    static constexpr std::string_view TRAP_ELEC_FENCE_NAME = "Eletric_Fence_Long";
    static constexpr std::string_view TRAP_METOR_TRIGGER_NAME = "DamageTrap";
    static constexpr std::string_view TRAP_CANNON_SKILL_NAME = "CannonFireSkill";
    static constexpr std::string_view TRAP_BOMBER_SKILL_NAME = "mobBoomSkill01";

    // Decides which of the two fields below the description uses.
    StarTypeEnum starType = StarTypeEnum::STAGE_FINISH;
    // Usually the number shown in the description. For the two rarity conditions it is a rarity,
    // which is translated into a name.
    int para = 0;
    // The description reads this only for UNIT_TYPE_LIMIT and UNIT_TYPE_CONTAIN.
    DamageElementType targetElementType = DamageElementType::NONE;

    std::string DisplayName() const;

    DESCRIBED(StageStarInfo)
};

// A stage. The place of its object is where the battle begins, and which way one looks there.
class StageInfo : public Component, public IIndexedInfo, public MultiStoreAssetPath {
public:
    StageType stageType = StageType::Normal;
    // The key under which the registry files the stage. When rows are read from JSON, a record
    // with id 0 is refused, so a real stage needs another number.
    int stageId = 0;
    StageBtnIconType stageButtonIconType = StageBtnIconType::Canyon;
    // Shown as a plain number in the name of the stage, before chapterStageNumber.
    int chapterNameId = 0;
    int chapterStageNumber = 0;
    // The name and the colour of a stage treat everything below 1 as day and everything else as
    // night.
    int hardMode = 0; // 0 by day, 1 by night
    int energyCost = 0;
    int autoTicketItemId = 0;
    int autoTicketCost = 0;
    int timeLimit = 0; // seconds
    float hour = 0;    // of the day; 0: the light is as the map was built
    std::string levelName;
    Ref<DynLoadedScene> levelRef;
    std::string battleWaveName;
    std::string spawnProgrammeGameObjectName;
    // Held by value, unlike levelRef, so it lives and dies with the stage.
    DynLoadedInlineEnemySpawnProgramme spawnProgrammeRef;
    Ref<SceneObject> cameraParticleEffectPrefab;
    int reqKingLevel = 0;
    int reqChapterId = 0;
    int reqStageId = 0;
    bool oneTimeStage = false;
    int reqQuickPlayLimit = 0;
    int rewardExp = 0;
    int rewardCash = 0;
    std::vector<RewardItemData> firstPassRewardItems;
    std::vector<RewardItemRec> rewardRandomItems;
    std::vector<StageStarInfo> stageStarArray;
    Ref<CharBaseInfo> bossModelInfo;
    DamageElementType bossElement = DamageElementType::NONE;
    int recommandBattlePoint = 0;
    Ref<PilotInfo> bossPilotInfo;
    int bossMaxHP = 0;
    int bossPhyDef = 0;
    int bossSpDef = 0;
    int minReqSecond = 0;
    int bossAppearDialogId = 0; // 0: the boss says nothing
    int eventStageIconIndex = 0;

    // The registry asks for this once, when it files the record. Changing stageId later does not
    // move the stage to another key.
    int InfoId() const override { return stageId; }
    std::string DisplayName() const;
    Color32 DisplayColor() const;
    Members loadResMembers() override;

    DESCRIBED(StageInfo, Component)
};

// The list of all stages as it is loaded. The registry copies its references into an index of its
// own, so both share the same stage objects.
class StageInfoRes : public Component, public DenseInfoRes<StageInfo>, public MultiStoreAssetPath {
public:
    // Only the default for firstStageId, which is a described field and can hold another value.
    static constexpr int FIRST_STAGE_ID = 601;
    int firstStageId = FIRST_STAGE_ID;
    std::vector<Ref<StageInfo>> stageInfoArray;

    StageInfo* getStage(int stageId) { return find(stageId); }
    Members loadResMembers() override { return membersOf(stageInfoArray); }

    DESCRIBED(StageInfoRes, Component)

protected:
    // Both accessors return references to the members themselves, so the base class works on this
    // table's data and keeps no second copy.
    int& first() override { return firstStageId; }
    std::vector<Ref<StageInfo>>& records() override { return stageInfoArray; }
};

class ChapterInfo : public Component, public IIndexedInfo {
public:
    // The chapter at one difficulty.
    struct ChapterModeGroup {
        // Compared for equality when a reward is looked up, but by size when easier stages are
        // collected.
        int hardMode = 0;
        // May contain empty references; stagesEasierThan skips them.
        std::vector<Ref<StageInfo>> stageInfoArray;
        int stageIconPosType = 0;
        // The position in this list is the rewardIndex of GetRewardItem, so reordering it changes
        // which box gives what.
        std::vector<RewardItemRec> starRewardItems; // one for each box

        DESCRIBED(ChapterModeGroup)
    };

    int chapterId = 0;
    int chapterNameId = 0;
    // The order of the groups is also the order in which stagesEasierThan returns their stages.
    std::vector<ChapterModeGroup> stageModeArray;

    int InfoId() const override { return chapterId; }
    const RewardItemRec* GetRewardItem(int hardMode, int rewardIndex) const;
    std::vector<const StageInfo*> stagesEasierThan(int hardMode) const; // by day, for a stage by night

    DESCRIBED(ChapterInfo, Component)
};

class ChapterInfoRes : public Component, public DenseInfoRes<ChapterInfo> {
public:
    // The default for the first id, as in the stage table, but from a range of its own.
    static constexpr int FIRST_CHAPTER_ID = 401;
    int firstChapterId = FIRST_CHAPTER_ID;
    std::vector<Ref<ChapterInfo>> chapterInfoArray;

    ChapterInfo* getChapter(int chapterId) { return find(chapterId); }

    DESCRIBED(ChapterInfoRes, Component)

protected:
    int& first() override { return firstChapterId; }
    std::vector<Ref<ChapterInfo>>& records() override { return chapterInfoArray; }
};
