/*
 * Runs the cut-ins that interrupt a battle, for ships, for the player's machine and for bosses.
 * The base class decides whether one may start, freezes the battle and undoes everything in
 * disabled(), so that a display only has to hide itself. The skill cut-in follows the controlled
 * machine and each spawned boss through events, and all its requests meet in ShowUnit(). From
 * there a task waits for the model, hangs a camera on one of its bones and plays an animation.
 */
#include "game/battle/hud/ui_skill_cutin_panel.h"

#include "engine/animation/animator.h"
#include "engine/object/scene_object.h"
#include "engine/particles/particles.h"
#include "engine/render/camera.h"
#include "engine/time/clocks.h"
#include "engine/ui/theme.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/effects/realtime_component.h"
#include "game/battle/hud/battle_freeze.h"
#include "game/battle/hud/ui_unit_radar.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"

DESCRIBE(BattleCutinPanel) {}

void BattleCutinPanel::enabled()
{
    // play() switches the object on, which can lead here again. Without this flag the events would
    // be subscribed twice, and hide() would end the display that is just beginning.
    if (std::exchange(m_IsListening, true)) return;
    listen();
    hide();
}

bool BattleCutinPanel::isShowing() const { return object().isOn(); }
bool BattleCutinPanel::canShow() const
{
    // Where there is no config manager, cut-ins are allowed.
    return !isShowing() && (!GameConfigManager::IsValid() || GameConfigManager::I()->EnableBossSkillAnimation);
}

void BattleCutinPanel::hide() { object().setOn(false); }

void BattleCutinPanel::play(Task display)
{
    object().setOn(true);
    // The object can be on and still inactive because a parent is off. It is then switched off
    // again, or isShowing() would stay true and block every later request.
    if (object().isActive())
        start(std::move(display));
    else
        hide();
}

void BattleCutinPanel::Freeze()
{
    // disabled() reads this value only as a sign that Freeze() has run, so it must be above 0: a
    // clock that already stands at 0 is noted as 1.
    m_oldTimeScale = clocks().scale() > 0 ? float(clocks().scale()) : 1;
    BattleFreeze::Begin(*this);
}

void BattleCutinPanel::disabled()
{
    hide(); // if only a parent was hidden, it must not come back with it
    // Setting the mark to 0 pairs each Freeze() with one End(). A panel that is hidden before it
    // froze anything, as at the first hide() in enabled(), stops here and leaves clock and
    // interface alone.
    if (std::exchange(m_oldTimeScale, 0.0f) <= 0) return;
    BattleFreeze::End(*this);
    putAway();
    SetDisplayUIScene(true);
}

void BattleCutinPanel::SetDisplayUIScene(bool display)
{
    show(UIUnitRadarClient::defaultHostPanel(), display);
    if (const BattleManager* battle = BattleManager::I()) show(battle->m_BattleUICam, display);
}

DESCRIBE(UIShipSkillCutinPanel) { OPTIONAL_FIELDS(m_ShipImage, m_ShipName, m_ShipSkillName); }

void UIShipSkillCutinPanel::listen()
{
    if (BattleManager* battle = BattleManager::I())
        battle->onShipSkillUsed.add(this, &UIShipSkillCutinPanel::OnShipSkillUsed);
}

void UIShipSkillCutinPanel::OnShipSkillUsed(ShipInfo* shipInfo, float, float)
{
    // A skill used while a cut-in is playing is dropped, not queued.
    if (shipInfo && canShow()) ShowUnit(*shipInfo);
}

void UIShipSkillCutinPanel::ShowUnit(const ShipInfo& targetShip)
{
    write(m_ShipSkillName, targetShip.SkillDisplayName());
    write(m_ShipName, targetShip.DisplayName());
    if (m_ShipImage) m_ShipImage->SetCardGraphic(&targetShip);
    play(SkillEffectCoroutine());
}

Task UIShipSkillCutinPanel::SkillEffectCoroutine()
{
    constexpr double SECONDS = 1.2;
    co_await nextFrame();
    Freeze();
    SetDisplayUIScene(false);
    // A wait on the battle's clock would not end while the battle is frozen.
    co_await realSeconds(SECONDS);
    hide();
}

DESCRIBE(UISkillCutinPanel)
{
    FIELDS(m_PilotImage, m_PilotName, m_PilotLine, m_SkillName, m_ModelCamera);
    OPTIONAL_FIELDS(m_PilotDialogFrame, m_PilotDefaultImage, m_ModelLoader, m_SchoolParts);
}

// ---- who is followed

