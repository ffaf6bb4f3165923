#pragma once
#include "engine/object/component.h"

class ChapterPicture;
class RowList;
class StageInfo;
class UIAutoPlayResultPopup;
class UICardGraphicImage;
class UICharElementType;
class UIFadePanel;
class UILabel;
class UIScrollView;
class UITarvexIcon;

// A wave of the fortress, as a rung of its ladder.
class UIFortressPanelSlot : public Component {
public:
    void SetupSlot(int index, const StageInfo& stageInfo, bool isComplete, bool isReady);
    void ShowChosen(int index);
    void OnSlotBtnPress();

private:
    Ref<UILabel> m_FortressName;
    Ref<UITarvexIcon> m_TarvexIcon;
    Ref<SceneObject> m_CompleteIcon, m_SpaceIcon, m_FortressIcon; // won, to come, the next one
    Ref<SceneObject> m_Chosen;
    int m_Index = 0;

    DESCRIBED(UIFortressPanelSlot, Component)
};

// The fortress: one wave after the other, as far as the player gets. A few times a day he can start again and sweep the
// waves up to his record.
class UIFortressPanel : public Component {
public:
    void UpdateFortress(int fortressId); // chooses a wave

    void OnStartFortressBtnPress();
    void OnAutoPlayBtnPress();
    void OnResetBtnPress();
    void OnRankingBtnPress();
    void OnInfoBtnPress();

protected:
    void created() override;
    void enabled() override;

private:
    void SetupPanel();
    void SetupFortressList();
    void ScrollTo(int wave);
    void ShowTeamPanel();
    void Go();
    Task SendMsgToServer();
    Task Sweep();
    Task Reset();

    Ref<ChapterPicture> m_Place;
    Ref<UILabel> m_HighScore, m_FortressName, m_ResetPriceCount, m_RecommendPower;
    Ref<UICardGraphicImage> m_TarvexImage;
    Ref<UICharElementType> m_BossElementType;
    Ref<RowList> m_ItemIconList, m_FortressSlotList;
    Ref<UIAutoPlayResultPopup> m_AutoPlayResultPopup;
    Ref<UIScrollView> m_ScrollRect;
    Ref<UIFadePanel> m_TeamPanel;
    int m_SelectFortress = 0;
    std::vector<Ref<StageInfo>> m_Waves; // the first one first

    DESCRIBED(UIFortressPanel, Component)
};
