#pragma once
#include "game/ui/framework/ui_transition_manager.h"

class ChapterPicture;
class ExpeditionInfo;
class UIExpeditionAttackPanel;
class UIExpeditionMissionSlot;
class UIExpeditionTeamPanel;
class UILabel;

// Expeditions, two for each chapter that the player has cleared: teams go, come back after hours, and may be robbed on
// the way. From here one also raids the teams of others.
class UIExpeditionPanel : public TransitionController {
public:
    void SetupPanel(int chapterID);

    void OnLeftBtnPress();
    void OnRightBtnPress();
    void OnAttackOtherTeamBtnPress();
    void OnTeamCountInfoBtnPress();
    void OnNextTeamBtnPress() { GoToTeam(1); }
    void OnLastTeamBtnPress() { GoToTeam(-1); }

protected:
    void created() override;
    void enabled() override;

private:
    void CheckExpeditionTeam();
    void updateMission();
    void GoToTeam(int way);
    void OpenSelectTeamMemberPanel(const ExpeditionInfo* info);
    void OnRevengeBtnPress(int expeditionId);
    void FindTargets(int revenge);

    Ref<ChapterPicture> m_Place;
    Ref<UILabel> m_ExpeditionTitleText, m_ExpeditionTeamCount;
    std::vector<Ref<UIExpeditionMissionSlot>> m_ExpeditionMissionSlots;
    Ref<SceneObject> m_LeftBtn, m_RightBtn;
    Ref<UIExpeditionTeamPanel> m_SelectTeamPanel;
    Ref<UIExpeditionAttackPanel> m_ExpeditionAttackPanel;
    Event<> m_CheckLesson; // lessons about expeditions begin here

    std::map<int, std::vector<const ExpeditionInfo*>> m_ChapterExpeditionList; // by the number of the chapter
    int m_Index = 0;                                                           // the chapter
    std::vector<int> m_TeamChapterList;                                        // where teams are out
    int m_TeamIndex = 0;

    DESCRIBED(UIExpeditionPanel, TransitionController)
};
