#include "online.h"

#include "game/account/guild/guild_manager.h"
#include "game/account/social/social_records.h"

namespace {
using Guild = GuildManager;

class GuildOperations : public Online {
protected:
    void SetUp() override
    {
        GameConfig::EnableOnlineMode = true;
        Guild::I()->onGuildUpdate.add([this] { told += "event "; });
    }
    // The server answers with this member, or refuses with a code.
    void answers(const std::string& member, int code = 0)
    {
        std::string reply = "{\"Status\":\"Ok\"";
        for (const char* method : {"GetGuildDetail", "CreateGuild", "EditDetail", "GuildLevelUp", "KickMember", "EditMemberRank",
                                   "ResponseRequest", "Leave", "SupplyReceive", "RequestJoin", "SwitchLeader", "SearchGuild",
                                   "GetGuildActivityDetail", "StartGuildActivityQuestBonus", "StartGuildBattleFrontBonus",
                                   "GetBattleFrontDetail", "GBFGuildMasterActiveReset", "GuildRecoverXServerBossEnergy"})
            reply += ",\"" + std::string(method) + "\":" + member;
        if (code) reply = "{\"ErrorCode\":" + std::to_string(code);
        phone.server.serve([=](const Request&) { return StandInTransport::Reply{.body = sealed(reply + "}")}; });
    }
    std::string takeTold()
    {
        engine.run(0.3);
        return std::exchange(told, "");
    }
    static void own(int level, std::vector<int> members, std::vector<int> requests = {})
    {
        auto guild = std::make_shared<GuildSlot>();
        guild->m_GuildOverview.emplace().Level = level;
        guild->m_GuildMemberList.emplace();
        for (int code : members) guild->m_GuildMemberList->emplace_back().FriendCode = code;
        guild->m_GuildRequestList.emplace();
        for (int code : requests)
            guild->m_GuildRequestList->emplace_back(std::make_shared<NetFriendInfo>())->FriendCode = code;
        Guild::I()->setMyGuild(guild);
    }
    // "level: members; requests", or "none".
    static std::string guild()
    {
        const auto& guild = Guild::I()->MyGuild();
        if (!guild) return "none";
        std::string text = std::to_string(guild->m_GuildOverview->Level) + ":";
        if (guild->m_GuildMemberList)
            for (const GuildMemberSlot& member : *guild->m_GuildMemberList) text += " " + std::to_string(member.FriendCode);
        text += ";";
        if (guild->m_GuildRequestList)
            for (const auto& player : *guild->m_GuildRequestList) text += " " + std::to_string(player->FriendCode);
        return text;
    }

    std::string told;
    Guild::Done done{[this](bool isDone) { told += isDone ? "yes" : "no"; }};
    Guild::Code code{[this](int code) { told += std::to_string(code); }};
};

const std::string OVERVIEW = R"({"GuildOverview":{"Level":5}})";
const std::string WHOLE = R"({"BattlePoint":"99","GuildOverview":{"Level":5},"GuildMemberList":[["FriendCode"],["7"],["8"]]})";
const std::string NOTHING = R"({"Result":"Ok"})";
}

