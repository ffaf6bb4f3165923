/*
 * Plays whole conversations between the game's commands and a game server in the same process, and
 * checks what both sides hold afterwards. Commands are made with fill, which gives their fields
 * plausible values, and go out through send, whose outcome is "ok", a refusal code or a message.
 * Most tests sign in first, because the managers that are compared with the server's realm get
 * their contents from the replies. Several tests set a second GameServer beside the first, often
 * with a RealmFile on the same path, to see what outlives a restart. Others put a hook in
 * server.keep or an entry in server.troubles to make saving fail or a reply come late.
 */
#include "with_server.h"

#include "engine/crypto/rsa.h"
#include "engine/data/records.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/net/address.h"
#include "engine/object/single.h"
#include "game/account/social/news_state.h"
#include "game/net/guild_manager.h"
#include "server/world/realm_file.h"
#include "texts/PopupText.h"

DESCRIBE(Dialog) {}

namespace {
// What a player might ask for, in any command.
void fill(const Type& type, void* data)
{
    // Both are looked up anew each time a command is made, so a command must be made after the
    // events it depends on. Before any battle or pilot is there, the ids and stars fall back to 0.
    const auto battle = RuntimeDataManager::I()->battleRecord;
    const auto pilot = InventoryNet::I()->GetPilotInfo(2001);
    // One object serves all commands: readRecord fills the given type from it by field name. The
    // guild name holds "&" and "=", which separate the parts of a form, and letters outside ASCII,
    // so a slip in escaping would spoil the request or its signature.
    Json wishes = Json::parse(R"({
        "StageId": 10101, "CharInfoId": 1003, "CharInfoIdA": 1003, "PilotInfoId": 2001, "ShipInfoId": 1, "ExpeditionId": 101, "CharInfoIds": [1001, 1002, 1003],
        "PilotInfoIds": [2001, 2002, 0], "ShopId": 1, "GroupId": 1, "ReqLevel": 10, "Day": 1, "LoginDay": 1, "ContinueDays": 1, "DayFirstRechargeId": 1,
        "ComboGiftId": 1, "EventGiftId": 2, "MissionId": 4002, "RedPackId": 1, "ExchangeCount": 1, "BossIndex": 1, "ExpeditionUID": 1,
        "TargetPlayerId": 200000003, "MissionGroupId": 1, "ChapterId": 401, "ItemmallId": 8, "OrderId": "1-0", "InviteCodeInfoId": 1,
        "Keycode": "LANTERN", "GuildId": 1, "TargetFriendCode": 200000003, "RequirePibocoin": 100, "RewardGroupId": 1, "VipLevel": 1, "Nickname": "Lin",
        "DrawCount": 10, "TimedDrawEggId": 1, "SupplyTypeId": 1, "GuildName": "灯 & Co = 2", "MailIdList": [1, 2], "AutoCreatePlayer": 1, "Message": "灯下见", "FaceIconId": 1003})");
    wishes.add("BattleRecordId", battle ? battle->battleRecordId : 0);
    // An upgrade is asked for as one step from the present star: a pilot with 3 stars gives
    // FromValue 3 and ToValue 4.
    wishes.add("FromValue", pilot ? pilot->Star : 0);
    wishes.add("ToValue", pilot ? pilot->Star + 1 : 0);
    // The first field goes by a different name from type to type, so it is taken by its place.
    // front() is sound here, since the type has at least the field just found.
    if (type.field("AutoCreatePlayer"))
        wishes.add(type.fields().front().name, "lin"); // a sign-in begins with who it is
    readRecord(wishes, type, data);
}
}

