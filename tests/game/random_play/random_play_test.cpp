/*
 * Taps its way through the game at random and checks that it goes on and that both sides agree on
 * what the player owns. choose() picks a control and notes it in tried and last, the press methods
 * turn picks into input, and makeTrouble() queues faulty replies. When the game falls back to its
 * title, waitForTitle() has to come before beginAnew(), which logs in again. One generator feeds
 * all the choices, and wayHere() adds the latest presses to failure messages.
 */
#include "game/hub_test.h"

#include "engine/input/input.h"
#include "engine/text/number.h"
#include "engine/ui/control.h"
#include "game/account/roster/net_unit_info.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/net_request_manager.h"

#include <cstdlib>
#include <map>
#include <random>
#include <set>

// Presses random controls, rather new ones, some twice and some two at once. The test fails with an error in the log,
// or when nothing can be pressed any more. For longer, and with another seed:
//
//     SEED=17 MINUTES=600 ./test RandomPlay
class RandomPlay : public HubTest {
protected:
    static int asked(const char* name, int usual)
    {
        const char* value = std::getenv(name);
        // Text that cannot be read as a number counts like a variable that is not set.
        return value ? readNumber<int>(value).value_or(usual) : usual;
    }

    Ref<SceneObject> choose()
    {
        std::vector<SceneObject*> controls;
        std::vector<double> appeal;
        for (SceneObject* root : engine.world().roots())
            for (UIControl* control : root->getBelow<UIControl>(false)) {
                if (!control->isActiveAndEnabled() || !control->isInteractable() || !control->isInReach()) continue;
                controls.push_back(&control->object());
                // A control that was never chosen weighs 1, one chosen four times 0.2, so the new
                // one is five times as likely. Counts go by name, so controls of the same name in
                // different places share one.
                appeal.push_back(1.0 / (1 + tried[control->object().name()]));
            }
        // Has to come before the draw: a distribution without weights still yields index 0, which
        // would read past the empty list.
        if (controls.empty()) return {};
        // controls and appeal are filled in step, so the index drawn from the weights is also the
        // index of the control.
        SceneObject* chosen = controls[std::discrete_distribution<size_t>(appeal.begin(), appeal.end())(random)];
        ++tried[chosen->name()];
        last.push_back(chosen->path());
        if (last.size() > 12) last.erase(last.begin());
        return chosen;
    }
    bool pressSomething()
    {
        const Ref<SceneObject> chosen = choose();
        if (chosen) {
            player.tap(*chosen);
            // About one tap in four is repeated. The reference is tested again because the first
            // tap may have removed the control or covered it.
            if (random() % 4 == 0 && chosen && chosen->get<UIControl>()->isInReach()) player.tap(*chosen);
        }
        // Waits 0, 0.15, 0.3 or 0.45 seconds, so the next press may come while something still
        // moves.
        engine.run(0.15 * double(random() % 4));
        return bool(chosen);
    }
    void pressTwoAtOnce()
    {
        // Both picks may be the same control, which then gets two fingers at once. Without a first
        // pick nothing was in reach.
        const Ref<SceneObject> one = choose(), other = choose();
        if (!one) return;
        input().setHasTouch(true);
        // Both fingers go down in one frame and up in the next, so the presses overlap. The
        // references are tested in both steps, as the frame between them may destroy a control.
        for (const auto step : {PointerStep::Kind::DOWN, PointerStep::Kind::UP}) {
            if (one) input().touch(21, step, Player::middle(*one));
            if (other) input().touch(22, step, Player::middle(*other));
            frame();
        }
    }
    void makeTrouble()
    {
        // Of 24 equally likely values, three refuse a reply, two delay one by 0 to 2.9 seconds,
        // one breaks one and one swallows one; the other 17 do nothing.
        switch (random() % 24) {
        case 0:
        case 1:
        case 2: return server.troubles.push_back({.code = 550});
        case 3:
        case 4: return server.troubles.push_back({.late = 0.1 * double(random() % 30)});
        case 5: return server.troubles.push_back({.broken = true});
        case 6: return server.troubles.push_back({.silent = true});
        default: return;
        }
    }
    // From the title, as somebody who starts the game. Whatever the hub tells him first may be pressed, too.
    void beginAnew()
    {
        // Troubles left in the queue would otherwise hit the login below.
        server.troubles.clear();
        GameConfig::EnableOnlineMode = false;
        InventoryNet::I();
        openScene("Tarvex_LoginScene");
        ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
        serve();
        Sending<CmdX72GLogin> login;
        login->uId = "somebody";
        login.send();
        // A failed ASSERT leaves this method but not the test, so the long loops look at
        // HasFailure() themselves.
        ASSERT_TRUE(waitFor([&] { return login.done(); }));
        openScene("Tarvex_MainScene");
    }
    // On the way there all managers are destroyed, and none can be made before it has ended.
    void waitForTitle() { engine.run(2); }
    bool isAtTitle()
    {
        // The clean-up scene counts as well, so a restart that is still under way is noticed.
        return engine.scenes().isOpen("Tarvex_LoginScene") || engine.scenes().isOpen("Tarvex_CleanUpScene");
    }
    std::string wayHere() const
    {
        std::string way = "after";
        for (const std::string& step : last) way += "\n  " + step;
        return way;
    }

