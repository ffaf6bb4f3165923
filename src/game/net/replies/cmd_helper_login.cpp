/*
 * Turns the reply to a login into the player's account and the state of the client. A constant
 * table names each member of the reply, the form it must have and a function that stores it; the
 * entry point at the end walks that table from top to bottom. The storing functions refill a
 * collection, write over a single record or start downloads that finish later. The static tables
 * have to be loaded beforehand, and the closing steps read the player record that the walk has
 * just filled.
 */
#include "engine/object/single.h"
#include "engine/render/texture.h"
#include "engine/text/format_error.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/events/prize_tiers.h"
#include "game/account/server_status_data.h"
#include "game/account/shop_records.h"
#include "game/channels/data_eye_plugin_helper.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/guild_manager.h"
#include "game/net/replies/cmd_helper.h"
#include "game/net/replies/reply_pictures.h"
#include "game/net/replies/sections.h"
#include "game/tables/static_res_manager.h"

#include <algorithm>

using Account = InventoryNet;
using State = RuntimeDataManager;
using namespace sections;

// ---- ways of filling a collection anew

// Tells nobody. A member that is missing leaves the collection empty; of two records with one key the first stays.
template<auto GROUP>
static void rebuild(const Json& member, const Reply& reply)
{
    using Record = RecordOf<GROUP>;
    // GROUP is a pointer to a member of the account, fixed at compile time. Each collection thus
    // gets a plain function of its own, whose address fits into the table.
    auto& group = reply.account.*GROUP;
    // Emptied before the form is looked at, because the login table calls this even for a missing
    // member. Otherwise records from an earlier login would stay.
    group.InitList(member.isArray() ? rowCount(member) : 0);
    if (!member.isArray()) return;
    readShared<Record>(member, [&](std::shared_ptr<Record> record) {
        // isKnown has overloads for units, pilots, ships, captains and items. For other records
        // the test drops out at compile time: an item without itemInfo() is left out, while a
        // stage record goes in untested.
        if constexpr (requires { isKnown(*record); })
            if (!isKnown(*record)) return;
        group.AddNetObject(std::move(record));
    });
}

// These two keep what they hold when the member is missing, and tell their screens.
template<auto GROUP>
static void replace(const Json& member, const Reply& reply)
{
    (reply.account.*GROUP).InitList();
    // With the group emptied first, merging amounts to replacing. That a missing member changes
    // nothing is the table's doing: its rows ask for ROWS, so this function isn't even called
    // then.
    merge<GROUP>(member, reply);
}
// For collections whose elements come as objects instead of rows of values. The group is updated
// once for each object, so an array of two objects and a null gives two updates.
template<auto GROUP>
static void replaceObjects(const Json& member, const Reply& reply)
{
    (reply.account.*GROUP).InitList();
    mergeObjects<GROUP>(member, reply);
}

static void activities(const Json& member, const Reply& reply)
{
    // The account is passed on because the caller of the login may have named another than the
    // global one.
    CmdHelper::ReadJsonActivityData(member, &reply.account);
}

// ---- the guild

static void guildOverview(const Json& member, const Reply&)
{
    // A new slot is filled before the manager gets it, so nobody finds a half-read guild there,
    // and an error in reading leaves the former one in place.
    auto guild = std::make_shared<GuildSlot>();
    guild->m_GuildOverview.emplace().ReadJsonResult(member);
    GuildManager::I()->setMyGuild(guild);
}

// RECORD is a pointer to a member of GuildManager that holds a shared record. The type to build is
// taken from that member without touching its value, so it may still be null.
template<auto RECORD>
static void guildRecord(const Json& member, const Reply&)
{
    auto& held = GuildManager::I()->*RECORD;
    auto record = std::make_shared<std::remove_reference_t<decltype(*held)>>();
    record->ReadJsonResult(member);
    // Exchanged only after reading has succeeded; whoever still shares the old record keeps it
    // unchanged.
    held = record;
}

// ---- for players who come back

