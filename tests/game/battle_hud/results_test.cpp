#include "game/battle/battle_stand_in.h"
#include "game_test.h"
#include "keep_picture.h"

#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/scene/scenes.h"
#include "engine/ui/button.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/party_records.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/hud/battle_end_panel.h"
#include "game/battle/hud/ui_battle_first_clear_gift_panel.h"
#include "game/battle/hud/ui_winning_panel.h"
#include "game/battle/hud/versus_end_panels.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

DESCRIBE(BattleStandIn) {}

// The panels at the end of a battle.
class Results : public GameTest {
protected:
    // The wait holds until the static tables are loaded. The scene's own LoginPage and Stage are
    // then switched off so they do not mix with the panel under test; the Stage made afterwards is
    // a new object, whose StageInfo the tests alter.
    Results()
    {
        openScene("Tarvex_LoginScene");
        waitFor([] { return StaticResManager::I() && StaticResManager::I()->loadFinished; });
        for (const char* shown : {"LoginPage", "Stage"})
            if (SceneObject* object = World::current().find(shown)) object->setOn(false);
        battle = &BattleStandIn::make();
        stage = &SceneObject::make("Stage").add<StageInfo>();
        stage->stageStarArray.resize(3);
        for (StageStarInfo& star : stage->stageStarArray) star.starType = StarTypeEnum::STAGE_FINISH;
        state().battleStageInfo = stage;
    }
    // Wraps one panel in a sheet with its own canvas: "Won" becomes OnWon.yaml with
    // battle/ends/Won as its only child. That child is returned, not the sheet, so tests clear up
    // through panel.parent().
    SceneObject& show(const std::string& file)
    {
        const std::string sheet = "On" + file;
        pages.put(sheet + ".yaml",
                  "{with: {Canvas: {order: 30}, CanvasScalarAspectRatio: }, children: [{use: battle/ends/" + file +
                      "}]}");
        for (const Problem& problem : pages.problems()) ADD_FAILURE() << problem.full();
        SceneObject& panel = *pages.make(sheet).child(0);
        engine.run(0.1);
        return panel;
    }
    // Hands back the same object that state() now holds, so fields set afterwards still reach the
    // panel, as long as they are set before the event fires.
    template<class Record>
    std::shared_ptr<Record> finish(std::vector<ResourceData> rewards = {})
    {
        auto record = std::make_shared<Record>();
        record->rewardData = std::move(rewards);
        record->isFinished = true;
        state().battleRecord = record;
        return record;
    }
    // The graphics are made at the first picture and kept for later ones. Drawing is on for a
    // single step, which also moves the game on by a sixtieth of a second.
    void save(const std::string& name)
    {
        if (!graphics) graphics = Graphics::offscreen(1280, 720);
        Drawing::setSwitchedOn(true);
        engine.step(1.0 / 60);
        keepPicture(name);
        Drawing::setSwitchedOn(false);
    }

    Content pages{&content};
    std::unique_ptr<Graphics> graphics;
    Ref<BattleManager> battle;
    Ref<StageInfo> stage;
};

// Two entries, so two reward cells; their amounts are the "3" and "12" looked for further down.
static const std::vector<ResourceData> REWARDS{ResourceData::of(ResourceDataEnum::ITEM, 3002, 3),
                                               ResourceData::of(ResourceDataEnum::ITEM, 3005, 12)};

// build/pictures/won.png is for the eye.
TEST_F(Results, VictoryShowsWhatTheServerGaveAndLandsItsStars)
{
    SceneObject& panel = show("Won");
    EXPECT_FALSE(panel.isOn());
    // This record has not been through finish, so nothing here marks it finished and the event
    // must leave the panel off.
    state().battleRecord = std::make_shared<ClientBattleResult>();
    battle->battleWinEvent();
    EXPECT_FALSE(panel.isOn()) << "the answer is not there yet";
    const SceneObject& cells = *panel.findBelow("Cells");
    // The sheet already holds one sample cell, so the rewards are counted as a difference: 3 cells
    // less 1 makes 2.
    const size_t before = cells.childCount();
    EXPECT_EQ(before, 1u) << "what rewards look like, without a server";

    GameConfig::EnableOnlineMode = true;
    const auto record = finish<ClientBattleResult>(REWARDS);
    record->rewardCash = 1250;
    record->rewardExp = 36;
    // One bit for a star, the lowest for Star1: 5 is binary 101, so stars 1 and 3 land and star 2
    // stays off.
    record->starFlag = 5;
    battle->battleWinEvent();
    EXPECT_TRUE(panel.isOn());
    EXPECT_EQ(cells.childCount() - before, 2u);
    const auto star = [&](int number) { return panel.findBelow("Star" + std::to_string(number))->isOn(); };
    // The wait ends as soon as Star1 is on, the moment at which Star3 must still be missing.
    EXPECT_TRUE(waitFor([&] { return star(1); }, 2));
    EXPECT_FALSE(star(3)) << "one after the other";
    engine.run(1);
    EXPECT_TRUE(star(3) && !star(2));
    EXPECT_TRUE(sees("1250") && sees("36"));
    EXPECT_TRUE(sees(stage->stageStarArray[0].DisplayName()));
    save("won");
}

