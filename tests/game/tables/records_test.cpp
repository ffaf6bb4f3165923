/*
 * Builds table records in code, sets just the fields that a rule reads, and checks what the
 * records answer at and beyond the ends of their ranges. The records hang below one room object,
 * which the fixture destroys after each test. The tests of captains and missions also fill the
 * player's account, reached through InventoryNet::I(), because those rules join table records with
 * what the player holds.
 */
#include "tables_fixture.h"

#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/account/roster/net_ship_info.h"
#include "game/tables/cost_groups.h"
#include "game/tables/gift_info.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/skills/attack_hit_info.h"
#include "game/tables/skills/buff_info.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/skills/skill_patterns.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

struct Records : testing::Test {
    // This body runs before the members are destroyed, so the engine is still there to take a last
    // step, of no time, after the room is destroyed.
    ~Records() override
    {
        room.destroy();
        engine.step(0);
    }
    // Each record gets an object of its own below the room, so destroying the room is enough to
    // clear them up. The reference must not be used after that.
    template<class T>
    T& make()
    {
        return SceneObject::makeTemplate("record", &room).add<T>();
    }
    // The engine has to stay above the room: members are initialised in the order they are
    // declared, and the room's object is made with the engine already there.
    Engine engine;
    SceneObject& room = SceneObject::makeTemplate("records");
};

TEST_F(Records, PriceWhatAPlayerRaises)
{
    CharInfo& unit = make<CharInfo>();
    EXPECT_EQ(unit.GetLevelUpCashCost(1), 0) << "without a cost group";
    LevelUpCostGroup& costs = make<LevelUpCostGroup>();
    costs.cashCostArray = {10, 20, 30};
    unit.levelUpCostGroup = &costs;
    unit.starShardCost = {5, 6, 7};
    // Levels count from 1, so level 1 pays the first entry, 10, and level 3 the last, 30. Levels 0
    // and 4 lie outside the list and cost nothing.
    for (auto [level, cost] : {std::pair{0, 0}, {1, 10}, {3, 30}, {4, 0}})
        EXPECT_EQ(unit.GetLevelUpCashCost(level), cost) << level;
    // Stars count from 0, unlike levels: star 0 pays the first entry, 5, and star 3 is already
    // past the end.
    for (auto [star, cost] : {std::pair{-1, 0}, {0, 5}, {2, 7}, {3, 0}})
        EXPECT_EQ(unit.GetStarUpgradeShardCost(star), cost) << star;
    // The price does not simply rise with the level: 59 costs 15, 60 falls back to 4, and 65 costs
    // 8.
    for (auto [level, cost] : {std::pair{0, 4}, {4, 4}, {59, 15}, {60, 4}, {64, 4}, {65, 8}})
        EXPECT_EQ(unit.GetGemLevelUpCost(level), cost) << level;

    PilotPassiveSkillInfo& skill = make<PilotPassiveSkillInfo>();
    skill.skillCostType = PilotPassiveSkillInfo::CostType::MID;
    for (auto [level, cost] : {std::pair{0, 0}, {1, 4}, {19, 360}, {20, 0}})
        EXPECT_EQ(skill.GetLevelUpSkillPointCost(level), cost) << level;
}

