#pragma once
#include "engine/object/component.h"
#include "game/ui/widgets/ui_face_icon.h"

class RowList;
struct NetPartyInfo;

// Who flies the machine in a seat. The player's own party is kept here; every other team hears who was tapped, once the
// player is back, and gives him the seat:
//
//     m_Pilots->Ask({seat, unit, TeamList(m_Team).Pilots(), SelectGridPanelType::Expedition},
//                   {this, [this, seat](int pilot) { TeamList(m_Team).GivePilot(seat, pilot), Refresh(); }});
class UISelectPartyPilotPanel : public Component {
public:
    struct Seat {
        int index = 0;
        std::shared_ptr<NetUnitInfo> unit;                           // in it; may be none
        std::vector<int> pilots;                                     // of all seats of the team
        SelectGridPanelType kind = SelectGridPanelType::EventBattle; // says who is busy
    };
    void Ask(Seat seat, Callback<int> chosen);                           // comes by itself
    void OnSelectPilotBtn(int index, std::shared_ptr<NetUnitInfo> unit); // of the player's party

    void FadeInFinish() { UpdateCharData(); }

protected:
    void created() override;
    void enabled() override;

private:
    void CheckUploadInfo();
    void UpdateCharData();
    void ShowPilot(UIFaceIcon& icon, const NetPilotInfo& pilot, bool isBusy);
    void OnCharSelectChanged(const UIFaceIcon& icon);
    void ChangeParty(int pilotId);

    Ref<RowList> m_SelectBoxList;
    Ref<SceneObject> m_Nothing; // shown to who has no pilot yet
    Seat m_Seat;
    std::shared_ptr<NetPartyInfo> m_Party; // that is edited; none for other teams
    Callback<int> m_Chosen;

    DESCRIBED(UISelectPartyPilotPanel, Component)
};