// build/pictures/lost.png is for the eye.
TEST_F(Results, AVictoryLeadsOnWhereAnotherStageFollows)
{
    // The two fortress rows differ only in stageId, so there the id decides; the other rows leave
    // it at 0 and differ by type.
    const struct {
        StageType type;
        int stageId;
        bool leadsOn;
    } STAGES[] = {{StageType::Normal, 0, true},
                  {StageType::FortressStage, 60101, true},
                  {StageType::FortressStage, 60130, false}, // the last wave
                  {StageType::CashStage, 0, false}};
    for (const auto& [type, stageId, leadsOn] : STAGES) {
        stage->stageType = type;
        stage->stageId = stageId;
        SceneObject& panel = show("Won");
        finish<ClientBattleResult>();
        battle->battleWinEvent();
        engine.run(1);
        EXPECT_EQ(panel.findBelow("Leave")->isOn(), leadsOn);
        EXPECT_EQ(sees(say(UILabelText::NEXT_STAGE)), leadsOn);
        EXPECT_TRUE(sees(say(UILabelText::BACK)));
        save("won_" + std::to_string(int(type)));
        // Removes the sheet with its canvas, so the next round's event and text search do not meet
        // the old panel.
        panel.parent()->destroy();
        engine.run(0.1);
    }
}

TEST_F(Results, DefeatIsShownOutsideOfLessonsOnly)
{
    for (const StageType type : {StageType::Tutorial, StageType::Normal}) {
        stage->stageType = type;
        SceneObject& panel = show("Lost");
        battle->battleLoseEvent();
        EXPECT_EQ(panel.isOn(), type != StageType::Tutorial);
        engine.run(1);
        if (panel.isOn()) save("lost");
        panel.parent()->destroy();
        engine.run(0.1);
    }
}

TEST_F(Results, WhoRanOutOfTimeReadsSo)
{
    battle->battleLimitDuration = 90;
    // 60 of 90 seconds is a plain defeat; at 90 the duration equals the limit, and that already
    // counts as time up.
    for (const int seconds : {60, 90}) {
        battle->setBattleDuration(float(seconds));
        SceneObject& panel = show("Lost");
        battle->battleLoseEvent();
        engine.run(0.1);
        EXPECT_EQ(sees(say(UILabelText::TIME_IS_UP)), seconds == 90);
        panel.parent()->destroy();
        engine.run(0.1);
    }
}

TEST_F(Results, NoneIsPromisedAnotherGoWhoHasNoneLeftToday)
{
    GameConfig::EnableOnlineMode = true;
    stage->stageType = StageType::CashStage;
    // With no play left the button stays but cannot be pressed, and a text says why. The challenge
    // stage further down switches the button off altogether.
    for (const int left : {1, 0}) {
        today().StageCashPlayRemainCount = left;
        SceneObject& panel = show("Lost");
        battle->battleLoseEvent();
        engine.run(0.1);
        EXPECT_EQ(panel.findBelow("Again")->get<UIButton>()->isInteractable(), left > 0);
        EXPECT_EQ(sees(say(UIText::BACK_TOMORROW)), left == 0);
        engine.run(1);
        if (left == 0) save("lost_last");
        panel.parent()->destroy();
        engine.run(0.1);
    }
    stage->stageType = StageType::ChallengeStage;
    SceneObject& panel = show("Lost");
    battle->battleLoseEvent();
    engine.run(0.1);
    EXPECT_FALSE(panel.findBelow("Again")->isOn()) << "one a day, and more on its page";
}

// build/pictures/end_*.png are for the eye.
TEST_F(Results, EachModeShowsItsOwnRecordOnly)
{
    // Fires the win event twice: first with an ExpeditionStrikeBattleResult, a type none of the
    // calls below passes, which must not open the panel, then with the panel's own record. That
    // record has to be put into state() again because the foreign one displaced it. The parameter
    // is generic since the record types differ.
    const auto ends = [&](const std::string& file, StageType type, const auto& record,
                          const std::vector<std::string>& texts) {
        stage->stageType = type;
        SceneObject& panel = show(file);
        state().battleRecord = std::make_shared<ExpeditionStrikeBattleResult>();
        battle->battleWinEvent();
        EXPECT_FALSE(panel.isOn()) << file;
        state().battleRecord = record;
        battle->battleWinEvent();
        engine.run(3);
        EXPECT_TRUE(panel.isOn()) << file;
        for (const std::string& text : texts) EXPECT_TRUE(sees(text)) << file << ": " << text;
        save("end_" + file);
        panel.parent()->destroy();
        engine.run(0.1);
    };
    const auto room = finish<NetBattleResult>(REWARDS);
    room->OccupyCount = -1;
    room->waveClear = 17;
    room->rankNumber = 1;
    ends("Room", StageType::NetworkInfiniteStage, room, {"17"});
    const auto front = finish<GuildBattleFrontResult>(REWARDS);
    front->scoreGain = 4321;
    // 4321 is the record's own figure, while 3 is the amount of the first reward.
    ends("Front", StageType::GuildBattleFrontStage, front, {"4321", "3"});
    const auto event = finish<SpecialEventResult>(REWARDS);
    event->damageDeal = 98765;
    ends("Event", StageType::SpecialEventStage, event, {"98765", "12"});
    const auto boss = finish<XServerBossResult>(REWARDS);
    boss->scoreGain = 777;
    ends("WorldBoss", StageType::XServerBossStage, boss, {"777"});
    ends("StarWar", StageType::StarWarStage, finish<ClientBattleResult>(REWARDS), {"3", "12"});
}