TEST_F(Records, GradeQualitiesVipLevelsAndUnions)
{
    // Most pairs stand on both sides of a border: 2 gives frame 1 and 3 gives frame 2. Too low a
    // quality still gets the first frame, but one above 32 gets 0.
    for (auto [quality, frame] : {std::pair{-1, 1}, {2, 1}, {3, 2}, {11, 3}, {17, 4}, {18, 5}, {32, 6}, {33, 0}})
        EXPECT_EQ(CharInfo::GetDisplayQualityIndex(quality), frame) << quality;
    for (auto [level, frame] : {std::pair{0, 1}, {1, 2}, {5, 2}, {6, 3}, {20, 5}, {21, 0}})
        EXPECT_EQ(VIPInfo::GetDisplayframeIndex(level), frame) << level;

    CharUnionInfo& friends = make<CharUnionInfo>();
    EXPECT_EQ(friends.GetAttribByLevel(3), 0);
    friends.bonusBattlePoint = {10, 20, 30};
    // Star 1 takes the first bonus. Stars outside the list are held to its ends: 0 gets 10 and 9
    // gets 30.
    for (auto [star, bonus] : {std::pair{0, 10}, {1, 10}, {2, 20}, {3, 30}, {9, 30}})
        EXPECT_EQ(friends.GetAttribByLevel(star), bonus) << star;

    // The answers do not follow from the names: a PISTOL_2H is not two weapons, and a BOW counts
    // as melee.
    EXPECT_FALSE(CharBaseInfo::isTwoWeaponOnHandType(WeaponType::PISTOL_2H));
    EXPECT_EQ(CharBaseInfo::getWeaponDamageType(WeaponType::CLAW_2H), DamageType::PHY_MELEE);
    EXPECT_EQ(CharBaseInfo::getWeaponDamageType(WeaponType::BOW), DamageType::SP_MELEE);
    EXPECT_EQ(CharBaseInfo::getWeaponDamageType(WeaponType::LASER_CANNON), DamageType::NONE);
}

TEST_F(Records, SkillsFollowTheirOwnersLevel)
{
    LearnSkillPatternInfo& pattern = make<LearnSkillPatternInfo>();
    pattern.reqCharLevel = 10;
    pattern.extendLevelForm = LearnSkillPatternInfo::ExtendLevelEnum::CHAR_LEVEL_INTERVAL;
    pattern.incReqCharLevel = 5;
    // The skill starts at level 1 when the owner reaches 10 and gains one for every 5 levels more,
    // up to the given maximum. An owner of 40 would have 1 + 30 / 5 = 7 and is held to 4.
    for (auto [owner, level] : {std::pair{9, 0}, {10, 1}, {14, 1}, {15, 2}, {40, 4}})
        EXPECT_EQ(pattern.getSkilllevel(owner, 4), level) << owner;
    int owner = -1;
    // The way back: skill level 3 needs an owner of 10 + 2 * 5 = 20. A level above the maximum is
    // refused, and the 20 left in owner is overwritten with 0.
    EXPECT_TRUE(pattern.getReqCharLevel(3, 4, owner));
    EXPECT_EQ(owner, 20);
    EXPECT_FALSE(pattern.getReqCharLevel(5, 4, owner));
    EXPECT_EQ(owner, 0);
    // With no interval there is nothing to divide by, and the maximum is reached at once.
    pattern.incReqCharLevel = 0;
    EXPECT_EQ(pattern.getSkilllevel(10, 4), 4);
}

TEST_F(Records, FindTheirPlaceById)
{
    NPCInfoRes& table = make<NPCInfoRes>();
    for (int id : {2003, 2001}) {
        table.npcInfoArray.push_back(&make<NPCInfo>());
        table.npcInfoArray.back()->charInfoId = id;
    }
    // Sorting gives every id from the lowest to the highest a place: 2001 and 2003 make three
    // places, and the one for 2002 stays null.
    table.sortnpcInfoArray();
    ASSERT_EQ(table.npcInfoArray.size(), 3u);
    EXPECT_EQ(table.getNPCInfo(2001)->charInfoId, 2001);
    EXPECT_EQ(table.getNPCInfo(2002), nullptr);
    for (int id : {2000, 2004, -5}) EXPECT_EQ(table.getNPCInfo(id), nullptr) << id;

    // The array now holds a null as well as a second 2001. Laid out again, the ids would need
    // three places, so a size of four shows that it was left as it was.
    table.npcInfoArray.push_back(&make<NPCInfo>());
    table.npcInfoArray.back()->charInfoId = 2001;
    table.sortnpcInfoArray();
    EXPECT_EQ(table.npcInfoArray.size(), 4u) << "two of one id: nothing moves";
}

