/*
 * Opens a chosen page of the event centre for a test and handles the notice about prizes. Page
 * paths are relative to "Pages", and the page types can be written without their enum's name.
 */
#pragma once
#include "game/events/ui_event_center_panel.h"
#include "game/hub_test.h"

using enum EventCenterPanelType;

// A player at the event centre: `open(RedPocketEventPanel)`.
class CenterTest : public HubTest {
protected:
    static UIEventCenterPanel& centre()
    {
        return *World::current().find("Hub")->findChild("EventCenter")->get<UIEventCenterPanel>();
    }
    static SceneObject* at(const std::string& path) { return centre().object().findChild("Pages/" + path); }
    void open(EventCenterPanelType page)
    {
        // Off and on again, so that the page is set up anew even if the centre was already open.
        centre().object().setOn(false);
        centre().setPageType(int(page));
        centre().object().setOn(true);
        engine.run(1);
    }
    static bool isTold() { return popups().GetConfirmPanel()->IsDisplay(); }
    void putAway() // what he is told that he has got
    {
        // A failure here leaves only this helper, and the test goes on.
        ASSERT_TRUE(waitFor([] { return isTold(); }, 2));
        engine.run(0.6);
        player.tap("ConfirmPanel/Box/Buttons/Green");
        engine.run(0.6);
    }
};