TEST_F(Results, AFirstVictoryHasAGiftBeforeTheRest)
{
    SceneObject& panel = show("FirstClear");
    int victories = 0;
    // Taking the gift must fire the win event exactly once, the same event that opens the ordinary
    // victory panel.
    battle->battleWinEvent.add([&] { ++victories; });
    stage->chapterNameId = 2;
    stage->chapterStageNumber = 3;
    panel.setOn(true);
    panel.get<UIBattleFirstClearGiftPanel>()->ShowPanel(REWARDS);
    engine.run(0.5);
    // Half a second in, this tap must not lead on; the same tap 0.8 seconds later does.
    player.tap("Way/On");
    EXPECT_TRUE(panel.findBelow("Way")->isOn()) << "the bar is still filling";
    engine.run(0.8);
    EXPECT_TRUE(sees("9</color>/24") || sees("9/24"));
    save("first_way");
    player.tap("Way/On");
    engine.run(0.4);
    save("first_gift");
    EXPECT_TRUE(panel.findBelow("Place2")->isOn() && !panel.findBelow("Place3")->isOn());
    player.tap("Gift/Take");
    EXPECT_EQ(victories, 1);
    EXPECT_FALSE(panel.isOn());

    // Hard mode goes straight to the gift, with no engine time in between. The panel is switched
    // on again because taking the gift switched it off.
    stage->hardMode = 1;
    panel.setOn(true);
    panel.get<UIBattleFirstClearGiftPanel>()->ShowPanel(REWARDS);
    EXPECT_TRUE(panel.findBelow("Gift")->isOn() && !panel.findBelow("Way")->isOn()) << "only days are counted";
}

// build/pictures/end_raid.png and end_coliseum.png are for the eye.
TEST_F(Results, DuelsEndByWhoWonAndWhy)
{
    SceneObject& raid = show("Expedition");
    raid.setOn(true);
    auto& strike = *raid.get<UIExpeditionResultPanel>();
    const struct {
        bool isWin, isRevenge;
        const char* title;
    } cases[] = {
        {true, false, "RaidWon"}, {true, true, "PaidBack"}, {false, true, "NotPaidBack"}, {false, false, "RaidLost"}};
    for (const auto& at : cases) {
        strike.SetupPanel(at.isWin, 41, at.isWin ? 3 : -2, at.isRevenge);
        // The titles are compared as pointers, not as text. That works because both loops read the
        // same table and its four literals differ.
        for (const auto& other : cases)
            EXPECT_EQ(raid.findBelow(other.title)->isActive(), other.title == at.title)
                << at.title << ' ' << other.title;
        EXPECT_EQ(raid.findBelow("Rise")->isOn(), at.isWin) << "a fall is never shown";
    }
    strike.SetupPanel(true, 41, 3, true);
    // Three lists in a row, of two, one and one items: a later list replaces the earlier one. The
    // second cell must still exist but be off, or the first list would show through.
    strike.SetupItemList_Revenge(REWARDS);
    strike.SetupItemList_Revenge({REWARDS[0]});
    strike.SetupItemList_Expedition({REWARDS[1]});
    const SceneObject& cells = *raid.findBelow("Spoils")->findBelow("Cells");
    EXPECT_TRUE(cells.child(0)->isOn() && !cells.child(1)->isOn());
    engine.run(0.5);
    save("end_raid");
    raid.parent()->destroy();
    engine.run(0.1);

    SceneObject& coliseum = show("Coliseum");
    coliseum.setOn(true);
    coliseum.get<UIPVPResultPanel>()->SetupPanel(true, 12, 2);
    std::vector<PvpTeamUnitSlot> team(3);
    for (size_t i = 0; i < team.size(); ++i) team[i].CharInfoId = 1003 + int(i), team[i].Level = 20, team[i].Star = 2;
    coliseum.get<UIPVPResultPanel>()->SetRewardList(team);
    engine.run(0.5);
    EXPECT_TRUE(sees("15") && sees("12"));
    save("end_coliseum");
    player.tap("Coliseum/Leave");
    EXPECT_EQ((*UITransitionManager::m_TransitionParam)->m_FadePanelName, "ColiseumPanel");
}