TEST_F(GuildOperations, TakeOverWhatTheAnswerTellsAndKeepTheRest)
{
    struct {
        const char* name;
        std::function<void(Guild&)> act;
        const std::string& answer;
        std::string with, without, told; // a guild of level 1 with 1 and 2, whom 3 and 4 have asked; or none
    } const cases[] = {
        {"detail", [&](Guild& guild) { guild.GetMyGuildDetail(done); }, WHOLE, "5: 7 8;", "5: 7 8;", "event yes"},
        {"create", [&](Guild& guild) { guild.CreateGuild({}, code); }, NOTHING, "none", "none", "event 0"},
        {"edit", [&](Guild& guild) { guild.EditDetail({}, done); }, NOTHING, "1: 1 2; 3 4", "none", "event yes"},
        {"level", [&](Guild& guild) { guild.LevelUp(done); }, WHOLE, "5: 1 2; 3 4", "5: 7 8;", "event yes"},
        {"kick", [&](Guild& guild) { guild.KickMember(2, done); }, OVERVIEW, "5: 1 2; 3 4", "5:;", "event yes"},
        {"rank", [&](Guild& guild) { guild.EditMemberRank(2, 1, done); }, WHOLE, "5: 7 8; 3 4", "5: 7 8;", "event yes"},
        {"lead", [&](Guild& guild) { guild.SwitchLeader(2, done); }, WHOLE, "5: 7 8; 3 4", "5: 7 8;", "event yes"},
        {"accept", [&](Guild& guild) { guild.AcceptJoinGuild(3, code); }, WHOLE, "5: 7 8; 4", "5: 7 8;", "event 0"},
        {"join", [&](Guild& guild) { guild.RequestJoinGuild(9, code); }, WHOLE, "5: 7 8;", "5: 7 8;", "event 0"},
        {"ask", [&](Guild& guild) { guild.RequestJoinGuild(9, code); }, NOTHING, "1: 1 2; 3 4", "none", "0"},
        {"leave", [&](Guild& guild) { guild.LeaveGuild(done); }, NOTHING, "none", "none", "event yes"},
        {"supply", [&](Guild& guild) { guild.SupplyReceive(1, done); }, NOTHING, "1: 1 2; 3 4", "none", "event yes"},
        {"quests", [&](Guild& guild) { guild.StartActivityQuestBonus(0, done); }, WHOLE, "5: 1 2; 3 4", "5: 7 8;", "event yes"},
        {"front", [&](Guild& guild) { guild.StartGuildBattleFrontBonus(0, done); }, WHOLE, "5: 1 2; 3 4", "5: 7 8;", "event yes"},
        {"reset", [&](Guild& guild) { guild.GuildBattleFrontReset(code); }, WHOLE, "5: 1 2; 3 4", "5: 7 8;", "event 0"},
        {"recover", [&](Guild& guild) { guild.RecoverXServerBossEnergy(9, code); }, WHOLE, "5: 1 2; 3 4", "5: 7 8;", "event 0"},
    };
    for (const auto& [name, act, answer, with, without, expected] : cases) {
        SCOPED_TRACE(name);
        answers(answer);
        own(1, {1, 2}, {3, 4});
        told.clear();
        act(*Guild::I());
        EXPECT_EQ(takeTold(), expected);
        EXPECT_EQ(guild(), with);
        Guild::I()->setMyGuild(nullptr);
        told.clear();
        act(*Guild::I());
        EXPECT_EQ(takeTold(), expected);
        EXPECT_EQ(guild(), without);
    }
    own(1, {1}, {3, 4});
    told.clear();
    Guild::I()->RejectJoinGuild(4, done);
    EXPECT_EQ(takeTold(), "event yes");
    EXPECT_EQ(guild(), "1: 1; 3");
}

TEST_F(GuildOperations, WhatAGuildDoesTogetherIsAskedAnewEachTime)
{
    Guild& guild = *Guild::I();
    answers(R"({"ActivityStatus":{"GuildBattleFrontBonusCount":3},"QuestSetting":{"Id":4},"GuildBattleFrontSetting":{"BattleFrontId":5},
               "GuildResultList":[{"Level":6}]})");
    guild.GetGuildActivityDetail(done);
    EXPECT_EQ(takeTold(), "yes");
    guild.GetGuildBattleFrontDetail(done);
    EXPECT_EQ(takeTold(), "yes");
    ASSERT_TRUE(guild.ActivityStatus && guild.QuestSetting && guild.BattleFrontSetting);
    EXPECT_EQ(guild.ActivityStatus->GuildBattleFrontBonusCount, 3);
    const Guild::Found<std::vector<GuildOverview>> found{[this](const auto* guilds) { told += guilds ? std::to_string(guilds->at(0).Level) : "none"; }};
    guild.SearchGuild(0, 0, "", 0, found);
    EXPECT_EQ(takeTold(), "6");

    answers(NOTHING, 544);
    guild.GetGuildActivityDetail(done);
    EXPECT_EQ(takeTold(), "no");
    EXPECT_FALSE(guild.QuestSetting);
    EXPECT_TRUE(guild.ActivityStatus);
    guild.SearchGuild(0, 0, "", 0, found);
    EXPECT_EQ(takeTold(), "none");
}

TEST_F(GuildOperations, ARefusalChangesNothingButWhetherThereIsAGuild)
{
    answers(NOTHING, 544);
    own(1, {1});
    Guild::I()->BattleFrontSetting = std::make_shared<GuildBattleFrontSetting>();
    told.clear();
    Guild::I()->KickMember(1, done);
    EXPECT_EQ(takeTold(), "no");
    Guild::I()->RequestJoinGuild(9, code);
    EXPECT_EQ(takeTold(), "544");
    Guild::I()->GetGuildBattleFrontDetail(done);
    EXPECT_EQ(takeTold(), "no");
    EXPECT_FALSE(Guild::I()->BattleFrontSetting);
    EXPECT_EQ(guild(), "1: 1;");
    Guild::I()->GetMyGuildDetail(done);
    EXPECT_EQ(takeTold(), "event no");
    EXPECT_EQ(guild(), "none");

    GameConfig::EnableOnlineMode = false;
    const size_t asked = phone.server.requests().size();
    Guild::I()->LeaveGuild(done);
    EXPECT_EQ(takeTold(), "");
    EXPECT_EQ(phone.server.requests().size(), asked);
}