TEST_F(Records, LoadWhatABattleNeeds)
{
    // Counts its uses and takes a chosen number of frames to load, so that the order of loading
    // can be seen from outside.
    struct Part : IStoreAssetPath {
        Task loadRes() override
        {
            ++uses;
            for (int i = 0; i < frames; ++i) co_await nextFrame();
            loaded = true;
        }
        void freeRes() override { --uses; }
        void addLoadResRefCount() override { ++uses; }
        bool isLoadResSuccess() const override { return loaded; }
        bool isLoadResFinish() const override { return loaded; }
        bool isLoadResInProgress() const override { return uses > 0 && !loaded; }
        void collectLoadResProgress(ReportProgressResult&) const override {}
        int frames = 0, uses = 0;
        bool loaded = false;
    };
    Part quick, slow, slower;
    slow.frames = 1, slower.frames = 3;
    // The slow part stands first on purpose: were the parts loaded one after another, the first
    // step would begin only that one. The null must be passed over.
    const MultiStoreAssetPath::Members parts{&slow, nullptr, &quick, &slower};
    Task load = MultiStoreAssetPath::multiLoadRes(parts);
    load.step();
    EXPECT_EQ(slow.uses + quick.uses + slower.uses, 3) << "all begin at once";
    // The quick part, which waits for no frame, is loaded by now; the group is still in progress
    // because of the other two.
    EXPECT_TRUE(MultiStoreAssetPath::multiIsLoadResInProgress(parts));
    EXPECT_FALSE(MultiStoreAssetPath::multiIsLoadResFinish(parts));
    // The slowest part needs three frames; the limit keeps a load that hangs from blocking the
    // test.
    for (int i = 0; i < 10 && !load.finished(); ++i) load.step();
    EXPECT_TRUE(load.finished() && MultiStoreAssetPath::multiIsLoadResSuccess(parts));

    // A unit loads its pictures, its model and its skills; an enemy no pictures.
    CharInfo& unit = make<CharInfo>();
    NPCInfo& enemy = make<NPCInfo>();
    // Members are compared by address, so the list has to point at the unit's own fields.
    EXPECT_EQ(unit.resRefToLoad(), (MultiStoreAssetPath::Members{&unit.headIconRef, &unit.cardGraphicRef}));
    EXPECT_TRUE(enemy.resRefToLoad().empty());
    enemy.skillAttacks = {&make<SkillInfo>()};
    EXPECT_EQ(enemy.resRefToLoad().size(), 1u);
}

// A captain shortens the cool-down of his ship.
TEST_F(Records, CaptainsHurryTheirShip)
{
    auto& captains = make<ShipCaptainInfoRes>();
    ShipCaptainInfo& captain = make<ShipCaptainInfo>();
    captain.shipCaptainInfoId = 6001;
    captains.shipCaptainInfoArray = {&captain};
    using Skill = ShipCaptainPassiveSkillInfo;
    // Gives the captain one more passive skill, with one amount for each level of that skill. The
    // order of the calls matters, because the captain's stars open the skills by their position.
    const auto habit = [&](Skill::EffectType type, int shipId, std::vector<int> amounts) {
        Skill& skill = make<Skill>();
        for (int amount : amounts)
            skill.passiveSkillInfo.push_back(
                {Skill::TargetType::SHIP, shipId, type, Skill::EffectParaType::PLAIN, amount});
        captain.passiveSkillInfo.push_back(&skill);
    };
    habit(Skill::EffectType::SHIP_SKILL_CD, 7, {5, 10, 50});
    habit(Skill::EffectType::SHIP_SKILL_DAMAGE, 7, {100, 200, 300});
    habit(Skill::EffectType::SHIP_SKILL_DURATION, 8, {3});
    // The calculations below are given just the captain's id, so the tables in the room must be in
    // a registry before they can find his record.
    SceneObject::make("registry").add<StaticResManager>().useTables(room);
    engine.run(0.1);

    ShipInfo& ship = make<ShipInfo>();
    ship.shipInfoId = 7;
    ship.shipSkillBaseCooldown = 60;
    ship.shipSkillQualityCooldownReduce = 5;
    // Each step of quality takes 5 off the base: 60 - 4 * 5 = 40.
    EXPECT_EQ(CalcCoolDown(ship, 4, 0), 40);
    EXPECT_EQ(CalcCoolDown(ship, 4, 6001), 40) << "a captain who is not aboard";

    auto held = std::make_shared<NetShipCaptainInfo>();
    held->ShipCaptainInfoId = 6001;
    InventoryNet::I()->shipCaptainGroup.AddNetObject(held);
    struct Row {
        int star, coolDown, damage;
    };
    // Star 1 opens the first skill, 40 - 5 = 35, and star 2 the second, damage 100. At star 4 both
    // use their second amount and at star 6 their third, where 40 - 50 is held at 0. The third
    // skill is for ship 8 and changes nothing here.
    for (auto [star, coolDown, damage] : {Row{0, 40, 0}, {1, 35, 0}, {2, 35, 100}, {4, 30, 200}, {6, 0, 300}}) {
        held->Star = star;
        EXPECT_EQ(CalcCoolDown(ship, 4, 6001), coolDown) << star;
        EXPECT_EQ(GetSKillModifier(ship, 6001), (std::array{0, damage})) << star;
    }
    ship.shipInfoId = 9;
    EXPECT_EQ(CalcCoolDown(ship, 0, 6001), 60) << "the habits belong to another ship";
    // The captain still has six stars, but no skill is left for them to open.
    captain.passiveSkillInfo.clear();
    EXPECT_EQ(GetSKillModifier(ship, 6001), (std::array{0, 0}));
}