static void oldHandPictures(const OldHandReturnSettingData& setting)
{
    using Setting = OldHandReturnSettingData;
    // Pointers to members instead of references: a picture that arrives later finds its field in
    // whichever setting is held by then.
    static constexpr std::pair<std::string Setting::*, Ref<Texture> Setting::*> PICTURES[] = {
        {&Setting::BannerUrlDayGift, &Setting::BannerDayGift},
        {&Setting::BannerUrlPayment, &Setting::BannerPayment},
        {&Setting::BannerUrlReward, &Setting::BannerReward},
        {&Setting::ImgUrlReward, &Setting::ImgReward},
    };
    for (auto [address, picture] : PICTURES)
        fetchPicture(setting.*address, [picture](const Ref<Texture>& loaded) {
            // The state is looked up anew, since it may have gone while the picture was under way.
            if (State* now = State::I()) (*now->OldHandReturnSettingData).*picture = loaded;
        });
}

static void oldHandSetting(const Json& member, const Reply& reply)
{
    // Stored first, because the addresses of the pictures are then read from the held record.
    overHeld<&State::OldHandReturnSettingData>(member, reply);
    oldHandPictures(*reply.state.OldHandReturnSettingData);
}

// KEY and REQUIREMENT are fields of the row. Day gifts and missions name one field for both;
// payments use GroupId as the key and ReqMoney as the requirement.
template<auto LIST, auto KEY, auto REQUIREMENT>
static void oldHandGifts(const Json& member, const Reply& reply)
{
    reply.state.*LIST = readLadder(member, KEY, REQUIREMENT);
}

// The members inside PlayerOldHandActivityInfo. One that is missing or has another form is passed
// over, and its list stays as it was.
static constexpr Section OLD_HAND[] = {
    {"Setting", OBJECT, oldHandSetting},
    {"DayGift", ROWS,
     oldHandGifts<&State::OldHandDayGiftDataList, &AccumulateLoginPrizeData::LoginDay,
                  &AccumulateLoginPrizeData::LoginDay>},
    {"CompleteGift", ROWS, replaceList<&State::OldHandCompleteGiftDataList>},
    {"Payment", ROWS,
     oldHandGifts<&State::OldHandPaymentDataList, &AccumulatePaymentPrizeData::GroupId,
                  &AccumulatePaymentPrizeData::ReqMoney>},
    {"MissionGift", ROWS,
     oldHandGifts<&State::OldHandMissionDataList, &OldHandReturnMissionGiftData::MissionId,
                  &OldHandReturnMissionGiftData::MissionId>},
};
static void oldHandActivity(const Json& member, const Reply& reply)
{
    // The status is looked up in the whole reply, and without it the activity is ignored even if
    // it came. The inner table then gets this member as its reply, so "Setting" is sought inside
    // it, while account and state stay the same.
    if (reply.json["PlayerOldHandStatusInfo"].isObject()) apply(OLD_HAND, {member, reply.account, reply.state});
}

static void token(const Json& member, const Reply& reply) { reply.state.loginToken = member.text(); }

// ---- all of them

