#pragma once
#include "game/roster/level_up_tab.h"
#include "game/roster/ui_upgrade_panel.h"

class UIUnlockSkillPopup;

// Raises the level of a machine for cash, and tells of the skills that this opens.
class UIUpgradeCharLevelPanel : public LevelUpTab, public IUnitTab {
public:
    void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) override;
    bool IsTellingOfSkills() const; // or about to

protected:
    int CashCost(int level) const override;
    std::string Name() const override;
    Task Raise(int level, int cost) override;
    bool IsBusy() const override { return m_IsBlockInput; }
    void disabled() override { m_IsBlockInput = false; }

private:
    void Celebrate(int id, int from);

    NetUnit m_CurAttrib;
    Ref<UICardPanel> m_CardPanel;
    Ref<UIUnlockSkillPopup> m_UnlockSkillPopup;
    bool m_IsBlockInput = false; // a level-up animation runs, after which a new skill is shown

    DESCRIBED(UIUpgradeCharLevelPanel, LevelUpTab)
};
