/*
 * Takes the game's start values from the settings and works out the numbers of its rules. named()
 * turns names in the settings into enumerators, and the pay method falls back on the build target.
 * The channel id and the shown version are put together from these values, the local bundle
 * address from the device's program folder. The functions from GetShipItemExp() down keep no state
 * and answer from tables and thresholds, with set answers for many arguments out of range.
 */
#include "game/core/config/game_config.h"

#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/net/address.h"
#include "engine/text/format.h"

#include <stdexcept>

template<class T>
static T named(const char* key, T missing)
{
    // Only a missing key gives the fallback. A key with an unknown name throws, so a misspelt
    // setting cannot pass for the default.
    if (!settings().has(key)) return missing;
    const std::optional<int64_t> value = enumerationOf(T()).valueOf(settings().text(key));
    if (!value) throw std::runtime_error("setting " + std::string(key) + " is none of the known names");
    return T(*value);
}

StartValue<GameConfig::BuildTarget> GameConfig::GameBuildTarget([] {
    return named("build_target", BuildTarget::VESKAL_DEFAULT);
});
StartValue<GameConfig::LangVersion> GameConfig::GameLangVersion([] { return named("language", LangVersion::CHS); });
StartValue<bool> GameConfig::EnableOnlineMode([] { return settings().flag("enable_online_mode", true); });
StartValue<bool> GameConfig::EnableAssetBundleMode([] { return settings().flag("enable_asset_bundle_mode", true); });

// Most stores have the same name in ItemmallPayMethod.
static ItemmallPayMethod payMethodOf(GameConfig::BuildTarget target)
{
    using enum GameConfig::BuildTarget;
    switch (target) {
    case DEBUG: return ItemmallPayMethod::PURCHASED;
    case VESKAL_DEFAULT: return ItemmallPayMethod::VESKAL;
    case IOS: return ItemmallPayMethod::APPLE_STORE;
    case DOVEVI: return ItemmallPayMethod::AMIGO;
    // A store whose name ItemmallPayMethod lacks needs a case of its own above, because the
    // lookup's result is dereferenced without a test.
    default: return ItemmallPayMethod(*enumerationOf(ItemmallPayMethod()).valueOf(nameOf(target)));
    }
}
// The setting wins over the choice by build target, which is worked out in either case.
StartValue<ItemmallPayMethod> GameConfig::PayMethod([] { return named("pay_method", payMethodOf(GameBuildTarget)); });
StartValue<std::string> GameConfig::PluginChannelId([] { return std::string(); });
StartValue<int> GameConfig::AssetBundleVersion([] { return 0; });
StartValue<std::string> GameConfig::FrontEndServerUrl([] {
    return "http://" + settings().text("frontend_host") + "/TarvexFrontEnd.php?";
});
StartValue<std::string> GameConfig::FRONTEND_MD5_SALT([] { return settings().text("frontend_md5_salt"); });
StartValue<std::string> GameConfig::MD5_SALT([] { return settings().text("md5_salt"); });
StartValue<std::string> GameConfig::RsaPublicKey([] { return settings().text("rsa_public_key"); });

GameConfig::LangVersion GameConfig::LanguageOf(std::string_view locale)
{
    // So de_DE gives ENG, zh_TW.UTF-8 gives CHT and zh_CN gives CHS.
    if (!locale.starts_with("zh")) return LangVersion::ENG;
    for (const char* traditional : {"_TW", "_HK", "_MO", "Hant"})
        if (locale.find(traditional) != locale.npos) return LangVersion::CHT;
    return LangVersion::CHS;
}

std::string GameConfig::MachineLanguage()
{
    // A variable that is set but empty is passed over too.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) // the first that is set counts
        if (const char* locale = std::getenv(variable); locale && *locale) return nameOf(LanguageOf(locale));
    return nameOf(LangVersion::ENG);
}

std::string GameConfig::GetChannelId() { return PluginChannelId->empty() ? DefaultChannelId() : *PluginChannelId; }

std::string GameConfig::DisplayVersionNumber()
{
    // Bundle version 12 of a VESKAL_DEFAULT build reads "V 4.1.7689.12V". The last letter is the
    // first of the target's name, so VIVO shows the same one.
    return format("V {0}.{1}.{2}.{3}", 4, 1, RepoVersion, *AssetBundleVersion) + nameOf(*GameBuildTarget)[0];
}

const std::vector<std::string>& GameConfig::AssetBundleUrls()
{
    static StartValue<std::vector<std::string>> s_StoredUrls([] {
        // The empty second place must stay in the list: it makes masterAssetBundleUrl() answer 1
        // instead of 0.
        return std::vector{StreamingAssetBundleUrl("{1}/AssetBundle/"), std::string()};
    });
    return s_StoredUrls;
}

std::string GameConfig::StreamingAssetBundleUrl(std::string_view formatStr)
{
    const std::string& folder = device().programFolder;
    const std::string filled = format(formatStr, AssetBundlePlatformName, folder);
    // On a phone it is the address of a place inside the installed package.
    return isAbsoluteAddress(folder) ? filled : fileAddress(filled);
}

std::string GameConfig::ExternalAssetBundleUrl(std::string_view formatStr)
{
    return format(formatStr, AssetBundlePlatformName);
}

