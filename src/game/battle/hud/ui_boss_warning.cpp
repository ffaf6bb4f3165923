/*
 * Runs the announcement of a boss from its appearance to finishEvent. OnBossAppear takes the
 * event, or parks the boss in m_Next while the battle is already frozen, and starts
 * PlayAnimationCheck. That task waits for the model and the pilot's card, lets BeginCloseUp freeze
 * the battle and swap the cameras, and waits for the animations and the pilot's line. EndCloseUp
 * undoes what BeginCloseUp changed, so whatever one alters the other must restore.
 */
#include "game/battle/hud/ui_boss_warning.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/time/clocks.h"
#include "game/account/runtime_data_manager.h"
#include "game/assets/loading/asset_use.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/effects/config_controlled_sfx.h"
#include "game/battle/hud/battle_freeze.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/text/text_res_lang.h"
#include "game/core/util/vector3b.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"

DESCRIBE(UIBossWarning)
{
    FIELDS(m_BossCameraPrefab, m_pilotDialogPanelRoot, m_PilotImage, m_PilotName, m_PilotLine);
    OPTIONAL_FIELDS(m_PilotDialogFrame, finishEvent);
}

void UIBossWarning::created()
{
    m_AudioSource = get<SoundSource>();
    m_Animation = get<Animator>();
    if (BattleManager* battle = BattleManager::I())
        battle->bossUnitSpawnedEvent.add(this, &UIBossWarning::OnBossAppear);
    // Comes after the subscription: the panel waits switched off, and the event switches it on.
    object().setOn(false);
}

static constexpr double SOON = 0.05; // game time, which stands still during cut-ins

void UIBossWarning::AnnounceNext()
{
    // m_Next is emptied before the call, because OnBossAppear turns away any boss while it is set.
    // If the boss is gone by now, nothing is announced.
    if (const Ref<UnitSpawned> boss = std::exchange(m_Next, nullptr)) OnBossAppear(boss.get());
}

void UIBossWarning::OnBossAppear(UnitSpawned* bossSpawned)
{
    // Being switched on means that an announcement is running, and m_Next means that one is
    // waiting.
    if (object().isOn() || m_Next) return;
    if (BattleFreeze::isHeld()) {
        m_Next = bossSpawned;
        // If the battle is still frozen when the call comes, OnBossAppear parks the boss again, so
        // this repeats until the freeze ends.
        return callLater(&UIBossWarning::AnnounceNext, SOON);
    }
    if (m_AudioSource) m_AudioSource->setEnabled(ConfigControlledSFX::isSoundOn());
    object().setOn(true);
    start(PlayAnimationCheck(bossSpawned, true));
}

// A state's time counts in runs of its animation, so 1 is the end of the first run. Without an
// animator the answer is false and the waits below pass at once.
bool UIBossWarning::isAnimationPlaying(const Animator* animator) { return animator && animator->state().time < 1; }

// The boss's own line, else the stage's.
UIBossWarning::Speech UIBossWarning::findSpeech(const UnitSpawned& boss)
{
    const auto line = [](int id) {
        return id ? TextResLang::get(TextResGroupEnum::PilotStageDialogMsg, id) : std::string();
    };
    const auto& own = boss.npcDialogParam;
    // Pilot and line come from the same source. If the boss has a pilot but no line id, both are
    // taken from the stage.
    if (own && own->pilotInfo && own->appearDialogId) return {own->pilotInfo, line(own->appearDialogId)};
    const RuntimeDataManager* battle = RuntimeDataManager::I();
    const StageInfo* stage = battle ? battle->battleStageInfo.get() : nullptr;
    if (stage && stage->bossPilotInfo && stage->bossAppearDialogId)
        return {stage->bossPilotInfo, line(stage->bossAppearDialogId)};
    return {};
}

Task UIBossWarning::PlayAnimationCheck(Ref<UnitSpawned> bossSpawned, bool showBossCamera)
{
    // The wait before the close-up runs on game time, the pilot's line on unscaled time, because
    // game time stands still once the battle is frozen.
    const double begin = clocks().game();
    double sectionStart = clocks().unscaled();
    Speech speech;
    if (showBossCamera && bossSpawned) {
        speech = findSpeech(*bossSpawned);
        AssetUse card;
        if (speech.pilot) card = AssetUse(*speech.pilot);
        // Both must hold: the model is ready and a second of game time has passed. If the unit
        // vanishes, only the time counts.
        const Ref<Unit> unit = bossSpawned->object().get<Unit>();
        while ((unit && !unit->PrepareModelDone()) || clocks().game() < begin + READY_SECONDS) co_await nextFrame();
        co_await nextFrame();
        while (!card.done()) co_await nextFrame();
        co_await endOfFrame();
        // The boss may have been destroyed during the waits. Then there is no close-up, but
        // finishEvent is still raised.
        if (bossSpawned) {
            // Restarted here so that the pilot's 2.5 seconds don't include the time spent on
            // loading.
            sectionStart = clocks().unscaled();
            BeginCloseUp(bossSpawned->object());
            if (speech.pilot && speech.pilot->isLoadResSuccess()) ShowPilot(speech);
        }
    }
    while (m_CloseUp && isAnimationPlaying(m_CloseUp->getFirstBelow<Animator>())) co_await nextFrame();
    while (isAnimationPlaying(m_Animation.get())) co_await nextFrame();
    while (speech.pilot && clocks().unscaled() < sectionStart + DIALOG_SECONDS) co_await nextFrame();
    if (m_CloseUp) co_await endOfFrame();
    // Comes before finishEvent, so that listeners find the battle's camera and the hidden machines
    // restored. Switching the object off ends in EndCloseUp again through disabled(), which by
    // then finds its references empty.
    EndCloseUp();
    finishEvent(bossSpawned.get());
    object().setOn(false);
}

