#pragma once
#include "game/roster/member_screen.h"
#include "game/team/member_records.h"

class UICardPanel;
class UISkillPanel;

// One tab of the screen of machines.
struct IUnitTab {
    virtual ~IUnitTab() = default;
    // `byAccount`: called because the account has changed, not because the player chose this unit.
    virtual void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) = 0;
};

// One of the player's machines, as a moving model, with tabs for all its improvements.
class UIUpgradePanel : public MemberScreen {
public:
    enum UPGRADE_PANEL_TYPE { DETAIL, LEVEL_UP, STAR_UP, QUALITY_UP, GEM_UP, MAX };

    void SetSelectedCharInfo(int charInfoId) { Select(charInfoId); }
    void OnSkillDetailPress();
    // Whether its own shards are enough for the next star.
    bool CanRareUp() const;

protected:
    std::vector<Tab> Tabs() const override;
    std::vector<int> OwnList() const override;
    bool ShowMember(int id) override;
    void FillTab(int tab, bool byAccount) override;
    bool MayOpen(int tab) override;

private:
    Ref<UICardPanel> m_UnitCGPanel;
    Ref<UISkillPanel> m_SkillDetailPanel;

    DESCRIBED(UIUpgradePanel, MemberScreen)
};
