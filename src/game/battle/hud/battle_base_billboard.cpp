/*
 * Shows changes of a fighter's hit points and hides itself again after a quiet time. Attach
 * connects the target; from then on OnUnitHPMPChanged only marks a change and switches the object
 * on, and the next frame draws it. The time since the last change decides when the damage sum and
 * the bar disappear. Derived classes supply the target and its hit points.
 */
#include "game/battle/hud/battle_base_billboard.h"

#include "engine/math/numbers.h"
#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/battle/hud/billboard_face_cam.h"
#include "game/battle/modes/battle_manager.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_element_type.h"

DESCRIBE(BattleBaseBillboard)
{
    OPTIONAL_FIELDS(m_UnitName, m_UnitHPBar, m_UnitHPBarDelay, m_UnitHPBarRoot, m_BossAccDamageText,
                    m_UnitElementTypeIcon, m_BossIcon);
    FIELDS(m_ChainDamageAppearDuration, m_HPBarAppearDuration, m_HPBarAppearAlways);
}

Static<bool> BattleBaseBillboard::s_AreHeld{false};

void BattleBaseBillboard::takeAway() { object().destroy(); }

static bool isOn(const Ref<SceneObject>& part) { return part && part->isOn(); }

// ---- finding the target

void BattleBaseBillboard::started()
{
    // The size at the start stands for full hit points, so it must be read before the bar is first
    // resized.
    if (m_UnitHPBar) m_UnitHpBarRect = m_UnitHPBar->rect().size();
    if (!m_UnitHPBarRoot) m_UnitHPBarRoot = findUnitHPBarRoot();
    // Must come before Attach, which hides the bars and later restores this state.
    m_BarsWereShown = isOn(m_UnitHPBarRoot);
    m_HasStarted = true;
    start(Attach());
}

// The machine may be sent to the bench before its billboard has started, or while the slow bar still shrinks.
void BattleBaseBillboard::enabled()
{
    if (!m_HasStarted) return;
    // Attach gives up when the target isn't available yet; each time the component is enabled it
    // gets another try.
    if (!m_Inited)
        start(Attach());
    else if (m_UnitHPBarDelay && m_UnitHPBar && m_DelayHPBarRoutine.done())
        m_UnitHPBarDelay->rect().setSize(m_UnitHPBar->rect().size());
}

SceneObject* BattleBaseBillboard::findUnitHPBarRoot()
{
    if (!m_UnitHPBar) return nullptr;
    SceneObject& bar = m_UnitHPBar->object();
    return bar.parent() ? bar.parent() : &bar;
}

Task BattleBaseBillboard::Attach()
{
    show(m_UnitName, false);
    show(m_BossAccDamageText, false);
    show(m_UnitHPBarRoot, false);
    if (!isTargetAvailable()) co_return;
    if (!isTargetInited()) co_await nextFrame();
    show(m_UnitHPBarRoot, m_BarsWereShown);
    attachTarget();
    // Read after attaching, and the mark is cleared, so the target's first values don't count as
    // damage.
    m_LastHP = CurHp();
    m_IsHPMPChanged = false;
    // Starts at the end of the showing time, so the bar soon hides unless it is to appear always.
    m_HPBarDisplayOffset = m_HPBarAppearDuration;
    if (m_HPBarAppearAlways) show(m_UnitHPBarRoot, true);
    m_Inited = true;
    ShowOrHide();
}

void BattleBaseBillboard::destroyed()
{
    if (m_Inited) detachTarget();
}

// ---- following it

void BattleBaseBillboard::OnUnitHPMPChanged()
{
    const int hp = CurHp();
    // A change that leaves the hit points alone doesn't bring up the bar.
    if (hp == m_LastHP) return;
    // A hidden billboard isn't brought back for a fallen fighter.
    if (!object().isActive() && hp < 1) return;
    m_IsHPMPChanged = true;
    m_HPBarDisplayOffset = 0;
    ShowOrHide();
}

