#pragma once
#include "game/core/config/character_kinds.h"
#include "game/core/config/pay_method.h"
#include "game/core/config/start_value.h"

// What holds for the whole game: the store that the build is for, its servers and versions, and the numbers of the
// rules.
//
//     if (!GameConfig::EnableOnlineMode) return ShowDemoShop();
//     GameConfig::PluginChannelId = id;
class GameConfig {
public:
    // One bit each, but a build is for exactly one.
    enum class BuildTarget {
        DEBUG = 1 << 0,
        VESKAL_DEFAULT = 1 << 1,
        XIAOMI = 1 << 2,
        QIHU = 1 << 3,
        UC = 1 << 4,
        HUAWEI = 1 << 5,
        TENCENT = 1 << 6,
        IOS = 1 << 7,
        VIVO = 1 << 8,
        OPPO = 1 << 9,
        IQIYI = 1 << 10,
        KAOPU = 1 << 11,
        MUZHIWAN = 1 << 12,
        M4399 = 1 << 13,
        YOUXIDUO = 1 << 14,
        PENGYOUWAN = 1 << 15,
        JIANGUO = 1 << 16,
        GUOPAN = 1 << 17,
        DOVEVI = 1 << 18,
        PPTV = 1 << 21,
        X72G = 1 << 22,
        DIYIYOU = 1 << 23,
    };
    enum class LangVersion { ENG, CHS, CHT };

    // ---- the build
    static StartValue<BuildTarget> GameBuildTarget; // never changes while the game runs
    static StartValue<LangVersion> GameLangVersion;
    static LangVersion LanguageOf(std::string_view locale); // such as zh_TW.UTF-8
    static std::string MachineLanguage();                   // as the setting `language` calls it
    // Without servers the screens work out their results themselves.
    static StartValue<bool> EnableOnlineMode;
    // Without bundles everything comes from the resources folder.
    static StartValue<bool> EnableAssetBundleMode;

    struct IfBuiltFor {
        BuildTarget target;
        operator bool() const { return GameBuildTarget == target; }
    };
    static constexpr IfBuiltFor EnableDebug{BuildTarget::DEBUG};
    static constexpr IfBuiltFor EnableVeskal{BuildTarget::VESKAL_DEFAULT};
    static constexpr IfBuiltFor EnableXiaoMi{BuildTarget::XIAOMI};
    static constexpr IfBuiltFor EnableQiHu360{BuildTarget::QIHU};
    static constexpr IfBuiltFor EnableUC{BuildTarget::UC};
    static constexpr IfBuiltFor EnableHuaWei{BuildTarget::HUAWEI};
    static constexpr IfBuiltFor EnableTencent{BuildTarget::TENCENT};
    static constexpr IfBuiltFor EnableVivo{BuildTarget::VIVO};
    static constexpr IfBuiltFor EnableOppo{BuildTarget::OPPO};
    static constexpr IfBuiltFor EnableIQiYi{BuildTarget::IQIYI};
    static constexpr IfBuiltFor EnableKaopu{BuildTarget::KAOPU};
    static constexpr IfBuiltFor EnableMuZhiWan{BuildTarget::MUZHIWAN};
    static constexpr IfBuiltFor EnableM4399{BuildTarget::M4399};
    static constexpr IfBuiltFor EnableYouXiDuo{BuildTarget::YOUXIDUO};
    static constexpr IfBuiltFor EnablePengYouWan{BuildTarget::PENGYOUWAN};
    static constexpr IfBuiltFor EnableJianGuo{BuildTarget::JIANGUO};
    static constexpr IfBuiltFor EnableGuoPan{BuildTarget::GUOPAN};
    static constexpr IfBuiltFor EnableAmigo{BuildTarget::DOVEVI}; // that store signs in through Amigo
    static constexpr IfBuiltFor EnablePptv{BuildTarget::PPTV};
    static constexpr IfBuiltFor EnableX72G{BuildTarget::X72G};
    static constexpr IfBuiltFor EnableDiYiYou{BuildTarget::DIYIYOU};

    static constexpr bool EnableDataEye = true;
    static constexpr bool EnableGamesir = true;
    static constexpr bool EnableSpecialBullet = false;
    static bool EnableUMPushAndroid() { return EnableDebug || EnableVeskal; }

    // What the sign-in and the front-end server know the store by: its own word once its plugin has told it.
    static std::string GetChannelId();
    static std::string DefaultChannelId() { return nameOf(*GameBuildTarget); }
    static StartValue<std::string> PluginChannelId;

    // ---- versions
    static constexpr int RepoVersion = 7689;
    static constexpr int BundleVersion = 41; // of the build, as servers count it
    static StartValue<int> AssetBundleVersion;
    static std::string DisplayVersionNumber();

    // ---- servers. Salts and keys come from the settings file and never go into the log.
    static StartValue<std::string> FrontEndServerUrl; // ends in "?"; the server may send the game elsewhere
    static StartValue<std::string> FRONTEND_MD5_SALT;
    static StartValue<std::string> MD5_SALT;
    static StartValue<std::string> RsaPublicKey;
    static StartValue<ItemmallPayMethod> PayMethod;