void UIBossWarning::BeginCloseUp(SceneObject& boss)
{
    BattleFreeze::Begin(*this);
    const Camera* mainCamera = Camera::main();
    // Read while the battle camera is still on; the close-up takes over the same background.
    const Color sky = mainCamera ? mainCamera->background : Color();
    Quaternion direction = rotationFromAngles(90, 0, 0);
    if (BattleCameraController* camera = BattleCameraController::findInstance()) {
        direction = camera->object().rotation();
        // Remembered only if it was on, so that EndCloseUp doesn't switch on a camera that was off
        // before.
        m_BattleCamera = camera->object().isOn() ? &camera->object() : nullptr;
        camera->object().setOn(false);
    }
    Vector3 pivot = boss.position();
    float height = Sight().height;
    const Unit* unit = boss.get<Unit>();
    if (const CharBaseInfo* info = unit ? unit->charInfo() : nullptr) {
        constexpr float FACE = 0.75f; // of its height
        // With a bodyHeight of 4 and a scale of 1.5, the pivot lies at 3 in the boss's own space,
        // and height becomes 6 in the world.
        pivot = boss.world().pointToWorld({0, FACE * info->bodyHeight, 0});
        height = info->bodyHeight * boss.worldScale().y;
        // Bosses that can't move keep their heading. The others turn to face the camera: if it
        // looks along 30 degrees, the boss gets 210. Their other two angles stay.
        if (info->initUnitAttrib.moveSpeed > 0) {
            Vector3 angles = anglesOf(boss.rotation());
            angles.y = anglesOf(direction).y + 180;
            boss.setRotation(rotationFromAngles(angles));
        }
    }
    HideThoseBefore(boss, direction * Vector3(0, 0, -1));
    m_CloseUp = &SceneObject::copy(*m_BossCameraPrefab, pivot, direction);
    m_CloseUp->setLocalScale(Vector3(height)); // the taller he is, the farther away it stands
    // Attached only after scaling, and keeping its place in the world: height already contains the
    // boss's scale, which would otherwise count twice.
    m_CloseUp->setParent(&boss, Keep::WORLD);
    if (Camera* eye = m_CloseUp->getFirstBelow<Camera>(); eye && mainCamera) {
        eye->background = sky;
        // The camera stands farther away from a tall boss, so its near plane moves out in the same
        // proportion.
        eye->nearest *= height;
        // A lantern or a crate gives way before the boss, too, and as far as the picture reaches: the rest of it would
        // frame him.
        constexpr float WHOLE_PICTURE = 3, BASE = 1; // also of what stands lower
        eye->sight = {.feet = boss.position() - UP * BASE,
                      .height = height,
                      .radius = WHOLE_PICTURE * height,
                      .through = mainCamera->sight.through};
    }
}

// Machines don't give way like crates, and would cover the boss.
void UIBossWarning::HideThoseBefore(const SceneObject& boss, const Vector3& toEye)
{
    constexpr float BEFORE = 0.5f; // within 60 degrees to each side
    // Both directions are normalised, so distance plays no part and BEFORE is the cosine of 60
    // degrees. A machine 45 degrees off gives 0.71 and is hidden, one at 90 degrees gives 0 and
    // stays.
    const Vector3 ahead = Vector3B::HNormalized(toEye);
    for (const Ref<Unit>& unit : Unit::livingUnits()) {
        const Vector3 away = Vector3B::HNormalized(unit->object().position() - boss.position());
        // Machines that are already hidden are left out of m_Hidden, or EndCloseUp would reveal
        // them.
        if (&unit->object() == &boss || unit->isRendererHidden() || Vector3B::HDotProduct(away, ahead) < BEFORE)
            continue;
        unit->setRendererDisplay(false);
        m_Hidden.push_back(unit);
    }
}

void UIBossWarning::ShowPilot(const Speech& speech)
{
    m_PilotImage->SetCardGraphic(speech.pilot.get());
    m_PilotName->setText(speech.pilot->DisplayName());
    m_PilotLine->setText(speech.line);
    // A pilot without a line still appears with picture and name.
    m_PilotLine->setEnabled(!speech.line.empty());
    show(m_pilotDialogPanelRoot, true);
}

void UIBossWarning::EndCloseUp()
{
    if (m_CloseUp) {
        m_CloseUp->setOn(false);
        m_CloseUp->destroy();
    }
    m_CloseUp = nullptr;
    if (m_BattleCamera) m_BattleCamera->setOn(true);
    m_BattleCamera = nullptr;
    // The list is emptied first, so a second call shows nobody twice. Machines destroyed in the
    // meantime are skipped.
    for (const Ref<Unit>& unit : std::exchange(m_Hidden, {}))
        if (unit) unit->setRendererDisplay(true);
    show(m_pilotDialogPanelRoot, false);
    BattleFreeze::End(*this);
}

// Also covers a panel that is switched off in the middle of a close-up: without this the battle
// would stay frozen and its camera off.
void UIBossWarning::disabled() { EndCloseUp(); }
