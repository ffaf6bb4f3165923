#pragma once
#include "engine/object/component.h"

#include <memory>

class RowList;
class UICharSelectGrid_Coliseum;
class UILabel;
class UISelectPartyPilotPanel;
struct XServerGuildWarPlayerDetail;

// Who defends the player's guild in the war while he is not there. What is edited stays with the account until a reply
// replaces it; the server has what was saved.
class UIGuildWarTeamPanel : public Component {
public:
    void SetupPanel(std::shared_ptr<XServerGuildWarPlayerDetail> curTeam);
    void SelectTarvex(int tarvexId, int index); // dropped onto a place, or below 0 tapped
    void OnPilotBtnPress(int index);
    void OnRemoveBtnPress(int index);
    void OnAutoSetTeamBtnPress();
    void OnTeamBtnPress(); // saves

    // Messages of the screen.
    void FadeInFinish();
    void FadeOutStart();

protected:
    void enabled() override { updateDisplay(); }

private:
    void updateDisplay();
    void CheckedTeam();
    Task Save();

    std::shared_ptr<XServerGuildWarPlayerDetail> m_DummyTeamInfo;

    // ---- authored
    Ref<UICharSelectGrid_Coliseum> m_SelectGrid;
    Ref<RowList> m_TeamUnitSlotList;
    Ref<UILabel> m_CurBattlePointText_Defend;
    Ref<UISelectPartyPilotPanel> m_PilotPanel;

    DESCRIBED(UIGuildWarTeamPanel, Component)
};
