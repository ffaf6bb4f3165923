/*
 * Feeds hand-written JSON replies to network commands and checks both the verdict and what the
 * reply leaves in the command's Result() or in the shared RuntimeDataManager and InventoryNet.
 * Every test goes through read(), which files the member under the command's own method name.
 * Several commands get one reply after another, so many expectations rest on what an earlier reply
 * left, and changing the order of the reads changes their meaning.
 */
#include "online.h"

#include "every_command.h"
#include "game/account/events/activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/social/announcement_data.h"

namespace {
// What a command makes of its member of a reply: "ok", "refused" or "error".
std::string read(IHttpCommandBase& cmd, const std::string& member)
{
    try {
        Json reply = Json::object();
        reply.add(cmd.MethodName(), Json::parse(member));
        return cmd.HandleCommandResult(reply) ? "ok" : "refused";
    } catch (const std::exception&) {
        return "error";
    }
}
}

// Some operations send the guild, some only say that all went well, and some must send it.
TEST_F(Online, GuildsAreReadAsEachOperationNeedsThem)
{
    // Tables come as rows whose first row names the columns, so the list in FULL has no members
    // but still makes the guild complete. HALF has no list at all.
    const std::string HALF = R"({"BattlePoint":5,"GuildOverview":{"Id":1}})",
                      FULL = R"({"BattlePoint":5,"GuildOverview":{"Id":1},"GuildMemberList":[["Level"]]})";
    // The verdicts follow the order of the reads below: HALF, FULL, "Ok", "No" and an empty
    // member. CmdGuildCreate, for one, takes "Ok" in place of a guild but refuses "No".
    struct {
        std::shared_ptr<IHttpCommandBase> cmd;
        std::string half, full, done, other, empty;
    } const CASES[] = {
        {std::make_shared<CmdGuildCreate>(), "refused", "ok", "ok", "refused", "refused"},
        {std::make_shared<CmdGuildLevelUp>(), "ok", "ok", "ok", "ok", "ok"},
        {std::make_shared<CmdGuildGetDetail>(), "refused", "ok", "error", "error", "error"},
        {std::make_shared<CmdGuildGetDetailById>(), "refused", "ok", "refused", "refused", "refused"},
        {std::make_shared<CmdGuildRequestJoin>(), "refused", "ok", "ok", "ok", "refused"},
        {std::make_shared<CmdGuildKickMember>(), "ok", "ok", "ok", "ok", "ok"},
        {std::make_shared<CmdGuildSearch>(), "refused", "refused", "refused", "refused", "refused"},
    };
    for (const auto& row : CASES) {
        SCOPED_TRACE(row.cmd->MethodName());
        EXPECT_EQ(read(*row.cmd, HALF), row.half);
        EXPECT_EQ(read(*row.cmd, FULL), row.full);
        EXPECT_EQ(read(*row.cmd, R"({"Result":"Ok"})"), row.done);
        EXPECT_EQ(read(*row.cmd, R"({"Result":"No"})"), row.other);
        EXPECT_EQ(read(*row.cmd, "{}"), row.empty);
    }
    CmdGuildCreate create;
    read(create, FULL);
    EXPECT_TRUE(create.Result().m_GuildDetail);
    // This reply is accepted without a guild, and the guild read before must go, or it would pass
    // for the new answer.
    read(create, R"({"Result":"Ok"})");
    EXPECT_FALSE(create.Result().m_GuildDetail);
}

