#include "online.h"

#include "game/account/social/social_records.h"
#include "game/net/guild_manager.h"

namespace {
class GuildOperations : public Online {
protected:
    void SetUp() override
    {
        GuildManager::I()->onGuildUpdate.add([this] { told += "event "; });
    }
    // The server answers with this member, or refuses with a code.
    void answers(const std::string& member, int code = 0)
    {
        // The reply stays without its closing brace until it is served, because a refusal replaces
        // the whole text and both forms need the same ending. Code 544 gives {"ErrorCode":544}.
        std::string reply = "{\"Status\":\"Ok\"";
        // The same member is put under every method name, so one reply suits whichever command is
        // sent. It stays in force until the next call of answers().
        for (const char* method :
             {"GetGuildDetail", "CreateGuild", "EditDetail", "GuildLevelUp", "KickMember", "EditMemberRank",
              "ResponseRequest", "Leave", "SupplyReceive", "RequestJoin", "SwitchLeader", "SearchGuild",
              "GetGuildActivityDetail", "StartGuildActivityQuestBonus", "StartGuildBattleFrontBonus",
              "GetBattleFrontDetail", "GBFGuildMasterActiveReset", "GuildRecoverXServerBossEnergy"})
            reply += ",\"" + std::string(method) + "\":" + member;
        if (code) reply = "{\"ErrorCode\":" + std::to_string(code);
        phone.server.serve([=](const Request&) { return StandInTransport::Reply{.body = sealed(reply + "}")}; });
    }
    // Gives the reply time to arrive, then hands over what was told and empties it for the next
    // operation.
    std::string takeTold()
    {
        engine.run(0.3);
        return std::exchange(told, "");
    }
    // Both lists are created even when empty, so the guild starts with known lists and not with
    // absent ones.
    static void own(int level, std::vector<int> members, std::vector<int> requests = {})
    {
        auto guild = std::make_shared<GuildSlot>();
        guild->m_GuildOverview.emplace().Level = level;
        guild->m_GuildMemberList.emplace();
        for (int code : members) guild->m_GuildMemberList->emplace_back().FriendCode = code;
        guild->m_GuildRequestList.emplace();
        for (int code : requests)
            guild->m_GuildRequestList->emplace_back(std::make_shared<NetFriendInfo>())->FriendCode = code;
        GuildManager::I()->setMyGuild(guild);
    }
    // "level: members; requests", or "none".
    static std::string guild()
    {
        const auto& guild = GuildManager::I()->MyGuild();
        if (!guild) return "none";
        std::string text = std::to_string(guild->m_GuildOverview->Level) + ":";
        // An absent list and an empty one print alike: "5:;" is a guild of level 5 for which
        // neither list has an entry.
        if (guild->m_GuildMemberList)
            for (const GuildMemberSlot& member : *guild->m_GuildMemberList)
                text += " " + std::to_string(member.FriendCode);
        text += ";";
        if (guild->m_GuildRequestList)
            for (const auto& player : *guild->m_GuildRequestList) text += " " + std::to_string(player->FriendCode);
        return text;
    }

    // Shared by the event and both handlers: "event yes" means the event came first, while "yes"
    // alone means there was none.
    std::string told;
    GuildManager::Done done{[this](bool isDone) { told += isDone ? "yes" : "no"; }};
    GuildManager::Code code{[this](int code) { told += std::to_string(code); }};
};

const std::string OVERVIEW = R"({"GuildOverview":{"Level":5}})";
// The member list comes as a table: its first row names the columns and the others hold values, so
// this one gives members 7 and 8. Numbers arrive as strings here.
const std::string WHOLE =
    R"({"BattlePoint":"99","GuildOverview":{"Level":5},"GuildMemberList":[["FriendCode"],["7"],["8"]]})";
// Succeeds without bringing any part of a guild, which shows what an operation changes on its own.
const std::string NOTHING = R"({"Result":"Ok"})";
}

