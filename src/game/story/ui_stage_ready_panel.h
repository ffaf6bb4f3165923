#pragma once
#include "engine/object/component.h"

class ChapterPicture;
class RecordPicture;
class RowList;
class Sprite;
class StageInfo;
class UIAutoPlayResultPopup;
class UICardGraphicImage;
class UICharElementType;
class UIFaceIcon;
class UIFadePanel;
class UIImage;
class UILabel;
struct NetStageInfo;

// The page before a stage of the story: its enemies, price and rewards, and the player's team. Starts the battle, or
// sweeps the stage.
class UIStageReadyPanel : public Component {
public:
    // A star, and what earns it.
    struct UIStageQuestGroup {
        Ref<UIImage> m_StarImage;
        Ref<UILabel> m_QuestDesc;
        DESCRIBED(UIStageQuestGroup)
    };

    void OnLeftBtnPress() { Step(-1); }
    void OnRightBtnPress() { Step(1); }
    void ShowTeamPanel();
    void StartStage();
    void OnAddMissionCountBtnPressed(); // of a night stage
    // Sweeps the stage `playTime` times.
    void OnAutoPlayPress(int playTime);

protected:
    void created() override;
    void enabled() override;

private:
    void GetStageInfoList();
    void Step(int way);

    // ---- what is shown
    void RefreshDetails();
    void RefreshParty(const StageInfo& stage);
    void RefreshTimedEvent(const StageInfo& stage);
    void RefreshRewardDetail(const StageInfo& stage);
    void RefreshQuests(const StageInfo& stage);
    void RefreshSweep(const StageInfo& stage);
    void UpdatePlayCountDisplay();

    // ---- going
    void Go();
    Task confirmStartStage();
    bool CheckVipStartStageLimit(const StageInfo& stage, int playCount);
    void AskForReset(const NetStageInfo& history);
    Task ResetPlayCount(std::shared_ptr<NetStageInfo> history);
    Task SendCmdToServer(int playCount, bool usePibocoin);

    Ref<ChapterPicture> m_Place;
    Ref<UILabel> m_StageName;
    std::vector<UIStageQuestGroup> m_QuestGroup;
    Ref<Sprite> m_EmptyStar, m_NormalStar;
    Ref<UILabel> m_StartMissionEnergyText;
    Ref<UILabel> m_BossName;
    Ref<UICharElementType> m_BossType;
    Ref<UICardGraphicImage> m_BossImage;
    Ref<RowList> m_DropItemList;

    Ref<SceneObject> m_TimedEventObj;
    Ref<UILabel> m_TimedEventTime;
    std::vector<Ref<SceneObject>> m_EventIcons; // the same as those of UIStageBtn
    int extraDropGroupId = 0;

    Ref<UIFaceIcon> m_TeamIcon;
    Ref<UILabel> m_TeamNameText, m_ForceText, m_RecommendPower;
    Ref<UIFadePanel> m_TeamPanel;

    Ref<SceneObject> m_AutoPlayGroup;
    std::vector<Ref<RecordPicture>> m_AutoPlayTicketIcons;
    Ref<UILabel> m_AutoPlayTicketText, m_AutoPlayTicketText_Ten, m_AutoPlayEnergyText, m_AutoPlayEnergyText_Ten,
        m_AutoPlayEnergyTextInfo;
    Ref<SceneObject> m_AutoPlayCount_Ten_Normal, m_AutoPlayCount_Three_Hard;
    Ref<UIAutoPlayResultPopup> m_AutoPlayResultPopup;

    Ref<SceneObject> m_PlayCountObj, m_MorePlays;
    Ref<UILabel> m_PlayInfo;

    std::vector<int> m_StageIdList; // that the arrows step through
    int m_CurrentIndex = 0;

    DESCRIBED(UIStageReadyPanel, Component)
};
