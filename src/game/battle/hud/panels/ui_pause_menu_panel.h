#pragma once
#include "engine/object/component.h"

#include <vector>

class Sprite;
class UIButton;
class UIImage;
class UILabel;

// The pause menu of a battle: the conditions for the stars, three switches, and the way out.
class UIPauseMenuPanel : public Component {
public:
    struct UIStageQuestGroup {
        Ref<UIImage> m_StarImage;
        Ref<UILabel> m_QuestDesc;

        DESCRIBED(UIStageQuestGroup)
    };

    void Open();
    void Close();
    void OnGamePause(bool pause);
    void OnExitGame();
    void AutoTargetSwitch(bool autoTarget);
    void AutoSkillSwitch(bool autoTarget);
    void BossSkillSwitch(bool animationEnable);
    void RefreshDetail();

protected:
    void started() override;
    void shown() override;
    void frame() override;

private:
    void AutoTargetSwitchSettingChanged();
    void AutoSkillSwitchSettingChanged();
    void BossSkillSwitchSettingChanged();
    void refreshStars();
    void refreshGoal();

    Ref<Sprite> m_EmptyStar;
    std::vector<UIStageQuestGroup> m_QuestGroup;
    Ref<SceneObject> m_StarGroup;
    Ref<SceneObject> m_DescriptionGroup;
    Ref<UILabel> m_DescriptionText;
    // Each switch shows a mark for its present state and a button for the other one.
    Ref<SceneObject> autoTargetOnMark, autoTargetOnBtn, autoTargetOffMark, autoTargetOffBtn;
    Ref<SceneObject> autoSkillOnMark, autoSkillOnBtn, autoSkillOffMark, autoSkillOffBtn;
    Ref<SceneObject> bossSkillOnMark, bossSkillOnBtn, bossSkillOffMark, bossSkillOffBtn;
    bool m_HoldsBattle = true;   // battles with other players go on
    Ref<UIButton> m_FirstButton; // selected first, for keys and gamepads
    bool m_IsFresh = false;      // opened in this frame

    DESCRIBED(UIPauseMenuPanel, Component)
};