    // ---- bundles
    static constexpr std::string_view AssetBundlePlatformName = "Android";
    static constexpr std::array<std::string_view, 2> encryptedAssetBundleNames{"staticdata", "prefab/textres"};
    // Where bundles come from: what the program brought along, then an empty place for the server's address. The
    // patcher fills in a copy, so that each sign-in takes the address of that day.
    static const std::vector<std::string>& AssetBundleUrls();
    static int masterAssetBundleUrl() { return AssetBundleUrls().size() > 1 ? 1 : 0; }
    // "{0}" becomes the platform, "{1}" the folder of what the program brought along.
    static std::string StreamingAssetBundleUrl(std::string_view formatStr);
    static std::string ExternalAssetBundleUrl(std::string_view formatStr);

    // ---- stages
    static constexpr int PVP_STAGE_ID = 9999;
    static constexpr int EXPEDITION_PVP_STAGE_ID = 9998;
    static constexpr int TUTOR_STAGE_ID = 10000;

    // ---- player levels that open something
    static constexpr int MaxKingLevel = 200;
    static constexpr int FORTRESS_LV_LIMIT = 6;
    static constexpr int PVP_LV_LIMIT = 10;
    static constexpr int OPEN_EVENT_STAGE_TARVEX_LEVEL = 13;
    static constexpr int CREATE_GUILD_LEVEL_LIMIT = 14;
    static constexpr int EVENT_BATTLE_FRONT_LV_LIMIT = 15;
    static constexpr int SERVER_BOSS_LEVEL_LIMIT = 15;
    static constexpr int FACTION_WAR_LV_LIMIT = 15;
    static constexpr int STAR_WAR_LV_LIMIT = 16;
    static constexpr int GUILD_RESOURCES_LEVEL_LIMIT = 17;
    static constexpr int GUILD_EVENT_STAGE_LEVEL_LIMIT = 19;
    static constexpr int GEM_UPGRADE_LV_LIMIT = 20;
    static constexpr int GET_RED_POCKET_LEVEL_LIMIT = 20;
    static constexpr int OPEN_EVENT_STAGE_COIN_LEVEL = 22;
    static constexpr int PLAYER_LEVEL_ADD_EXPEDITION_TEAM = 28;
    static constexpr int NETWORK_MODE_LEVEL_LIMIT = 30;
    static constexpr int TIMED_GIFT_LEVEL_LIMIT = 45;

    // ---- VIP levels that open something
    static constexpr int VIP_EXPEDITION_ADD_TEAM_1_LEVEL = 2;
    static constexpr int VIP_UNLOCK_AUTO_PLAY_TEN = 3;
    static constexpr int SPECIAL_EVENT_AUTO_PLAY_VIP_LEVEL = 3;
    static constexpr int VIP_FAST_FORWARD_LEVEL = 4;
    static constexpr int VIP_UNLOCK_HARD_MODE_AUTO_PLAY = 5;
    static constexpr int VIP_SKIP_PVP_FIGHT = 7;
    static constexpr int VIP_EXPEDITION_ADD_TEAM_2_LEVEL = 10;

    // ---- counts and limits
    static constexpr int MAX_GEM_LEVEL = 60;
    static constexpr int MAX_GEM_LEVEL_2 = 80;
    static constexpr int MAX_GEM_RANK = 1;
    static constexpr int MAIL_PER_REQUEST = 10;
    static constexpr int FRIEND_MAX = 50;
    static constexpr int FRIEND_REQUEST_MAX = 30;
    static constexpr int MAX_PVP_TEAM_UNIT_COUNT = 12;
    static constexpr int GUILD_OFFICER_RANK = 2; // what members may do grows with their rank, from 0
    static constexpr int GUILD_MASTER_RANK = 3;
    static constexpr int HardModeDefaultPlayCount = 3;
    static constexpr int GUILD_WAR_TEAM_COUNT = 4;
    static constexpr int FACTION_WAR_MAX_ENERGY = 10;
    static constexpr int FACTION_WAR_HP_INIT = 500;
    static constexpr int FACTION_WAR_HP_INC = 2500;
    static constexpr int RANK_TITLE_MAX_EXP = 300000;
    static constexpr int DAILY_RESET_TIME = 3 * 3600; // seconds after midnight
    static constexpr int TIMED_GIFT_COUNT_TIME = 60;
    // Weights: a character beyond code 127 counts twice.
    static constexpr int GUILD_MAX_LENGTH = 14;
    static constexpr int NICKNAME_MAX_LENGTH = 26;
    static constexpr int MESSAGE_MAX_LENGTH = 96;
    static constexpr int GUILD_MESSAGE_MAX_LENGTH = 160;