TEST_F(Online, TheFrontEndMaySendTheGameOn)
{
    const std::string here = GameConfig::FrontEndServerUrl, there = R"({"NextVersionServerUrl":"http://next/?"})";
    CmdGetServerStatus status;
    // Being sent to the address already in use is no redirect.
    EXPECT_EQ(read(status, R"({"NextVersionServerUrl":")" + here + "\"}"), "ok");
    EXPECT_FALSE(status.Result().NeedRedirect);
    EXPECT_EQ(read(status, there), "ok");
    EXPECT_TRUE(status.Result().NeedRedirect);
    EXPECT_TRUE(status.Serialize().starts_with("http://next/?p="));

    CmdGetPatchServer patch; // goes on in any case
    EXPECT_EQ(read(patch, there), "ok");
    EXPECT_TRUE(patch.Result().NeedRedirect);
    EXPECT_EQ(read(patch, R"({"VersionInfo":{"ABVersion":7}})"), "ok");
    EXPECT_FALSE(patch.Result().NeedRedirect);
    EXPECT_EQ(patch.ServerConfigResult.ABVersion, 7);

    const RuntimeDataManager& state = *RuntimeDataManager::I();
    EXPECT_EQ(read(status, R"({"ServerList":[["Id"],["1"]]})"), "refused") << "without a version";
    EXPECT_EQ(read(status, R"({"VersionInfo":{},"ServerList":[["Id","OrderIndex"],["1","5"],["2","3"]]})"), "ok");
    // An empty list is accepted but does not replace the two servers read before, as the size
    // below shows.
    EXPECT_EQ(read(status, R"({"VersionInfo":{},"ServerList":[]})"), "ok");
    ASSERT_EQ(state.ServerList.size(), 2u);
    // Servers are sorted by OrderIndex, not by arrival: server 2 with 3 comes before server 1 with
    // 5.
    EXPECT_EQ(state.ServerList[0].Id, 2);
}

TEST_F(Online, StrangersAreRecommendedOnce)
{
    InventoryNet& account = *InventoryNet::I();
    // The player is 1, a friend 2 and somebody waiting for an answer 3, so only 4 is a stranger
    // below.
    account.playerInfo.FriendCode = 1;
    auto add = [](NetObjectGroup<NetFriendInfo>& group, int code) {
        auto player = std::make_shared<NetFriendInfo>();
        player->FriendCode = code;
        group.AddNetObject(player);
    };
    add(account.friendInfoGroup, 2);
    add(account.friendRequestInfoGroup, 3);
    CmdFriendSystem cmd;
    cmd.Data().Type = FriendSysData::FriendRequestType::GetRecommandList;
    EXPECT_EQ(
        read(
            cmd,
            R"({"PlayerFriendRecommandInfo":[{"FriendCode":1},{"FriendCode":2},{"FriendCode":3},{"FriendCode":4},{"FriendCode":4,"Level":9}]})"),
        "ok");
    const auto& strangers = RuntimeDataManager::I()->FriendRecommandInfoGroup;
    ASSERT_EQ(strangers.GetNetObjectCount(), 1);
    // Code 4 came twice and is kept once, with the later Level.
    EXPECT_EQ(strangers.GetNetObject(4)->Level, 9);

    cmd.Data().Type = FriendSysData::FriendRequestType::AcceptFriendRequest;
    cmd.Data().TargetFriendCode = 3;
    EXPECT_EQ(cmd.ErrorCodeToString(533), "TEXT_Popup_45") << "the other's list is full";
    EXPECT_EQ(read(cmd, "{}"), "ok");
    EXPECT_EQ(account.friendRequestInfoGroup.GetNetObjectCount(), 0);
    // Codes begin at 10 to stay clear of those above. The loop counts the list itself, so it ends
    // at 50 whether or not accepting added a friend.
    for (int code = 10; account.friendInfoGroup.GetNetObjectCount() < 50; ++code) add(account.friendInfoGroup, code);
    EXPECT_EQ(cmd.ErrorCodeToString(533), "TEXT_Popup_44") << "the own list is full";
}

TEST_F(Online, MailsThatWereTakenAreGoneAndNoLongerUnread)
{
    InventoryNet& account = *InventoryNet::I();
    CmdGetMailDetail page;
    read(page, R"({"PlayerMailInfo":[["Id"],["1"],["2"],["3"],["4"]]})");
    // Three mails are taken while the count is only 1. Plain subtraction would give -2, but the
    // count stops at 0.
    account.mailCountHist = 1;
    CmdGetMailItem take;
    EXPECT_EQ(read(take, R"({"ConsumeMail":[["MailId"],["1"],["2"],["3"]]})"), "ok");
    EXPECT_EQ(account.mailGroup.GetNetObjectCount(), 1);
    EXPECT_EQ(account.mailCountHist, 0);
}

