#pragma once
#include "game/ui/framework/ui_transition_manager.h"

class StageInfo;
class UIStageChapterPanel;
class UIStageReadyPanel;
class UIStageStarReward;
class UIToggle;

// The stages of the story, a page for each chapter, by day and by night. The player can open pages up to his present
// chapter. RuntimeDataManager remembers the page during a battle.
class UIStagePanel : public TransitionController {
public:
    void PrevChapter();
    void NextChapter();
    void SwitchToNormalMode(bool on);
    void SwitchToHardMode(bool on);
    void ShowProgressChapter();
    void ShowPageByStageID(int id);
    void ReloadDisplay();

    // ---- before the map opens
    void ChooseMode(int stageId); // the day or night of this stage; without one as far as he has come by day
    void LeaveLockedNight();      // when the night on the map goes on only after the day

    // The stage that was picked.
    void ShowStage();
    void OnChallengeBtnPressed();
    void OnExpeditionPanelPress(Ref<UIFadePanel> panel);

protected:
    void enabled() override;

private:
    StageInfo* CalculateLastChapter();
    void ShowMode();
    void CheckExpeditionRedPoint();

    Ref<UIStageChapterPanel> m_ChapterObj;
    Ref<UIStageReadyPanel> m_StageReadyPanel;
    Ref<SceneObject> m_PrevChapterBtn, m_NextChapterBtn;
    Ref<UIToggle> m_NormalModeBtn, m_HardModeBtn;
    Ref<UIStageStarReward> m_StarBox;
    Ref<SceneObject> m_ExpeditionRedPoint;
    std::shared_ptr<Event<int>> OpenChallengePanelEvent; // with the page
    int m_LastProgressChapter = -1;                      // the last one with a stage that is open

    DESCRIBED(UIStagePanel, TransitionController)
};
