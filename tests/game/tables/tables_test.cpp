/*
 * Checks the built tables as a whole: that the ids used elsewhere exist, that the registry's
 * references lead to real files and objects, that the texts are fit to show and that records point
 * at each other. The tests look things up through the static methods of StaticResManager, which
 * the fixture has filled before they start. Most of them go through whole lists, so new records
 * are checked without a change here.
 */
#include "tables_fixture.h"

#include "game/tables/cost_groups.h"
#include "game/tables/expedition_info.h"
#include "game/tables/gift_info.h"
#include "game/tables/guild_info.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

TEST_F(GameTables, AreAllThereWithoutAFault)
{
    // One failure for each problem, so that a single run reports them all.
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    EXPECT_TRUE(manager.loadFinished);

    // Code, and data on servers, use these ids.
    for (int id : {1003, 1004, 1009, 1031, 1032, 1050, 1058, 1062, 1064, 1068, 1071, 1084,
                   1096, 1115, 1121, 1124, 1131, 1132, 1133, 1134, 1139, 1157, 1164, 1188})
        EXPECT_TRUE(StaticResManager::GetInfoByID<CharInfo>(id)) << id;
    for (int id :
         {2001, 2002, 2007, 2009, 2085, 2107, 2121, 2125, 2162, 2197, 2200, 2218, 2220, 2226, 2230, 2238, 2249})
        EXPECT_TRUE(StaticResManager::GetInfoByID<PilotInfo>(id)) << id;
    for (int id : {9998, 9999, 10000, 10101, 10102, 10103, 10106, 10201, 10203, 10406, 20101, 20102, 20103, 60101,
                   90001, 90301, 90302, 100001})
        EXPECT_TRUE(StaticResManager::GetInfoByID<StageInfo>(id)) << id;
    for (int id :
         {3001, 3004, 3007, 3012, 3021, 3027, 3029, 3035, 3036, 3055, 3073, 3075, 3100, 3107, 3113, 3121, 3144, 3146})
        EXPECT_TRUE(StaticResManager::GetInfoByID<ItemInfo>(id)) << id;
    EXPECT_TRUE(StaticResManager::GetInfoByID<ExpeditionInfo>(101));
    EXPECT_TRUE(StaticResManager::GetInfoByID<GuildBattleFrontInfo>(7011));
    EXPECT_EQ(StaticResManager::GetInfoList<VIPInfo>().size(), 21u);
    // front() needs a list that is not empty, and the first row has to be level 1.
    EXPECT_EQ(StaticResManager::GetInfoList<GuildLevelInfo>().front()->guildLevel, 1);
    EXPECT_FALSE(StaticResManager::GetInfoList<GuildSupplyInfo>().empty());
}

// The registry as scenes bring it names every table where it lies.
TEST_F(GameTables, AreWhereTheRegistryLooks)
{
    // Opened with its default place, unlike the fixture's content, which reads build/made. The
    // registry comes from here, the tables it names from there.
    Content authored;
    // Hides the fixture's manager: from here on it is the authored object that is looked at.
    SceneObject* manager = authored.object("managers/StaticResManager");
    ASSERT_TRUE(manager);
    for (const Problem& problem : authored.problems()) ADD_FAILURE() << problem.full();
    StaticResManager& registry = *manager->get<StaticResManager>();
    // Goes through the fields by reflection, so a table added to the registry is checked as well.
    // The cast requires that each field listed here is a DynLoadedInlineRes.
    for (const Field& field : StaticResManager::type().fields()) {
        const auto& reference = *static_cast<const DynLoadedInlineRes*>(field.in(&registry));
        EXPECT_TRUE(content.bytes(reference.assetPath.substr(std::string("Assets/").size()))) << field.name;
        // For raw bytes the file is enough. The other references also need an object of that name
        // below the tables.
        if (reference.assetPath.ends_with(".bytes")) continue;
        SceneObject* table = tables->findChild(reference.assetName);
        ASSERT_TRUE(table) << field.name;
        // The type of resRef says which component the reference can hold. An object with the right
        // name but without such a component fails.
        const Field* held = field.kind->record().field("resRef");
        EXPECT_TRUE(std::ranges::any_of(table->components(), [&](Component* component) {
            return held->kind->reference->accepts(*component);
        })) << field.name;
    }
}