TEST_F(Online, OldAnnouncementsStayUntilThereAreNewOnes)
{
    const RuntimeDataManager& state = *RuntimeDataManager::I();
    CmdAnnouncement poll;
    read(poll,
         R"({"AdHocAnnouncement":[["PlayerName"],["Tasu"],["Korrin"]],"UrgentAnnouncement":["closing at three"]})");
    // A table with nothing but column names brings no ad hoc announcements, so the two old ones
    // stay. The urgent list is replaced even by an empty one.
    EXPECT_EQ(read(poll, R"({"AdHocAnnouncement":[["PlayerName"]],"UrgentAnnouncement":[]})"), "ok");
    ASSERT_EQ(state.AdHocAnnouncementDataList.size(), 2u);
    EXPECT_EQ(state.AdHocAnnouncementDataList[0].PlayerName, "Korrin") << "the newest first";
    EXPECT_TRUE(state.UrgentAnnouncementDataList.empty());
}

TEST_F(Online, RankingsKeepTheFirstOfEachPlaceAndBeginAnew)
{
    CmdGetRankInfo players;
    // An entry may hold its numbers directly or inside RankInfo. Place 4 comes in both forms and
    // the first wins, with Score 9; place 5 makes the second entry.
    EXPECT_EQ(
        read(players,
             R"({"TopRank":[{"RankInfo":{"Rank":4,"Score":9}},{"Rank":4,"Score":1},{"Rank":5}],"MyRank":{"Rank":7}})"),
        "ok");
    EXPECT_EQ(players.Result().RankNetGroup.GetNetObjectCount(), 2);
    EXPECT_EQ(players.Result().RankNetGroup.GetNetObject(4)->Score, 9);
    EXPECT_EQ(read(players, "{}"), "ok");
    EXPECT_EQ(players.Result().RankNetGroup.GetNetObjectCount(), 0);
    EXPECT_EQ(players.Result().MyRank.Rank, -1);
    EXPECT_EQ(read(players, R"({"TopRank":[5]})"), "error");

    CmdGetRankInfo guilds;
    guilds.Data().Type = RankingType::GuildBattlePointRank;
    read(guilds, R"({"TopRank":[{"Rank":1}]})");
    EXPECT_EQ(guilds.Result().GuildRankNetGroup.GetNetObjectCount(), 1);
    EXPECT_EQ(guilds.Result().RankNetGroup.GetNetObjectCount(), 0);

    CmdGetRankPrizeInfo prizes;
    prizes.Data().Type = RankingType::PvpRank;
    // Prizes are joined into bands by RankFrom alone. The rows 1 to 1, 1 to 1 and 1 to 3 make one
    // band with 100, 1 and 5, which keeps the RankTo of its first row, 1. The row 2 to 10 makes
    // the second band.
    read(prizes,
         R"({"RankPrize":[["RankFrom","RankTo","Qty"],["1","1","100"],["1","1","1"],["2","10","50"],["1","3","5"]]})");
    const auto& bands = RuntimeDataManager::I()->PvpRankPrizeList;
    ASSERT_EQ(bands.size(), 2u);
    EXPECT_EQ(bands[0].ResourceDataList.size(), 3u);
    EXPECT_EQ(bands[0].RankTo, 1);

    CmdGetWorldBossDetail boss;
    // The second round sends Score 1 for the same place. Were the group not emptied in between,
    // the rule that the first of a place wins would leave Score 0.
    for (int time = 0; time < 2; ++time)
        read(boss, R"({"EndTime":"early","TimeSlotDetail":{"EndTime":"late"},"TopRank":[{"Rank":1,"Score":)" +
                       std::to_string(time) + "}]}");
    EXPECT_EQ(boss.Result().EndTime, "late");
    EXPECT_EQ(boss.Result().RankNetGroup.GetNetObject(1)->Score, 1);
    EXPECT_EQ(read(boss, "{}"), "error");
}

