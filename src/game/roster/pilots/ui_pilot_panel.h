#pragma once
#include "game/roster/member_screen.h"
#include "game/team/member_records.h"

class UIPilotCardPanel;

// One tab of the screen of pilots.
struct IPilotTab {
    virtual ~IPilotTab() = default;
    virtual void ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card) = 0;
};

// One of the player's pilots: tabs for his bonuses, his level, his stars and his skills.
class UIPilotPanel : public MemberScreen {
public:
    enum UPGRADE_PILOT_PANEL_TYPE { DETAIL, LEVEL_UP, STAR_UP, SKILL, MAX };

    void OpenPanel(UPGRADE_PILOT_PANEL_TYPE type) { ShowTab(type); }
    void SetSelectedPilotInfo(int pilotInfoId, const std::vector<int>& pilotIdList)
    {
        Select(pilotInfoId, pilotIdList);
    }

protected:
    std::vector<Tab> Tabs() const override;
    std::vector<int> OwnList() const override;
    bool ShowMember(int id) override;
    void FillTab(int tab, bool byAccount) override;

private:
    Ref<UIPilotCardPanel> m_PilotCardPanel;

    DESCRIBED(UIPilotPanel, MemberScreen)
};
