/*
 * Draws the first page of the event stages and decides whether a press may open a kind. The page
 * gives each slot the kind that matches its place in the list, and the slot keeps it for the
 * press. The press asks for the level and the plays left again instead of relying on what was
 * drawn. If both allow it, an event carries the kind on as a number.
 */
#include "engine/object/component.h"
#include "engine/ui/image.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/story/event_stages.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// One kind of event stages on their first page: how often it can be played today, or the level that opens it.
class UIEventStagePanelSlot : public Component {
public:
    void SetupSlot(EventStagePanelType type)
    {
        m_PanelType = type;
        const int level = EventStages::openingLevel(type);
        // A player who is exactly at the opening level gets in, here and at the press.
        const bool isClosed = player().Level < level;
        const int left = EventStages::playsLeft(type);
        show(m_BlockMask, isClosed);
        m_SlotTitle->setColor(isClosed ? Color{0.5f, 0.5f, 0.5f, 1} : Color{});
        if (isClosed) write(m_LevelBlockText, say(UIText::OPENS_AT_LEVEL, level));
        write(m_CountText, EventStages::playsText(left, EventStages::playLimit(type, 3)));
    }
    EventStagePanelType m_PanelType{};

private:
    Ref<SceneObject> m_BlockMask;
    Ref<UILabel> m_LevelBlockText, m_CountText;
    Ref<UIElement> m_SlotTitle;

    DESCRIBED(UIEventStagePanelSlot, Component)
};
DESCRIBE(UIEventStagePanelSlot) { FIELDS(m_BlockMask, m_LevelBlockText, m_CountText, m_SlotTitle); }

// The first page of the event stages.
class UIEventStagePanel : public Component {
public:
    void SetupPanel()
    {
        // The index becomes the kind unchecked, so there must be no more slots than kinds.
        for (size_t kind = 0; kind < m_EventStageSlots.size(); ++kind)
            m_EventStageSlots[kind]->SetupSlot(EventStagePanelType(kind));
    }
    void OnOpenSubPanelPress(Ref<UIEventStagePanelSlot> slot)
    {
        if (!slot) return;
        const EventStagePanelType type = slot->m_PanelType;
        const int level = EventStages::openingLevel(type);
        // The level comes first: a player who is too low reads about that, even with no plays
        // left.
        if (player().Level < level)
            popups().Confirm(say(PopupText::OPENS_AT_LEVEL, level));
        else if (EventStages::playsLeft(type) < 1)
            popups().Confirm(say(PopupText::NO_PLAYS_LEFT_TODAY));
        else
            OpenSubPanelEvent(int(type));
    }

protected:
    void created() override { follow(this, &UIEventStagePanel::SetupPanel, today(), player()); }
    void enabled() override { SetupPanel(); }

private:
    std::vector<Ref<UIEventStagePanelSlot>> m_EventStageSlots; // in the order of the kinds
    Event<int> OpenSubPanelEvent;

    DESCRIBED(UIEventStagePanel, Component)
};
DESCRIBE(UIEventStagePanel)
{
    FIELDS(m_EventStageSlots, OpenSubPanelEvent);
    OPERATIONS(OnOpenSubPanelPress);
}