TEST_F(Records, MissionsCountInTheAccount)
{
    InventoryNet& account = *InventoryNet::I();
    account.playerInfo.Level = 7;
    for (int id = 1; id <= 4; ++id) {
        auto unit = std::make_shared<NetUnitInfo>();
        // Stars are 1 to 4, qualities 2, 4, 6 and 8, and levels 1, 0, 1, 0, so each kind of count
        // below picks different units.
        unit->Star = id, unit->Quality = 2 * id, unit->Level = id % 2;
        unit->CharInfoId = id;
        account.unitGroup.AddNetObject(unit);
    }
    auto stage = std::make_shared<NetStageInfo>();
    stage->StageId = 612;
    account.stageHistoryGroup.AddNetObject(stage);

    using Type = MainMissionInfo::MainMissionType;
    MainMissionInfo& mission = make<MainMissionInfo>();
    mission.subMissionInfo.resize(2);
    mission.subMissionInfo[1].reqCount = 612;
    mission.missionTypePara = 3;
    struct Row {
        Type type;
        int current, required;
    };
    // Units 1 and 3 have a level and count as unlocked. Stars of at least 3 belong to units 3 and
    // 4, qualities of at least 3 to units 2, 3 and 4, whatever their level. For STAGE_FINISH the
    // 612 is the stage's id, so one finish is required. An unknown type counts nothing.
    for (auto [type, current, required] : {Row{Type::STAGE_FINISH, 0, 1},
                                           {Type::PLAYER_LEVEL, 7, 612},
                                           {Type::CHAR_UNLOCK_COUNT, 2, 612},
                                           {Type::CHAR_STAR_COUNT, 2, 612},
                                           {Type::CHAR_QUALITY_COUNT, 3, 612},
                                           {Type(99), 0, 612}}) {
        mission.missionType = type;
        EXPECT_EQ(GetCurrentCount(mission, 1), current) << nameOf(type);
        EXPECT_EQ(mission.GetReqCount(1), required) << nameOf(type);
        // The index is checked before the type: even STAGE_FINISH requires 0 here, not 1.
        EXPECT_EQ(GetCurrentCount(mission, 2) + mission.GetReqCount(2) + mission.GetReqCount(-1), 0) << "past the end";
    }
    mission.missionType = Type::STAGE_FINISH;
    // A stage record without wins did not count above; five wins count as one finish.
    stage->WinCount = 5;
    EXPECT_EQ(GetCurrentCount(mission, 1), 1);
}