void UISkillCutinPanel::listen()
{
    // Remembered because the camera is later moved to a bone of the model, where it gets this
    // rotation again.
    m_CamRotation = m_ModelCamera->localRotation();
    // Same order and length as m_SchoolParts; PaintFor() relies on that.
    for (const Ref<UIElement>& part : m_SchoolParts) m_PlainColors.push_back(part->color());
    BattleManager* battle = BattleManager::I();
    if (!battle) return;
    battle->controlUnitChangedEvent.add(this, &UISkillCutinPanel::OnControlUnitChanged);
    battle->bossUnitSpawnedEvent.add(this, &UISkillCutinPanel::OnBossUnitSpawned);
}

void UISkillCutinPanel::OnControlUnitChanged(Unit*, Unit* nextUnit)
{
    // The same machine again changes nothing, which also keeps the handler from being added twice.
    if (!nextUnit || nextUnit == m_ControlUnit.get()) return;
    if (m_ControlUnit)
        if (auto* attrib = m_ControlUnit->object().get<CharAttribCPN>())
            attrib->skillUsedEvent.remove(this, &UISkillCutinPanel::OnPlayerSkillUsed);
    // A machine without CharAttribCPN is not followed: m_ControlUnit then stays empty, and
    // OnPlayerSkillUsed() shows nothing.
    m_ControlUnit = nullptr;
    if (auto* attrib = nextUnit->object().get<CharAttribCPN>()) {
        m_ControlUnit = nextUnit;
        attrib->skillUsedEvent.add(this, &UISkillCutinPanel::OnPlayerSkillUsed);
    }
    // Loads the model now, so that a skill need not wait for it.
    if (!isShowing() && m_ControlUnit && m_ModelLoader) m_ModelLoader->SetCharInfo(m_ControlUnit->charInfo());
}

void UISkillCutinPanel::OnBossUnitSpawned(UnitSpawned* bossSpawned)
{
    UnitAI* mind = bossSpawned ? bossSpawned->object().get<UnitAI>() : nullptr;
    const Ref<UnitSpawned> boss = bossSpawned;
    // The handler holds a Ref and not the bare pointer; ShowBossCutin() ignores an empty one.
    if (mind) mind->fullSkillLaunchEvent.add(this, [this, boss] { ShowBossCutin(boss.get()); });
}

// ---- what begins one

void UISkillCutinPanel::OnPlayerSkillUsed(SkillInfo* targetSkill, float)
{
    // The cost at level 1 decides, whatever level the skill has now: 300 points bring a cut-in,
    // 299 do not.
    const SkillLevelInfo* first = targetSkill ? targetSkill->levelInfo(1) : nullptr;
    if (!first || first->spCost < COSTLY || !m_ControlUnit) return;
    if (!GameConfigManager::I()->EnableSkillSlowMotion) return; // the player has switched close-ups off
    // The component is not checked, because OnControlUnitChanged() keeps only machines that had
    // one.
    const auto& pilot = m_ControlUnit->object().get<CharAttribCPN>()->charPilotInfo;
    ShowUnit(m_ControlUnit->charInfo(), pilot ? pilot->pilotInfo() : nullptr, true, targetSkill);
}

void UISkillCutinPanel::ForceShowPlayerSkill(CharInfo* targetChar, PilotInfo* pilotInfo)
{
    // Skips the tests for cost and slow motion, but canShow() in ShowUnit() still applies. Without
    // a skill the name stays hidden.
    ShowUnit(targetChar, pilotInfo, true, nullptr);
}

void UISkillCutinPanel::ShowBossCutin(UnitSpawned* bossSpawned)
{
    if (bossSpawned) ShowBossCutin(bossSpawned->object().get<Unit>());
}

void UISkillCutinPanel::ShowBossCutin(Unit* bossUnit)
{
    if (bossUnit) ShowUnit(bossUnit->charInfo(), nullptr, false, nullptr);
}

// ---- the display

