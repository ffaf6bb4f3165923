#include "game/battle/battle_stand_in.h"
#include "game/battle/battlefield.h"
#include "keep_picture.h"

#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_renderer.h"
#include "engine/text/number.h"
#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/damage_text.h"
#include "game/battle/effects/hitted_flash_effect.h"
#include "game/battle/hud/battle_unit_billboard.h"
#include "game/battle/hud/ui_boss_warning.h"
#include "game/battle/hud/ui_skill_cutin_panel.h"
#include "game/battle/hud/ui_unit_radar.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/tables/ships/ship_info.h"
#include "game/ui/widgets/smooth_progress_bar.h"

// A fight seen from behind the player's machine, with all that lies over it.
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
        // The header and the radar share one canvas, as children of the sheet.
        stage.put("Sheet.yaml", "{with: {Canvas: , CanvasScalarAspectRatio: }, children: [{use: battle/hud/Header}, "
                                "{use: battle/hud/Radar}]}");
        stage.make("Stage");
        stage.make("managers/TextResLang").setName("Words");
        // The header follows the battle's events, so the battle is made before the sheet that
        // holds it.
        battle = &BattleStandIn::make();
        stage.make("Sheet").setName("Sheet");
        engine.run(0.1);
    }

    // An ordinary enemy that is made a boss after it has been created.
    Unit& boss(const Vector3& place, int hp = 100000)
    {
        Unit& unit = enemy(2001, place, {.hpMax = hp});
        unit.object().get<NPCAttribCPN>()->npcSpawnInfo->npcType = NPCType::Boss;
        unit.changeSideEvent(); // its billboard updates its colours
        return unit;
    }
    static BattleUnitBillboard& billboardOf(const Unit& unit)
    {
        return *unit.object().getFirstBelow<BattleUnitBillboard>();
    }
    static SceneObject& part(const Unit& unit, const char* name) { return *billboardOf(unit).object().findBelow(name); }
    // The filled share of the health bar, from 0 to 1. A full bar is 67 wide, so a width of 40.2
    // means 0.6.
    static float barOf(const Unit& unit) { return part(unit, "Now").get<UIImage>()->rect().width() / 67; }
    // Damage without an attacker. The short run gives the billboard time to show it.
    void hurt(Unit& unit, int damage)
    {
        unit.attrib().sufferDamage(nullptr, damage);
        engine.run(0.05);
    }
    // The screen is set first, so that the step lays everything out for the size of the picture.
    // Each picture has its own graphics because the sizes differ.
    void save(const std::string& name, int width = 1280, int height = 720)
    {
        device.screen = {width, height};
        const auto graphics = Graphics::offscreen(width, height);
        engine.step(1.0 / 60);
        keepPicture(name);
    }

    // Takes the small files that a test writes with put(), and finds the rest in the content it
    // stands on.
    Content stage{&content};
    Ref<BattleManager> battle;
};

// build/pictures/crowd.png and crowd_phone.png are for the eye.
TEST_F(Overlays, FortyMachinesStayReadable)
{
    Unit& own = player(1003, {0, 0, 0});
    battle->m_ControlUnit = &own;
    // Setting m_ControlUnit tells nobody, so the event is fired by hand.
    battle->controlUnitChangedEvent(nullptr, &own);
    std::vector<Unit*> enemies;
    for (int i = 0; i < 39; ++i) {
        // Rows of eight, each machine shifted a little so that the rows look less even. The
        // eleventh, i = 10, stands at x = (2 - 4) * 5.5 + 1 = -10 and z = 6 - 4 + 3 = 5.
        const float x = float(i % 8 - 4) * 5.5f + float(i % 3), z = float(i / 8) * 6 - 4;
        enemies.push_back(&enemy(2001 + i % 3, {x, 0, z + 3}));
    }
    own.object().get<UnitPlayer>()->m_AIAutoModeValue = AutoPlay::ON;
    engine.run(3.4); // so late that no large skill has begun
    for (int step = 0; step < 12; ++step) {
        // Each step hits every eighth machine, beginning one further on than the step before: 0,
        // 8, 16, then 1, 9, 17. After eight steps it starts over, so numbers of different age hang
        // in the air together.
        for (size_t i = size_t(step) % 8; i < enemies.size(); i += 8) {
            constexpr DamageResult KINDS[] = {DamageResult::NOEFFECT, DamageResult::CRITICAL, DamageResult::BLOCKED,
                                              DamageResult::ENHANCED};
            AttackDamageEventArgs args;
            // Machines 0, 11, 22 and 33 are missed. The others take 60 + 3 * i of a kind that goes
            // round: number 5 takes 75 as a critical hit.
            args.damageResult = i % 11 ? damageOf(60 + int(i) * 3) | KINDS[i % 4] : DamageResult::MISS;
            enemies[i]->attrib().sufferDamage(&own, amountOf(args.damageResult));
            enemies[i]->onSufferDamage(args);
        }
        engine.run(0.05);
    }
    save("crowd");
    // The count belongs to the picture just taken, so it is read before the next one. Forty
    // machines with bars and numbers have to share their drawing steps to stay below it.
    EXPECT_LT(Drawing::steps(), 150);
    save("crowd_phone", 2400, 1080);
}