// A kind without a row would behave like a stage of the story.
TEST(BattleKinds, EachHasARowOfItsOwn)
{
    // StageType() just selects the enumeration. The type inside the row is compared because kindOf
    // hands out a row in any case, and a borrowed one bears another type.
    for (const auto& [name, value] : enumerationOf(StageType()).entries)
        EXPECT_EQ(kindOf(StageType(value)).type, StageType(value)) << name;
}

// Everything that the tables say to a player, in both languages.
TEST_F(GameTables, SpeakInWholeSentences)
{
    for (size_t language : {0, 1}) {
        // Has to come before the gathering, since the texts are made in the language that is set
        // at that moment.
        speak(language);
        std::vector<std::string> said;
        // Takes any number of texts and appends them in the order given.
        const auto say = [&](auto... texts) { (said.push_back(std::move(texts)), ...); };

        for (const auto& unit : StaticResManager::GetInfoList<CharInfo>()) {
            say(unit->DisplayName(), unit->SeriesName());
            for (const auto& skill : unit->skillAttacks) say(skill->DisplayName(), skill->DisaplyDetail());
        }
        for (const auto& pilot : StaticResManager::GetInfoList<PilotInfo>()) {
            say(pilot->DisplayName(), pilot->SkillMsg());
            // Two levels far apart, since the numbers put into the text change with the level.
            for (const auto& skill : pilot->passiveSkillInfo)
                say(skill->DisplayName(), skill->GetEffectDesc(1), skill->GetEffectDesc(20));
        }
        for (const auto& ship : StaticResManager::GetInfoList<ShipInfo>())
            say(ship->DisplayName(), ship->SkillDisplayName(), ship->GetSkillEffectDesc(1),
                ship->GetSkillEffectDesc(200), ship->GetLevelupEffectInfo(1), ship->GetLevelupEffectInfo(2));
        for (const auto& captain : StaticResManager::GetInfoList<ShipCaptainInfo>()) {
            say(captain->DisplayName());
            for (const auto& habit : captain->passiveSkillInfo) say(habit->GetEffectDesc(1), habit->GetEffectDesc(4));
        }
        for (const auto& item : StaticResManager::GetInfoList<ItemInfo>())
            say(item->DisplayName(), item->DisplayDetail());
        // Each stage needs a bossModelInfo, which is followed here without a check. A
        // bossAppearDialogId of 0 means that there is no dialog to look up.
        for (const auto& stage : StaticResManager::GetInfoList<StageInfo>()) {
            say(stage->DisplayName(), stage->bossModelInfo->DisplayName());
            for (const StageStarInfo& star : stage->stageStarArray) say(star.DisplayName());
            if (stage->bossAppearDialogId)
                say(TextResLang::get(TextResGroupEnum::PilotStageDialogMsg, stage->bossAppearDialogId));
        }
        for (const auto& chapter : StaticResManager::GetInfoList<ChapterInfo>())
            say(TextResLang::get(TextResGroupEnum::Chapter, chapter->chapterNameId));
        for (const auto& unionInfo : StaticResManager::GetInfoList<CharUnionInfo>()) say(unionInfo->DisplayName());
        for (const auto& errand : StaticResManager::GetInfoList<ExpeditionInfo>())
            say(errand->DisplayTitle(), errand->DisplayDesc());
        for (const auto& chain : StaticResManager::GetInfoList<MainMissionInfo>())
            for (const auto& step : chain->subMissionInfo) say(step.DisplayName());
        for (const auto& mission : StaticResManager::GetInfoList<DailyMissionInfo>()) say(mission->DisplayName());
        for (const auto& mission : StaticResManager::GetInfoList<NewbieDailyMissionInfo>()) say(mission->DisplayName());
        // Both lists hold ids of the same text group, so one loop serves them.
        for (const auto& front : StaticResManager::GetInfoList<GuildBattleFrontInfo>())
            for (const auto* list : {&front->DescNameId, &front->TipsNameId})
                for (int text : *list) say(TextResLang::get(TextResGroupEnum::GuildBattleFrontDesc, text));

        // Without this the checks below would pass on empty tables. It holds for each language, as
        // said starts anew.
        EXPECT_GT(said.size(), 2000u);
        for (const std::string& text : said) {
            EXPECT_FALSE(text.empty());
            // Signs double when a text writes one before a number that brings its own: "+" and
            // "-5" give "+-5".
            for (const char* wrong : {"TEXT_", "???", "{", "}", "++", "--", "+-", "%%"})
                EXPECT_EQ(text.find(wrong), text.npos) << text;
        }
        // Ends after the first language with a failure, so the report does not mix two languages.
        if (testing::UnitTest::GetInstance()->current_test_info()->result()->Failed()) return;
    }
}

