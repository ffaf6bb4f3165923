/*
 * Loads the game's tables, clears the scene down to them, lays out a flat ground and then puts
 * machines of either side on it. player() and enemy() each find a table entry, load its resources
 * and hand over to stand(), which copies a prefab, fills it in while it is inactive and then lets
 * it start. The constructor has to finish first, since both rely on the loaded tables. Failures on
 * the way come out as exceptions, so a test never goes on with half a machine.
 */
#pragma once
#include "engine/app/engine.h"
#include "engine/math/rotation.h"
#include "engine/physics/colliders.h"
#include "engine/scene/content.h"
#include "engine/scene/scenes.h"
#include "game/account/roster/net_unit_info.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

// Machines of the game's own tables on a flat field under the open sky.
class Recruits {
public:
    Recruits(Engine& engine, Content& content) : m_Engine(engine), m_Content(content)
    {
        // The login scene loads the tables, which stay loaded.
        engine.scenes().open("Tarvex_LoginScene");
        engine.run(0.1);
        m_Tables = StaticResManager::I();
        wait([&] { return m_Tables->loadFinished; }, "The tables did not load");
        // Clears away the login scene but spares the root that carries the tables.
        for (SceneObject* root : World::current().roots())
            if (root != &m_Tables->object()) root->destroy();
        SceneObject& ground = SceneObject::make("Ground");
        ground.setLayer(layerOf("Ground"));
        // The box is 2 high and centred at -1, so its top lies at y = 0 and a place with y = 0 is
        // on the ground.
        ground.setLocalPosition({0, -1, 0});
        ground.add<BoxCollider>().setSize({400, 2, 400});
        engine.run(0.1);
    }

    using Prepare = std::function<void(Unit&)>; // before it starts

    // A machine of the player's side, of one of the game's units.
    Unit& player(int charInfoId, const Vector3& place, int level = 20, const std::string& file = "battle/units/Player",
                 const Prepare& prepare = {})
    {
        auto record = std::make_shared<NetUnitInfo>();
        record->CharInfoId = charInfoId;
        record->Level = level;
        record->Star = 1;
        // The resources have to be there before the machine stands, because it starts inside
        // stand().
        load(*record->charInfo());
        return stand(file, place, Unit::PLAYER_SIDEID, prepare,
                     [&](SceneObject& object) { object.get<CharAttribCPN>()->charUnitInfo = record; });
    }

    // An enemy of the tables.
    Unit& enemy(int npcInfoId, const Vector3& place,
                const UnitAttrib& attrib = {.hpMax = 2000, .phyAtk = 100, .spAtk = 100, .moveSpeed = 25},
                const std::string& file = "battle/units/Npc", const Prepare& prepare = {})
    {
        auto spawn = std::make_shared<NPCSpawnInfo>();
        // Entry 1003 merely leads to the root of the tables. Below it the enemy is found by an
        // object named after its id, so the id must exist there.
        SceneObject& tables = StaticResManager::GetInfoByID<CharInfo>(1003)->object().root();
        spawn->npcInfo = tables.findBelow(std::to_string(npcInfoId))->get<NPCInfo>();
        spawn->unitAttrib = attrib;
        load(*spawn->npcInfo);
        return stand(file, place, Unit::HOSTILE_SIDEID, prepare,
                     [&](SceneObject& object) { object.get<NPCAttribCPN>()->npcSpawnInfo = spawn; });
    }

private:
    template<class Condition>
    void wait(Condition holds, const char* complaint)
    {
        // What already holds costs no frame. Otherwise the engine is stepped for about ten
        // seconds, 600 frames at 60 a second, before the complaint is thrown instead of hanging.
        for (int frames = 0; !holds(); ++frames) {
            if (frames > 600) throw std::runtime_error(complaint);
            m_Engine.step(1.0 / 60);
        }
    }

    // Its model and skills, as a battle loads them before it begins.
    void load(CharBaseInfo& info)
    {
        const TaskHandle loading = m_Tables->start(info.loadRes());
        wait([&] { return loading.done(); }, "A machine did not load");
        // A finished task says nothing about success, so that is asked separately.
        if (!info.isLoadResSuccess())
            throw std::runtime_error("Something of machine " + std::to_string(info.charInfoId) + " is missing");
    }

    template<class Fill>
    Unit& stand(const std::string& file, const Vector3& place, int sideId, const Prepare& prepare, const Fill& fill)
    {
        const SceneObject* prefab = m_Content.object(file);
        for (const Problem& problem : m_Content.problems()) throw std::runtime_error(problem.full());
        SceneObject& holder = SceneObject::make("Holder");
        // A copy below an inactive holder does not start yet. That leaves time to set the record,
        // the side and whatever prepare changes before the machine first reads them.
        holder.setOn(false);
        SceneObject& object = SceneObject::copy(*prefab, holder);
        fill(object);
        Unit& unit = *object.get<Unit>();
        unit.sideId = sideId;
        if (prepare) prepare(unit);
        object.setLocalPosition(place);
        // The holder stands at the origin, so the local position set above is also the one in the
        // world. Once out of the holder, the machine survives its destruction.
        object.setParent(nullptr, Keep::WORLD); // it starts
        holder.destroy();
        // One step, so that the caller receives a machine that has already started.
        m_Engine.step(1.0 / 60);
        return unit;
    }

    Engine& m_Engine;
    Content& m_Content;
    Ref<StaticResManager> m_Tables;
};
