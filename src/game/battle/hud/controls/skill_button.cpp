/*
 * Runs a button that reports being held and switches itself off during a cool-down or when skill
 * points are short. The pointer handlers only note whether a finger is down; ApplyLook() compares
 * that with the last reported state and raises the events. Cool-down and cost meet in frame(),
 * where a running cool-down comes first and the cost is checked only after it.
 */
#include "game/battle/hud/controls/skill_button.h"

#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "game/core/text/say.h"
#include "game/tables/skills/skill_info.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(SkillButton)
{
    FIELDS(m_ShowCDLabel);
    OPTIONAL_FIELDS(m_SkillIcon, m_ImgCDLayer, m_LbCDText, m_LockObject, m_LockText, m_SpPointIcon, m_LostSign,
                    OnPressed, OnReleased);
}

// ---- the finger

void SkillButton::OnPointerDown(PointerEvent& event)
{
    // Noted before the base handler runs, so that a look applied during it already sees the press.
    // A disabled button notes no press.
    m_pointerPressState = isInteractable();
    UIControl::OnPointerDown(event);
}

// A button that was disabled under the finger raises OnReleased only when it is enabled again.
void SkillButton::OnPointerUp(PointerEvent& event)
{
    m_pointerPressState = false;
    if (isInteractable())
        UIControl::OnPointerUp(event);
    else
        m_Held = false;
}

void SkillButton::OnDeselect()
{
    m_pointerPressState = false;
    UIControl::OnDeselect();
}

void SkillButton::ApplyLook(Look look)
{
    UIControl::ApplyLook(look);
    // Events come from a change of state, not from the call: further looks applied while the
    // finger stays down raise nothing.
    if (std::exchange(m_pressState, m_pointerPressState) != m_pointerPressState)
        (m_pressState ? OnPressed : OnReleased)();
}

// ---- the cool-down

void SkillButton::SetCoolDown(float remainSecond, float maxSecond)
{
    m_TotalCD = maxSecond;
    m_currentCD = std::max(remainSecond, 0.0f);
    showCoolDown();
}

void SkillButton::showCoolDown()
{
    const bool isCooling = m_currentCD > 0;
    // Both being equal means that the button is in the wrong state; it is switched only then, not
    // in each frame.
    if (isInteractableItself() == isCooling) setInteractable(!isCooling);
    show(m_LbCDText, m_ShowCDLabel && isCooling);
    // Counts the second that has begun: 2.3 shows 3, and 0.4 shows 1 rather than 0.
    write(m_LbCDText, int(m_currentCD) + 1);
    show(m_ImgCDLayer, isCooling);
    // The check of isCooling also guards the division, as StopCoolDown() sets the total to 0. With
    // 2 of 8 seconds left the layer is at 0.25.
    if (m_ImgCDLayer && isCooling) m_ImgCDLayer->setAmount(m_currentCD / m_TotalCD);
}

void SkillButton::frame()
{
    if (!m_SkillInfo) return;
    // Returns, so points are first compared with the cost in the frame after the cool-down has
    // ended.
    if (m_currentCD > 0) return SetCoolDown(m_currentCD - float(clocks().step()), m_TotalCD);
    const bool isAffordable = m_NextUnitSP >= m_SPCost;
    if (isInteractableItself() != isAffordable) setInteractable(isAffordable);
}

// ---- what it is for

void SkillButton::SetSkillInfo(SkillInfo* targetSkillInfo, int skillLevel, int unlockLevel, int spCostDown)
{
    m_SkillInfo = targetSkillInfo;
    if (m_SkillIcon) m_SkillIcon->Show(targetSkillInfo ? targetSkillInfo->skillIconRef : DynLoadedInlineTexture2D());
    if (skillLevel == 0) {
        show(m_LockObject, true);
        if (m_LockObject) write(m_LockText, say(UIText::SKILL_AT_LEVEL, unlockLevel));
        return;
    }
    const SkillLevelInfo* level = targetSkillInfo ? targetSkillInfo->levelInfo(skillLevel) : nullptr;
    m_BaseSPCost = level ? level->spCost : 0;
    if (level) show(m_LockObject, false);
    SetSkillSpCostDown(spCostDown);
}

void SkillButton::SetSkillSpCostDown(int spCostDown)
{
    // Starts from the base cost, so repeated calls don't add up. The reduction is rounded down: 15
    // per cent of 50 is 7, which leaves 43. More than 100 per cent gives 0.
    m_SPCost = std::max(m_BaseSPCost - m_BaseSPCost * spCostDown / 100, 0);
    // The points are the same, but the icon has to be compared with the new cost.
    SetNextSP(m_NextUnitSP);
}

void SkillButton::SetNextSP(int currentSP)
{
    m_NextUnitSP = currentSP;
    show(m_SpPointIcon, currentSP >= m_SPCost);
}

void SkillButton::ShowLost()
{
    // Hidden first, so that a sign still showing from the last time plays again.
    for (const bool isShown : {false, true}) show(m_LostSign, isShown);
}

void SkillButton::ShowMask(bool isShow)
{
    show(m_ImgCDLayer, isShow);
    if (m_ImgCDLayer) m_ImgCDLayer->setAmount(1);
    show(m_SpPointIcon, !isShow);
}
