#pragma once
#include "engine/object/scene_object.h"
#include "game/team/member_records.h"

class RowList;
class SoundSource;
class UILabel;

// One step of a skill: reached, possible, still to be studied, or all done. It flashes when it has just been reached.
class UIPilotSkillPointIcon : public Component {
public:
    enum class SkillPointStatus { Empty, NeedLearn, CurLevel, MaxLevel };

    void SetupIcon(SkillPointStatus skillPointStatus);
    void ShowLevelUpIcon(bool isShow);

private:
    Ref<SceneObject> m_EmptyIcon, m_NeedLearnIcon, m_MaxLevelIcon, m_CurLevelIcon, m_LevelUpIcon;

    DESCRIBED(UIPilotSkillPointIcon, Component)
};

// A skill of a pilot. Skill points raise its level; studying raises how far it can go, up to the limit of his rarity.
class UIPilotSkillSlot : public Component {
public:
    void SetupSlot(const NetPilot& pilot, int slotId);
    void OnLevelUpBtnPress();
    void OnLearnBtnPress();

private:
    void SetupLevel(std::string effect);
    void SetupLevelPoint();
    Task LevelUp();
    Task Learn();

    NetPilot m_Pilot;
    int m_SkillSlotId = 0;
    int m_CurLevel = 0;
    int m_CurMaxLv = 0; // the limit that studying has reached
    int m_SkillMaxLv = 0;
    int m_ReqSkillPoint = 0;

    Ref<UILabel> m_SkillName, m_SkillLevel, m_SkillInfo, m_SkillLevelUpPoint;
    Ref<SceneObject> m_SkillMaxLvIcon, m_LevelUpBtnGroup, m_LearnBtn;
    Ref<RowList> m_SkillLevelPointIconList;
    Ref<SoundSource> m_SkillLevelUpSound;

    DESCRIBED(UIPilotSkillSlot, Component)
};