TEST_F(GuildOperations, TakeOverWhatTheAnswerTellsAndKeepTheRest)
{
    // The answer is the same WHOLE in many cases, but operations take different parts of it.
    // "level" takes the level and keeps members 1 and 2; "rank" takes the members too and keeps
    // the requests; "detail" replaces everything, so the requests go. "kick" gets only an
    // overview, so member 2 stays listed.
    struct {
        const char* name;
        std::function<void(GuildManager&)> act;
        const std::string& answer;
        std::string with, without, told; // a guild of level 1 with 1 and 2, whom 3 and 4 have asked; or none
    } const cases[] = {
        {"detail", [&](GuildManager& guild) { guild.GetMyGuildDetail(done); }, WHOLE, "5: 7 8;", "5: 7 8;",
         "event yes"},
        {"create", [&](GuildManager& guild) { guild.CreateGuild({}, code); }, NOTHING, "none", "none", "event 0"},
        {"edit", [&](GuildManager& guild) { guild.EditDetail({}, done); }, NOTHING, "1: 1 2; 3 4", "none", "event yes"},
        {"level", [&](GuildManager& guild) { guild.LevelUp(done); }, WHOLE, "5: 1 2; 3 4", "5: 7 8;", "event yes"},
        {"kick", [&](GuildManager& guild) { guild.KickMember(2, done); }, OVERVIEW, "5: 1 2; 3 4", "5:;", "event yes"},
        {"rank", [&](GuildManager& guild) { guild.EditMemberRank(2, 1, done); }, WHOLE, "5: 7 8; 3 4", "5: 7 8;",
         "event yes"},
        {"lead", [&](GuildManager& guild) { guild.SwitchLeader(2, done); }, WHOLE, "5: 7 8; 3 4", "5: 7 8;",
         "event yes"},
        {"accept", [&](GuildManager& guild) { guild.AcceptJoinGuild(3, code); }, WHOLE, "5: 7 8; 4", "5: 7 8;",
         "event 0"},
        {"join", [&](GuildManager& guild) { guild.RequestJoinGuild(9, code); }, WHOLE, "5: 7 8;", "5: 7 8;", "event 0"},
        {"ask", [&](GuildManager& guild) { guild.RequestJoinGuild(9, code); }, NOTHING, "1: 1 2; 3 4", "none", "0"},
        {"leave", [&](GuildManager& guild) { guild.LeaveGuild(done); }, NOTHING, "none", "none", "event yes"},
        {"supply", [&](GuildManager& guild) { guild.SupplyReceive(1, done); }, NOTHING, "1: 1 2; 3 4", "none",
         "event yes"},
        {"quests", [&](GuildManager& guild) { guild.StartActivityQuestBonus(0, done); }, WHOLE, "5: 1 2; 3 4",
         "5: 7 8;", "event yes"},
        {"front", [&](GuildManager& guild) { guild.StartGuildBattleFrontBonus(0, done); }, WHOLE, "5: 1 2; 3 4",
         "5: 7 8;", "event yes"},
        {"reset", [&](GuildManager& guild) { guild.GuildBattleFrontReset(code); }, WHOLE, "5: 1 2; 3 4", "5: 7 8;",
         "event 0"},
        {"recover", [&](GuildManager& guild) { guild.RecoverXServerBossEnergy(9, code); }, WHOLE, "5: 1 2; 3 4",
         "5: 7 8;", "event 0"},
    };
    // Each operation runs twice, first on a known guild and then without one. In the second run a
    // guild can only come from the answer, so WHOLE gives "5: 7 8;" and NOTHING leaves "none".
    for (const auto& [name, act, answer, with, without, expected] : cases) {
        SCOPED_TRACE(name);
        answers(answer);
        own(1, {1, 2}, {3, 4});
        // Drops whatever setting the guild may have told, so that only the operation itself is
        // judged.
        told.clear();
        act(*GuildManager::I());
        EXPECT_EQ(takeTold(), expected);
        EXPECT_EQ(guild(), with);
        GuildManager::I()->setMyGuild(nullptr);
        told.clear();
        act(*GuildManager::I());
        EXPECT_EQ(takeTold(), expected);
        EXPECT_EQ(guild(), without);
    }
    // The last answer, WHOLE, is still being served, yet rejecting takes nothing from it: level 1
    // and member 1 stay, and only request 4 disappears.
    own(1, {1}, {3, 4});
    told.clear();
    GuildManager::I()->RejectJoinGuild(4, done);
    EXPECT_EQ(takeTold(), "event yes");
    EXPECT_EQ(guild(), "1: 1; 3");
}

