/*
 * Writes another player's name above a machine and turns it to the camera in each late frame.
 * FindName waits for the model, hides the sign, then looks for a name in two places: the networked
 * unit itself and, in a StarWarStage battle, the list of AI units. ShowName places the text and
 * switches the sign on, so without a match it stays hidden.
 */
#include "engine/object/component.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/hud/battle_unit_billboard.h"
#include "game/battle/hud/billboard_face_cam.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/nl_unit.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"

class UILabel;
class Unit;

// The name of another player over his machine.
class BattleGuestBillboard : public Component {
protected:
    void created() override;
    void started() override;
    void lateFrame() override;

private:
    Task FindName();
    void ShowName(const std::string& name, int line = 0);

    Ref<Unit> m_TargetUnit;
    Ref<UILabel> m_UnitName;

    DESCRIBED(BattleGuestBillboard, Component)
};

DESCRIBE(BattleGuestBillboard)
{
    FIELDS(m_UnitName);
    OPTIONAL_FIELDS(m_TargetUnit);
}

void BattleGuestBillboard::created()
{
    if (!m_TargetUnit) m_TargetUnit = object().getAbove<Unit>();
}

void BattleGuestBillboard::started() { start(FindName()); }
void BattleGuestBillboard::lateFrame() { BillboardFaceCam::standBeforeCamera(object()); }

Task BattleGuestBillboard::FindName()
{
    if (!m_TargetUnit) co_return;
    while (m_TargetUnit && !m_TargetUnit->PrepareModelDone()) co_await nextFrame();
    object().setOn(false);
    if (const auto* remote = dynamic_cast<const NLUnit*>(m_TargetUnit.get()); remote && !remote->IsNetworkOwner())
        ShowName(remote->m_RoomUnitName, remote->m_RoomUnitUniqueId / 2 % 2); // neighbours in the row differ
    const RuntimeDataManager* battle = RuntimeDataManager::I();
    const auto* attrib = m_TargetUnit ? m_TargetUnit->object().get<CharAttribCPN>() : nullptr;
    if (!attrib || !battle || battle->battleStageType() != StageType::StarWarStage) co_return;
    // The loop runs on after a match, so the last matching guest's name remains.
    for (const auto& guest : battle->battleAIUnitArray)
        if (guest.m_UnitInfo == attrib->charUnitInfo) ShowName(guest.m_HeaderName);
}

// Those who line up at the start stand closer together than their names are long, so every other name is a line higher.
void BattleGuestBillboard::ShowName(const std::string& name, int line)
{
    constexpr float ABOVE_HIT_POINTS = 0.3f, LINE = 0.6f;
    const CharBaseInfo* info = m_TargetUnit->charInfo();
    object().setLocalPosition(
        {0, (info ? info->bodyHeight : 0) + BattleUnitBillboard::ABOVE_HEAD + ABOVE_HIT_POINTS + float(line) * LINE,
         0});
    write(m_UnitName, literalText(name));
    object().setOn(true);
}