bool BattleBaseBillboard::isShowAnyUI() const
{
    if (m_IsBoss && (m_UnitName || (m_BossAccDamageText && (m_IsHPMPChanged || m_BossAccDamageText->object().isOn()))))
        return true;
    // A marked change counts as visible, because the bar itself is only shown in the next frame.
    return m_UnitHPBarRoot && (m_IsHPMPChanged || isOn(m_UnitHPBarRoot));
}

void BattleBaseBillboard::ShowOrHide() { object().setOn(isShowAnyUI()); }

void BattleBaseBillboard::frame()
{
    if (!m_Inited) return;
    if (m_IsHPMPChanged) ShowNewHp();
    const double quiet = m_HPBarDisplayOffset;
    if (quiet > m_ChainDamageAppearDuration) {
        show(m_BossAccDamageText, false);
        m_AccDamage = 0;
    }
    if (quiet > m_HPBarAppearDuration) {
        if (!m_HPBarAppearAlways) show(m_UnitHPBarRoot, false);
        m_AccDamage = 0;
    } else if (!s_AreHeld) {
        // While the bars are held the quiet time stands still, so they don't run out.
        m_HPBarDisplayOffset += clocks().step();
    }
    const bool hasFallen = quiet > m_HPBarAppearDuration && CurHp() < 1; // some wrecks stay on the field
    if (hasFallen || !isShowAnyUI()) object().setOn(false);
}

void BattleBaseBillboard::ShowNewHp()
{
    m_IsHPMPChanged = false;
    if (m_UnitHPBarDelay) {
        stop(m_DelayHPBarRoutine);
        m_DelayHPBarRoutine = start(FollowWithDelay());
    }
    const int hp = CurHp(), most = MaxHp();
    if (m_UnitHPBar) {
        float ratio = most == 0 ? 0 : clamp01(float(hp) / float(most));
        // 3 of 100 hit points would give 0.03 and is raised to 0.1; at 0 the bar is empty.
        if (ratio > 0) ratio = std::max(ratio, LEAST_BAR);
        m_UnitHPBar->rect().setSize({ratio * m_UnitHpBarRect.x, m_UnitHpBarRect.y});
    }
    show(m_UnitHPBarRoot, true);
    // Changes between two frames arrive as one sum: from 100 to 80 to 70 adds 30.
    if (m_IsBoss) AddToChain(m_LastHP - hp);
    m_LastHP = hp;
}

void BattleBaseBillboard::AddToChain(int damage)
{
    m_AccDamage += damage;
    if (m_BossAccDamageText) {
        m_BossAccDamageText->setText(std::to_string(m_AccDamage));
        if (m_AccDamage > 0) // healing can make the sum negative
            for (const bool isShown : {false, true}) show(m_BossAccDamageText, isShown); // restarts its animation
    }
    if (BattleManager* battle = BattleManager::I(); battle && ReportBossChainDamage())
        battle->UpdateBossChainDamage(m_AccDamage);
}

void BattleBaseBillboard::endChain(int mendedNext)
{
    // If 500 points are about to be restored, starting at 500 lets the next difference of -500
    // bring the sum to 0 instead of below it.
    m_AccDamage = mendedNext;
    show(m_BossAccDamageText, false);
}

Task BattleBaseBillboard::FollowWithDelay()
{
    co_await seconds(DELAY_SECONDS);
    UIRect& late = m_UnitHPBarDelay->rect();
    const Vector2 from = late.size();
    // The doubled step makes the shrinking last half a second. The goal is read anew each frame,
    // and a new hit restarts the routine from the size reached so far.
    for (double passed = 0; passed < 1; passed += 2 * clocks().step()) {
        late.setSize(blend(from, m_UnitHPBar->rect().size(), float(passed)));
        co_await nextFrame();
    }
    // The last blend stops short of 1, so the exact size is set here.
    late.setSize(m_UnitHPBar->rect().size());
}

void BattleBaseBillboard::lateFrame() { BillboardFaceCam::standBeforeCamera(object()); }
