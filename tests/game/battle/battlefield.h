#pragma once
#include "game_test.h"

#include "engine/math/rotation.h"
#include "engine/physics/colliders.h"
#include "game/account/roster/net_unit_info.h"
#include "game/battle/attributes/char_attrib_cpn.h"
#include "game/battle/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

// A flat field under the open sky, and machines of the game's own tables on it.
class Battlefield : public GameTest {
protected:
    Battlefield()
    {
        // The first scenes bring the tables along, which stay.
        openScene("Tarvex_LoginScene");
        m_Tables = StaticResManager::I();
        waitFor([&] { return m_Tables->loadFinished; });
        for (SceneObject* root : World::current().roots())
            if (root != &m_Tables->object()) root->destroy();
        SceneObject& ground = SceneObject::make("Ground");
        ground.setLayer(layerOf("Ground"));
        ground.setLocalPosition({0, -1, 0});
        ground.add<BoxCollider>().setSize({400, 2, 400});
        engine.run(0.1);
    }

    // Its model and skills, as a battle loads them before it begins.
    void load(CharBaseInfo& info)
    {
        const TaskHandle loading = m_Tables->start(info.loadRes());
        EXPECT_TRUE(waitFor([&] { return loading.done(); }) && info.isLoadResSuccess()) << info.charInfoId;
    }

    // A machine of the player's side, of one of the game's units.
    Unit& player(int charInfoId, const Vector3& place, int level = 20)
    {
        auto record = std::make_shared<NetUnitInfo>();
        record->CharInfoId = charInfoId;
        record->Level = level;
        record->Star = 1;
        load(*record->charInfo());
        return stand("battle/units/Player", place, Unit::PLAYER_SIDEID, [&](SceneObject& object) { object.get<CharAttribCPN>()->charUnitInfo = record; });
    }

    // An enemy of the tables.
    Unit& enemy(int npcInfoId, const Vector3& place, const UnitAttrib& attrib = {.hpMax = 2000, .phyAtk = 100, .spAtk = 100, .moveSpeed = 25})
    {
        auto spawn = std::make_shared<NPCSpawnInfo>();
        SceneObject& tables = StaticResManager::GetInfoByID<CharInfo>(1003)->object().root();
        spawn->npcInfo = tables.findBelow(std::to_string(npcInfoId))->get<NPCInfo>();
        spawn->unitAttrib = attrib;
        load(*spawn->npcInfo);
        return stand("battle/units/Npc", place, Unit::HOSTILE_SIDEID, [&](SceneObject& object) { object.get<NPCAttribCPN>()->npcSpawnInfo = spawn; });
    }

    static void facing(Unit& unit, const Unit& other)
    {
        unit.object().setRotation(lookRotation(other.object().position() - unit.object().position()));
    }

private:
    template<class Fill>
    Unit& stand(const std::string& file, const Vector3& place, int sideId, const Fill& fill)
    {
        const SceneObject* prefab = content.object(file);
        for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
        SceneObject& holder = SceneObject::make("Holder");
        holder.setOn(false);
        SceneObject& object = SceneObject::copy(*prefab, holder);
        fill(object);
        Unit& unit = *object.get<Unit>();
        unit.sideId = sideId;
        object.setLocalPosition(place);
        object.setParent(nullptr, Keep::WORLD); // it starts
        holder.destroy();
        engine.step(1.0 / 60);
        return unit;
    }

    Ref<StaticResManager> m_Tables;
};
