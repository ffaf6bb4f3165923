/*
 * Sets up one layout for four page types by switching its parts on and off. The stage and egg
 * pages also take dates, words and a picture from the event centre's entries, which centerEntry
 * looks up by type; the other two show only their own part.
 */
#include "engine/render/texture.h"
#include "engine/ui/image.h"
#include "game/account/runtime_data_manager.h"
#include "game/events/center_entry.h"
#include "game/events/event_pages.h"
#include "game/prizes/event_time.h"
#include "game/ui/widgets/parts.h"

// A running entry wins wherever it stands in the list; otherwise the first of the type is used.
// With one ended and a later one running, the later is returned. Null means there is none of the
// type. The account state keeps ownership.
const EventCenterData* centerEntry(EventCenterData::Type type)
{
    const EventCenterData* first = nullptr;
    for (const auto& entry : state().EventCenterDataList) {
        if (!entry || entry->ActivityType != nameOf(type)) continue;
        if (entry->IsRunning()) return entry.get();
        if (!first) first = entry.get();
    }
    return first;
}

std::string wordsOf(const EventCenterData& entry)
{
    // An empty title is skipped together with its line break, so the text does not start with a
    // blank line.
    return entry.Title.empty() ? entry.Msg : entry.Title + "\n" + entry.Msg;
}

// A large picture with a button that leads on: for events that have a screen of their own, the first payment and the
// month card.
class UIEventBigImagePanel : public Component {
public:
    void SetupPage(int type)
    {
        using enum EventCenterPanelType;
        const auto page = EventCenterPanelType(type);
        m_MonthCardPanel->setOn(page == MonthCardPanel);
        m_FristGiftPanel->setOn(page == FristRechargeGiftPanel);
        m_Event->setOn(page == StageEventPanel || page == DrawEggEventPanel);
        m_GoStagePanelBtn->setOn(page == StageEventPanel);
        m_GoDrawEggPanelBtn->setOn(page == DrawEggEventPanel);
        // Hidden first, so that the early returns below cannot leave the picture of an earlier
        // page showing.
        show(m_EventImage, false);
        if (!m_Event->isOn()) return;
        const EventCenterData* entry = centerEntry(page == StageEventPanel ? EventCenterData::Type::EventStage
                                                                           : EventCenterData::Type::EventDrawEgg);
        if (!entry) return;
        write(m_EventDate, eventSpanText(entry->StartTime, entry->EndTime));
        write(m_Words, wordsOf(*entry));
        m_EventImage->setTexture(entry->Image);
        show(m_EventImage, bool(entry->Image));
    }

private:
    Ref<SceneObject> m_Event, m_MonthCardPanel, m_FristGiftPanel, m_GoStagePanelBtn, m_GoDrawEggPanelBtn;
    Ref<UIPicture> m_EventImage;
    Ref<UILabel> m_EventDate, m_Words;

    DESCRIBED(UIEventBigImagePanel, Component)
};
DESCRIBE(UIEventBigImagePanel)
{
    FIELDS(m_Event, m_MonthCardPanel, m_FristGiftPanel, m_GoStagePanelBtn, m_GoDrawEggPanelBtn, m_EventImage,
           m_EventDate, m_Words);
    OPERATIONS(SetupPage);
}
