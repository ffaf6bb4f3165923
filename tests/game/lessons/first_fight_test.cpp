/*
 * Plays the first battles as a new player would, through the controls on the screen, and waits for
 * each line of the lessons in turn. begin() and launch() bring a test into a running battle, from
 * the sign-in or from the home screen. The steps follow the order of the lessons, since each
 * control is used when its line has been heard. In between, automatic play does the fighting, and
 * pictures are saved along the way.
 */
#include "newcomer_test.h"

#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/text/say.h"
#include "game/tables/stages/stage_info.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

namespace {
class FirstFight : public NewcomerTest {
protected:
    // A failed ASSERT leaves just this method, and the calling test goes on with its next line.
    void begin()
    {
        signIn();
        ASSERT_TRUE(opens("Tarvex_StoryBattleScene"));
        ASSERT_TRUE(waitFor([] { return BattleManager::I()->m_GameState == BattleState::RUNNING; }, 30));
    }
};
}

TEST_F(FirstFight, TeachesEachControlWhenItIsNeeded)
{
    begin();
    ASSERT_TRUE(hears(Says::GOOD_MORNING));
    savePicture("lesson_fight_1");
    goOn(Says::GOOD_MORNING);
    goOn(Says::HOW_TO_MOVE);
    hears(Says::PUSH_TO_WALK);
    savePicture("lesson_fight_2");
    player.drag("Controls/Stick", {60, 60}, 20);
    engine.run(0.5);
    hears(Says::ATTACK);
    savePicture("lesson_fight_3");
    player.hold("Controls/Attack", 10);
    // From here the unit fights by itself, which brings the battle to the next lessons. The test
    // still works the controls that these ask for.
    GameConfigManager::I()->EnableAIPlay = 1;
    hears(Says::USE_YOUR_SKILL, 30);
    savePicture("lesson_fight_4");
    player.hold("Controls/Skill1", 10);
    hears(Says::DASH, 30);
    savePicture("lesson_fight_5");
    player.hold("Controls/Dash", 10);
    hears(Says::STAND_BACK, 60);
    savePicture("lesson_fight_6");
    goOn(Says::STAND_BACK);
    // Takes pictures at intervals while the scene plays. The later loop goes on at 7, so that it
    // doesn't overwrite these.
    for (int i = 0; i < 7; ++i) {
        engine.run(1.5);
        savePicture("film_" + std::to_string(i));
    }
    goOn(Says::IT_PUTS_OUT_LIGHTS);
    savePicture("lesson_fight_7");
    goOn(Says::KEEP_IT_FROM_THE_SWITCH);
    for (int i = 7; i < 12; ++i) savePicture("film_" + std::to_string(i));
    goOn(Says::WE_SAID_TOGETHER);
    goOn(Says::SEE_YOU_AROUND);
    savePicture("lesson_fight_8");
    hears(Says::ONE_DAY_YOU_FLY_LIKE_THEM, 30);
    savePicture("lesson_fight_9");
    goOn(Says::ONE_DAY_YOU_FLY_LIKE_THEM);
    hears(Says::DONE_BACK_ABOARD);
    savePicture("lesson_fight_10");
    follow(Says::DONE_BACK_ABOARD, "Leave");
    EXPECT_FALSE(UITutorSystem::InTutorMode);
    ASSERT_TRUE(opens("Tarvex_MainScene"));
    // Touches again and again until the button is there and accepts it.
    EXPECT_TRUE(waitFor([&] { return touch("MainScene/LevelUp"); })) << "enough for a first upgrade";
    waitForHub();
    engine.run(3);
    savePicture("lesson_home");
}

