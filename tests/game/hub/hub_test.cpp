/*
 * Plays the hub as a player would: opens the scene, taps buttons by their path and waits until a
 * screen has arrived or a text can be seen. Tests prepare the account in InventoryNet and the
 * shared data in RuntimeDataManager, then raise infoUpdated where an open screen has to take
 * notice. Time passes only while the engine runs, so each wait is also a step of the game. Nearly
 * all of it is offline; the last test signs in to the test server.
 */
#include "game/hub_test.h"

#include "engine/animation/animator.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/text/format.h"
#include "engine/ui/control.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/social/announcement_data.h"
#include "game/account/tutor_flag.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/battle/units/unit.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/net_request_manager.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "game/ui/social/news_panel.h"
#include "texts/PopupText.h"

#include <random>

namespace {
class Hub : public HubTest {
protected:
    void SetUp() override
    {
        // Goes offline before the account is first asked for, so that the tests start without a
        // server.
        GameConfig::EnableOnlineMode = false;
        InventoryNet::I();
    }
    static UIMiddlePanel& screens() { return *UIMiddlePanel::Instance(); }
    // Finds a screen by the name of its object. The hub must be open and the name must exist, as
    // nothing is checked on the way.
    UIFadePanel* panel(const std::string& name)
    {
        return engine.world().find("Hub")->findBelow(name)->get<UIFadePanel>();
    }
    // Leaving the home screen can leave no main camera at all, hence the check for null.
    bool standsInHangar() { return Camera::main() && Camera::main()->isActiveAndEnabled(); }
};
std::string popupText(int index) { return TextResLang::get(TextResGroupEnum::Popup, index); }
}

// ---- from screen to screen

TEST_F(Hub, EveryWayLeadsBackTheSameWay)
{
    openHub();
    ASSERT_EQ(shown(), "IndexPanel");
    EXPECT_TRUE(standsInHangar());
    screens().ShowPanel(panel("ShopPanel"));
    EXPECT_TRUE(standsInHangar()) << "until the shop covers it";
    ASSERT_TRUE(arrives("ShopPanel"));
    // The camera of the hangar goes off shortly after the shop has arrived, not in the same
    // moment.
    EXPECT_TRUE(waitFor([&] { return !standsInHangar(); }, 0.2));
    EXPECT_TRUE(sees(TextResLang::get(TextResGroupEnum::PanelTitleText, 66)));
    screens().ShowPanel(panel("MailPanel"));
    screens().ShowPanel(panel("GuildPanel")); // refused while the mail screen is still opening
    screens().BackToLastPanel();              // so is this
    ASSERT_TRUE(arrives("MailPanel"));
    // Showing the present screen again must not add it to the way back, or the first Back would
    // lead from the mail to the mail.
    screens().ShowPanel(panel("MailPanel"));
    go("TitleBar/Back", "ShopPanel");
    go("TitleBar/Back", "IndexPanel");
    EXPECT_TRUE(standsInHangar());
    EXPECT_FALSE(sees(TextResLang::get(TextResGroupEnum::PanelTitleText, 66)));

    screens().ShowPanel(panel("ShopPanel"));
    ASSERT_TRUE(arrives("ShopPanel"));
    // Forgets the shop on the way, so that a single step back from the mail ends at the home
    // screen.
    screens().ShowPanelWithCleanStack(panel("MailPanel"));
    ASSERT_TRUE(arrives("MailPanel"));
    screens().BackToLastPanel();
    ASSERT_TRUE(arrives("IndexPanel"));
}

TEST_F(Hub, WhoeverHurriesThroughTenScreensComesBackTheSameWay)
{
    openHub();
    // The shop comes twice, so the way back has to remember visits and not just names.
    const char* names[] = {"ShopPanel", "MailPanel",    "GuildPanel",      "FriendPanel",  "StagePanel",
                           "ShopPanel", "RankingPanel", "TarvexListPanel", "DrawEggPanel", "MissionPanel"};
    std::vector<std::string> way{"IndexPanel"};
    for (const char* name : names) {
        // Requests made during a transition are refused, so each is repeated until the name
        // changes, which happens as soon as the screen starts to open. The pauses run from 0 to
        // 0.06 seconds in turn, so that requests fall into different moments of the transitions.
        for (int tries = 0; shown() != name; ++tries) {
            screens().ShowPanel(panel(name));
            engine.run(0.01 * (tries % 7));
        }
        way.push_back(name);
    }
    while (way.size() > 1) {
        way.pop_back();
        const std::string before = shown();
        // Stops at the first change of screen; one more request might take a further step and
        // leave `way` behind. Each new name must equal the end of `way`, down to the home screen.
        for (int tries = 0; shown() == before; ++tries) {
            screens().BackToLastPanel();
            engine.run(0.01 * (tries % 5));
        }
        ASSERT_EQ(shown(), way.back());
    }
}