TEST_F(Overlays, AHitShowsABarForAWhileAndQuietMachinesCostNothing)
{
    std::vector<Unit*> all;
    for (int i = 0; i < 50; ++i) {
        all.push_back(&enemy(2001, {float(i % 10) * 4, 0, float(i / 10) * 4}, {.hpMax = 1000}));
        // Without their controllers they neither walk nor strike, so a bar can only come from the
        // hits below.
        all.back()->unitControllerComponent->setEnabled(false);
    }
    const auto awake = [&] {
        return std::count_if(all.begin(), all.end(),
                             [](Unit* unit) { return billboardOf(*unit).isActiveAndEnabled(); });
    };
    engine.run(0.2);
    EXPECT_EQ(awake(), 0);

    hurt(*all[0], 400);
    EXPECT_EQ(awake(), 1);
    // 600 of 1000 are left.
    EXPECT_NEAR(barOf(*all[0]), 0.6f, 0.01f);
    engine.run(2);
    // 40 of 1000 are left, which would be 0.04 of the bar. It stops at 0.1 instead.
    hurt(*all[0], 560);
    EXPECT_NEAR(barOf(*all[0]), 0.1f, 0.01f) << "who lives never shows less";
    // The second hit starts the time anew. 3.35 seconds after it the bar is still there, and at
    // 3.75 it has gone.
    engine.run(3.3);
    EXPECT_EQ(awake(), 1);
    engine.run(0.4);
    EXPECT_EQ(awake(), 0);
    // More than the 40 that were left, so this one kills.
    hurt(*all[0], 100);
    EXPECT_EQ(awake(), 0) << "a death brings nothing back";
    // The health has to be there before the revival is announced, since the bar comes back with
    // it: 500 of 1000.
    all[0]->attrib().sufferHeal(nullptr, 500, 0, true, true);
    all[0]->onRevive();
    engine.run(0.1);
    EXPECT_EQ(awake(), 1);
    EXPECT_NEAR(barOf(*all[0]), 0.5f, 0.01f);
}

TEST_F(Overlays, ABossIsNamedWhileItIsHostile)
{
    Unit& unit = boss({0, 0, 6});
    unit.unitControllerComponent->setEnabled(false);
    const auto isShown = [&](const char* name) { return part(unit, name).isActive(); };
    // Longer than the bar of an ordinary machine stays. A boss keeps his without being hit.
    engine.run(5);
    EXPECT_TRUE(isShown("Name") && isShown("Boss") && isShown("Bars"));
    // Hits that follow closely are added up: 300 and 200 make 500, and the battle remembers the
    // largest sum.
    hurt(unit, 300);
    hurt(unit, 200);
    EXPECT_EQ(part(unit, "Chain").get<UILabel>()->text(), "500");
    EXPECT_EQ(battle->m_BossMaxChainDamage, 500);
    // The pause ends the chain, so the next hit begins at 70 and not at 570.
    engine.run(3);
    EXPECT_FALSE(isShown("Chain"));
    hurt(unit, 70);
    EXPECT_EQ(part(unit, "Chain").get<UILabel>()->text(), "70");
    // Health is stored multiplied by CUR_HP_SCALE, and setting it tells nobody, hence the event. A
    // gain of 100 after a hit of 70 leaves -30 in the chain.
    unit.attrib().setCurHpDec((unit.attrib().CurHp() + 100) * UnitAttribCPN::CUR_HP_SCALE);
    unit.attrib().hpMpChangedEvent(&unit);
    engine.run(0.05);
    EXPECT_EQ(part(unit, "Chain").get<UILabel>()->text(), "-30") << "healed";
    EXPECT_TRUE(isShown("Chain"));

    engine.run(4);
    unit.ChangeSide(Unit::FRIENDLY_NPC_SIDEID, unit.object().layer());
    engine.run(0.1);
    EXPECT_FALSE(isShown("Name") || isShown("Boss") || isShown("Bars"));
    // Taken while the machine is friendly, to show that the bar gets another colour when the side
    // changes back.
    const Color friendly = part(unit, "Now").get<UIImage>()->color();
    unit.ChangeSide(Unit::HOSTILE_SIDEID, unit.object().layer());
    engine.run(0.1);
    EXPECT_NE(part(unit, "Now").get<UIImage>()->color(), friendly);
    EXPECT_TRUE(isShown("Name") && isShown("Boss") && isShown("Bars"));

    const Camera& eye = *Camera::main();
    // So close that the sign over the boss would leave the top of the picture. It has to stay
    // below the upper tenth.
    eye.object().setLocal({{0, 2, 1}, NO_ROTATION, {1, 1, 1}});
    engine.run(0.1);
    EXPECT_LT(eye.toScreen(part(unit, "Boss").position()).y, 0.9f * eye.pixelRectangle().height) << "over the clock";
}