    // ---- costs, in the currency of the name or of the screen
    static constexpr int CHANGE_NICKNAME_COST = 50;
    static constexpr int RESET_PVP_COUNT_COST = 50;
    static constexpr int RESET_STARWAR_COUNT_COST = 100;
    static constexpr int HardModeDefaultResetReqPibocoin = 20;
    static constexpr int DEPOSIT_GIFT_COST = 1000;
    static constexpr int AUTO_PLAY_MODE_ONE_STAR_COST = 50;
    static constexpr int AUTO_PLAY_MODE_TWO_STAR_COST = 30;
    static constexpr int AUTO_PLAY_TICKET_COST = 10;
    static constexpr int AUTO_PLAY_MODE_ONE_STAR_COST_EVENT_STAGE = 100;
    static constexpr int AUTO_PLAY_MODE_TWO_STAR_COST_EVENT_STAGE = 60;
    static constexpr int AUTO_PLAY_TICKET_COST_EVENT_STAGE = 20;
    static constexpr int RESET_EXPEDITION_COUNT_COST = 100;
    static constexpr int PIBO_TO_WORLDBOSS_ENERGY_COST = 10;
    static constexpr int WorldBossPayAttackReqPibocoin = 30;
    static constexpr int PIBO_TO_SERVER_BOSS_ENERGY_COST = 10;
    static constexpr int SERVER_BOSS_FULL_POWER_COST = 30;
    static constexpr int FACTION_WAR_FULL_POWER_COST = 30;
    static constexpr int FACTION_WAR_BUY_ENERGY_COST = 10;
    static constexpr int PIBO_TO_COOPBATTLE_ENERGY_COST = 50;
    static constexpr int PIBO_TO_COOPBATTLE_REVIVE = 50;
    static constexpr int ChallengeResetReqGoldcoin = 100;

    // ---- items
    static constexpr int StageAutoTicket_ItemID = 3027;
    static constexpr int WORLD_SPEAKER_ITEMID = 3031;
    static constexpr int GCoinTicket_ItemID = 3032;
    static constexpr int PiboCoinTicket_ItemID = 3033;
    static constexpr int PVP_POINT_ITEMID = 3034;
    static constexpr int GUILD_COIN_ITEM_ID = 3035;
    static constexpr int RED_POCKET_ITEM_ID = 3073;
    static constexpr int SKILL_POINT_ITEM_ID = 3074;
    static constexpr int LEARN_SKILL_ITEM_ID = 3075;
    static constexpr int SHIP_QUALITY_A_ITEMID = 3100;
    static constexpr int SHIP_QUALITY_B_ITEMID = 3101;
    static constexpr int SHIP_QUALITY_C_ITEMID = 3102;
    static constexpr int SHIP_QUALITY_D_ITEMID = 3103;
    static constexpr int PLAYER_RANK_HONOR_ID = 3113;
    static constexpr int PLAYER_RANK_MEDAL_ID = 3114;
    static constexpr std::array<int, 4> UpgradeShipItemList{SHIP_QUALITY_A_ITEMID, SHIP_QUALITY_B_ITEMID,
                                                            SHIP_QUALITY_C_ITEMID, SHIP_QUALITY_D_ITEMID};
    static constexpr std::array<int, 4> LevelupShipItemIDList{3104, 3105, 3106, 3107};
    static int GetShipItemExp(int itemId);

    // ---- units and pilots
    static int GetGemMaxLevel(int gemRank);
    static int GetGemItemIdByType(int gemType, int gemRank);
    static int GetPilotSkillMaxLevel(TarvexRareEnum pilotRare);
    static int GetPilotSkillPointExchangeCount(int rare, CharacterPanelType panelType);

    // ---- ranks: the experience from which each title is held
    static constexpr std::array<int, 19> RankExpToRankTitle{0,     200,   400,   800,    1600,  2400,  3200,
                                                            4000,  5000,  6000,  7000,   8000,  12000, 18000,
                                                            27000, 60750, 91125, 136687, 205030};
    static int GetPlayerTitleRank(int rankExp);
    static int GetPlayerNextRankExp(int rank);
    static int GetRankMissionCount(int rank);

    // ---- modes
    static int GetPvpLevelTeamUnitCount(int level);
    static int GetPvpTeamUnitUnlockLevel(int index) { return index * 5 + 5; }
    static int GetExpeditionBattleBonusChance(int curBP, int reqBP); // per cent
    static int GetExpeditionMissionCount(int level, int vipLevel);
    static int GetExpeditionStrikeExp(int baseExp);
    static int GetExpeditionStrikeGCoin(int baseGCoin);
    static int GetResouresTarvexLevelTimeScale(int level) { return level * 18; }
    static int GetGuildEventStageReviveCost(int ReviveCount);
    static int GetEventEnergyCost(int count);
    static int GetRedPocketEventCount(int vipLevel);
};
ENUM_NAMES(GameConfig::BuildTarget, DEBUG, VESKAL_DEFAULT, XIAOMI, QIHU, UC, HUAWEI, TENCENT, IOS, VIVO, OPPO, IQIYI,
           KAOPU, MUZHIWAN, M4399, YOUXIDUO, PENGYOUWAN, JIANGUO, GUOPAN, DOVEVI, PPTV, X72G, DIYIYOU)
ENUM_NAMES(GameConfig::LangVersion, ENG, CHS, CHT)