TEST_F(Hub, AScreenThatCannotStayLeavesAsSoonAsItMay)
{
    openHub();
    screens().ShowPanel(panel("ShopPanel"));
    // Asked for while the shop is still opening. The wish is not lost: the shop stays for now and
    // then gives way to the home screen without another call.
    screens().LeavePanel(panel("ShopPanel"));
    EXPECT_EQ(shown(), "ShopPanel");
    EXPECT_TRUE(arrives("IndexPanel"));
}

TEST_F(Hub, ABattleComesBackToTheScreenThatItNames)
{
    // The parameter must be set before the hub opens, which is when it is used. The name is found
    // regardless of upper and lower case.
    UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("stagepanel", "NextStage");
    openHub();
    EXPECT_EQ(shown(), "StagePanel");
    // The home screen was not visited in this hub, yet it lies below the named screen.
    screens().BackToLastPanel();
    EXPECT_TRUE(arrives("IndexPanel"));

    UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("NoSuchPanel");
    openHub();
    EXPECT_EQ(shown(), "IndexPanel") << "nobody is left in an empty hub";

    UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("StagePanel");
    // During a lesson the hub starts at the home screen, even if the named screen exists.
    UITutorSystem::InTutorMode = true;
    openHub();
    EXPECT_EQ(shown(), "IndexPanel");
}

// ---- the home screen

TEST_F(Hub, EachButtonLeadsSomewhere)
{
    openHub();
    const std::pair<const char*, const char*> ways[] = {
        {"Launch", "StagePanel"},
        {"Modes", "SearchPanel"},
        {"Bar/Units", "TarvexListPanel"},
        {"Bar/Pilots", "PilotListPanel"},
        {"Bar/Ships", "ShipListPanel"},
        {"Bar/Eggs", "DrawEggPanel"},
        {"Bar/Shop", "ShopPanel"},
        {"Bar/Missions", "MissionPanel"},
        {"Bar/Guild", "GuildPanel"},
        {"Bar/Friends", "FriendPanel"},
        {"Bar/Mail", "MailPanel"},
        {"Bar/Settings", "PlayerDetailPanel"},
        {"PlayerInfo/Face", "PlayerDetailPanel"},
        {"Events/SignIn", "LoginBonusPanel"},
    };
    for (const auto& [button, screen] : ways) {
        player.tap(button);
        ASSERT_TRUE(arrives(screen)) << button;
        player.tap("TitleBar/Back");
        ASSERT_TRUE(arrives("IndexPanel")) << button;
    }
    // The name of the present screen would not tell whether it is open, so the object itself is
    // checked. It has to be closed before the buttons below can be used again.
    player.tap("Events/EventCenter"); // it lies over the home screen
    EXPECT_TRUE(engine.world().find("Hub")->findChild("EventCenter")->isActive());
    player.tap("EventCenter/Close");
    go("Bar/Settings", "PlayerDetailPanel");
    player.tap("Options/Game/Credits");
    // The text may need a while to come into view, hence the long wait.
    EXPECT_TRUE(waitFor([] { return sees("创始团队"); }, 20));
    go("TitleBar/Back", "PlayerDetailPanel");
    go("TitleBar/Back", "IndexPanel");
    // Called directly, but Back must work as it does for screens opened with a button.
    screens().ShowRankingPanel(RankingType::FortressRank);
    ASSERT_TRUE(arrives("RankingPanel"));
    go("TitleBar/Back", "IndexPanel");
    player.tap("Events/OnlinePresent"); // needs a server
    EXPECT_TRUE(waitFor([&] { return sees(popupText(0)); }, 2));
}