TEST_F(Overlays, SignsStandOnTheEdgeTowardsWhoeverIsOutOfSight)
{
    Camera& eye = *Camera::main();
    // At the height of the holder and looking along z, so a place with x = 0 and y = 2 lies
    // exactly ahead or behind.
    eye.object().setLocal({{0, 2, 0}, NO_ROTATION, {1, 1, 1}});
    SceneObject& holder = SceneObject::make("Enemy");
    auto& client = holder.add<UIUnitRadarClient>();
    client.Init(false);
    struct Case {
        Vector3 place;
        // The point of the edge where the sign stands: x from 0 at the left to 1 at the right, y
        // from 0 at the bottom to 1 at the top.
        Vector2 anchor; // none in view: below 0
    };
    const Vector2 none{-1, -1};
    // The same places have to give the same signs with and without perspective.
    for (const bool isFlat : {false, true}) {
        eye.orthographic = isFlat;
        for (const Case& at : {Case{{0, 2, 20}, none},
                               {{-60, 2, 20}, {0, 0.5f}},
                               {{60, 2, 20}, {1, 0.5f}},
                               {{0, 60, 20}, {0.5f, 1}},
                               {{0, -60, 20}, {0.5f, 0}},
                               {{-9, 2, -6}, {0, 0.5f}},
                               {{0, 2, -10}, none}}) {
            holder.setPosition(at.place);
            engine.run(0.05);
            const SceneObject* icon = client.defaultHostPanel()->object().child(0);
            const bool isShown = icon && icon->isActive();
            EXPECT_EQ(isShown, at.anchor != none) << isFlat << at.place.x << ' ' << at.place.y << ' ' << at.place.z;
            // Without a sign there is no anchor to compare, and perhaps no icon at all.
            if (!isShown || at.anchor == none) continue;
            EXPECT_NEAR(distance(icon->get<UIRect>()->anchorMin(), at.anchor), 0, 0.001f)
                << at.place.x << ' ' << at.place.y;
        }
    }
    // A client that is switched off takes its sign with it.
    client.setEnabled(false);
    engine.run(0.05);
    const SceneObject& signs = client.defaultHostPanel()->object();
    EXPECT_EQ(signs.childCount(), 0u);

    // Nobody looks for a wreck, even if it changes sides.
    Unit& fallen = enemy(2001, {60, 0, 20}, {.hpMax = 100});
    fallen.object().get<UIUnitRadarClient>()->Init(false);
    engine.run(0.05);
    EXPECT_EQ(signs.childCount(), 1u);
    hurt(fallen, 100);
    // The change of side must not register the dead machine again.
    fallen.changeSideEvent();
    engine.run(0.05);
    EXPECT_EQ(signs.childCount(), 0u);
}

