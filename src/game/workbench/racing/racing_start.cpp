/*
 * Brings one machine to the track in a coroutine: it waits for the tables, loads the machine's
 * files, copies the template and switches the copy on. Until the copy exists m_Racer is empty, and
 * StopRacer and Steer do nothing.
 */
#include "engine/object/scene_object.h"
#include "game/account/roster/net_unit_info.h"
#include "game/assets/loading/asset_use.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/workbench/racing/unit_player_racing.h"

// Puts a machine at the start of the track when tables and files have loaded, and forwards the scene's buttons to it.
class RacingStart : public Component {
public:
    void StopRacer(float seconds)
    {
        if (m_Racer) m_Racer->stopMove(seconds);
    }
    void Steer(bool isByHand)
    {
        if (m_Racer) m_Racer->setControlEnable(isByHand);
    }

protected:
    void started() override { start(BringMachine()); }

private:
    Task BringMachine()
    {
        while (!StaticResManager::I() || !StaticResManager::I()->loadFinished) co_await nextFrame();
        // m_Machine has to be in the table, as the result is used without a test.
        CharInfo* machine = StaticResManager::GetInfoByID<CharInfo>(m_Machine);
        // Held in a member, so the use lasts beyond the end of this coroutine.
        m_Use = AssetUse(*machine);
        co_await m_Use;
        SceneObject& racer = SceneObject::copy(*m_Template, object());
        auto record = std::make_shared<NetUnitInfo>();
        record->CharInfoId = machine->charInfoId;
        // The record is set before the racer is switched on, so whatever begins then finds it in
        // place.
        racer.get<CharAttribCPN>()->charUnitInfo = record;
        m_Racer = racer.get<UnitPlayerRacing>();
        racer.setOn(true);
    }

    Ref<SceneObject> m_Template;
    int m_Machine = 1003;
    AssetUse m_Use;
    Ref<UnitPlayerRacing> m_Racer;

    DESCRIBED(RacingStart, Component)
};
DESCRIBE(RacingStart)
{
    FIELDS(m_Template, m_Machine);
    OPERATIONS(StopRacer, Steer);
}