TEST_F(Hub, CoinsBecomeWhatIsShort)
{
    openHub();
    NetPlayerInfo& account = InventoryNet::I()->playerInfo;
    NetDailyStatusInfo& today = InventoryNet::I()->dailyStatusInfo;
    account.MaxEnergy = 0; // so that none recovers during the test
    account.Cash = account.Energy = 0;
    account.Goldcoin = 5;
    account.Pibocoin = 100;
    today.ExchangeCashRemainCount = 7;
    // The pause before the tap lets the previous popup settle, the one after it lets the result
    // appear.
    const auto press = [&](const char* button) {
        engine.run(0.5);
        player.tap(button);
        engine.run(0.5);
    };
    press("Money/Cash/Plus");
    // 100 coins pay for five exchanges, so the coins end it and not the limit: of 7 exchanges 2
    // remain.
    press("Cash/Most"); // as often as he can pay
    EXPECT_EQ(account.Pibocoin, 0);
    EXPECT_EQ(today.ExchangeCashRemainCount, 2);
    EXPECT_GE(account.Cash, 5 * 20000) << "however he leaves the notice";
    press("ConfirmPanel/Box/Buttons/Green");

    press("Money/Energy/Plus");
    // The coins were all spent above, so the refill is refused and the notice offers to change
    // gold coins.
    press("Energy/Once");
    EXPECT_TRUE(sees(say(PopupText::PIBO_SHORT)));
    press("ConfirmPanel/Box/Buttons/Yellow");
    UISlider& amount = *engine.world().find("PiboExchangePopup")->getFirstBelow<UISlider>();
    // Moved to the other end first, so that going to 0 is a real change.
    amount.setValue(1);
    amount.setValue(0); // the low end stands for one
    press("PiboExchangePopup/Box/Change");
    EXPECT_EQ(std::pair(account.Goldcoin, account.Pibocoin), std::pair(4, 1));
    // Six taps ask for more than the four gold coins left. The amount stops at 4, which turns 4
    // and 1 into 0 and 5.
    for (int more = 0; more < 6; ++more) player.tap("PiboExchangePopup/Box/More");
    press("PiboExchangePopup/Box/Change");
    EXPECT_EQ(std::pair(account.Goldcoin, account.Pibocoin), std::pair(0, 5));
    press("PiboExchangePopup/Box/Change");
    EXPECT_TRUE(sees(say(PopupText::GOLD_SHORT)));
    press("ConfirmPanel/Box/Buttons/Yellow");
    EXPECT_TRUE(arrives("ShopPanel"));

    // The price depends on the refills already used today: 100 at 2, 200 at 3 and 400 at 6. A
    // negative number means that more refills remain than the daily limit, and this costs the same
    // as the first ones.
    const struct {
        int used, price;
    } REFILLS[] = {{-3, 100}, {2, 100}, {3, 200}, {6, 400}};
    const int limit = StaticResManager::GetInfoByID<VIPInfo>(account.VipLevel)->piboToEnergyDailyLimit;
    for (const auto& [used, price] : REFILLS) {
        // The player gets exactly the price, so a balance of 0 afterwards proves that this price
        // was taken.
        account.Pibocoin = price;
        today.ExchangeEnergyRemainCount = limit - used;
        const int energy = account.Energy;
        press("Money/Energy/Plus");
        press("Energy/Once");
        EXPECT_EQ(account.Pibocoin, 0) << used;
        EXPECT_EQ(account.Energy, energy + 120);
        press("ConfirmPanel/Box/Buttons/Green");
    }
    // Without refills the plus button itself brings the notice, before the choice of how many.
    today.ExchangeEnergyRemainCount = 0;
    press("Money/Energy/Plus");
    EXPECT_TRUE(sees(say(PopupText::NO_ENERGY_REFILLS_LEFT)));
}

TEST_F(Hub, AMachineAnswersATouchAndTurnsWithTheFinger)
{
    openHub();
    SceneObject& figure = *engine.world().find("Stage")->findChild("Team/Leader/Figure");
    // The model is loaded after the scene has opened; the unit below the figure can be looked up
    // only then.
    ASSERT_TRUE(waitFor([&] { return figure.get<UICharModelRTLoader>()->IsReady(); }));
    const Animator& model = *figure.getFirstBelow<Unit>()->TargetAnimatorComponent();
    engine.run(0.5);
    EXPECT_EQ(model.state().name, "Idle");
    player.tap("TouchLeader");
    EXPECT_TRUE(waitFor([&] { return model.state().name != "Idle"; }, 1));
    // The answer to the touch ends by itself and leads back to Idle.
    EXPECT_TRUE(waitFor([&] { return model.state().name == "Idle"; }, 10));
    const Quaternion before = figure.localRotation();
    player.drag("TouchLeader", {80, 0});
    EXPECT_NE(figure.localRotation(), before);
    // Neither the tap nor the drag may count as a press on something that opens a screen.
    EXPECT_EQ(shown(), "IndexPanel");
}