// Sends each row of EVERY_COMMAND in turn to one server, so the state left by earlier commands
// carries over to later ones. The order of the table is therefore part of what is tested.
TEST_F(WithServer, EveryCommandIsAnswered)
{
    signIn();
    // Some commands need something to have happened before; the server says what.
    const std::map<std::string, std::function<std::shared_ptr<IHttpCommandBase>()>> BEFORE{
        {"520", [] { return makeCommand<CmdStartStage>(fill); }},  // no battle
        {"560", [] { return makeCommand<CmdGuildCreate>(fill); }}, // no guild
        {"570", [] { return makeCommand<CmdGuildLeave>(fill); }},  // has one already
    };
    std::vector<std::string> refused;
    for (const CommandRow& row : EVERY_COMMAND) {
        if (std::string_view(row.name) == "CmdGetWorldBossDetail" ||
            std::string_view(row.name) == "CmdPrepareFactionWar")
            waitForBosses();
        // Set directly in the server's account, because the score left by an earlier fight would
        // otherwise count against this one.
        if (std::string_view(row.name) == "CmdPayWorldBossFight") // nothing to repeat at full power
            server.realm.account(account().playerInfo.Id)->notes.set("WorldBossMaxScore", 0);
        std::string outcome = send(row.make(fill));
        // Each command gets one preparation at most. If the second try is refused as well, even
        // with another code of this map, that code stays: FinishCoopFight still says 520 after a
        // stage was started.
        if (const auto before = BEFORE.find(outcome); before != BEFORE.end()) {
            EXPECT_EQ(send(before->second()), "ok");
            // The command is made again instead of sent again, so that fill picks up what the
            // preparation changed, such as the new BattleRecordId.
            outcome = send(row.make(fill));
        }
        // The first three letters, "Cmd", are cut off, so CmdUpgradeShip refused with 503 becomes
        // "UpgradeShip 503".
        if (outcome != "ok") refused.push_back(std::string(row.name).substr(3) + " " + outcome);
    }
    // Not reached yet, taken already, or nobody and nothing of that name.
    const std::vector<std::string> REFUSED{
        // clang-format off
        "GuestLogin 504",
        "IosLogin 504",
        "ActivityPickDepositGift 503",
        "ActivityPayPickDayGift 503", // on the first of a month
        "ActivityRewardDaySingleRecharge 503",
        "ActivityRewardActPibocoinDrawEgg 503",
        "ActivityRewardDailyStage 503",
        "ActivityRewardDailyCashUsage 503",
        "StartCoopStage 503",
        "CoopRevive 502",
        "FinishCoopFight 520", // nobody has begun one
        "StartSpecialEventStageBattleAuto 614",
        "OldHandRewardMission 503",
        "OldHandRewardCompleteGift 503",
        "RedPackPick 503",
        "FinishNewbieDailyMission 503",
        "OrderPayment 503",
        "ValidatePayment 503",
        "GuildSendInvite 570",
        "GuildResponseRequest 503",
        "GuildKickMember 503",
        "GuildSwitchLeader 503",
        "GuildEditMemberRank 503",
        "GuildGetActivityQuestReward 503","GuildStartActivityQuestBonus 578",
        "GuildSupplyReceive 503",
        "GuildStartBattleFrontStage 581",
        "GuildFinishBattleFrontStage 520",
        "GuildReviveBattleFrontUnit 503",
        "GuildXServerWarApply 578",
        "GuildXServerWarGetReward 502",
        "GuildXServerWarAttack 503",
        "BindingInviteCode 502",
        "ResetChallengeStage 503",
        "ResetChallengeUnit 503",
        "ResetChallengePilot 503",
        "FinishExpedition 503",
        "UpgradeUnit 502",
        "UpgradeShip 503",
        "UpgradeShipCaptain 503",
        "PayWorldBossFight 614",
        "PayXServerBossFight 614",
        "PayFactionWarFight 614",
        // clang-format on
    };
    // The vectors are compared element by element, so the list above must follow the order of
    // EVERY_COMMAND. A command that newly succeeds, fails or changes its code shows up here too.
    EXPECT_EQ(refused, REFUSED);
    EXPECT_EQ(server.refusedSignatures, 0);
}

