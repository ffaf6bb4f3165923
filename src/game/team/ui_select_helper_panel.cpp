#include "game/team/ui_select_helper_panel.h"

#include "engine/ui/button.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/player_commands.h"
#include "game/net/sending.h"
#include "game/team/party.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/ui_face_icon.h"

DESCRIBE(UISelectHelperPanel) { FIELDS(m_SelectBoxList); }

void UISelectHelperPanel::enabled()
{
    m_OldHelperId = player().HelperId;
    account().pilotGroup.infoUpdated.add(this, &UISelectHelperPanel::UpdateCharData);
    account().partyGroup.infoUpdated.add(this, &UISelectHelperPanel::UpdateCharData);
    UpdateCharData();
}

void UISelectHelperPanel::disabled()
{
    if (InventoryNet::IsDestroy()) return;
    account().pilotGroup.infoUpdated.remove(this, &UISelectHelperPanel::UpdateCharData);
    account().partyGroup.infoUpdated.remove(this, &UISelectHelperPanel::UpdateCharData);
    const int helper = player().HelperId;
    if (std::exchange(m_OldHelperId, helper) != helper) Sending<CmdChangeHelper>{{.HelperId = helper}}.send();
}

void UISelectHelperPanel::UpdateCharData()
{
    m_SelectBoxList->Fill<UIFaceIcon>(unitsByStrength(), [this](UIFaceIcon& icon, const std::shared_ptr<NetUnitInfo>& unit) {
        const int id = unit->CharInfoId;
        icon.SetUnitInfo(unit.get());
        icon.setSelected(id == player().HelperId);
        icon.m_IconBtn->onClick->removeAll();
        icon.m_IconBtn->onClick->add(this, [this, id] { OnCharSelectChanged(id); });
    });
}

void UISelectHelperPanel::OnCharSelectChanged(int unitId)
{
    int& helper = player().HelperId;
    helper = helper == unitId ? 0 : unitId;
    UpdateCharData();
}