void UISkillCutinPanel::ShowUnit(CharBaseInfo* targetChar, const PilotInfo* pilotInfo, bool showPilot,
                                 const SkillInfo* targetSkill)
{
    // Tested before anything is written, so that a refused request does not change the texts of
    // the cut-in that is playing.
    if (!canShow()) return;
    m_PilotImage->SetCardGraphic(pilotInfo);
    if (!pilotInfo) {
        // Must follow SetCardGraphic(), which would otherwise have the last word on the picture.
        m_PilotImage->setTexture(m_PilotDefaultImage);
        m_PilotImage->setEnabled(true);
    }
    m_PilotName->setText(pilotInfo ? pilotInfo->DisplayName() : TextResLang::get(TextResGroupEnum::Pilot, 0));
    m_PilotLine->setText(pilotInfo ? pilotInfo->SkillMsg() : TextResLang::get(TextResGroupEnum::PilotSkillMsg, 0));
    show(m_PilotImage, showPilot);
    show(m_PilotDialogFrame, showPilot);
    const bool hasName = targetSkill && targetSkill->skillNameId != 0;
    m_SkillName->setText(hasName ? targetSkill->DisplayName() : "");
    m_SkillName->setEnabled(hasName);
    PaintFor(targetChar ? targetChar->defaultDamageElementType : DamageElementType::NONE);
    // The camera may still hang on a bone of the previous model, so it is taken back before the
    // loader gets another machine.
    putAway();
    if (m_ModelLoader) m_ModelLoader->SetCharInfo(targetChar);
    play(SkillEffectCoroutine());
}

void UISkillCutinPanel::PaintFor(DamageElementType school)
{
    // Indexed by the value of the school, so the order must match the enum and the value must lie
    // between 0 and 3.
    static constexpr const char* COLORS[] = {"quiet", "paper", "shear", "rock"};
    const Color color = Theme::current().color(COLORS[int(school)]);
    // Multiplies the colours of the layout, not the present ones, so that tints do not add up from
    // one cut-in to the next.
    for (size_t i = 0; i < m_PlainColors.size(); ++i) m_SchoolParts[i]->setColor(m_PlainColors[i] * color);
}

void UISkillCutinPanel::putAway()
{
    if (auto* view = BattleCameraController::findInstance()) view->SetSafeDisabled(false);
    if (!m_ModelCamera) return;
    m_ModelCamera->setOn(false);
    // Below the loader's own object the camera no longer depends on the model.
    if (m_ModelLoader) m_ModelCamera->setParent(&m_ModelLoader->object(), Keep::LOCAL);
}

// Finds the bone to which the camera is attached. Animations and particles of the model go over to real time, because
// the battle stands still.
SceneObject* UISkillCutinPanel::findMount() const
{
    SceneObject* model = m_ModelLoader->IsReady() ? m_ModelLoader->m_UnitTransform() : nullptr;
    // The second body is that of the other shape.
    Animator* body = model ? model->getFirstBelow<Animator>(false) : nullptr;
    SceneObject* mount = body ? body->object().findBelow("SP_cam") : nullptr;
    // Without the bone the model is left unchanged, and the caller skips the close-up.
    if (!mount) return nullptr;
    for (ParticleSystem* effect : model->getBelow<ParticleSystem>())
        if (!effect->get<RealtimeParticleSystem>()) effect->object().add<RealtimeParticleSystem>();
    body->clock = Animator::Clock::Real;
    body->posing = Animator::Posing::Always;
    return mount;
}

Task UISkillCutinPanel::SkillEffectCoroutine()
{
    constexpr double AT_LEAST = 1, AFTERWARDS = 0.5;
    co_await nextFrame();
    if (!m_ModelLoader) {
        hide();
        co_return;
    }
    Freeze();
    // Unscaled time goes on during the freeze. If the wait begins at 100, it gives up at 105 at
    // the latest.
    const double begin = clocks().unscaled();
    while (!m_ModelLoader->IsReady() && clocks().unscaled() < begin + PATIENCE) co_await nextFrame();
    // Empty if the model did not arrive in time or has no such bone; the cut-in then ends at once.
    if (SceneObject* mount = findMount()) {
        m_ModelCamera->setParent(mount, Keep::LOCAL);
        m_ModelCamera->setLocal({{0, 0, 0}, m_CamRotation, {1, 1, 1}});
        m_ModelCamera->setOn(true);
        SetDisplayUIScene(false);
        // The cut-in covers the field, so the battle's camera need not draw it.
        if (auto* view = BattleCameraController::findInstance()) view->SetSafeDisabled(true);
        m_ModelLoader->PlayReadyAnimation(0);
        // This minimum holds even if the model accepts an action right away, so a close-up lasts
        // at least 1 + 0.5 seconds. The loader is tested again in the loop because it may
        // disappear during the waits.
        co_await realSeconds(AT_LEAST);
        while (m_ModelLoader && !m_ModelLoader->m_CanAcceptAction()) co_await nextFrame();
        co_await realSeconds(AFTERWARDS);
    }
    // Leads to disabled(), which ends the freeze, calls putAway() and shows the interface again.
    hide();
}
