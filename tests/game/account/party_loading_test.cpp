/*
 * Follows which skills an account holds in memory while its party and ship change.
 * StartLoadPartyRes begins the work, events of the party group and the player and the current
 * TeamShipId steer it, and EndLoadPartyRes or the end of the account lets everything go.
 * HeavySkill counts its loads and releases, and used() turns the counts into a text after giving
 * the engine time to act. The isThere flags decide when a load is done.
 */
#include "account_fixture.h"

#include "game/assets/bundles/report_progress.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/skills/skill_info.h"

namespace {
// A skill of a unit or ship that loads slowly and counts its uses.
class HeavySkill : public SkillInfo {
public:
    int loads = 0;
    // Goes up with loadRes and down with freeRes, so 1 means one holder; loads keeps growing and
    // reveals repeated loading.
    int uses = 0;
    bool isThere = false;

    Task loadRes() override
    {
        ++loads, ++uses;
        // Holds a Ref and not this, because the skill may be destroyed while the task waits. A
        // skill that is gone ends the wait.
        const auto isLoaded = [skill = Ref<HeavySkill>(this)] { return !skill || skill->isThere; };
        co_await until(isLoaded);
    }
    void freeRes() override { --uses; }
    bool isLoadResFinish() const override { return isThere; }
    void collectLoadResProgress(ReportProgressResult& result) const override
    {
        // Half done until isThere is set, which gives the 0.5 that the first test expects.
        result.Add(object().name(), {[this] { return isThere ? 10 : 5; }, [] { return 10; }});
    }

    DESCRIBED(HeavySkill, SkillInfo)
};
DESCRIBE(HeavySkill) {}

struct PartyLoading : AccountTest {
    void SetUp() override
    {
        AccountTest::SetUp();
        for (int id : {1001, 1002, 1003}) {
            StaticResManager::GetInfoByID<CharInfo>(id)->skillAttacks = {makeSkill(id)};
            own(account->unitGroup, &NetUnitInfo::CharInfoId, id);
        }
        for (int id : {5001, 5002}) {
            StaticResManager::GetInfoByID<ShipInfo>(id)->shipSkillInfo = {{makeSkill(id)}};
            own(account->shipGroup, &NetShipInfo::ShipInfoId, id);
        }
        party = own(account->partyGroup, &NetPartyInfo::PartyGroupId, 0);
        party->LeaderCharInfoId = 1001;
        GameConfigManager::I()->TeamShipId = 5001;
    }
    HeavySkill* makeSkill(int id)
    {
        return skills[id] = &SceneObject::makeTemplate(toText(id), &tables).add<HeavySkill>();
    }
    template<class T>
    std::shared_ptr<T> own(NetObjectGroup<T>& group, int T::*key, int id)
    {
        // The caller's pointer and the group share the record, so tests can change the party later
        // through it.
        auto record = std::make_shared<T>();
        (*record).*key = id;
        group.UpdateNetObject(record);
        return record;
    }
    void lead(int unitId)
    {
        // Writing the field raises no event by itself; without the trigger the account would not
        // look at the new leader.
        party->LeaderCharInfoId = unitId;
        account->partyGroup.TriggerInfoUpdated();
    }
    // "1001 5001" for what is in use; each was loaded once for that.
    std::string used()
    {
        engine.run(0.1);
        std::string text;
        // The map is sorted by id, which fixes the order of the text. A count other than 1 gets a
        // "!", so a double load fails the comparison.
        for (const auto& [id, skill] : skills)
            if (skill->uses) text += (text.empty() ? "" : " ") + toText(id) + (skill->uses == 1 ? "" : "!");
        return text;
    }
    std::map<int, HeavySkill*> skills;
    std::shared_ptr<NetPartyInfo> party;
};
}

TEST_F(PartyLoading, WaitsForTheUnitsAndThenFollowsTheParty)
{
    EXPECT_TRUE(account->IsLoadPartyResFinish());
    EXPECT_FALSE(account->GetLoadPartyResProgress());
    // The second start must not load again, or used() would show "!".
    account->StartLoadPartyRes();
    account->StartLoadPartyRes();
    EXPECT_FALSE(account->IsLoadPartyResFinish());
    EXPECT_EQ(account->GetLoadPartyResProgress()->progressRate(), 0.5f);
    EXPECT_EQ(used(), "1001 5001");
    skills[1001]->isThere = true;
    EXPECT_TRUE(account->IsLoadPartyResFinish()) << "nobody waits for the ship";

    // The player changes his team faster than anything can load.
    for (int i = 0; i < 10; ++i) {
        lead(1001 + i % 3);
        own(account->unitGroup, &NetUnitInfo::CharInfoId, 1001 + i % 3); // as the server sends them again
        engine.step(0.1);
    }
    // The party now needs 1003 and 5001, but 1003 is not loaded, so the units used before are kept
    // until it is.
    lead(1003);
    EXPECT_EQ(used(), "1001 1002 1003 5001") << "nobody goes before the others are there";
    for (const auto& [id, skill] : skills) skill->isThere = true;
    EXPECT_EQ(used(), "1003 5001");
    // 1003 moves from the leader's seat to the next one. The final sum of 3 loads shows that it
    // was not loaded anew.
    party->MemberOneCharInfoId = 1003;
    lead(0);
    EXPECT_EQ(used(), "1003 5001") << "another seat";
    EXPECT_EQ(skills[1001]->loads + skills[1002]->loads + skills[1003]->loads, 3);
}

TEST_F(PartyLoading, TakesTheShipThatIsChosenAndLeavesNothingBehind)
{
    for (const auto& [id, skill] : skills) skill->isThere = true;
    account->StartLoadPartyRes();
    EXPECT_EQ(used(), "1001 5001");
    GameConfigManager::I()->object().destroy(); // the scene ends, and the next one has its own settings
    EXPECT_EQ(used(), "1001 5001");
    // Looking for the ship must not create new settings by itself; the call to I() below does
    // that.
    EXPECT_FALSE(GameConfigManager::IsValid());
    GameConfigManager::I()->TeamShipId = 5002;
    EXPECT_EQ(used(), "1001 5002");
    account->playerInfo.PartyGroupId = 9;
    account->playerInfo.infoUpdated();
    EXPECT_EQ(used(), "5002") << "there is no such party";

    // Set without an event, so the party is valid again when lead(1002) fires. Nothing is loaded
    // then because loading has ended.
    account->playerInfo.PartyGroupId = 0;
    account->EndLoadPartyRes();
    lead(1002);
    EXPECT_EQ(used(), "");
    // The account goes before the engine has run again, so a load that has just begun must be
    // released too.
    account->StartLoadPartyRes();
    account->object().destroy();
    EXPECT_EQ(used(), "");
}