TEST_F(WithServer, AGuestComesBackToWhatHeLeft)
{
    auto enroll = std::make_shared<CmdGuestEnroll>();
    ASSERT_EQ(send(enroll), "ok");
    // Hides the fixture's signIn within this test. Each call fetches a fresh login key and
    // encrypts it together with the credential from the enrolment, so the key has to be answered
    // before the login can be filled in. The command is returned so that it can be sent a second
    // time.
    auto signIn = [&](bool isNew, const std::string& outcome) {
        auto key = std::make_shared<CmdGetLoginKey>();
        key->Data().LoginIdentifier = enroll->Result().LoginIdentifier;
        EXPECT_EQ(send(key), "ok");
        auto login = std::make_shared<CmdGuestLogin>();
        login->Data().LoginIdentifier = enroll->Result().LoginIdentifier;
        login->Data().LoginCredential = Hash::rsaEncrypt(
            enroll->Result().LoginCredential + ";" + key->Result().LoginKey, *GameConfig::RsaPublicKey);
        login->Data().AutoCreatePlayer = isNew;
        login->Data().Nickname = isNew ? "灯 & Lin" : "";
        EXPECT_EQ(send(login), outcome);
        return login;
    };
    signIn(false, "505"); // he has no name yet
    auto login = signIn(true, "ok");
    EXPECT_EQ(send(login), "504") << "a key opens once";
    const InventoryNet& account = *InventoryNet::I();
    EXPECT_EQ(account.playerInfo.Nickname, "灯 & Lin");
    // This is 2^53 + 1, the first whole number a double cannot hold. Read by way of a double it
    // would arrive as 9007199254740992.
    EXPECT_EQ(account.playerInfo.InviteCode, 9007199254740993);
    EXPECT_GT(account.unitGroup.GetNetObjectCount(), 3);

    auto start = makeCommand<CmdStartStage>(fill);
    ASSERT_EQ(send(start), "ok");
    // Larger than 2147483647, so an id squeezed into a signed 32-bit integer on its way would fail
    // here.
    EXPECT_GT(RuntimeDataManager::I()->battleRecord->battleRecordId, 4000000000u);
    const int wins = account.GetStageHistory(10101)->WinCount;
    auto win = makeCommand<CmdWinStage>(fill);
    ASSERT_EQ(send(win), "ok");
    EXPECT_GT(win->Result().RewardExp, 0);
    EXPECT_EQ(account.GetStageHistory(10101)->WinCount, wins + 1);
    EXPECT_EQ(send(win), "520") << "a battle is won once";
    // Signing in loads the account from the server again, so the win counted below is the server's
    // own and not just what the game added up.
    signIn(false, "ok");
    EXPECT_EQ(account.GetStageHistory(10101)->WinCount, wins + 1);

    // A login repeated by the game because its reply is late must still end in "ok", although the
    // same command sent anew was refused above with 504.
    server.troubles.push_back({.command = "Login guestLogin", .late = 30});
    login = signIn(false, "ok"); // the game has asked again
    // No file is attached to this server, so its realm knows nothing of the guest. The handler
    // keeps a reference to it, so requests may come only as long as it lives.
    GameServer next;
    phone.server.serve([&](const Request& request) { return next.play(request); });
    EXPECT_EQ(send(login), say(PopupText::SIGN_IN_EXPIRED)) << "after a restart he is nobody unknown, even if new";
}

// Fills the managers with one player's data, tears them down and signs in as another. Whatever is
// left over from the first would show in the id, the counts or the guild.
TEST_F(WithServer, TheNextPlayerFindsNothingOfTheOneBefore)
{
    signIn();
    send(std::make_shared<CmdGetMailDetail>()); // letters come when they are asked for
    const InventoryNet* account = InventoryNet::I();
    // Copied as plain numbers, because account points to an object that is destroyed further down.
    const int id = account->playerInfo.Id, units = account->unitGroup.GetNetObjectCount();
    // Every group must hold something first, or finding little of it afterwards would prove
    // nothing.
    for (int count : {units, account->pilotGroup.GetNetObjectCount(), account->partyGroup.GetNetObjectCount(),
                      account->shipGroup.GetNetObjectCount(), account->shipCaptainGroup.GetNetObjectCount(),
                      account->itemGroup.GetNetObjectCount(), account->stageHistoryGroup.GetNetObjectCount(),
                      account->mainMissionGroup.GetNetObjectCount(), account->dailyMissionGroup.GetNetObjectCount(),
                      account->mailGroup.GetNetObjectCount(), account->friendInfoGroup.GetNetObjectCount()})
        EXPECT_GT(count, 0);
    EXPECT_TRUE(account->statusInfo.CanPickDayGift());
    EXPECT_EQ(RuntimeDataManager::I()->XServerGuildWarPlanetList.size(), 12u);
    // Leaving and founding anew makes sure he has a guild of his own at the moment the managers
    // go, so the last check of this test has something to find.
    EXPECT_EQ(send(makeCommand<CmdGuildLeave>(fill)), "ok");
    EXPECT_EQ(send(makeCommand<CmdGuildCreate>(fill)), "ok");

    // As the restart does it.
    for (Component* manager :
         std::initializer_list<Component*>{InventoryNet::I(), RuntimeDataManager::I(), GuildManager::I()})
        manager->object().destroy();
    engine.step(0);
    Single<InventoryNet>::forget();
    Single<RuntimeDataManager>::forget();
    Single<GuildManager>::forget();
    server.realm.newbies = true;
    signIn("somebody else");
    // The old pointer is dead since the managers were destroyed, so it has to be fetched again
    // before use.
    account = InventoryNet::I();
    engine.run(0.1);
    EXPECT_TRUE(account->loadFinished);
    EXPECT_NE(account->playerInfo.Id, id);
    EXPECT_LT(account->unitGroup.GetNetObjectCount(), units);
    EXPECT_EQ(account->stageHistoryGroup.GetNetObjectCount(), 0);
    EXPECT_FALSE(GuildManager::I()->MyGuild());
}

