/*
 * Shows the stages of a kind as cards in one of two lists and scrolls them sideways. SetupPanel
 * stores the kind, which then decides the list that is shown and the one that the buttons move.
 * Each list has its own flag and is filled once, so a later visit finds the same cards.
 */
#include "engine/object/component.h"
#include "engine/ui/scroll_view.h"
#include "game/story/event_stages.h"
#include "game/story/ui_event_stage_card.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PanelTitleText.h"

// All stages of a kind that were open when the page first came, side by side. The cards can't be pressed.
class UIEventStageSubPanel : public Component {
public:
    void SetupPanel(int panelType)
    {
        m_PanelType = EventStagePanelType(panelType);
        constexpr std::pair<EventStagePanelType, TextName<>> TITLES[] = {
            {EventStagePanelType::Tarvex, PanelTitleText::SHARD_RUNS},
            {EventStagePanelType::GCoin, PanelTitleText::CASH_RUNS},
            {EventStagePanelType::Exp, PanelTitleText::EXP_RUNS}};
        // A kind that is not in the table leaves the title as it was.
        for (const auto& [type, title] : TITLES)
            if (type == m_PanelType) UIMiddlePanel::ShowPanelTitle(true, say(title));
        const bool isShards = m_PanelType == EventStagePanelType::Tarvex;
        show(m_TarvexScrollRect, isShards);
        show(m_GCoinScrollRect, m_PanelType == EventStagePanelType::GCoin);
        if (isShards)
            Fill(*m_TarvexGrid, *m_TarvexScrollRect, EventStagePanelType::Tarvex, isInited);
        else
            Fill(*m_GCoinGrid, *m_GCoinScrollRect, EventStagePanelType::GCoin, isInited_GCoin);
    }
    // Needed on later visits, when Fill returns early and leaves the list where the player had
    // scrolled it.
    void FadeInFinish() { ScrollTo(0); }
    void OnLeftBtnPress() { Scroll(-0.1f); }
    void OnRightBtnPress() { Scroll(0.1f); }

private:
    // `isFilled` refers to the flag of the list that is passed, so filling one list doesn't mark
    // the other.
    void Fill(RowList& grid, UIScrollView& view, EventStagePanelType type, bool& isFilled)
    {
        if (isFilled) return;
        grid.Fill<UIEventStageSubPanelSlot>(
            EventStages::open(type),
            [](UIEventStageSubPanelSlot& card, const auto& open) { card.SetupSlot(*open.stage, open.window); });
        isFilled = true;
        view.setPosition({0, view.position().y});
    }
    // Null for a kind without a list; scrolling then does nothing.
    UIScrollView* shownList() const
    {
        if (m_PanelType == EventStagePanelType::Tarvex) return m_TarvexScrollRect.get();
        return m_PanelType == EventStagePanelType::GCoin ? m_GCoinScrollRect.get() : nullptr;
    }
    void ScrollTo(float place)
    {
        // The place is a fraction of the way: a step right from 0.95 gives 1.05 and is cut to 1.
        // The height stays as it is.
        if (UIScrollView* list = shownList()) list->setPosition({std::clamp(place, 0.0f, 1.0f), list->position().y});
    }
    void Scroll(float way)
    {
        if (const UIScrollView* list = shownList()) ScrollTo(list->position().x + way);
    }

    Ref<RowList> m_TarvexGrid, m_GCoinGrid;
    Ref<UIScrollView> m_TarvexScrollRect, m_GCoinScrollRect;
    EventStagePanelType m_PanelType{};
    bool isInited = false, isInited_GCoin = false;

    DESCRIBED(UIEventStageSubPanel, Component)
};
DESCRIBE(UIEventStageSubPanel)
{
    FIELDS(m_TarvexGrid, m_GCoinGrid, m_TarvexScrollRect, m_GCoinScrollRect);
    OPERATIONS(SetupPanel, FadeInFinish, OnLeftBtnPress, OnRightBtnPress);
}