TEST_F(Hub, ALargeMachineTakesTheTeamApart)
{
    openHub();
    const SceneObject& member = *engine.world().find("Stage")->findChild("Team/MemberOne");
    const Vector3 eye = Camera::main()->object().position(), before = member.position();
    // Changes the leader as a new team would: the record first, then the signal, then one frame in
    // which the stage arranges itself.
    const auto lead = [&](int unit) {
        InventoryNet::I()->GetCurrentPartyInfo()->LeaderCharInfoId = unit;
        InventoryNet::I()->partyGroup.infoUpdated();
        frame();
    };
    lead(1115);
    // Behind a large leader the others stand more than 3 units further from the camera and more
    // than 1 further to the side.
    EXPECT_GT(distance(member.position(), eye), distance(before, eye) + 3);
    EXPECT_GT(std::abs(member.position().x), std::abs(before.x) + 1);
    lead(1003);
    // Compared exactly: the places must be computed anew from their origin, as shifting them back
    // and forth could leave a rest.
    EXPECT_EQ(member.position(), before);
}

TEST_F(Hub, TheModesOpenWithTheLevelOfThePlayer)
{
    openHub();
    InventoryNet::I()->playerInfo.Level = 12;
    go("Modes", "SearchPanel");
    // At level 12 the screen names 13 as the level at which the next mode opens.
    EXPECT_TRUE(sees(format(popupText(55), 13)));
    // Looks only at the direct children of the card, for a dot that is switched on.
    const auto isArenaReady = [] {
        return std::ranges::any_of(Player::find("Cards/Arena").children(),
                                   [](const SceneObject* part) { return part->name() == "Dot" && part->isOn(); });
    };
    for (const bool isRested : {false, true}) { // its dot goes by the clock, also while he looks
        today().PvpBattleRemainCount = 1;
        // In the first round the fight was just now, so after 61 seconds the arena is still
        // waiting. In the second it was ten minutes ago. The run of more than a minute gives the
        // open screen time to look at the clock again.
        today().PvpBattleLastTime = (serverTime() - Span::ofMinutes(isRested ? 10 : 0)).text();
        engine.run(61);
        EXPECT_EQ(isArenaReady(), isRested);
    }
    go("Cards/Arena", "ColiseumPanel");
    go("TitleBar/Back", "SearchPanel");
    player.tap("Cards/EventStagesLock");
    EXPECT_TRUE(waitFor([&] { return sees(popupText(0)); }, 2));
}

TEST_F(Hub, TheNextThingToOpenTellsOfItselfAndLeadsToTheRoadThere)
{
    openHub();
    InventoryNet::I()->playerInfo.Level = 9;
    // The hub is already open, so it needs the signal to see the lower level. At 9 the next thing
    // to open is that of level 10.
    InventoryNet::I()->playerInfo.infoUpdated();
    engine.run(0.1);
    player.tap("Battles/Unlock");
    ASSERT_TRUE(waitFor([&] { return sees(format(TextResLang::get(TextResGroupEnum::UIText, 180), 10)); }, 2));
    EXPECT_TRUE(sees(TextResLang::get(TextResGroupEnum::LvUnlockTitle, 10)));
    engine.run(0.6);
    player.tap("LvUnlockPanel/Box/Go");
    EXPECT_TRUE(arrives("StagePanel"));
}

TEST_F(Hub, NewsRunPastOneAfterTheOther)
{
    RuntimeDataManager& state = *RuntimeDataManager::I();
    // Keeps the next request for announcements far away, so that no answer replaces the lists
    // below.
    state.m_NextGetAnnouncementTime = Date(2100, 1, 1);
    // Of these, only First is due at once. The second has a time that cannot be read and must not
    // appear, the third is due in a second and repeats, the fourth is due too late for this test.
    state.AnnouncementDataList = {{1, "2026-01-01", "First", 0},
                                  {2, "soon", "Never", 0},
                                  {3, (state.ServerDateTime + Span::ofSeconds(1)).text(), "Often", 1},
                                  {4, (state.ServerDateTime + Span::ofDays(1)).text(), "Tomorrow", 0}};
    state.AdHocAnnouncementDataList = {{.MsgType = 8, .PlayerName = "<b>Wren"}};
    // The clock has to run, or the third announcement would not become due.
    state.StartServerTimer();
    openHub();
    GameConfig::EnableOnlineMode = true;
    std::string order;
    const std::pair<std::string, char> news[] = {
        {"First", 'F'}, {"Never", 'N'}, {"Often", 'O'}, {"Tomorrow", 'T'}, {"Wren", 'W'}};
    // Looks ten times a second for 90 seconds. A letter is added only when it differs from the
    // last one, so a text that stays in view counts once. FOWO means that Often gives way to the
    // message about Wren and then returns.
    for (int tenths = 0; tenths < 900; ++tenths) {
        engine.run(0.1);
        for (const auto& [words, letter] : news)
            if (sees(words) && (order.empty() || order.back() != letter)) order += letter;
    }
    EXPECT_EQ(order, "FOWO");
}

