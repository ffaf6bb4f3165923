#pragma once
#include "engine/object/component.h"

class RowList;
class SceneObject;
class UILabel;
class UIScrollView;
struct WinStageResult;

// What one run of a sweep has brought.
class UIAutoPlayResultSlot : public Component {
public:
    void SetupSlot(int index, const WinStageResult& result, int fortressStart);

private:
    Ref<UILabel> m_TitleText, m_ExpText, m_GCoinText;
    Ref<RowList> m_ItemGrid;

    DESCRIBED(UIAutoPlayResultSlot, Component)
};

// The runs of a sweep, which pass by from the first to the last.
class UIAutoPlayResultPopup : public Component {
public:
    static constexpr float AUTO_SCROLL_SPEED = 0.7f; // seconds for each row
    static constexpr int NO_FORTRESS = -1;

    // Shows itself. Fortress sweeps begin at a wave, which then counts the rows.
    void SetupItemList(const std::vector<WinStageResult>& results, int fortressStart = NO_FORTRESS);
    void OnStopBtnPress();

protected:
    void disabled() override; // closes with its screen

private:
    Task StartAutoScroll();

    Ref<UIScrollView> m_ScrollRect;
    Ref<RowList> m_ScrollGrid;
    Ref<SceneObject> m_StopBtn;
    size_t m_RowCount = 0; // of the longest list so far

    DESCRIBED(UIAutoPlayResultPopup, Component)
};