TEST_F(Overlays, NumbersTellWhatKindOfHitItWas)
{
    // A result holds the amount in its lower 24 bits and the kind of the hit in the bits above.
    // 0x2000000 + 50 is a critical hit of 50.
    DamageText& text = *stage.make("battle/signs/DamageNumber").get<DamageText>();
    SceneObject& root = text.object();
    // Sets the text as well as telling its scale, so shown() reads the result that was passed here
    // last.
    const auto scaleAt = [&](uint32_t result) {
        text.SetDamage(DamageResult(result), 0);
        return root.findBelow("Scale")->localScale().x;
    };
    const auto shown = [&] { return root.findBelow("Number")->get<UILabel>()->text(); };
    const float normal = scaleAt(100), critical = scaleAt(0x2000000 + 50), both = scaleAt(0xA000000 + 50);
    EXPECT_EQ(shown(), "50");
    // The factors of the kinds are multiplied. both / critical is what 0x8000000 brings alone, and
    // 0x4000000 beside it must not change that. Multiplying crosswise avoids the division.
    EXPECT_FLOAT_EQ(scaleAt(0xC000000 + 50) * critical, both * normal)
        << "an enhanced hit that is blocked counts as enhanced";
    scaleAt(100);
    EXPECT_EQ(shown(), "100");
    // 100 is still shown as it is, but 101 appears as a number between 106 and 130, so only the
    // range can be checked.
    scaleAt(101);
    EXPECT_GE(std::stoi(shown()), 106);
    EXPECT_LE(std::stoi(shown()), 130);
    // The largest amount that 24 bits can hold is 16777215. The text stops at six digits.
    scaleAt(0xFFFFFF);
    EXPECT_EQ(shown(), "999999");
    // The bit for a miss counts only when the amount is 0. With 7 beside it the number is shown.
    scaleAt(0x1000000);
    EXPECT_TRUE(root.findBelow("Miss")->isOn() && !root.findBelow("Number")->isOn());
    scaleAt(0x1000000 + 7);
    EXPECT_TRUE(!root.findBelow("Miss")->isOn() && root.findBelow("Number")->isOn());
}

TEST_F(Overlays, TheHeaderFollowsWhoeverIsSteered)
{
    Unit &first = player(1003, {0, 0, 0}), &second = player(1004, {4, 0, 0});
    SceneObject& header = *World::current().find("Sheet")->findBelow("Header");
    // Tells each point as its filling in percent, or as a dash when it is off. One point stands
    // for 100, so 250 give "100 100 50 - - ".
    const auto points = [&] {
        std::string shown;
        for (SceneObject* point : header.findBelow("Sp")->children())
            shown += point->isOn() ? toText(roundToInt(double(point->get<UIImage>()->amount()) * 100)) + " " : "- ";
        return shown;
    };
    const auto face = [&] {
        return header.findBelow("Face")->findBelow("Face")->findChild("Face")->get<UIElement>()->color();
    };
    const auto steer = [&](Unit* from, Unit& to) {
        battle->m_ControlUnit = &to;
        battle->controlUnitChangedEvent(from, &to);
    };
    // Neither machine may act by itself, or it could spend or gain points between setting and
    // reading.
    for (Unit* unit : {&first, &second}) unit->object().get<UnitPlayer>()->setEnabled(false);
    steer(nullptr, first);
    first.attrib().setCurSp(250);
    second.attrib().setCurSp(99);
    frame();
    EXPECT_EQ(points(), "100 100 50 - - ");
    steer(&first, second);
    frame();
    EXPECT_EQ(points(), "99 - - - - ");
    first.attrib().setCurSp(500);
    frame();
    EXPECT_EQ(points(), "99 - - - - ") << "nobody listens to the old one any more";
    // Far more than the machine has. Its face darkens with its death and gets its plain colour
    // back with the revival.
    hurt(second, 1000000);
    EXPECT_LT(face().r, 1);
    second.attrib().revive(true);
    frame();
    EXPECT_EQ(face(), Color());
}