TEST_F(Online, DecidedFightsComeInOrderAndStayAsTheyWere)
{
    const std::string team = R"({"TeamDetail":[["CharInfoId","BattlePoint"],["7","100"],["8","50"]]})";
    CmdPvpGetDetail ladder;
    // Enemies are sorted by rank, so 3 comes first. The history has the newest first, which moves
    // time 0 to the second place. Times may be text or numbers.
    EXPECT_EQ(
        read(
            ladder,
            R"({"DefendTeam":{},"EnemyData":[{"PlayerRank":15},{"PlayerRank":3},{"PlayerRank":9}],"BattleHistory":[{"HistoryTime":"0"},{"HistoryTime":300}]})"),
        "ok");
    EXPECT_EQ(ladder.Result().m_EnemyData[0].PlayerRank, 3);
    EXPECT_EQ(ladder.Result().m_BattleHistory[1].HistoryDateTime, Date(1970, 1, 1, 8));
    EXPECT_EQ(read(ladder, R"({"DefendTeam":{},"BattleHistory":[{}]})"), "error");
    EXPECT_EQ(read(ladder, "{}"), "refused");

    CmdPvpActionAttack attack;
    // Both teams have two members, and each turn costs the side that loses it one of them. Turns
    // one and three take both defenders and turn two an attacker, so nobody is left to defend in
    // the fourth.
    EXPECT_EQ(read(attack,
                   R"({"BattleResult":{"WinSide":0,"AttackTeam":)" + team + R"(,"DefendTeam":)" + team +
                       R"(,"TurnDetail":[["WinSide","DamageReceive"],["0","30"],["1","50"],["0","10"],["0","10"]]}})"),
              "ok");
    const PvpBattleResult& fight = *attack.Result().m_BattleResult;
    EXPECT_EQ(fight.m_WinSide, PvpBattleResult::SideFlag::ATTACK_TEAM);
    expectError("回合列表不正確"); // the defenders are gone before the last turn
    fight.PrintDebugMessage();
    EXPECT_EQ(fight.m_AttackTeam.m_TeamList[0].BattlePoint, 100);

    CmdStartFactionWarFight start;
    // A reply without units is refused before it leaves a battle record.
    EXPECT_EQ(read(start, R"({"BattleRecordId":5,"CharInfoIds":[]})"), "refused");
    EXPECT_FALSE(RuntimeDataManager::I()->battleRecord);
    EXPECT_EQ(read(start, R"({"BattleRecordId":5,"CharInfoIds":[1,2]})"), "ok");
    EXPECT_EQ(RuntimeDataManager::I()->battleRecord->battleRecordId, 5u);
    // Two ids came, yet the array has three places, so its size is not the number of ids.
    EXPECT_EQ(RuntimeDataManager::I()->battleUnitArray.size(), 3u) << "the server's line-up, not the one on screen";

    GetFactionWarDetailResult war;
    war.TeamALevel = 2;
    war.TeamAScore = 2750;
    EXPECT_FLOAT_EQ(war.TeamAPercent(), 0.5);
    // The largest argument must give the largest int and not overflow into a negative one.
    EXPECT_EQ(war.GetMaxHp(INT_MAX), INT_MAX);
    CmdGetWorldBossSeasonHeroList heroes;
    read(heroes, R"({"TopRank":[{"RankInfo":{"Rank":-2147483648}}]})");
    EXPECT_TRUE(heroes.Result().RankNetGroup.GetNetObject(INT_MIN));
}

TEST_F(Online, RewardsAndCountsMustBeThere)
{
    CmdWinStage win;
    EXPECT_EQ(read(win, R"({"RewardCash":5})"), "error");
    CmdStartStageAuto sweep;
    EXPECT_EQ(
        read(
            sweep,
            R"({"AutoResultArray":[{"RewardCash":"5","RewardExp":1,"RewardItemArray":{}},{"RewardCash":6,"RewardExp":1}]})"),
        "ok");
    ASSERT_EQ(sweep.Result().AutoStageResultArray.size(), 2u);
    EXPECT_EQ(sweep.Result().AutoStageResultArray[1].RewardCash, 6);
    EXPECT_EQ(read(sweep, "{}"), "ok");
    EXPECT_TRUE(sweep.Result().AutoStageResultArray.empty());

    CmdRedPack packets;
    packets.Data().Mode = RedPackData::CmdMode::GetDayPickedCount;
    EXPECT_EQ(read(packets, R"({"Result":"3"})"), "ok");
    // A missing count is an error and leaves the 3 read before.
    EXPECT_EQ(read(packets, "{}"), "error");
    EXPECT_EQ(RuntimeDataManager::I()->RedPackDayPickedCount, 3);

    CmdExchangePibo exchange;
    exchange.Data().RequestType = ExchangePiboData::ExchangeType::Goldcoin;
    EXPECT_EQ(exchange.MethodName(), "goldCoinToPiboCoin");
    // A type without a method gives an empty name and does not throw.
    exchange.Data().RequestType = ExchangePiboData::ExchangeType(8);
    EXPECT_EQ(exchange.MethodName(), "");
}
