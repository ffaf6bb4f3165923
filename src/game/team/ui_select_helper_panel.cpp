/*
 * Lists the player's machines and keeps the tapped one as the helper id in the player record,
 * where 0 means none. A tap changes only that record and redraws the list. The server is told
 * once, when the panel is disabled, and only if the id differs from the one noted on enabling.
 * That request runs as a task of the account, so it does not depend on the panel, and a refusal
 * puts the old id back.
 */
#include "engine/object/component.h"
#include "engine/ui/button.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/player_commands.h"
#include "game/net/sending.h"
#include "game/team/party.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/ui_face_icon.h"

class RowList;

// Which machine friends may borrow. The server hears of it when the player leaves.
class UISelectHelperPanel : public Component {
protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void UpdateCharData();
    void OnCharSelectChanged(int unitId);

    Ref<RowList> m_SelectBoxList;
    int m_OldHelperId = 0;

    DESCRIBED(UISelectHelperPanel, Component)
};

DESCRIBE(UISelectHelperPanel) { FIELDS(m_SelectBoxList); }

void UISelectHelperPanel::created()
{
    follow(this, &UISelectHelperPanel::UpdateCharData, account().pilotGroup, account().partyGroup);
}

void UISelectHelperPanel::enabled()
{
    m_OldHelperId = player().HelperId;
    UpdateCharData();
}

static Task lend(int helper, int before)
{
    Sending<CmdChangeHelper> change{{.HelperId = helper}};
    // The callback is empty because the player record already holds the new helper.
    co_await change.send([] {});
    if (!change.refused()) co_return;
    player().HelperId = before;
    player().infoUpdated();
}

void UISelectHelperPanel::disabled()
{
    if (InventoryNet::IsDestroy()) return;
    const int helper = player().HelperId;
    // The exchange also makes the new id the noted one. Opened with 12 and left with 15, it sends
    // 15 and keeps 12 for a refusal; tapping 15 and then 12 again sends nothing.
    if (const int before = std::exchange(m_OldHelperId, helper); before != helper)
        account().start(lend(helper, before));
}

void UISelectHelperPanel::UpdateCharData()
{
    m_SelectBoxList->Fill<UIFaceIcon>(unitsByStrength(),
                                      [this](UIFaceIcon& icon, const std::shared_ptr<NetUnitInfo>& unit) {
                                          const int id = unit->CharInfoId;
                                          icon.SetUnitInfo(unit.get());
                                          icon.setSelected(id == player().HelperId);
                                          // A row that is filled again would otherwise keep its
                                          // earlier handlers, and one tap would switch the helper
                                          // several times.
                                          icon.m_IconBtn->onClick->removeAll();
                                          icon.m_IconBtn->onClick->add(this, [this, id] { OnCharSelectChanged(id); });
                                      });
}

void UISelectHelperPanel::OnCharSelectChanged(int unitId)
{
    int& helper = player().HelperId;
    // Tapping the present helper takes it back: with 15 chosen, 15 gives 0 and 18 gives 18.
    helper = helper == unitId ? 0 : unitId;
    UpdateCharData();
}