// A player who quits the first fight starts it again the next time. It can't be lost.
TEST_F(FirstFight, BeginsAnewForWhoLeavesAndIsNeverLost)
{
    begin();
    goOn(Says::GOOD_MORNING);
    // Going to the login scene in mid-battle stands for quitting. Signing in must lead back into
    // the battle instead of the home screen, and GOOD_MORNING must be heard again, although it was
    // already dismissed.
    openScene("Tarvex_LoginScene");
    press("LoginPage/Start");
    press("News/Box/Close");
    press("SignIn/Login");
    ASSERT_TRUE(opens("Tarvex_StoryBattleScene"));
    ASSERT_TRUE(hears(Says::GOOD_MORNING, 40));
    goOn(Says::GOOD_MORNING);
    goOn(Says::HOW_TO_MOVE);
    hears(Says::PUSH_TO_WALK);
    player.drag("Controls/Stick", {60, 60}, 20);
    hears(Says::ATTACK);
    player.hold("Controls/Attack", 10);
    // Taken from the battle that was begun anew. The same unit has to revive after both falls, as
    // the reference is used for each of them.
    UnitAttribCPN& own = BattleManager::I()->PlayerTeamList().front()->attrib();
    // Fells the player's unit and expects it to stand up again while the battle keeps running, so
    // it isn't counted as a defeat. It is called during two different lessons, and each must go on
    // afterwards.
    const auto fall = [&] {
        own.setDead(nullptr);
        ASSERT_TRUE(own.IsDead());
        EXPECT_TRUE(waitFor([&] { return !own.IsDead(); }, 10));
        EXPECT_EQ(BattleManager::I()->m_GameState, BattleState::RUNNING);
        engine.run(0.5); // his controls come back
    };
    fall();
    player.hold("Controls/Attack", 10);
    GameConfigManager::I()->EnableAIPlay = 1;
    hears(Says::USE_YOUR_SKILL, 60);
    fall();
    player.hold("Controls/Skill1", 10);
    hears(Says::DASH, 30);
    player.hold("Controls/Dash", 10);

    // Whoever is so strong that the boss falls before his scene comes home, too.
    hears(Says::STAND_BACK, 60);
    // Goes through a copy of the list, because a death may change the original during the loop.
    // With everyone but the controlled unit dead, the lines about the lights and the switch are
    // left out, and the lesson must go from STAND_BACK straight to the way home.
    for (const Ref<Unit>& unit : std::vector(Unit::livingUnits()))
        if (unit && unit != BattleManager::I()->m_ControlUnit) unit->attrib().setDead(nullptr);
    goOn(Says::STAND_BACK);
    hears(Says::DONE_BACK_ABOARD, 30);
    follow(Says::DONE_BACK_ABOARD, "Leave");
    EXPECT_TRUE(opens("Tarvex_MainScene"));
}

// ---- the stages after it

namespace {
class FirstStages : public NewcomerTest {
protected:
    // Follows the lesson from the home screen into the next stage.
    void launch()
    {
        // The lesson begins some time after the scene has opened, so getThrough() has to wait for
        // tutor mode.
        ASSERT_TRUE(opens("Tarvex_MainScene"));
        ASSERT_TRUE(waitFor([] { return bool(UITutorSystem::InTutorMode); }));
        ASSERT_TRUE(getThrough());
        ASSERT_TRUE(opens("Tarvex_StoryBattleScene"));
        ASSERT_TRUE(waitFor([] { return BattleManager::I()->m_GameState == BattleState::RUNNING; }, 60));
    }
    void takeGift()
    {
        // The results of both touches are ignored, so a stage without a way or a gift passes as
        // well.
        engine.run(3);
        touch("FirstClear/Way/On");
        engine.run(2);
        touch("FirstClear/Gift/Take"); // not each stage has one
    }
    bool isWon()
    {
        // Does more than ask: it turns automatic play on and then waits for the victory. A lost
        // battle shows as false when the time is up.
        GameConfigManager::I()->EnableAIPlay = 1;
        return waitFor([] { return BattleManager::I()->m_GameState == BattleState::WINNING; }, 200);
    }
};
}