TEST_F(WithServer, APurchaseWhoseReplyWasLostIsPaidOnce)
{
    signIn();
    const int cash = InventoryNet::I()->playerInfo.Cash;
    server.troubles.push_back({.command = "Activity buyDayShop", .late = 30});
    auto buy = makeCommand<CmdActivityBuyDayShop>(fill);
    EXPECT_EQ(send(buy), "ok");
    // Two charges would have taken 16000. The game's own figure is enough here, as it comes from
    // the reply that finally arrived.
    EXPECT_EQ(InventoryNet::I()->playerInfo.Cash, cash - 8000);
    ASSERT_EQ(buy->Result().Resources.size(), 1u);
    EXPECT_EQ(buy->Result().Resources[0].Qty, 10);
}

TEST_F(WithServer, AnOverheardPurchaseBuysNothing)
{
    signIn();
    EXPECT_EQ(send(makeCommand<CmdExchangePibo>(fill)), "ok");
    const auto& requests = phone.server.requests(); // also for pictures
    // Searched from the end, so that the latest command is found even when a picture was fetched
    // after it.
    const auto heard = std::find_if(requests.rbegin(), requests.rend(), [](const Request& request) {
        return request.address.find("/Tarvex.php") != std::string::npos;
    });
    ASSERT_NE(heard, requests.rend());
    // A copy, since the next command adds to the list that heard points into.
    const Request purchase = *heard;
    // Another command goes in between, so the purchase is no longer the player's latest request
    // when it is played again.
    EXPECT_EQ(send(makeCommand<CmdStartStage>(fill)), "ok");
    server.play(purchase);
    // The replay went past the game, whose Pibocoin still shows the last regular reply. If the
    // server had carried it out again, the two would differ.
    EXPECT_EQ(server.realm.account(1)->own("Pibocoin"), InventoryNet::I()->playerInfo.Pibocoin);
}

TEST_F(WithServer, TheWorldGoesOnWhenItsServerWasKilled)
{
    const std::string path = phone.userFolder + "/world.db";
    RealmFile file(server.realm, path);
    signIn();
    for (const CommandRow& row : EVERY_COMMAND) send(row.make(fill)); // a full life
    // Set only after the long loop, so this one purchase's save has to bring everything that
    // happened before it to disk as well.
    server.keep = [&](const auto& then) { then(file.save()); };
    auto buy = makeCommand<CmdActivityBuyDayShop>(fill);
    // fill asks for shop 1, which the loop above has already bought; this makes it 2.
    ++buy->Data().ShopId; // the other is sold out
    ASSERT_EQ(send(buy), "ok");
    const Request bought = phone.server.requests().back();

    GameServer next;
    // Opened while the first file is still open and without a last save, as after a kill: only
    // what the purchase itself had saved can be found.
    RealmFile kept(next.realm, path);
    EXPECT_EQ(keptText(next.realm), keptText(server.realm));
    const int id = InventoryNet::I()->playerInfo.Id;
    EXPECT_EQ(next.realm.account(id)->everything().write(), server.realm.account(id)->everything().write());
    // The new server has to give the very reply the old one gave, so the answer must have been
    // kept together with the purchase.
    EXPECT_EQ(next.play(bought).body, server.play(bought).body) << "the reply was lost with the server";
    EXPECT_EQ(next.realm.account(id)->everything().write(), server.realm.account(id)->everything().write())
        << "and nobody pays twice";
    phone.server.serve([&](const Request& request) { return next.play(request); });
    EXPECT_EQ(send(makeCommand<CmdStartStage>(fill)), "ok");
}