int GameConfig::GetShipItemExp(int itemId)
{
    // Runs parallel to LevelupShipItemIDList, so both must change together: item 3106 is at place
    // 2 and gives 2000.
    constexpr int EXP[] = {100, 500, 2000, 5000};
    for (size_t place = 0; place < LevelupShipItemIDList.size(); ++place)
        if (LevelupShipItemIDList[place] == itemId) return EXP[place];
    return 0;
}

int GameConfig::GetGemMaxLevel(int gemRank)
{
    if (gemRank == 0) return MAX_GEM_LEVEL;
    if (gemRank == 1) return MAX_GEM_LEVEL_2;
    return 999999;
}

int GameConfig::GetGemItemIdByType(int gemType, int gemRank)
{
    // Six types fit: rank 0 gives 3021 to 3026, any other rank 3116 to 3121. Type 6 would already
    // run into StageAutoTicket_ItemID, 3027.
    if (gemType < 0 || gemType > 5) return 0;
    return gemType + (gemRank == 0 ? 3021 : 3116);
}

int GameConfig::GetPilotSkillMaxLevel(TarvexRareEnum pilotRare)
{
    constexpr int LEVELS[] = {5, 5, 8, 8, 12, 16, 20};
    // A negative value becomes huge as size_t, so the one test below catches both ends. MAX is 7,
    // past the table, and gives 1.
    const size_t rare = size_t(pilotRare);
    return rare < std::size(LEVELS) ? LEVELS[rare] : 1;
}

int GameConfig::GetPilotSkillPointExchangeCount(int rare, CharacterPanelType panelType)
{
    constexpr int UNIT[] = {1, 1, 3, 15, 30, 50, 80};
    constexpr int PILOT[] = {1, 1, 2, 5, 10, 20, 40};
    // Comes before the range test, so a captain costs 40 whatever `rare` is. Ships end up at 0.
    if (panelType == CharacterPanelType::ShipCaptain) return 40;
    if (rare < 0 || rare >= int(TarvexRareEnum::MAX)) return 0;
    if (panelType == CharacterPanelType::Tarvex) return UNIT[rare];
    return panelType == CharacterPanelType::Pilot ? PILOT[rare] : 0;
}

int GameConfig::GetPlayerTitleRank(int rankExp)
{
    // Finds the first threshold above the experience; the title held is the one before it. 800
    // finds 1600 at place 4 and gives rank 3, while 799 gives 2. Negative experience would give -1
    // and is raised to 0.
    const auto above = std::upper_bound(RankExpToRankTitle.begin(), RankExpToRankTitle.end(), rankExp);
    return std::max<int>(above - RankExpToRankTitle.begin() - 1, 0);
}

int GameConfig::GetPlayerNextRankExp(int rank)
{
    // Keeps the index within the table: rank 3 reads place 4, 1600. The last title, 18, has no
    // next one and answers its own threshold, 205030.
    const int next = std::clamp<int>(rank, -1, RankExpToRankTitle.size() - 2) + 1;
    return std::min(RankExpToRankTitle[next], RANK_TITLE_MAX_EXP);
}

int GameConfig::GetRankMissionCount(int rank)
{
    if (rank < 5) return 3;
    if (rank < 10) return 6;
    return rank < 14 ? 9 : 12;
}

// Matches GetPvpTeamUnitUnlockLevel(): level 10 gives 2 units, and index 1 unlocks at 10. Below
// level 10 there is still one unit.
int GameConfig::GetPvpLevelTeamUnitCount(int level) { return std::clamp(level / 5, 1, MAX_PVP_TEAM_UNIT_COUNT); }

int GameConfig::GetExpeditionBattleBonusChance(int curBP, int reqBP)
{
    // Also keeps the division below from dividing by zero.
    if (reqBP <= 0) return 100;
    // 1200 against 1000 gives 50 + 20 = 70; half the required power gives 0. The 64 bits keep the
    // product with 100 from overflowing.
    return std::clamp<int64_t>(50 + (int64_t(curBP) - reqBP) * 100 / reqBP, 0, 100);
}

int GameConfig::GetExpeditionMissionCount(int level, int vipLevel)
{
    // Each condition met adds one, so the count runs from 2 to 5.
    return 2 + (vipLevel >= VIP_EXPEDITION_ADD_TEAM_1_LEVEL) + (level >= PLAYER_LEVEL_ADD_EXPEDITION_TEAM) +
           (vipLevel >= VIP_EXPEDITION_ADD_TEAM_2_LEVEL);
}

// In floats, as the server reckons it.
static int halfOf(int amount) { return int(std::floor(float(amount) * 0.5f)); }

// Whole-number division would differ for large amounts, since a float holds 24 bits: 16777219
// gives 8388610, not 8388609.
int GameConfig::GetExpeditionStrikeExp(int baseExp) { return halfOf(baseExp); }

int GameConfig::GetExpeditionStrikeGCoin(int baseGCoin) { return halfOf(baseGCoin); }

int GameConfig::GetGuildEventStageReviveCost(int ReviveCount)
{
    // After the first revival the price is 50, 100, 150 and then stays at 200.
    return ReviveCount == 0 ? 25000 : std::min(ReviveCount, 4) * 50;
}

// A count below 1 costs 50, then 100 each up to 1000 for 10 or more.
int GameConfig::GetEventEnergyCost(int count) { return count < 1 ? 50 : std::min(count, 10) * 100; }

int GameConfig::GetRedPocketEventCount(int vipLevel)
{
    constexpr int COUNTS[] = {2, 3, 5, 10};
    return COUNTS[std::clamp(vipLevel, 0, 3)];
}
