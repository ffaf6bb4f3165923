#pragma once
#include "game/hub_test.h"

#include "engine/ui/label.h"
#include "game/core/text/say.h"
#include "server/world/timetable.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

// Rivals meet on a server whose day the test chooses: it moves the clock of the device, which the server reads.
struct Rivals : HubTest {
    Account& me() { return *server.realm.account(::player().Id); }
    // So many seconds into a phase of the present round.
    void moveTo(const std::string& what, int phase, double seconds = 5)
    {
        Round round = roundOf(what, server.realm.now());
        double time = round.begin(phase) + seconds;
        if (time < server.realm.now()) time += round.next() - round.begin(0);
        moveBy(time - server.realm.now());
    }
    void moveBy(double seconds)
    {
        device.utc +=
            std::chrono::duration_cast<std::chrono::system_clock::duration>(std::chrono::duration<double>(seconds));
        state().setServerTime(server.realm.now());
    }
    void openScreen(const std::string& name)
    {
        UIMiddlePanel::Instance()->ShowFadePanelByName(name);
        ASSERT_TRUE(arrives(name));
        engine.run(0.5);
    }
    void goBack(const std::string& screen) { go("TitleBar/Back", screen); }
    void press(const std::string& button)
    {
        player.tap(button);
        engine.run(0.5);
    }
    // Yes, whatever the question.
    void agree()
    {
        for (SceneObject* button : Player::find("ConfirmPanel/Box/Buttons").children())
            if (button->isActive() && button->name() != "Cancel") return press("Buttons/" + button->name());
        ADD_FAILURE() << "Nobody asks";
    }
    // The battle is on its way.
    bool leaves()
    {
        return waitFor([&] { return !engine.scenes().isOpen("Tarvex_MainScene"); }, 5);
    }
    void goWithoutPilots()
    {
        if (waitFor([] { return sees(say(PopupText::GO_WITHOUT_PILOTS)); }, 0.5)) agree();
    }
    static std::string text(const std::string& label) { return Player::find(label).get<UILabel>()->text(); }
    static int rowsIn(const std::string& list)
    {
        int rows = 0;
        for (const SceneObject* row : Player::find(list).children()) rows += row->isOn();
        return rows;
    }
};
