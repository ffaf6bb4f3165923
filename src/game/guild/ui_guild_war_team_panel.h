#pragma once
#include "engine/object/component.h"

#include <memory>

class RowList;
class UICharSelectGrid_Coliseum;
class UILabel;
class UISelectPartyPilotPanel;
struct XServerGuildWarPlayerDetail;

// The team with which the player defends his guild in the war. Changes stay in the account model, unsaved, until the
// server's next reply replaces them.
class UIGuildWarTeamPanel : public Component {
public:
    void SetupPanel(std::shared_ptr<XServerGuildWarPlayerDetail> curTeam);
    void SelectTarvex(int tarvexId, int index); // `index` is the seat it was dropped on; below 0 it was tapped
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
