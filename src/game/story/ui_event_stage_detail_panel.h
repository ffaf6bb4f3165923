#pragma once
#include "game/story/event_stages.h"
#include "game/ui/framework/ui_transition_manager.h"

class ChapterPicture;
class Material;
class RecordPicture;
class RowList;
class Sprite;
class StarGoals;
class UIAutoPlayResultPopup;
class UIChallengeChestReward;
class UIEventStageSubPanelSlot;
class UIFaceIcon;
class UIFadePanel;
class UIImage;
class UILabel;

// One of the stages that are open: its difficulty, the stars that the player has there, or the level that opens it.
class UIEventStageDetailIcon : public Component {
public:
    void SetupSlot(const StageInfo& stageInfo, bool isSelect, int index);
    void OnEnterStageBtnPress();

private:
    void ShowName(const StageInfo& stage, bool isLocked);

    Ref<UILabel> m_SlotName, m_LevelBlockText;
    Ref<SceneObject> m_Mask, m_SelectIcon;
    Ref<RecordPicture> m_TarvexIconImage;
    Ref<UIImage> m_CashIconImage;
    Ref<Material> m_GrayScaleMat;
    std::vector<Ref<UIImage>> m_StarImage;
    Ref<Sprite> m_StarNormal, m_StarEmpty;
    int m_index = 0;

    DESCRIBED(UIEventStageDetailIcon, Component)
};

// The event stages of one kind that are open now: the boss, the player's team and the price. They open and close by the
// server's clock, also while the page is shown. Challenges have a team page of their own.
class UIEventStageDetailPanel : public TransitionController {
public:
    void SetupPanel(int type); // an EventStagePanelType
    void ShowBattleStage();    // of the shard stages the one in state().battleStageInfo
    void OnSelectStageBtn(int index);

    void OnStartBtnPressed();
    void OnResetBtnPressed(); // one more go for a challenge
    void OnAutoPlayPress();
    void OnInfoButtonPress();
    void ShowTeamPanel();

protected:
    void created() override;
    void enabled() override;

private:
    bool isChallenge() const { return m_PanelType == EventStagePanelType::Challenge; }
    const EventStages::Open* current() const; // none when nothing is open
    int PlaceOf(int stageId) const;           // the first place when it is not open
    Task FollowClock();
    Task RevealCurrent();
    void GetStageInfoList();

    // ---- what is shown
    void RefreshDetails();
    void RefreshNothing();
    void RefreshChallenge(const StageInfo& stage);
    void RefreshRun(const StageInfo& stage);
    void UpdatePlayCountDisplay();

    // ---- going
    bool MayPlay(const StageInfo& stage) const; // else the player has been told why not
    Task ConfirmStartStage();
    Task ResetChallenge(int stageId);
    void Sweep(bool usePibocoin);

    EventStagePanelType m_PanelType = EventStagePanelType::Tarvex;
    std::vector<EventStages::Open> m_Stages;
    int m_CurrentIndex = 0;

    Ref<ChapterPicture> m_Place;
    Ref<SceneObject> m_StageObj, m_NothingObj; // with a stage, and without
    Ref<UILabel> m_NothingText;
    Ref<UIEventStageSubPanelSlot> m_Card;
    Ref<RowList> m_EventIconList, m_ItemIconList;
    Ref<StarGoals> m_Goals;
    Ref<SceneObject> m_TeamGroup, m_AutoGroup, m_RewardGroup, m_PlayObj, m_StartBtn, m_ResetBtn, m_InfoBtn;
    Ref<UIChallengeChestReward> m_Chests;
    Ref<UIFaceIcon> m_TeamIcon;
    Ref<UILabel> m_TeamNameText, m_ForceText, m_PlayInfo, m_EnergyText;
    std::vector<Ref<RecordPicture>> m_AutoPlayTicketIcons;
    Ref<UILabel> m_AutoPlayTicketText, m_AutoPlayTicketText_Info, m_AutoPlayEnergyText;
    Ref<UIAutoPlayResultPopup> m_AutoPlayResultPopup;
    Ref<UIFadePanel> m_TeamPanel;

    DESCRIBED(UIEventStageDetailPanel, TransitionController)
};
