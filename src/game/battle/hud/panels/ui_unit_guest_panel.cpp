#include "engine/object/component.h"
#include "game/battle/hud/ui_unit_hp_mp_header.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/unit.h"

// The headers of those who fight beside the player: guests, or the other players of a room.
class UIUnitGuestPanel : public Component {
protected:
    void started() override;

private:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);

    std::vector<Ref<UIUnitSubHeader>> m_IconArray;
    Ref<BattleManager> m_BattleLogic;

    DESCRIBED(UIUnitGuestPanel, Component)
};

DESCRIBE(UIUnitGuestPanel) { FIELDS(m_IconArray); }

void UIUnitGuestPanel::started()
{
    m_BattleLogic = BattleManager::I();
    if (m_BattleLogic) m_BattleLogic->controlUnitChangedEvent.add(this, &UIUnitGuestPanel::OnControlUnitChanged);
}

// When a guest has joined, the event comes with the same machine twice.
void UIUnitGuestPanel::OnControlUnitChanged(Unit*, Unit*)
{
    const std::vector<Ref<Unit>> guests = m_BattleLogic->GuestTeamList();
    for (size_t i = 0; i < m_IconArray.size(); ++i) {
        const bool isTaken = i < guests.size();
        if (isTaken) {
            m_IconArray[i]->AssignTargetUnit(guests[i].get());
            m_IconArray[i]->UpdateDamageRank();
        }
        m_IconArray[i]->object().setOn(isTaken);
    }
}
