#pragma once
#include "engine/object/scene_object.h"
#include "game/events/event_pages.h"

class RowList;
class UIButton;
class UILabel;

// A tab of the event centre.
class EventTab : public Component {
public:
    void Show(const EventPage& page, bool isOpen, bool isLocked);
    void OnPress();

private:
    Ref<UILabel> m_Name;
    Ref<SceneObject> m_Dot, m_Mark; // something can be claimed; its page is open
    Ref<UIButton> m_Button;
    EventCenterPanelType m_Type{};

    DESCRIBED(EventTab, Component)
};

// The event centre: activities, gifts and draws, each on a page with a tab. It lies over the hub. Switch its object on
// to open it, after `setPageType` if you want a certain page.
//
// A new page needs a line in `m_Pages` of the layout; the one without types is for all events with tiers. Pages set
// themselves up when they are shown; one that serves several types has the operation `SetupPage(int)`, which gets the
// type. A type without a page has no tab.
class UIEventCenterPanel : public Component {
public:
    struct Page {
        std::vector<EventCenterPanelType> types;
        Ref<SceneObject> page;
        DESCRIBED(Page)
    };

    void setPageType(int type) { m_PageType = EventCenterPanelType(type); }
    // For lessons: when the centre is opened the next time, only this tab can be pressed.
    void SetRestrictedPanelType(int type) { m_restrictedPanel = EventCenterPanelType(type); }
    void ChangeEventPage(EventCenterPanelType type);

    void Close() { object().setOn(false); }
    void GoTo(const std::string& way); // leaves for another screen

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    const Page* pageOf(EventCenterPanelType type) const;
    std::vector<EventPage> offered() const;
    void ShowTabs();
    Task WatchTheClock();

    EventCenterPanelType m_PageType{};
    EventCenterPanelType m_restrictedPanel = EventCenterPanelType::Max, m_OnlyPage = EventCenterPanelType::Max;

    std::vector<EventCenterPanelType> m_Listed; // the tabs
    std::string m_Season;                       // of the open page; see runningSince

    Ref<UILabel> m_EventTitle;
    Ref<SceneObject> m_Over; // in place of a page whose event has ended while it was open
    Ref<RowList> m_Tabs;
    std::vector<Page> m_Pages;

    DESCRIBED(UIEventCenterPanel, Component)
};
