#pragma once
#include "engine/object/component.h"
#include "game/ui/widgets/ui_face_icon.h"

class RowList;
struct NetPartyInfo;

// Who flies the machine in a seat. The player's own party is kept at once; other teams get the choice back:
//
//     pilots->OnSelectPilotBtn(seat, unit, SelectGridPanelType::EventBattle, {first, second, third});
//     pilots->m_SelectPilotCallBack = {this, &Team::TakePilots};
class UISelectPartyPilotPanel : public Component {
public:
    void OnSelectPilotBtn(int index, std::shared_ptr<NetUnitInfo> Tarvex, SelectGridPanelType isGuild,
                          std::vector<int> selectPilotList);
    Callback<std::shared_ptr<NetPartyInfo>> m_SelectPilotCallBack; // runs once

    void FadeInFinish() { UpdateCharData(); }

protected:
    void created() override;
    void enabled() override;

private:
    void CheckUploadInfo();
    void UpdateCharData();
    void ShowPilot(UIFaceIcon& icon, const NetPilotInfo& pilot, bool isTired);
    void OnCharSelectChanged(int pilotId);

    Ref<RowList> m_SelectBoxList;
    std::shared_ptr<NetUnitInfo> m_SelectTarvex; // in the seat; may be none
    int m_SelectSlotIndex = 0;
    std::shared_ptr<NetPartyInfo> m_InfoDummy; // that is edited
    SelectGridPanelType m_IsGuildSelectTeam = SelectGridPanelType::Normal;

    DESCRIBED(UISelectPartyPilotPanel, Component)
};
