#pragma once
#include "engine/object/scene_object.h"

class CharInfo;
class RecordPicture;
class RowList;
class SkillInfo;
class UILabel;
struct NetUnitInfo;

// One skill of a machine: its name and picture, what it does, how often, and what it costs. One that is still locked
// says when it opens.
class UIUpgradeCardSkillSlot : public Component {
public:
    void SetSkillInfo(const SkillInfo& skill, int level, int unlockLevel);

    // All skills of a machine in a list of these.
    static void Fill(RowList& slots, const NetUnitInfo& unit);
    static void Fill(RowList& slots, const CharInfo& unit); // for a machine that he doesn't have; none is locked

private:
    Ref<UILabel> m_SkillName, m_Skill_CD, m_SkillDetail;
    Ref<RecordPicture> m_SkillIcon;
    Ref<SceneObject> m_SkillMask;
    std::vector<Ref<SceneObject>> m_SpList; // one for each skill point that it costs

    DESCRIBED(UIUpgradeCardSkillSlot, Component)
};

// Tells of skills that a new level has opened, one after the other.
class UIUnlockSkillPopup : public Component {
public:
    void SetupPopup(const CharInfo& unit, std::vector<const SkillInfo*> unlockSkills);
    void OnCloseBtnPress(); // not within the first second

private:
    void ShowNext();

    Ref<UIUpgradeCardSkillSlot> m_Skill;
    Ref<UILabel> m_CharName;
    std::vector<const SkillInfo*> m_NeedShowSkillInfoList;
    double m_StartTime = 0;

    DESCRIBED(UIUnlockSkillPopup, Component)
};