// ---- what has come since the last time

TEST_F(Hub, ANewLevelAndANewTitleAreToldOnceEach)
{
    openHub();
    // Hides the `player` of the fixture, who does the tapping; that one is reached through
    // `this->player` here.
    NetPlayerInfo& player = InventoryNet::I()->playerInfo;
    const UIMainScene& scene = *engine.world().find("MainScene")->get<UIMainScene>();
    // An open dialog holds the celebration back. The five signals that follow must still lead to
    // only one, which shows the level before and after.
    PopupPanel::Instance()->Confirm("Wait");
    player.Level += 2;
    for (int change = 0; change < 5; ++change) player.infoUpdated();
    // The scene is not ready while a celebration is waiting, even though none can be seen yet.
    EXPECT_FALSE(scene.IsReady());
    engine.run(2);
    const std::string title = TextResLang::get(TextResGroupEnum::UILabel, 123);
    EXPECT_FALSE(sees(title)) << "the dialog is up";
    this->player.tap("ConfirmPanel/Box/Buttons/Green");
    ASSERT_TRUE(waitFor([&] { return sees(title); }, 2));
    EXPECT_TRUE(sees(std::to_string(player.Level - 2)) && sees(std::to_string(player.Level)));
    engine.run(0.6); // it stays until the player closes it
    this->player.tap("LevelUp");
    engine.run(2);
    EXPECT_FALSE(sees(title));
    EXPECT_TRUE(scene.IsReady());

    engine.world().find("MainScene")->findChild("News")->get<NewsPanel>()->Display();
    // Enough experience for a new title. It is announced while the news are open and can be seen
    // after they are closed.
    player.RankExp += 100000;
    player.infoUpdated();
    engine.run(2);
    this->player.tap("News/Box/Close"); // the news are in front
    engine.run(1);
    EXPECT_TRUE(sees(TextResLang::get(TextResGroupEnum::UILabel, 124)));
    this->player.tap("RankUp");
}

TEST_F(Hub, TheNoticeOfTheNewDayLeavesOnlyOneWay)
{
    openHub();
    RuntimeDataManager::I()->ForceRelogin = true;
    engine.world().find("MainScene")->get<UIMainScene>()->TiggerServerRefreshPopup();
    ASSERT_TRUE(waitFor([&] { return sees(popupText(174)); }, 2));
    // Another dialog takes the place of the notice. Closing it must bring the notice back,
    // although the flag that caused it is already cleared: once told, the player has to sign in
    // again.
    PopupPanel::Instance()->Confirm("Something else");
    RuntimeDataManager::I()->ForceRelogin = false; // a reply has brought the new day
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Green");
    ASSERT_TRUE(waitFor([&] { return sees(popupText(174)); }, 2)) << "it comes back";
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoginScene"); }));
}

TEST_F(Hub, TheBackKeyLeadsToTheLogin)
{
    openHub();
    // While input is blocked, the back key must do nothing.
    popups().PopupBlockInput(false);
    input().pressKey("Escape", true);
    engine.run(0.5);
    EXPECT_FALSE(sees(popupText(10))) << "in the middle of a show";
    // The key is let go so that the next press counts as a new one, and the block is lifted before
    // it.
    input().pressKey("Escape", false);
    popups().HideBlockInput();
    engine.run(0.1);
    input().pressKey("Escape", true);
    ASSERT_TRUE(waitFor([&] { return sees(popupText(10)); }, 2));
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoginScene"); }));
}

// ---- clocks

