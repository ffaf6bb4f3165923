#pragma once
#include "game/hub_test.h"

#include "engine/ui/button.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/text_res_lang.h"
#include "game/ui/framework/tutor_mode.h"

// Somebody who plays for the first time, as `./play` begins it.
class NewcomerTest : public HubTest {
protected:
    NewcomerTest() { server.realm.newbies = true; }

    // What the lessons say.
    static std::string text(int message) { return TextResLang::get(TextResGroupEnum::GuiTutor, message); }
    bool hears(int message, double seconds = 20)
    {
        const bool isSaid = waitFor([&] { return sees(text(message)); }, seconds);
        EXPECT_TRUE(isSaid) << message << ": " << text(message);
        return isSaid;
    }
    // Somebody has spoken, and the player touches the screen anywhere.
    void goOn(int message)
    {
        if (!hears(message)) return;
        engine.run(0.6);
        player.tap("Lessons/Beside");
        engine.run(0.1);
    }
    // The one control that is left to press.
    void follow(int message, const std::string& control)
    {
        if (!hears(message)) return;
        player.tap("Lessons/Shown/" + control);
        engine.run(0.1);
    }
    // Somebody who reads nothing and touches whatever shines. Tells whether the lesson has come to its end.
    bool getThrough(double seconds = 120)
    {
        for (double passed = 0; passed < seconds; passed += 0.25) {
            engine.run(0.25);
            if (!UITutorSystem::InTutorMode) return true;
            if (!lessons()) continue;
            for (const char* way :
                 {"Buttons/Green", "Buttons/Ok", "Box/On", "Box/Close", "TitleBar/Back", "Lessons/Beside"})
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
    // Also while it rests.
    static SceneObject* lessons()
    {
        for (SceneObject* root : World::current().roots())
            if (root->name() == "Lessons") return root;
        return nullptr;
    }

    // From the title through the sign-in into the first fight.
    void signIn()
    {
        serve();
        openScene("Tarvex_LoginScene");
        engine.run(0.5);
        player.tap("LoginPage/Start");
        ASSERT_TRUE(waitFor([] { return sees("灯港快讯"); }));
        press("News/Box/Close");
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