TEST_F(WithServer, QuestionsWriteNothingAndOthersMakeNoPurchaseLarger)
{
    const std::string path = phone.userFolder + "/world.db";
    RealmFile file(server.realm, path);
    server.keep = [&](const auto& then) { then(file.save()); };
    signIn();
    // Measures a command by the growth of the write-ahead log, the file SQLite keeps beside the
    // database under the same name with "-wal", to which changes are appended.
    const auto written = [&](const std::shared_ptr<IHttpCommandBase>& command) {
        const size_t before = readFile(path + "-wal")->size();
        EXPECT_EQ(send(command), "ok");
        return readFile(path + "-wal")->size() - before;
    };
    EXPECT_EQ(written(std::make_shared<CmdGetMailOverview>()), 0u);
    EXPECT_EQ(written(makeCommand<CmdGetMailDetail>(fill)), 0u);
    const size_t alone = written(makeCommand<CmdExchangePibo>(fill));
    EXPECT_GT(alone, 0u);
    for (int other = 0; other < 60; ++other) server.realm.player("other " + std::to_string(other), "");
    // Saves the sixty newcomers beforehand, so that their own records are not counted with the
    // purchase measured next.
    ASSERT_TRUE(file.save());
    // Twice the first cost leaves room for some variation, but not for writing all the accounts
    // again, which would be many times as much.
    EXPECT_LE(written(makeCommand<CmdExchangePibo>(fill)), 2 * alone);
}

TEST_F(WithServer, APurchaseCountsOnceItIsOnDisk)
{
    signIn();
    const int cash = InventoryNet::I()->playerInfo.Cash;
    bool isFull = true, isBought = false;
    // Reports failure while isFull is set. It is held by reference, so clearing it later lets the
    // next try through without a new hook.
    server.keep = [&](const auto& then) { then(!isFull); };
    // Run directly instead of through send, because the test has to step in halfway and press the
    // dialog. isBought turns true only when the command succeeds.
    HttpCommandExecuter::ExcuteCmd(
        makeCommand<CmdActivityBuyDayShop>(fill), [&] { isBought = true; }, [](int) {});
    engine.run(1);
    ASSERT_EQ(Dialog::text(), say(PopupText::SERVER_DISK_FULL));
    isFull = false;
    Dialog::press(true); // once more
    engine.run(1);
    EXPECT_TRUE(isBought);
    // Asked for twice, the purchase still costs 8000 once.
    EXPECT_EQ(InventoryNet::I()->playerInfo.Cash, cash - 8000);
}

TEST_F(WithServer, AWorldThatCouldNotBeMadeIsKeptAsSoonAsItCan)
{
    const std::string folder = phone.userFolder + "/later", path = folder + "/world.db";
    // The folder does not exist yet when the file is opened. The same RealmFile must manage later,
    // once the folder is there, and then also save the sign-in that came before.
    RealmFile file(server.realm, path);
    signIn();
    EXPECT_FALSE(file.save());
    makeFolder(folder);
    EXPECT_TRUE(file.save());
    GameServer next;
    const RealmFile kept(next.realm, path);
    ASSERT_TRUE(next.realm.account(1));
    EXPECT_EQ(next.realm.account(1)->everything().write(), server.realm.account(1)->everything().write());
}

TEST_F(WithServer, AWorldWithOneWrongLetterGivesWayToItsGoodCopy)
{
    const std::string path = phone.userFolder + "/world.db";
    {
        RealmFile file(server.realm, path);
        signIn();
        ASSERT_TRUE(file.save());
    }
    std::string bytes = *readFile(path);
    const size_t cash = bytes.find("\"Cash\":\"");
    ASSERT_NE(cash, std::string::npos);
    // The searched text is 8 characters long, so this is the first digit of the amount: 8000 would
    // become 0000. Length and form stay intact, so the text still reads as a good record and only
    // its content is wrong.
    bytes[cash + 8] = '0';
    writeFile(path, bytes);
    GameServer next;
    const RealmFile file(next.realm, path);
    EXPECT_EQ(next.realm.account(1)->own("Cash"), server.realm.account(1)->own("Cash"));

    phone.server.serve([&](const Request& request) { return next.play(request); });
    // With the usual news off, the list holds nothing but the notice about the damaged world: one
    // entry for the first question, none for the second.
    next.realm.hasNews = false;
    const std::vector<std::string>& news = NewsState::I()->UrgentAnnouncementDataList;
    for (const size_t told : {1, 0}) {
        EXPECT_EQ(send(std::make_shared<CmdAnnouncement>()), "ok");
        EXPECT_EQ(news.size(), told) << "players are told of it, once";
    }
}