static constexpr Section LOGIN_SECTIONS[] = {
    {"ServerTime", PRESENT, serverTime},
    {"GameLoginSetting", PRESENT, overHeld<&State::GameLoginSetting>},
    {"PlayerInfo", PRESENT, over<&Account::playerInfo>},
    {"PlayerUnitInfo", ANYHOW, rebuild<&Account::unitGroup>},
    {"PlayerPilotInfo", ANYHOW, rebuild<&Account::pilotGroup>},
    {"PlayerItemInfo", ANYHOW, rebuild<&Account::itemGroup>},
    {"PlayerPartyInfo", ANYHOW, rebuild<&Account::partyGroup>},
    {"PlayerShipInfo", ANYHOW, rebuild<&Account::shipGroup>},
    {"PlayerShipCaptainInfo", ANYHOW, rebuild<&Account::shipCaptainGroup>},
    {"PlayerChapterInfo", ANYHOW, rebuild<&Account::chapterHistoryGroup>},
    {"PlayerStageInfo", ANYHOW, rebuild<&Account::stageHistoryGroup>},
    {"PlayerExpeditionInfo", ANYHOW, rebuild<&Account::expeditionHistoryGroup>},
    {"PlayerDailyInfo", OBJECT, over<&Account::dailyStatusInfo>},
    {"PlayerMainMissionInfo", ANYHOW, rebuild<&Account::mainMissionGroup>},
    {"PlayerDailyMissionInfo", ANYHOW, rebuild<&Account::dailyMissionGroup>},
    {"PlayerChallengeStageInfo", ANYHOW, rebuild<&Account::challengeStageGroup>},
    {"PlayerChallengeUnitInfo", ANYHOW, rebuild<&Account::challengeUnitGroup>},
    {"PlayerChallengePilotInfo", ANYHOW, rebuild<&Account::challengePilotGroup>},
    {"ChallengeChestInfo", ANYHOW, rebuild<&Account::challengeChestInfoGroup>},
    {"PlayerNewbieDailyMissionInfo", ANYHOW, rebuild<&Account::newbieDailyMissionGroup>},
    {"PlayerStatusInfo", OBJECT, over<&Account::statusInfo>},
    {"ActivityData", PRESENT, activities},
    {"ItemmallInfo", ROWS, replaceList<&State::ItemmallDataList>},
    {"ItemmallGiftInfo", ROWS, replaceList<&State::ItemmallGiftDataList>},
    {"ItemmallRecord", ROWS, replaceList<&State::ItemmallRecordDataList>},
    {"PlayerMailInfo", ROWS, replace<&Account::mailGroup>},
    {"PlayerRecordSimpleInfo", ROWS, replace<&Account::recordSimpleGroup>},
    {"ServerRecordSimpleInfo", ROWS, replace<&Account::serverRecordSimpleGroup>},
    {"PlayerFriendInfo", OBJECTS, replaceObjects<&Account::friendInfoGroup>},
    {"PlayerFriendRequestInfo", OBJECTS, replaceObjects<&Account::friendRequestInfoGroup>},
    {"PlayerGuildOverview", PRESENT, guildOverview},
    {"PlayerGuildBattleFrontSetting", PRESENT, guildRecord<&GuildManager::BattleFrontSetting>},
    {"PlayerGuildActivityStatus", PRESENT, guildRecord<&GuildManager::ActivityStatus>},
    {"PlayerGuildSupplyInfo", ROWS, replace<&Account::guildSupplyInfoGroup>},
    {"PlayerGuildInviteList", ROWS, replace<&Account::guildInviteListGroup>},
    {"PlayerOldHandStatusInfo", OBJECT, over<&Account::oldHandStatusInfo>},
    {"PlayerOldHandActivityInfo", OBJECT, oldHandActivity},
    {"PlayerOldHandReturnMissionInfo", ROWS, rebuild<&Account::oldHandReturnMissionGroup>},
    {"DayShiftedGoldcoinRechargeList", ROWS, replaceList<&State::DayShiftedGoldcoinRechargeDataList>},
    {"Token", PRESENT, token},
};

// Either returns true or throws; it has no other answer. A null invInstance stands for the global
// account.
bool CmdHelper::ReadPlayerLoginInfo(const Json& json, InventoryNet* invInstance)
{
    // What no account can do without is asked for first, so that a reply without it leaves the old account whole.
    const StaticResManager* tables = Single<StaticResManager>::live();
    // Leaving out unknown units, items and ships depends on finding their entries in these tables.
    if (!tables || !tables->loadFinished) throw std::runtime_error("static tables not loaded");
    // The section table would silently pass over these members if they were missing, so their
    // absence is made an error here.
    for (const char* member : {"PlayerInfo", "ActivityData", "Token"})
        if (!json[member]) throw FormatError(std::string("A login without ") + member);
    InventoryNet* account = invInstance ? invInstance : InventoryNet::I();
    RuntimeDataManager* state = RuntimeDataManager::I();
    if (!account || !state) throw std::runtime_error("no account to sign in to");

    // ANYHOW rows run even without their member, the others don't. A reply without PlayerItemInfo
    // leaves no items, whereas one without PlayerMailInfo leaves the mail as it was. Nothing
    // stored here is taken back if a later section throws.
    apply(LOGIN_SECTIONS, {json, *account, *state});

    const NetPlayerInfo& player = account->playerInfo;
    state->lastPlayerLevel = player.Level;
    GameConfigManager::I()->LoginServerId = toText(player.ServerId);
    account->OnlineLoadFinish();
    // Each server counts its players from the start; with the server in front, a number stands for one of them only.
    const uint64_t accountId = (uint64_t(int64_t(player.ServerId)) << 48) + uint64_t(int64_t(player.Id));
    // Server 3 and player 25 give 3 * 2^48 + 25 = 844424930131993. The two parts stay apart as
    // long as the player's number is at least 0 and below 2^48.
    DataEyePluginHelper::Login(toText(accountId), toText(player.ServerId));
    return true;
}