TEST_F(FirstStages, ElementsAreTaughtAtTheFirstBlow)
{
    // The lesson ends with a switch between units, so unit 1096 is given and put into the party
    // beforehand. The two tutorials are recorded before launch(), which follows whatever lesson
    // the home screen offers.
    comeHome([](Account& me) {
        me.give({{"CHAR", 1096, 1}});
        me.row("PlayerPartyInfo", 0).set("MemberOneCharInfoId", 1096);
        me.mark(Feature::TUTORIAL, "RecordFlag", DRAW_EGG_TUTOR);
        me.mark(Feature::TUTORIAL, "RecordFlag", TARVEX_PARTY_TUTOR);
    });
    launch();
    ASSERT_TRUE(hears(Says::ATTACK, 30));
    savePicture("lesson_element_1");
    player.hold("Controls/Attack", 5);
    goOn(Says::BADGE_SHOWS_ELEMENT);
    hears(Says::WHAT_BEATS_WHAT);
    savePicture("lesson_element_2");
    goOn(Says::WHAT_BEATS_WHAT);
    goOn(Says::SWITCH_WHEN_OUTMATCHED);
    hears(Says::SWITCH);
    savePicture("lesson_element_3");
    strike("2"); // which is written beside it
    goOn(Says::WELL_SWITCHED);
    hears(Says::ATTACK);
    player.hold("Controls/Attack", 5);
    ASSERT_TRUE(isWon());
    takeGift();
    hears(Says::LOVELY_BACK_ABOARD, 30);
    follow(Says::LOVELY_BACK_ABOARD, "Leave");
    EXPECT_FALSE(UITutorSystem::InTutorMode);

    // The next stage teaches automatic play. The first attempt is lost.
    launch();
    EXPECT_EQ(state().battleStageInfo->stageId, 10102);
    EXPECT_FALSE(Player::find("BattleHUD/Glass/Controls").findChild("Pause")->isActive())
        << "nobody leaves by accident";
    hears(Says::LET_IT_FIGHT_BY_ITSELF);
    savePicture("lesson_auto");
    follow(Says::LET_IT_FIGHT_BY_ITSELF, "Auto");
    EXPECT_FALSE(UITutorSystem::InTutorMode);
    EXPECT_EQ(GameConfigManager::I()->EnableAIPlay, 1);
    constexpr int MORE_THAN_HIS = 9000;
    // Has to be raised before the defeat, so that the text on the losing screen compares 9000 with
    // the party's own strength.
    state().battleStageInfo->recommandBattlePoint = MORE_THAN_HIS;
    for (const Ref<Unit>& unit : std::vector(BattleManager::I()->PlayerTeamList())) unit->attrib().setDead(nullptr);
    ASSERT_TRUE(waitFor([] { return BattleManager::I()->m_GameState == BattleState::LOSING; }, 30));
    engine.run(1);
    EXPECT_TRUE(sees(say(UIText::TOO_LITTLE_POWER, MORE_THAN_HIS, account().GetCurrentPartyBattlePoint())));
    strike("Escape");
    ASSERT_TRUE(opens("Tarvex_MainScene"));
    // The defeat must not count as having learned it: the same stage teaches automatic play once
    // more. This time the key turns it on instead of the button, and the tutorial is passed only
    // after the victory.
    launch();
    hears(Says::LET_IT_FIGHT_BY_ITSELF);
    strike("T");
    EXPECT_EQ(GameConfigManager::I()->EnableAIPlay, 1);
    ASSERT_TRUE(isWon());
    takeGift();
    hears(Says::DONE_BACK_ABOARD, 30);
    follow(Says::DONE_BACK_ABOARD, "Leave");
    EXPECT_FALSE(UITutorSystem::InTutorMode);
    ASSERT_TRUE(opens("Tarvex_MainScene"));
    EXPECT_TRUE(waitFor([] { return account().IsTutorialPassed(AUTO_TUTOR); }));
}

TEST_F(FirstStages, BeginWithATeamThatWinsAlsoForWhoSkipsTheLessons)
{
    signIn(true);
    ASSERT_TRUE(opens("Tarvex_MainScene"));
    waitForHub();
    savePicture("lesson_none");
    // Chooses the stage directly instead of on the map, as no lesson leads there. The panel reads
    // this choice, so it is set before going to it.
    state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(10101);
    UIMiddlePanel::Instance()->GoTo("StageReadyPanel");
    ASSERT_TRUE(waitFor([] { return sees(state().battleStageInfo->DisplayName()); }));
    EXPECT_TRUE(sees(std::to_string(state().battleStageInfo->recommandBattlePoint)));
    savePicture("lesson_none_ready");
    press("Go/Start");
    ASSERT_TRUE(opens("Tarvex_StoryBattleScene"));
    EXPECT_TRUE(isWon());
}