TEST_F(Overlays, ABarMovesToItsValueAndSleeps)
{
    stage.put("Bar.yaml", "{with: {Canvas: , SmoothProgressBar: {m_FillRect: Fill, m_maxValue: 200, m_targetValue: "
                          "200}}, children: [{name: Fill, rect: {anchor: fill}}]}");
    auto& bar = *stage.make("Bar").get<SmoothProgressBar>();
    engine.run(0.1);
    // The bar starts at its target, so it has nothing to do and has switched itself off.
    EXPECT_FALSE(bar.isEnabled());
    bar.setTargetValue(100);
    engine.run(0.25);
    // Halfway from 200 to 100 after a quarter of a second. The tolerance allows for the length of
    // a frame.
    EXPECT_NEAR(bar.smoothedValue(), 150, 4);
    engine.run(0.3);
    EXPECT_EQ(bar.object().child(0)->get<UIRect>()->anchorMax().x, 0.5f);
    EXPECT_FALSE(bar.isEnabled());
    // At 50 a second the way from 100 to 200 takes two seconds: at 1.9 the bar is still moving, at
    // 2.1 it has arrived.
    bar.setSpeed(50);
    bar.setTargetValue(200);
    engine.run(1.9);
    EXPECT_TRUE(bar.isEnabled());
    engine.run(0.2);
    EXPECT_EQ(bar.smoothedValue(), 200);
    bar.object().setOn(false);
    // The target is held at the maximum of 200. While the object is off, the value jumps to its
    // target at once.
    bar.setTargetValue(1000);
    EXPECT_EQ(bar.targetValue(), 200);
    bar.setTargetValue(0);
    EXPECT_EQ(bar.smoothedValue(), 0) << "nobody sees it move";
    bar.object().setOn(true);
    // With a maximum of 0 there is nothing to divide by. The share counts as full, and the bar
    // goes to sleep all the same.
    bar.setMaxValue(0);
    engine.run(0.1);
    EXPECT_EQ(bar.smoothedNormalizedValue(), 1) << "of nothing";
    EXPECT_FALSE(bar.isEnabled());
}

TEST_F(Overlays, APreviewShowsOneQuietMachineHoweverOftenItChanges)
{
    auto& studio = *stage.make("battle/hud/Interludes").getFirstBelow<UICharModelRTLoader>();
    const auto machines = [&] { return studio.object().getBelow<Unit>().size(); };
    std::vector<CharInfo*> shown;
    for (int id : {1003, 1004, 1005}) shown.push_back(StaticResManager::GetInfoByID<CharInfo>(id));
    for (int i = 0; i < 60; ++i) {
        studio.SetCharInfo(shown[size_t(i) % 3]);
        // Between 0 and 6 frames pass before the next choice, so a change can come while the model
        // before it is still on its way. Every tenth round the studio is also switched off and on
        // in between.
        for (int frames = i % 7; frames > 0; --frames) frame();
        if (i % 10 == 9) {
            studio.object().setOn(false);
            frame();
            studio.object().setOn(true);
        }
    }
    EXPECT_TRUE(waitFor([&] { return studio.IsReady(); }));
    engine.run(0.2);
    // Models that were overtaken by a later choice must not be left behind.
    EXPECT_EQ(machines(), 1u);
    EXPECT_FALSE(studio.object().getFirstBelow<Unit>()->Targetable());
    studio.PlayReadyAnimation(0);
    EXPECT_FALSE(studio.m_CanAcceptAction());
    studio.object().setOn(false);
    studio.object().setOn(true);
    EXPECT_TRUE(studio.m_CanAcceptAction()) << "what was cut off is over";
    studio.DestroyCharModel();
    engine.run(0.1);
    EXPECT_EQ(machines(), 0u);
}

// ---- what the battle stands still for

class Interludes : public Overlays {
protected:
    Interludes()
    {
        stage.make("battle/hud/Interludes");
        // The panels get a moment to start before the steered machine is announced to them.
        engine.run(0.1);
        own = &player(1003, {0, 0, 0});
        battle->m_ControlUnit = own;
        battle->controlUnitChangedEvent(nullptr, own.get());
        engine.run(0.2);
    }
    template<class Panel>
    static Panel& panel()
    {
        return *World::current().find("Interludes")->getFirstBelow<Panel>();
    }
    // Reports a skill that costs enough for a cut-in, and waits until the cut-in has stopped the
    // clock.
    void useLargeSkill()
    {
        large.levelInfoArray.resize(1);
        large.levelInfoArray[0].spCost = UISkillCutinPanel::COSTLY;
        own->object().get<CharAttribCPN>()->skillUsedEvent(&large, 1);
        engine.run(0.2);
    }

    Ref<Unit> own;
    SkillInfo& large = SceneObject::make("Skill").add<SkillInfo>();
};

