#pragma once
#include "game/core/config/unit_pilot_obj.h"
#include "game/ui/widgets/ui_face_icon.h"

#include <optional>

class RecordPicture;
class RowList;
class UICharDetailBox;
class UILabel;
class UISelectPartyPilotPanel;
class UISelectPartyShipPanel;
class UITeamSlot3DModelCam;
enum class SelectShipType;

// A page on which the player chooses a team for one fight or errand: three seats, the machines to choose from, and a
// ship. Put it into your layout, with what is special about your fight beside it, and open it again for each errand:
//
//     - name: Team
//       use: parts/TeamPage
//       set: {Start.onClick: UIRescuePanel.OnStartBtnPress, Start/Text.says: UIText.GO_THERE}
//       as: UIRescuePanel.m_Page
//
//     m_Page->changed = {this, &UIRescuePanel::ShowChances};    // after each change
//     m_Page->Open({.kind = SelectGridPanelType::Resources});   // says who is busy
//     m_Page->CheckPilots({this, &UIRescuePanel::Send});        // asks first when somebody lacks a pilot
//     m_Page->team                                              // is what was chosen
class TeamPage : public Component {
public:
    struct Group { // of machines that stand first, under a heading of their own
        std::string heading;
        std::vector<int> units;
    };
    struct Errand {
        SelectGridPanelType kind = SelectGridPanelType::EventBattle;
        std::vector<UnitPilotObj> team; // to begin with; machines that the player no longer has are left out
        std::vector<Group> groups;
        std::optional<SelectShipType> ship; // which of the saved ship choices counts
        std::vector<int> down;              // machines that cannot fight now
        Callback<int> wake;                 // one of them was tapped
    };
    void Open(Errand errand);
    void Refresh();
    void SetDown(std::vector<int> down);
    void CheckPilots(Callback<> go);
    int ShipId() const;
    // Machines that may go, in the order in which they stand.
    std::vector<const UIFaceIcon*> Choices() const;
    void ChooseBest(const std::vector<int>& units); // and their pilots, and a ship

    std::vector<UnitPilotObj> team;
    Callback<> changed;

    // ---- what its own controls do
    void SelectTarvex(int unitId, int seat);
    void OnRemoveBtnPress(int seat);
    void OnPilotBtnPress(int seat);
    void OnAutoSelectBtnSelect();
    void OnSelectShipBtnPress();
    void OnRemoveShipBtnPress();

protected:
    void enabled() override;
    void disabled() override;

private:
    void ShowSeats();
    void ShowMachines();
    void ShowShip();

    Errand m_Errand;
    std::vector<Ref<UICharDetailBox>> m_DetailBoxArray;
    Ref<UITeamSlot3DModelCam> m_TeamSlots;
    Ref<RowList> m_Groups;
    Ref<UISelectPartyPilotPanel> m_SelectPilotPanel;
    Ref<UISelectPartyShipPanel> m_SelectShipPanel;
    Ref<SceneObject> m_SelectedObj, m_SelectShipBtn; // with a ship, and without
    Ref<UILabel> m_ShipSkillInfo;
    Ref<RecordPicture> m_ShipIcon;
    Ref<UILabel> m_TotalPowerText;

    DESCRIBED(TeamPage, Component)
};