TEST_F(GuildOperations, WhatAGuildDoesTogetherIsAskedAnewEachTime)
{
    GuildManager& guild = *GuildManager::I();
    answers(
        R"({"ActivityStatus":{"GuildBattleFrontBonusCount":3},"QuestSetting":{"Id":4},"GuildBattleFrontSetting":{"BattleFrontId":5},
               "GuildResultList":[{"Level":6}]})");
    guild.GetGuildActivityDetail(done);
    // No "event" here, since activity details are kept beside the guild and don't announce a guild
    // update.
    EXPECT_EQ(takeTold(), "yes");
    guild.GetGuildBattleFrontDetail(done);
    EXPECT_EQ(takeTold(), "yes");
    ASSERT_TRUE(guild.ActivityStatus && guild.QuestSetting && guild.BattleFrontSetting);
    EXPECT_EQ(guild.ActivityStatus->GuildBattleFrontBonusCount, 3);
    // Success passes a pointer to the list and failure passes null, so a refused search can be
    // told from one that found nothing.
    const GuildManager::Found<std::vector<GuildOverview>> found{
        [this](const auto* guilds) { told += guilds ? std::to_string(guilds->at(0).Level) : "none"; }};
    guild.SearchGuild(0, 0, "", 0, found);
    EXPECT_EQ(takeTold(), "6");

    answers(NOTHING, 544);
    guild.GetGuildActivityDetail(done);
    EXPECT_EQ(takeTold(), "no");
    // A refusal clears the quest setting but keeps the activity status from the earlier answer.
    EXPECT_FALSE(guild.QuestSetting);
    EXPECT_TRUE(guild.ActivityStatus);
    guild.SearchGuild(0, 0, "", 0, found);
    EXPECT_EQ(takeTold(), "none");
}

TEST_F(GuildOperations, ARefusalChangesNothingButWhetherThereIsAGuild)
{
    answers(NOTHING, 544);
    own(1, {1});
    // Filled in beforehand, so that the refused battle front request has something to clear.
    GuildManager::I()->BattleFrontSetting = std::make_shared<GuildBattleFrontSetting>();
    told.clear();
    GuildManager::I()->KickMember(1, done);
    EXPECT_EQ(takeTold(), "no");
    GuildManager::I()->RequestJoinGuild(9, code);
    EXPECT_EQ(takeTold(), "544");
    GuildManager::I()->GetGuildBattleFrontDetail(done);
    EXPECT_EQ(takeTold(), "no");
    EXPECT_FALSE(GuildManager::I()->BattleFrontSetting);
    EXPECT_EQ(guild(), "1: 1;");
    GuildManager::I()->GetMyGuildDetail(done);
    // Of these refusals, only the one for the guild's own detail removes the guild, and the event
    // is told before the handler hears "no".
    EXPECT_EQ(takeTold(), "event no");
    EXPECT_EQ(guild(), "none");

    GameConfig::EnableOnlineMode = false;
    // Counted beforehand because the earlier requests are still listed. Offline, leaving sends
    // nothing and doesn't even call the handler.
    const size_t asked = phone.server.requests().size();
    GuildManager::I()->LeaveGuild(done);
    EXPECT_EQ(takeTold(), "");
    EXPECT_EQ(phone.server.requests().size(), asked);
}