TEST_F(Interludes, TheClockComesBackAfterEveryEnd)
{
    auto& cutin = panel<UISkillCutinPanel>();
    auto& ship = panel<UIShipSkillCutinPanel>();
    ShipInfo* someShip = &SceneObject::make("Ship").add<ShipInfo>();
    const auto stands = [] { return clocks().scale() == 0; };

    // Half speed instead of 1, so that a clock which is merely set to 1 at the end does not pass
    // for one that is restored.
    clocks().setScale(0.5);
    useLargeSkill();
    // The end of a pause must not start the clock while the cut-in still holds it.
    for (const bool pause : {true, false}) battle->PauseGame(pause);
    frame();
    EXPECT_TRUE(cutin.isShowing() && stands()) << "also after a pause";
    EXPECT_TRUE(waitFor([&] { return !cutin.isShowing(); }));
    EXPECT_EQ(clocks().scale(), 0.5) << "played to its end";

    useLargeSkill();
    EXPECT_TRUE(stands());
    cutin.object().setOn(false);
    EXPECT_EQ(clocks().scale(), 0.5) << "hidden by somebody";

    useLargeSkill();
    cutin.object().parent()->setOn(false);
    EXPECT_EQ(clocks().scale(), 0.5) << "hidden with everything around it";
    EXPECT_FALSE(cutin.isShowing());
    // Everything has to be on again for the next skill to show its cut-in.
    cutin.object().parent()->setOn(true);

    useLargeSkill();
    // Two interludes overlap here. Hiding the first must leave the clock standing, and the end of
    // the second sets it going.
    battle->onShipSkillUsed(someShip, 1, 1);
    engine.run(0.2);
    cutin.object().setOn(false);
    EXPECT_TRUE(stands()) << "the ship is still there";
    EXPECT_TRUE(waitFor([&] { return !ship.isShowing(); }));
    EXPECT_EQ(clocks().scale(), 0.5) << "the last of two";

    useLargeSkill();
    // The battle is decided while the cut-in plays. The clock has to return even then; afterwards
    // the state is put back for the next case.
    battle->m_GameState = BattleState::PRE_LOSING;
    EXPECT_TRUE(waitFor([&] { return !cutin.isShowing(); }));
    EXPECT_EQ(clocks().scale(), 0.5) << "decided meanwhile";
    battle->m_GameState = BattleState::RUNNING;

    panel<UICharModelRTLoader>().DestroyCharModel();
    // With the loader off no model will ever be ready. The cut-in waits for PATIENCE seconds and
    // then lets the clock go.
    panel<UICharModelRTLoader>().setEnabled(false);
    useLargeSkill();
    EXPECT_TRUE(stands());
    engine.run(UISkillCutinPanel::PATIENCE + 0.2);
    EXPECT_EQ(clocks().scale(), 0.5) << "a model that never comes";
}

TEST_F(Interludes, ABossThatComesDuringACutInIsAnnouncedAfterIt)
{
    auto& warning = panel<UIBossWarning>();
    useLargeSkill();
    EXPECT_TRUE(waitFor([] { return clocks().scale() == 0; }, 1));
    // The boss arrives while the cut-in plays. When the warning appears, the cut-in must be over.
    battle->bossUnitSpawnedEvent(&boss({0, 0, 14}).object().add<UnitSpawned>());
    EXPECT_TRUE(waitFor([&] { return warning.object().isOn(); }));
    EXPECT_FALSE(panel<UISkillCutinPanel>().isShowing());
}

TEST_F(Interludes, ABossIsAnnouncedFromCloseBy)
{
    auto& warning = panel<UIBossWarning>();
    std::vector<UnitSpawned*> finished;
    warning.finishEvent.add([&](UnitSpawned* boss) { finished.push_back(boss); });
    Unit &first = boss({0, 0, 14}), &second = boss({8, 0, 14});
    // Both arrive in the same moment. The second is not put in a queue: finishEvent names only the
    // first, and the second has to be announced again below.
    for (Unit* unit : {&first, &second}) battle->bossUnitSpawnedEvent(&unit->object().add<UnitSpawned>());
    EXPECT_TRUE(waitFor([] { return clocks().scale() == 0; }, 3));
    EXPECT_TRUE(waitFor([&] { return !warning.object().isOn(); }));
    EXPECT_EQ(clocks().scale(), 1);
    EXPECT_EQ(finished, std::vector{first.object().get<UnitSpawned>()}) << "one at a time";

    battle->bossUnitSpawnedEvent(second.object().get<UnitSpawned>());
    // The warning has begun, but the clock does not stand still yet. The boss disappears in this
    // gap, and finishEvent must come nevertheless, or whoever waits for it would wait for good.
    engine.run(0.3);
    second.object().destroy();
    EXPECT_TRUE(waitFor([&] { return finished.size() == 2; })) << "gone before the close-up";
    EXPECT_EQ(clocks().scale(), 1);
}

