/*
 * Builds a small stage with camera, lights, fog and ground, fills it with a crowd, and writes what
 * the camera and the canvas show to a PNG under build/pictures. The fixture sets up stage and
 * manager before each test, the test adds sheet and units and lets the engine run, and save
 * renders last. The only thing checked is that the picture could be written, so its contents have
 * to be looked at by eye.
 */
#include "battlefield.h"

#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/canvas.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/control/unit_player.h"
#include "game/battle/hud/battle_unit_billboard.h"
#include "game/battle/modes/battle_manager.h"

#include <filesystem>

// A fight seen from behind the player's machine, with what floats over it.
class Overlays : public Battlefield {
protected:
    Overlays()
    {
        stage.put("Stage.yaml", R"(
children:
  - {name: Eye, tag: MainCamera, place: {at: [0, 8, -15], turn: [20, 0, 0]}, with: {Camera: {fieldOfView: 44, background: '#E8C49A'}}}
  - {name: Sun, place: {turn: [46, 52, 0]}, with: {Light: {color: '#FFE2BA'}}}
  - {name: Sky, with: {Light: {kind: Ambient, color: '#7A7690'}}}
  - {name: Haze, with: {SceneFog: {color: '#E8C49A', start: 40, end: 160}}}
  - {name: Sand, place: {at: [0, -0.6, 60], scale: [300, 0.6, 300]}, with: {MeshRenderer: {mesh: stages/Block, materials: [stages/Sand]}}}
)");
        stage.make("Stage");
        manager = &SceneObject::make("BattleManager").add<BattleManager>();
    }
    void save(const std::string& name, int width = 1280, int height = 720)
    {
        // The offscreen target has to exist before the step, so that the frame drawn is the one
        // that gets saved.
        const auto graphics = Graphics::offscreen(width, height);
        engine.step(1.0 / 60);
        std::filesystem::create_directories("build/pictures");
        EXPECT_TRUE(Drawing::savePicture("build/pictures/" + name + ".png"));
    }

    Content stage{&content};
    Ref<BattleManager> manager;
};

TEST_F(Overlays, Crowd)
{
    stage.put("Sheet.yaml", R"({with: {Canvas: , CanvasScalarAspectRatio: }, children: [{use: battle/hud/Header}, {use: battle/hud/Radar}]})");
    stage.make("Sheet");
    Unit& own = player(1003, {0, 0, 0});
    manager->m_ControlUnit = &own;
    // Raised by hand after the field was set, because a plain assignment tells no listener about
    // the new unit.
    manager->controlUnitChangedEvent(nullptr, &own);
    std::vector<Unit*> all;
    for (int i = 0; i < 39; ++i) {
        // Eight to a row, with every row 6 further back: number 10 gets x = -2 * 5.5 + 1 = -10
        // and, with the 3 added below, z = 5.
        const float x = float(i % 8 - 4) * 5.5f + float(i % 3), z = float(i / 8) * 6 - 4;
        all.push_back(&enemy(2001 + i % 3, {x, 0, z + 3}));
    }
    own.object().get<UnitPlayer>()->m_AIAutoModeValue = 1;
    engine.run(5.2);
    for (int step = 0; step < 20; ++step) {
        // Each step hits every third unit, 13 of 39, and the start moves on by one, so that
        // numbers of different age float at the same time.
        for (size_t i = size_t(step) % 3; i < all.size(); i += 3) {
            AttackDamageEventArgs args;
            const DamageResult kinds[] = {DamageResult::NOEFFECT, DamageResult::CRITICAL, DamageResult::BLOCKED, DamageResult::ENHANCED};
            // Numbers 0, 11, 22 and 33 are missed. The others carry amount and kind in one value:
            // number 5 gets 75 together with CRITICAL.
            args.damageResult = i % 11 ? damageOf(60 + int(i) * 3) | kinds[i % 4] : DamageResult::MISS;
            all[i]->attrib().sufferDamage(&own, amountOf(args.damageResult));
            all[i]->onSufferDamage(args);
        }
        engine.run(0.05);
    }
    engine.run(0.1);
    save("crowd");
}