TEST_F(Records, ChaptersAndCompoundsPassOverWhatIsTooShort)
{
    ChapterInfo& chapter = make<ChapterInfo>();
    chapter.stageModeArray.resize(3);
    for (auto [group, boxes] : {std::pair{0, 4}, {1, 2}, {2, 3}}) {
        chapter.stageModeArray[size_t(group)].hardMode = group > 0;
        chapter.stageModeArray[size_t(group)].starRewardItems.resize(size_t(boxes));
    }
    // Box 2 of the hard mode is missing in the first hard group, which has two boxes, so it comes
    // from the next. Box 3 is in neither, and the normal group, which has four, must not supply
    // it.
    EXPECT_EQ(chapter.GetRewardItem(1, 2), &chapter.stageModeArray[2].starRewardItems[2]);
    EXPECT_EQ(chapter.GetRewardItem(1, 3), nullptr);
    EXPECT_EQ(chapter.GetRewardItem(0, -1), nullptr);

    SlotItemCompoundInfoRes& rules = make<SlotItemCompoundInfoRes>();
    // The plain lookup takes the first row of an item, 9 for 3001. Raising quality passes over
    // rows with 0 in the middle, so 3001 needs 4, and 3002 cannot be raised.
    rules._slotItemCompoundInfoArray = {{3001, 0, 9}, {3001, 3002, 4}, {3002, 0, 9}};
    EXPECT_EQ(rules.getSlotItemCompoundInfo(3001)->_reqCounter, 9);
    EXPECT_EQ(rules.upQualityReqJiSiCardCount(3001), 4);
    EXPECT_FALSE(rules.canUpQuality(3002));
}

TEST_F(Records, LevelsAdjustTheEventsOfASkill)
{
    struct Case {
        int bonus, para, result;
    };
    // Two percentages are multiplied, not added: 20 and 10 give 120 * 110 / 100 - 100 = 32. In the
    // last case 101 * -1 / 100 is -1.01, which loses its fraction, so the result is -101 and not
    // -102.
    for (auto [bonus, para, result] :
         {Case{0, -30, -30}, {10, 20, 32}, {-100, 70, -100}, {-150, 50, -175}, {-101, 1, -101}}) {
        SkillLevelInfo level{.damagePara1 = bonus, .damagePara3 = bonus, .rangeAdd = 2};
        SkillEvent event{.para1 = para, .para3 = para, .paraEulerAngles = {1, 2, 3}};
        EXPECT_EQ(level.adjustDamagePara1(event), result) << bonus;
        EXPECT_EQ(level.adjustDamagePara3(event), result) << bonus;
        // This parameter is a plain sum, and the range is added to the third angle alone: 3 + 2 =
        // 5.
        EXPECT_EQ(level.adjustAddPara1(event), para + bonus);
        EXPECT_EQ(level.adjustDamageEulerAngles(event), Vector3(1, 2, 5));
    }

    SkillEventInfo& skill = make<SkillEventInfo>();
    BuffInfo &own = make<BuffInfo>(), &ofLevel = make<BuffInfo>();
    // Levels count from 1. The first has no buff of its own and leaves the event's; the second
    // replaces it.
    skill.levelInfoArray = {{}, {&ofLevel}};
    skill.events = {{.eventTime = 0.4f, .paraBuffInfo = &own}, {.eventTime = 0.2f}};
    EXPECT_EQ(skill.levelInfo(1)->adjustBuffInfo(skill.events[0]), &own);
    EXPECT_EQ(skill.levelInfo(2)->adjustBuffInfo(skill.events[0]), &ofLevel);
    for (int level : {-1, 0, 3}) EXPECT_FALSE(skill.levelInfo(level)) << level;
    // The events are not in order of time, so the latest has to be searched for, not read from the
    // end.
    EXPECT_FLOAT_EQ(skill.lastEventTime(), 0.4f);
}

TEST_F(Records, PainDefenceChoosesHowAHitIsTaken)
{
    AttackHitInfo& blow = make<AttackHitInfo>();
    EXPECT_FALSE(blow.getHitData(0));
    blow.painGrade = 3;
    blow.hitDataArray = {{.painGrade = 9}, {.painGrade = 2}, {.painGrade = 1}};
    // What defence leaves of the blow's grade is the grade of the entry taken: 3 - 1 = 2 and 3 - 2
    // = 1. With 3 or 4 left no entry fits, and the first is taken.
    for (auto [defence, taken] : {std::pair{-1, 0}, {0, 0}, {1, 1}, {2, 2}})
        EXPECT_EQ(blow.getHitData(defence), &blow.hitDataArray[size_t(taken)]) << defence;
    // Defence equal to the blow's grade leaves nothing, so there is no hit to show.
    EXPECT_FALSE(blow.getHitData(3));
}
