/*
 * Describes three families of missions: chains of steps, missions of the day or of a title, and
 * those for new players. A chain keeps its steps in subMissionInfo, and progress is the index into
 * them, which GetReqCount turns into the amount to reach. The other two have a single goal with
 * one reqCount and a list of rewards. All three give their id through InfoId, but their tables are
 * plain lists, so the position of a record says nothing about its id.
 */
#pragma once
#include "game/tables/plain_info.h"

// A chain of missions of one kind; the player works on one step after the other.
class MainMissionInfo : public Component, public IIndexedInfo {
public:
    // GetReqCount tests types by range, so STAGE_FINISH must stay first and PLAYER_RANK_TITLE
    // last, with the counted types between them.
    enum class MainMissionType {
        STAGE_FINISH,
        PLAYER_LEVEL,
        CHAR_UNLOCK_COUNT,
        CHAR_STAR_COUNT,
        CHAR_QUALITY_COUNT,
        PILOT_UNLOCK_COUNT,
        PILOT_STAR_COUNT,
        PLAYER_RANK_TITLE,
    };
    // One step of a chain. It has no id of its own and is known by its position, so inserting a
    // step shifts the index that GetReqCount expects for those behind it.
    struct SubMissionInfo {
        int descNameId = 0;
        int reqCount = 0; // for STAGE_FINISH the stage to win
        ResourceDataSlim rewardItem;

        std::string DisplayName() const;

        DESCRIBED(SubMissionInfo)
    };

    int missionGroupId = 0;
    MainMissionType missionType = MainMissionType::STAGE_FINISH;
    int missionTypePara = 0; // the star or quality that counts
    // In the order in which they are worked on; progress 0 means the first.
    std::vector<SubMissionInfo> subMissionInfo;
    int sortOrder = 0;

    int InfoId() const override { return missionGroupId; }
    int GetReqCount(int progress) const; // how far one must get with a step; 0 past the last one

    DESCRIBED(MainMissionInfo, Component)
};
ENUM_NAMES(MainMissionInfo::MainMissionType, STAGE_FINISH, PLAYER_LEVEL, CHAR_UNLOCK_COUNT, CHAR_STAR_COUNT,
           CHAR_QUALITY_COUNT, PILOT_UNLOCK_COUNT, PILOT_STAR_COUNT, PLAYER_RANK_TITLE)
PLAIN_INFO_RES(MainMissionInfoRes, MainMissionInfo, mainMissionInfoArray)

enum class MissionResetType { DAILY, RANK_TITLE };
ENUM_NAMES(MissionResetType, DAILY, RANK_TITLE)

enum class DailyMissionType {
    ENERGY_CHECK_IN,
    PIBOCOIN_CONSUME,
    DRAWEGG_COUNT,
    CHAR_LEVELUP_COUNT,
    CHAR_QUALITYUP_COUNT,
    STAGE_NORMAL_COUNT,
    STAGE_HARD_COUNT,
    STAGE_EVENT_COUNT,
    PIBO_EXCHANGE_CASH_COUNT,
    PIBO_EXCHANGE_ENERGY_COUNT,
    DAILY_FINISH_COUNT,
    STAR_WAR_COUNT,
    FORTRESS_RESET_COUNT,
    PVP_FIGHT_COUNT,
    GUILD_SUPPLY_COUNT,
    GUILD_BATTLE_FRONT_COUNT,
    GUILDCOIN_CONSUME,
    EXPEDITION_COUNT,
    EXPEDITION_STRIKE_COUNT,
    DAILY_CHECK_IN,
    SHIP_LEVELUP_COUNT,
    FORTRESS_COUNT,
    PILOT_LEVELUP_COUNT,
    FACTION_WAR_COUNT,
    FACTION_WAR_WIN,
};
ENUM_NAMES(DailyMissionType, ENERGY_CHECK_IN, PIBOCOIN_CONSUME, DRAWEGG_COUNT, CHAR_LEVELUP_COUNT, CHAR_QUALITYUP_COUNT,
           STAGE_NORMAL_COUNT, STAGE_HARD_COUNT, STAGE_EVENT_COUNT, PIBO_EXCHANGE_CASH_COUNT,
           PIBO_EXCHANGE_ENERGY_COUNT, DAILY_FINISH_COUNT, STAR_WAR_COUNT, FORTRESS_RESET_COUNT, PVP_FIGHT_COUNT,
           GUILD_SUPPLY_COUNT, GUILD_BATTLE_FRONT_COUNT, GUILDCOIN_CONSUME, EXPEDITION_COUNT, EXPEDITION_STRIKE_COUNT,
           DAILY_CHECK_IN, SHIP_LEVELUP_COUNT, FORTRESS_COUNT, PILOT_LEVELUP_COUNT, FACTION_WAR_COUNT, FACTION_WAR_WIN)