TEST_F(Hub, TheBossesSayWhenTheyCanBeFought)
{
    openHub();
    InventoryNet::I()->playerInfo.Level = 5; // newcomers can fight them, too
    RuntimeDataManager& state = *RuntimeDataManager::I();
    // Sets the clock, raises the signal so that the buttons are drawn anew, and reads the text.
    // The run is short enough that the clock hardly moves on.
    const auto says = [&](const char* button, Date time) {
        state.ServerDateTime = time;
        InventoryNet::I()->playerInfo.infoUpdated();
        engine.run(0.05);
        return Player::find("Battles/" + std::string(button) + "/Clock").get<UILabel>()->text();
    };
    const auto word = [](int index) { return TextResLang::get(TextResGroupEnum::UIText, index); };
    const auto on = [](int day, int hour, int minute = 0, int second = 0) {
        return Date(2026, 5, day, hour, minute, second);
    };

    state.WorldBossSeasonDetail = std::make_shared<WorldBossSeasonDetail>();
    state.WorldBossSeasonDetail->Id = 1;
    state.WorldBossSeasonDetail->StartTime = "2026-05-04";
    state.WorldBossSeasonDetail->EndTime = "2026-05-09";
    state.WorldBossSeasonDetail->m_TimeSlotList = {{"12:00", "13:00"}, {"20:00", "21:00"}};
    const std::string left = word(187), begins = word(188);
    EXPECT_EQ(says("WorldBoss", on(4, 11)), "12:00" + begins);
    // At the very start the text still announces the beginning; the countdown comes after it. At
    // 12:30 it shows the 30 minutes until 13:00, in red.
    EXPECT_EQ(says("WorldBoss", on(4, 12)), "12:00" + begins);
    EXPECT_EQ(says("WorldBoss", on(4, 12, 30)), "<color=red>30:00" + left + "</color>");
    EXPECT_EQ(says("WorldBoss", on(4, 13, 0, 1)), "20:00" + begins);
    // After the last slot of the day the first one is named again, meant for the next day.
    EXPECT_EQ(says("WorldBoss", on(4, 21, 30)), "12:00" + begins);
    // The season ended on 9 May, so its slots no longer matter.
    EXPECT_EQ(says("WorldBoss", on(10, 12, 30)), popupText(159));
    // The second slot belongs to the next day. At 23:59:30 the first is over and 00:02 is next,
    // also across midnight.
    state.WorldBossSeasonDetail->m_TimeSlotList = {{"23:47", "23:59"}, {"00:02", "00:14"}}; // as they come one evening
    EXPECT_EQ(says("WorldBoss", on(4, 23, 46)), "23:47" + begins);
    EXPECT_EQ(says("WorldBoss", on(4, 23, 59, 30)), "00:02" + begins);
    EXPECT_EQ(says("WorldBoss", on(5, 0, 1)), "00:02" + begins);

    state.XServerBossEventData = std::make_shared<XServerBossEventData>();
    state.XServerBossEventData->Id = 1;
    state.XServerBossEventData->StartTime = "2026-05-06 12:00:00";
    state.XServerBossEventData->DieTime = "2026-05-08 12:00:00";
    state.XServerBossEventData->EndTime = "2026-05-09 12:00:00";
    // A start on another day is given as a date, one on the same day as a time.
    EXPECT_EQ(says("ServerBoss", on(4, 11)), "05/06" + begins);
    EXPECT_EQ(says("ServerBoss", on(6, 9)), "12:00" + begins);
    EXPECT_EQ(says("ServerBoss", on(6, 13)), "05/08" + word(936));
    // 5 hours and 20 minutes remain until DieTime, shown as whole hours. In the last hour it
    // becomes minutes and seconds in red: from 11:17:53 to 12:00:00 it is 42:07.
    EXPECT_EQ(says("ServerBoss", on(8, 6, 40)), "5" + word(199) + left);
    EXPECT_EQ(says("ServerBoss", on(8, 11, 17, 53)), "<color=red>42:07" + left + "</color>");
    // DieTime ends the fight, although EndTime is a day later.
    EXPECT_EQ(says("ServerBoss", on(8, 12)), word(190));
}

TEST_F(Hub, WhoeverHasWonWithoutLessonsIsTakenForTaught)
{
    enterOnline();
    const InventoryNet& account = *InventoryNet::I();
    // The test plays no lesson and sets no flag itself; both must be set by the game soon after
    // the hub has opened.
    EXPECT_TRUE(
        waitFor([&] { return account.IsTutorialPassed(PARTY_TUTOR) && account.IsTutorialPassed(AUTO_TUTOR); }, 3));
}