// Records point at records, and what many share is one object.
TEST_F(GameTables, AreOneWeb)
{
    const CharInfo* heron = StaticResManager::GetInfoByID<CharInfo>(1003);
    const PilotInfo* tasu = StaticResManager::GetInfoByID<PilotInfo>(2001);
    const ChapterInfo* canyon = StaticResManager::GetInfoByID<ChapterInfo>(401);
    // These compare addresses, not contents: a copy of a record with equal values would fail.
    EXPECT_EQ(tasu->skilledInfo[0].targetChar, heron);
    EXPECT_EQ(canyon->stageModeArray[1].stageInfoArray[0], StaticResManager::GetInfoByID<StageInfo>(20101));
    // Two machines hold the same cost group, so a change to it is seen by both.
    EXPECT_EQ(heron->levelUpCostGroup, StaticResManager::GetInfoByID<CharInfo>(1004)->levelUpCostGroup);
    EXPECT_EQ(heron->GetQualityUpgradeMaterialCost(0)->materialInfo1, StaticResManager::GetInfoByID<ItemInfo>(3001));

    // The tables in which places count find their records although files leave no gaps.
    StageInfoRes* stages = tables->getFirstBelow<StageInfoRes>();
    EXPECT_EQ(stages->getStage(100001), StaticResManager::GetInfoByID<StageInfo>(100001));
    // An id without a record gives null and not the record of a neighbouring place.
    EXPECT_EQ(stages->getStage(600), nullptr);
    EXPECT_EQ(stages->getStage(100002), nullptr);
    EXPECT_EQ(tables->getFirstBelow<NPCInfoRes>()->getNPCInfo(2108)->charInfoId, 2108);
    EXPECT_EQ(tables->getFirstBelow<NPCInfoRes>()->getNPCInfo(2112), nullptr);
}

TEST_F(GameTables, GiveEachMachineThatIsInNoEgg)
{
    // Shards by machine id. A machine that no gift names counts as 0.
    std::map<int, int> shards; // that everybody gets in time
    // Other kinds of gift are passed over. Quantities from both tables add up: 10 from one and 20
    // from the other are enough for a cost of 30.
    const auto count = [&](const ResourceDataSlim& gift) {
        if (gift.ResourceType == ResourceDataEnum::CHAR_SHARD) shards[gift.ResourceId] += gift.Qty;
    };
    for (const auto& level : StaticResManager::GetInfoList<NewbieGiftInfo>())
        std::ranges::for_each(level->rewardItemArray, count);
    // Rewards that require a VIP level do not count, since not everybody gets them.
    for (const auto& day : StaticResManager::GetInfoList<PermanentLoginInfo>())
        for (const auto& gift : day->rewards)
            if (gift.ReqVipLevel == 0) count(gift);
    for (const auto& machine : StaticResManager::GetInfoList<CharInfo>()) {
        // A machine shown in the egg draw has another way to the player, so its gifts need not
        // suffice.
        if (machine->showEggDraw) continue;
        EXPECT_GE(shards[machine->charInfoId], machine->GetShardUnlockCost()) << machine->charInfoId;
    }
}