// A mission of the day, or one for the next title.
class DailyMissionInfo : public Component, public IIndexedInfo {
public:
    int missionId = 0;
    MissionResetType missionResetType = MissionResetType::DAILY;
    DailyMissionType missionType = DailyMissionType::ENERGY_CHECK_IN;
    int descNameId = 0;
    // DisplayName puts this number into the text too, so the goal and its wording change together.
    int reqCount = 0;
    std::vector<ResourceDataSlim> rewardItemArray;
    int minRankExpReq = 0;    // rank experience from which it is offered
    int rankExpFailDecay = 0; // what a failure costs
    int sortOrder = 0;

    int InfoId() const override { return missionId; }
    std::string DisplayName() const;

    DESCRIBED(DailyMissionInfo, Component)
};

// Written out rather than made with PLAIN_INFO_RES, which has no room for the constants.
class DailyMissionInfoRes : public Component {
public:
    // The class does not hold missionId to these starts; missionResetType is the field that tells
    // the two kinds apart.
    static constexpr int DAILY_ID_START = 4000;
    static constexpr int RANKTITLE_ID_START = 6000;
    std::vector<Ref<DailyMissionInfo>> missionInfoArray;

    DESCRIBED(DailyMissionInfoRes, Component)
};

// A mission of a player's first seven days.
class NewbieDailyMissionInfo : public Component, public IIndexedInfo {
public:
    // Has its own numbering: CHAR_UNLOCK_COUNT is 5 here and 2 in MainMissionType, so a value must
    // not be cast from one to the other.
    enum class NewbieDailyMissionType {
        LOGIN_BONUS,
        PLAYER_LEVEL,
        CHAR_LEVELUP_COUNT,
        CHAR_QUALITYUP_COUNT,
        CHAR_STARUP_COUNT,
        CHAR_UNLOCK_COUNT,
        GOLDCOIN_GAIN,
        STAGE_NORMAL_COUNT,
        STAGE_HARD_COUNT,
        STAGE_EVENT_COUNT,
        PVP_FIGHT_COUNT,
        SPECIAL_EVENT_STAGE_COUNT,
    };
    int missionId = 0;
    int dayGroup = 0; // 1 to 7
    NewbieDailyMissionType missionType = NewbieDailyMissionType::LOGIN_BONUS;
    int descNameId = 0;
    int reqCount = 0;
    std::vector<ResourceDataSlim> rewardItemArray;
    int sortOrder = 0;

    int InfoId() const override { return missionId; }
    std::string DisplayName() const;

    DESCRIBED(NewbieDailyMissionInfo, Component)
};
ENUM_NAMES(NewbieDailyMissionInfo::NewbieDailyMissionType, LOGIN_BONUS, PLAYER_LEVEL, CHAR_LEVELUP_COUNT,
           CHAR_QUALITYUP_COUNT, CHAR_STARUP_COUNT, CHAR_UNLOCK_COUNT, GOLDCOIN_GAIN, STAGE_NORMAL_COUNT,
           STAGE_HARD_COUNT, STAGE_EVENT_COUNT, PVP_FIGHT_COUNT, SPECIAL_EVENT_STAGE_COUNT)
PLAIN_INFO_RES(NewbieDailyMissionInfoRes, NewbieDailyMissionInfo, newbieMissionInfoArray)
