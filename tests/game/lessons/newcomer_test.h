#pragma once
#include "game/hub_test.h"

#include "engine/input/input.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config_manager.h"
#include "game/lessons/speakers.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/tutor_mode.h"

// A new player, from the start of the game.
class NewcomerTest : public HubTest {
protected:
    NewcomerTest() { server.realm.newbies = true; }

    // What a lesson says now.
    static std::string said()
    {
        for (const char* place : {"Speech", "Hint"})
            if (const SceneObject* box = lessons() ? lessons()->findChild(place) : nullptr; box && box->isActive())
                return box->findChild("Words")->get<UILabel>()->text();
        return {};
    }
    bool hears(TextName<> message, double seconds = 20)
    {
        const bool isSaid = waitFor([&] { return sees(say(message)); }, seconds);
        EXPECT_TRUE(isSaid) << message.number << ": " << say(message);
        return isSaid;
    }
    // Expects a message of a speaker, and touches the screen anywhere.
    void goOn(TextName<> message)
    {
        if (!hears(message)) return;
        engine.run(0.6);
        player.tap("Lessons/Beside");
        engine.run(0.1);
    }
    // Expects a message, and presses the only control that can be pressed.
    void follow(TextName<> message, const std::string& control)
    {
        if (!hears(message)) return;
        player.tap("Lessons/Shown/" + control);
        engine.run(0.1);
    }
    void strike(const char* key)
    {
        input().pressKey(key, true);
        engine.run(0.1);
        input().pressKey(key, false);
        engine.run(0.1);
    }
    // Touches whatever the lesson marks, without reading. Returns whether the lesson has ended.
    bool getThrough(
        double seconds = 120, const std::function<void()>& look = [] {})
    {
        for (double passed = 0; passed < seconds; passed += 0.25) {
            engine.run(0.25);
            look();
            if (!UITutorSystem::InTutorMode) return true;
            if (!lessons()) continue;
            for (const char* way :
                 {"MainScene/LevelUp", "MainScene/RankUp", "Buttons/Green", "Buttons/Ok", "Box/On", "Box/Close",
                  "TarvexPanel/NewSkill", "TitleBar/Back", "EventCenter/Close", "Lessons/Beside"})
                if (touch(way)) break;
            for (SceneObject* shining : lessons()->findChild("Shown")->children()) touch(*shining);
        }
        return false;
    }
    bool touch(std::string_view path)
    {
        try {
            return touch(Player::find(path));
        } catch (const std::exception&) {
            return false; // it is not there
        }
    }
    bool touch(SceneObject& object)
    {
        const auto* control = object.get<UIControl>();
        if (!control || !control->isActiveAndEnabled() || !control->isInteractable() || !control->isInReach())
            return false;
        player.tap(object);
        return true;
    }
    // Also while it is hidden.
    static SceneObject* lessons()
    {
        for (SceneObject* root : World::current().roots())
            if (root->name() == "Lessons") return root;
        return nullptr;
    }

    // Opens the hub for a player who has only won the first fight. `prepare` can change his account.
    void comeHome(const std::function<void(Account&)>& prepare = {})
    {
        serve();
        openScene("Tarvex_LoginScene");
        ASSERT_TRUE(waitFor([] { return StaticResManager::I() && StaticResManager::I()->loadFinished; }));
        for (int time = 0; time < 2; ++time) { // the second time with the changed account
            Sending<CmdX72GLogin> login;
            login->uId = "newcomer";
            login->AutoCreatePlayer = 1;
            login.send();
            ASSERT_TRUE(waitFor([&] { return login.done(); }));
            Account& me = *server.realm.account(account().playerInfo.Id);
            win(me, 10000);
            if (prepare && time == 0) prepare(me);
            me.tellEverything();
        }
        RuntimeDataManager::I()->NeedShowNewPopup = false;
        openScene("Tarvex_MainScene");
    }
    static void win(Account& me, int stage, int stars = 3)
    {
        Row& row = me.row("PlayerStageInfo", stage);
        row.set("PlayCount", 1), row.set("WinCount", 1);
        row.set("StarOne", stars > 0), row.set("StarTwo", stars > 1), row.set("StarThree", stars > 2);
    }

    // From the title through the sign-in into the first fight, or home for who knows his way around.
    void signIn(bool knowsHisWay = false)
    {
        serve();
        openScene("Tarvex_LoginScene");
        engine.run(0.5);
        player.tap("LoginPage/Start");
        ASSERT_TRUE(waitFor([] { return sees("灯港快讯"); }));
        press("News/Box/Close");
        if (knowsHisWay) press("Enroll/NoLessons");
        press("SignIn/Enroll");
        ASSERT_TRUE(waitFor([] { return sees("游客登录"); }));
        press("SignIn/Login");
        ASSERT_TRUE(waitFor([] { return sees("怎么称呼你"); }));
        press("ChangeNamePopup/Box/Ok");
    }
    void press(const std::string& button)
    {
        engine.run(0.5);
        player.tap(button);
        engine.run(0.5);
    }
    bool opens(const std::string& scene)
    {
        return waitFor([&] { return engine.scenes().isOpen(scene); }, 60);
    }
};