    // By the name of each thing that a player has so many of.
    std::map<std::string, int> possessions()
    {
        const NetPlayerInfo& me = account().playerInfo;
        std::map<std::string, int> held{{"Cash", me.Cash}, {"Pibocoin", me.Pibocoin}, {"Goldcoin", me.Goldcoin}};
        for (const auto& item : account().itemGroup.GetNetObjectList())
            held["item " + std::to_string(item->ItemInfoId)] = item->Qty;
        for (const auto& unit : account().unitGroup.GetNetObjectList())
            held["shards " + std::to_string(unit->CharInfoId)] = unit->ShardCount;
        return held;
    }
    std::map<std::string, int> possessionsOnServer()
    {
        // The keys are built exactly as in possessions(), or the maps could never be equal. An
        // entry with quantity 0 differs from a missing one, so both sides must also agree on which
        // rows exist.
        const Account& me = *server.realm.account(account().playerInfo.Id);
        std::map<std::string, int> held;
        for (const char* coin : {"Cash", "Pibocoin", "Goldcoin"}) held[coin] = me.own(coin);
        for (const auto& [id, row] : me.rows("PlayerItemInfo")) held["item " + std::to_string(id)] = row.number("Qty");
        for (const auto& [id, row] : me.rows("PlayerUnitInfo"))
            held["shards " + std::to_string(id)] = row.number("ShardCount");
        return held;
    }

    // Every test gets a new fixture and so starts again from the same seed.
    std::mt19937 random{unsigned(asked("SEED", 7))};
    std::map<std::string, int> tried;
    std::vector<std::string> last; // what was pressed
};

TEST_F(RandomPlay, Alone)
{
    for (int press = 0; press < 1500; ++press) {
        // This test never logs in, so whenever the presses lead out of the main scene it is simply
        // opened again.
        if (!engine.scenes().isOpen("Tarvex_MainScene") || press == 0) {
            waitForTitle();
            InventoryNet::I();
            openScene("Tarvex_MainScene");
            engine.run(1);
        }
        pressSomething();
    }
    EXPECT_GT(tried.size(), 80u);
}

TEST_F(RandomPlay, APlayerOwnsWhatTheServerSaysWhateverIsRefusedOrLate)
{
    for (int press = 0; press < 1500 && !HasFailure(); ++press) {
        if (press == 0) {
            enterOnline();
        } else if (!engine.scenes().isOpen("Tarvex_MainScene")) {
            waitForTitle();
            beginAnew();
        }
        if (random() % 6 == 0) server.troubles.push_back({.code = 550});
        if (random() % 9 == 0) server.troubles.push_back({.late = 0.7});
        if (random() % 3)
            pressSomething();
        else
            pressTwoAtOnce();
        // Compared at every 25th press, and only if no request is pending within two seconds,
        // since an unanswered command may rightly leave the two sides apart.
        if (press % 25 == 0 && waitFor([] { return !NetRequestManager::I()->isWaitingRequest(); }, 2)) {
            // What he has just paid for takes two commands.
            waitFor([&] { return possessions() == possessionsOnServer(); }, 3);
            // The wait above may run out without a word; this comparison then fails and prints
            // both maps.
            EXPECT_EQ(possessions(), possessionsOnServer()) << wayHere();
        }
    }
    EXPECT_GT(tried.size(), 80u);
}

// Includes fights, and replies that are refused, late, missing or badly signed.
TEST_F(RandomPlay, GoesOnEverywhere)
{
    // Seconds without anything to press: the longest interlude, and a server that is silent.
    constexpr double PATIENCE = 90;
    const double minutes = asked("MINUTES", 8);
    std::set<std::string> scenes;
    enterOnline();
    double idleSince = clocks().real();
    const double end = clocks().real() + minutes * 60;
    while (clocks().real() < end && !HasFailure()) {
        if (isAtTitle()) {
            waitForTitle();
            beginAnew();
            // Logging in takes time in which nothing is pressed, and that must not count as being
            // stuck.
            idleSince = clocks().real();
        }
        if (GameConfigManager::IsValid() && random() % 10 == 0) GameConfigManager::I()->EnableAIPlay = 1;
        scenes.insert(engine.scenes().activeName());
        if (pressSomething()) {
            idleSince = clocks().real();
            makeTrouble(); // only then, or silence would pile up while somebody waits
        }
        engine.run(0.1);
        ASSERT_LT(clocks().real() - idleSince, PATIENCE) << "Nothing leads on, " << wayHere();
    }
    // Adds the way here to failures raised elsewhere. The ASSERT in the loop leaves the test at
    // once and carries its own.
    if (HasFailure()) ADD_FAILURE() << wayHere();
    std::string places;
    for (const std::string& scene : scenes) places += " " + scene;
    std::printf("%zu things were pressed, in%s\n", tried.size(), places.c_str());
}

// A reply that arrives during a restart is dropped.
TEST_F(RandomPlay, AReplyThatComesWhileTheGameBeginsAnewIsDropped)
{
    enterOnline();
    // All three delays end within the two seconds run after Relogin(): 0.02 almost at once, 0.6
    // well into the restart. The 0.01 seconds before it are too short for any of these replies.
    for (const double late : {0.02, 0.3, 0.6}) {
        server.troubles.push_back({.late = late});
        Sending<CmdStartStage> start{{.StageId = 10101}};
        start.send();
        engine.run(0.01);
        HttpCommandExecuter::Relogin();
        engine.run(2);
        EXPECT_FALSE(engine.scenes().isOpen("Tarvex_MainScene"));
        beginAnew();
    }
}