TEST_F(Interludes, NobodyCoversABossInHisCloseUp)
{
    SceneObject::make("State").add<RuntimeDataManager>();
    stage.make("battle/modes/CameraRig");
    // The close-up is taken from the player's side. The boss at z = 11 stands in the way of the
    // one at 14, while the one at 18 is behind him and may stay visible.
    Unit &first = boss({0, 0, 14}), &before = boss({0.5, 0, 11}), &behind = boss({0, 0, 18});
    battle->bossUnitSpawnedEvent(&first.object().add<UnitSpawned>());
    EXPECT_TRUE(waitFor([] { return clocks().scale() == 0; }, 3));
    EXPECT_TRUE(before.isRendererHidden());
    EXPECT_FALSE(first.isRendererHidden() || behind.isRendererHidden());
    EXPECT_TRUE(waitFor([] { return clocks().scale() == 1; }));
    // Whoever was hidden for the close-up is shown again after it.
    EXPECT_FALSE(before.isRendererHidden());
}

TEST_F(Interludes, NobodyStaysWhiteFromAHitWhileTimeStandsStill)
{
    SceneObject& unit = boss({0, 0, 14}).object();
    SceneObject& body = SceneObject::make("Body");
    body.setParent(&unit, Keep::LOCAL);
    body.add<MeshRenderer>();
    auto& flash = body.add<HittedFlashEffect>();
    const auto light = [&] { return body.get<MeshRenderer>()->overrides().color("_EmissionColor").r; };
    flash.Trigger();
    EXPECT_TRUE(waitFor([&] { return light() == 1; }, 1));
    battle->bossUnitSpawnedEvent(&unit.add<UnitSpawned>());
    EXPECT_TRUE(waitFor(
        [&] {
            // Hit again in each frame until the clock stops, so the flash is at its freshest when
            // time stands still. It has to fade even so.
            if (clocks().scale() > 0) flash.Trigger();
            return clocks().scale() == 0;
        },
        3));
    engine.run(0.2);
    EXPECT_EQ(light(), 0);
}

TEST_F(Interludes, ABossInAHollowOrBehindALedgeIsFilmedFromAboveIt)
{
    // RIM is the height of the ledge's top, and END is where it stops on the side of the boss,
    // three before him.
    constexpr float RIM = 1.5f, END = 11;
    SceneObject::make("State").add<RuntimeDataManager>();
    stage.make("battle/modes/CameraRig");
    // At a depth of 8 the block reaches from z = 3 to 11, at a depth of 1 from 10 to 11.
    for (const float depth : {8.0f, 1.0f}) { // below the eye, too, or only between the two
        SCOPED_TRACE(depth);
        SceneObject& rim = SceneObject::make("Rim");
        rim.setLayer(layerOf("Floor"));
        // The box is 2 high, so its centre lies 1 below the rim: at 0.5, which puts the top at
        // 1.5.
        rim.setLocalPosition({0, RIM - 1, END - depth / 2});
        rim.add<BoxCollider>().setSize({20, 2, depth});
        SceneObject& sunken = boss({0, 0, 14}).object();
        battle->bossUnitSpawnedEvent(&sunken.add<UnitSpawned>());
        // The camera hangs below the boss during the close-up, so the test cannot go on without
        // it.
        ASSERT_TRUE(waitFor([] { return clocks().scale() == 0; }, 3));
        // Looks four times over 1.6 seconds, since the camera may move: it has to stay above a
        // height of 2 at each look.
        for (int part = 0; part < 4; ++part) {
            engine.run(0.4);
            EXPECT_GT(sunken.getFirstBelow<Camera>()->object().position().y, RIM + 0.5f);
        }
        ASSERT_TRUE(waitFor([] { return clocks().scale() == 1; }));
        // Ledge and boss both go, so that the next depth is tried without them.
        rim.destroy();
        sunken.destroy();
    }
}
