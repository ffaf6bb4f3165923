/*
 * Keeps a row of skill buttons in step with the machine that the player steers. When the machine
 * changes, OnControlUnitChanged() moves the event handlers from the old one to the new one and
 * fills each button afresh; after that the machine's own events report used skills, points, buffs
 * and transformation. The mode of automatic play is stored in the game's configuration, and the
 * panel only shows and advances it. Each frame fades the whole group in or out by the state of the
 * battle.
 */
#include "engine/object/component.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "engine/ui/group.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/tutor_flag.h"
#include "game/battle/hud/controls/skill_button.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/skills/skill_patterns.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"

// Shows the skills of the machine that the player steers, with costs and cool-downs, and switches automatic play. Once
// the fight is decided all controls fade out, to leave the last blow visible.
class UIUnitSkillPanel : public Component {
public:
    void OnAIModePressed(int diff); // 1 switches to the next mode, 0 only shows the present one

protected:
    void started() override;
    void frame() override;

private:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);
    void OnPlayerSkillUsed(SkillInfo* targetSkill, float realCoolDown);
    void OnSkillLost(SkillInfo* targetSkill);
    void OnShipSkillUsed(ShipInfo* targetShip, float remainSecond, float maxSecond);
    void OnUnitHPMPChanged(Unit* targetUnit);
    void OnBuffChanged(Unit* targetUnit);
    void OnUnitTransform(bool transformState);

    void bindSkill(size_t slot, Unit& unit);
    void showDash(Unit& unit);
    void bindShip();

    std::vector<Ref<SkillButton>> m_SkillButton; // by slot
    Ref<SkillButton> m_TransformButton;
    Ref<SkillButton> m_DashButton;
    Ref<SkillButton> m_ShipSkillButton;
    // Shown as long as automatic play isn't open to the player.
    Ref<SceneObject> m_NewbieHints;
    Ref<UIButton> m_SwitchAIButton;
    Ref<SceneObject> m_AIObjDisable, m_AIObjFull, m_AIObjSemi;

    DESCRIBED(UIUnitSkillPanel, Component)
};

DESCRIBE(UIUnitSkillPanel)
{
    FIELDS(m_SkillButton, m_TransformButton, m_DashButton, m_NewbieHints, m_SwitchAIButton, m_AIObjDisable, m_AIObjFull,
           m_AIObjSemi);
    OPTIONAL_FIELDS(m_ShipSkillButton);
    OPERATIONS(OnAIModePressed);
}

static constexpr int DASH_POINTS = 100; // a dash costs so many

// A lesson rules out automatic play whatever the account has passed. Elsewhere one of three is
// enough: tutorials switched off, the one for automatic play passed, or all of them suppressed.
static bool mayFightByItself()
{
    const RuntimeDataManager& data = state();
    return !data.battleKind().isLesson && (data.disableTutorial || account().IsTutorialPassed(AUTO_TUTOR) ||
                                           account().IsTutorialPassed(SUPPRESS_ALL_TUTORIAL));
}

void UIUnitSkillPanel::started()
{
    if (BattleManager* battle = BattleManager::I()) {
        // With no old machine this only binds the present one, by the same path as a later change.
        // The event alone would leave the buttons empty until the first change.
        OnControlUnitChanged(nullptr, battle->m_ControlUnit.get());
        battle->controlUnitChangedEvent.add(this, &UIUnitSkillPanel::OnControlUnitChanged);
        battle->onShipSkillUsed.add(this, &UIUnitSkillPanel::OnShipSkillUsed);
    }
    const bool isFree = mayFightByItself();
    // Must come before OnAIModePressed(0), which shows the mode found in the configuration.
    if (!isFree) GameConfigManager::I()->EnableAIPlay = AutoPlay::OFF;
    show(m_NewbieHints, !isFree);
    m_SwitchAIButton->setInteractable(isFree);
    OnAIModePressed(0);
}