TEST_F(WithServer, AWorldThatAnOlderProgramHasBegunInTheSameFileStaysApart)
{
    const std::string path = phone.userFolder + "/world.db";
    {
        RealmFile file(server.realm, path);
        signIn();
        ASSERT_TRUE(file.save());
    }
    const std::string other = R"({"records":{"PlayerInfo":{"cells":{"Level":"7"}}}})";
    // The older entries use the same player number, 1, as the account just saved, so mixing the
    // two up would show as level 7 or as a player named Lin.
    Preferences(path).set({{"realm", R"({"players":{"Lin":1}})"}, {"player 1", other}});
    // Twice, because the first round saves again with one more player; the second shows that this
    // save neither took in the older world nor lost the newer one.
    for (int start = 0; start < 2; ++start) {
        GameServer next;
        RealmFile file(next.realm, path);
        EXPECT_FALSE(next.realm.hasPlayer("Lin"));
        EXPECT_EQ(next.realm.account(1)->everything().write(), server.realm.account(1)->everything().write());
        next.realm.player("Odda", "");
        ASSERT_TRUE(file.save());
    }
    EXPECT_EQ(Preferences(path).text("player 1"), other) << "for when the older program comes back";
}

// Here the file holds only the older entries, so they are taken over: level 7 comes from the file,
// while energy, daily missions and guilds, which it lacks, are filled in.
TEST_F(WithServer, PlayersOfOlderVersionsGetWhatWasNotThereYet)
{
    const std::string path = phone.userFolder + "/world.db";
    Preferences(path).set(
        {{"realm", R"({"players":{"Lin":1}})"}, {"player 1", R"({"records":{"PlayerInfo":{"cells":{"Level":"7"}}}})"}});
    server.realm.newbies = true;
    const RealmFile file(server.realm, path);
    const Account& lin = server.realm.player("Lin", "");
    EXPECT_EQ(lin.own("Level"), 7);
    EXPECT_EQ(lin.own("MaxEnergy"), 60);
    EXPECT_FALSE(lin.rows("PlayerDailyMissionInfo").empty());
    EXPECT_EQ(server.realm.guilds.size(), 8u);
    EXPECT_EQ(lin.notes.number("AwaitsLetters"), 0) << "those of newcomers came at the start then";
}

TEST_F(WithServer, TwoGamesThatBeginAtOnceAreTwoGuests)
{
    ASSERT_EQ(send(std::make_shared<CmdGuestEnroll>()), "ok");
    const Request first = phone.server.requests().back(); // the other game says the same, word for word
    // Elsewhere a repeated request gets its old reply back. Enrolment has to be the exception,
    // since two new games cannot be told apart by what they send.
    EXPECT_NE(server.play(first).body, server.play(first).body);
}

TEST_F(WithServer, TheServerBelievesNobodyWithoutTheSalt)
{
    signIn();
    // Changed only after the sign-in, so the renaming is the one request with a wrong signature
    // and the count is exactly 1.
    settings().set("md5_salt", "another");
    EXPECT_EQ(send(makeCommand<CmdChangeName>(fill)), "TEXT_Popup_8");
    EXPECT_EQ(server.refusedSignatures, 1);
    forgetSettings();
}

TEST_F(WithServer, ARequestThatNobodyUnderstandsHarmsNobodyElse)
{
    signIn();
    const std::string data = "nonsense", salt = settings().text("md5_salt");
    // Signed properly over command, method, time and data, joined in that order with the salt at
    // the end. The request thus passes the signature check and fails on its data alone.
    const std::string request =
        "c=Stage&m=startStage&t=1&d=" + data + "&sign=" + Hash::md5("StagestartStage1" + data + salt);
    expectError("no answer to Stage startStage");
    EXPECT_NE(server.answer("/Tarvex.php?p=" + escapeForm(toBase64(request))).body.find("Refused"), std::string::npos);
    EXPECT_EQ(send(makeCommand<CmdStartStage>(fill)), "ok");
}
