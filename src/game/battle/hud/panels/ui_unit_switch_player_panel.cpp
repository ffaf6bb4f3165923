#include "engine/math/color.h"
#include "engine/object/component.h"
#include "engine/ui/image.h"
#include "game/battle/hud/ui_unit_hp_mp_header.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/ui/widgets/parts.h"

// The faces of the player's machines. The one in the fight is lit; a touch on another one brings it in.
class UIUnitSwitchPlayerPanel : public Component {
public:
    void SetIconColor(size_t index, const Color& color);

protected:
    void started() override;

private:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);

    std::vector<Ref<UIUnitSubHeader>> m_IconArray;

    DESCRIBED(UIUnitSwitchPlayerPanel, Component)
};

DESCRIBE(UIUnitSwitchPlayerPanel) { FIELDS(m_IconArray); }

static constexpr Color LIT{1, 1, 1, 1}, DIMMED{0.5f, 0.5f, 0.5f, 1};

void UIUnitSwitchPlayerPanel::started()
{
    if (BattleManager* battle = BattleManager::I())
        battle->controlUnitChangedEvent.add(this, &UIUnitSwitchPlayerPanel::OnControlUnitChanged);
}

// Without a second machine there is nothing to switch: no face is shown, and guests take their place.
void UIUnitSwitchPlayerPanel::OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit)
{
    if (oldUnit == nextUnit) return;
    const UnitTeam& team = BattleManager::I()->PlayerTeamList();
    const size_t count = team.size() > 1 ? team.size() : 0;
    object().setOn(count > 0);
    for (size_t i = 0; i < m_IconArray.size(); ++i) {
        UIUnitSubHeader& icon = *m_IconArray[i];
        icon.object().setOn(i < count);
        if (i >= count) continue;
        Unit* unit = team[i].get();
        icon.AssignTargetUnit(unit);
        SetIconColor(i, unit == nextUnit ? LIT : DIMMED);
        show(icon.m_SelectedArrow, unit == nextUnit);
    }
}

void UIUnitSwitchPlayerPanel::SetIconColor(size_t index, const Color& color)
{
    if (index >= m_IconArray.size() || !m_IconArray[index]) return;
    UIUnitSubHeader& icon = *m_IconArray[index];
    icon.SetColor(color);
    if (icon.m_IconBg) icon.m_IconBg->setColor(color);
}