void UIUnitSkillPanel::frame()
{
    constexpr float TIME = 0.4f; // real seconds
    const BattleManager* battle = BattleManager::I();
    if (!battle) return;
    const bool isOver = battle->m_GameState > BattleState::PAUSED; // the fallen may rise again
    // Unscaled, so the fade takes as long in slow motion. A frame of 0.02 s changes the alpha by
    // 0.05, which makes 20 frames from one end to the other.
    const float step = float(clocks().unscaledStep()) / TIME;
    UIGroup& group = *object().need<UIGroup>();
    // Input is cut off at once, while the controls are still fading. The state is read anew in
    // each frame, so a battle that goes on brings them back from the alpha they have reached.
    group.setInteractable(!isOver);
    group.setAlpha(std::clamp(group.alpha() + (isOver ? -step : step), 0.0f, 1.0f));
}

void UIUnitSkillPanel::OnAIModePressed(int diff)
{
    // The key reaches this method without passing through the button, so the button's state is
    // checked here. A `diff` of 0 gets through, since started() must show the mode even if the
    // button is disabled.
    if (diff && !m_SwitchAIButton->isInteractable()) return; // by its key
    GCValue<int>& mode = GameConfigManager::I()->EnableAIPlay;
    // Wraps from the last mode to the first. `mode` is a reference, so this changes the
    // configuration itself.
    mode = (mode + diff) % AutoPlay::MODES;
    show(m_AIObjDisable, mode == AutoPlay::OFF);
    show(m_AIObjFull, mode == AutoPlay::ON);
    show(m_AIObjSemi, mode == AutoPlay::WITHOUT_SKILLS);
}

// ---- another machine

void UIUnitSkillPanel::OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit)
{
    // Binding the same machine again would only restart its buttons. Without a new machine the
    // panel stays as it is.
    if (oldUnit == nextUnit || !nextUnit) return;
    // Every handler added to a machine below has to be removed here, or the old machine would go
    // on changing buttons that now show another's skills.
    if (oldUnit) {
        if (auto* attrib = dynamic_cast<CharAttribCPN*>(&oldUnit->attrib())) {
            attrib->skillUsedEvent.remove(this, &UIUnitSkillPanel::OnPlayerSkillUsed);
            attrib->hpMpChangedEvent.remove(this, &UIUnitSkillPanel::OnUnitHPMPChanged);
            attrib->buffChangedEvent.remove(this, &UIUnitSkillPanel::OnBuffChanged);
        }
        if (auto* hands = dynamic_cast<UnitPlayer*>(oldUnit->unitControllerComponent.get()))
            hands->skillLostEvent.remove(this, &UIUnitSkillPanel::OnSkillLost);
        oldUnit->transformEvent.remove(this, &UIUnitSkillPanel::OnUnitTransform);
    }
    for (size_t slot = 0; slot < m_SkillButton.size(); ++slot) bindSkill(slot, *nextUnit);
    if (auto* attrib = dynamic_cast<CharAttribCPN*>(&nextUnit->attrib())) {
        attrib->skillUsedEvent.add(this, &UIUnitSkillPanel::OnPlayerSkillUsed);
        attrib->hpMpChangedEvent.add(this, &UIUnitSkillPanel::OnUnitHPMPChanged);
        attrib->buffChangedEvent.add(this, &UIUnitSkillPanel::OnBuffChanged);
    }
    const CharBaseInfo* info = nextUnit->charInfo();
    // The button is hidden for a machine without basic data as well as for one that can't
    // transform.
    show(m_TransformButton, info && !info->noTransformState);
    nextUnit->transformEvent.add(this, &UIUnitSkillPanel::OnUnitTransform);
    // The event reports only later changes, so the present state is passed on by hand.
    OnUnitTransform(nextUnit->getTransformState());
    if (auto* hands = dynamic_cast<UnitPlayer*>(nextUnit->unitControllerComponent.get())) {
        // Level 1 makes the button treat the dash as unlocked; it has no level to show and no
        // reduction of its cost.
        m_DashButton->SetSkillInfo(hands->stepSkillInfo.get(), 1, 0, 0);
        hands->skillLostEvent.add(this, &UIUnitSkillPanel::OnSkillLost);
    }
    if (m_ShipSkillButton) bindShip();
    // Comes last: while they were being bound, the buttons still compared their costs with the
    // points of the machine before.
    OnUnitHPMPChanged(nextUnit);
}

void UIUnitSkillPanel::bindSkill(size_t slot, Unit& unit)
{
    SkillButton& button = *m_SkillButton[slot];
    UnitAttribCPN& attrib = unit.attrib();
    SkillInfo* skill = unit.skillAttack(int(slot));
    // Level 0 stands for an empty slot as well as for a locked skill, and SetSkillInfo() shows the
    // lock for both.
    const int level = skill ? attrib.getSkilllevel(int(slot), skill) : 0;
    const auto* info = dynamic_cast<CharInfo*>(unit.charInfo());
    const int unlockLevel =
        info && info->skillUnlockPattern ? info->skillUnlockPattern->GetUnlockSkillReqLevel(int(slot)) : 0;
    button.SetSkillInfo(skill, level, unlockLevel, attrib.getModifier(UnitAttribModifierEnum::SP_COST_DOWN));
    // A level of at least 1 implies that there is a skill, so the pointer needs no check of its
    // own.
    const SkillLevelInfo* row = level >= 1 ? skill->levelInfo(level) : nullptr;
    // A machine may return with a skill still cooling, so the button takes up the time that
    // remains. With 3 of 12 seconds left its layer starts at a quarter. In the other branch the
    // cool-down of the last machine is cleared.
    if (row)
        button.SetCoolDown(attrib.getRemainUseSkillTime(int(slot), skill), row->skillCoolDown);
    else
        button.StopCoolDown();
}

// The button shows the first of the ship's skills; a press uses all of them.
void UIUnitSkillPanel::bindShip()
{
    const auto& ships = state().battleShipArray;
    const ShipInfo* ship = ships.empty() ? nullptr : ships.front()->shipInfo();
    const bool hasSkill = ship && !ship->shipSkillInfo.empty();
    show(m_ShipSkillButton, hasSkill);
    if (hasSkill) m_ShipSkillButton->SetShipSkillInfo(ship->shipSkillInfo.front().m_SkillInfo.get());
}

// ---- the same machine

void UIUnitSkillPanel::OnPlayerSkillUsed(SkillInfo* targetSkill, float realCoolDown)
{
    // Compares the skill and not the slot, so two buttons with the same skill both start to cool
    // down.
    for (const Ref<SkillButton>& button : m_SkillButton)
        if (button->skillInfo() == targetSkill) button->StartCoolDown(realCoolDown);
}

void UIUnitSkillPanel::OnSkillLost(SkillInfo* targetSkill)
{
    for (const Ref<SkillButton>& button : m_SkillButton)
        if (button->skillInfo() == targetSkill) button->ShowLost();
}

void UIUnitSkillPanel::OnShipSkillUsed(ShipInfo*, float remainSecond, float maxSecond)
{
    if (m_ShipSkillButton) m_ShipSkillButton->SetCoolDown(remainSecond, maxSecond);
}

void UIUnitSkillPanel::OnUnitHPMPChanged(Unit* targetUnit)
{
    // Slots without a skill are passed over. The others redraw their icon now and switch
    // themselves on or off in their next frame.
    for (const Ref<SkillButton>& button : m_SkillButton)
        if (button->skillInfo()) button->SetNextSP(targetUnit->attrib().CurSp());
    showDash(*targetUnit);
}

void UIUnitSkillPanel::OnBuffChanged(Unit* targetUnit)
{
    const int spCostDown = targetUnit->attrib().getModifier(UnitAttribModifierEnum::SP_COST_DOWN);
    for (size_t slot = 0; slot < m_SkillButton.size(); ++slot) {
        SkillInfo* skill = targetUnit->skillAttack(int(slot));
        // The button and the machine must both have a skill in this slot, and it must be unlocked;
        // a locked one has no cost to reduce.
        if (m_SkillButton[slot]->skillInfo() && skill && targetUnit->attrib().getSkilllevel(int(slot), skill) > 0)
            m_SkillButton[slot]->SetSkillSpCostDown(spCostDown);
    }
    showDash(*targetUnit);
}

// 99 points mask the button and 100 free it. The mask alters only the look and doesn't disable the
// button.
void UIUnitSkillPanel::showDash(Unit& unit) { m_DashButton->ShowMask(unit.attrib().CurDashPt() < DASH_POINTS); }

// Disabled as long as the machine is transformed, and enabled again when the event reports false.
void UIUnitSkillPanel::OnUnitTransform(bool transformState) { m_TransformButton->setInteractable(!transformState); }
