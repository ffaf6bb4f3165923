/*
 * Shows what one more level brings and costs, and turns presses into a call of Raise(), which the
 * derived tab supplies. ShowLevels() stores the level in m_Level and both buttons start from it,
 * so it has to run before a press and again after a raise. A cost below 1 marks the last level.
 */
#include "game/roster/level_up_tab.h"

#include "game/account/inventory_net.h"
#include "game/core/text/say.h"
#include "game/roster/attribute_table.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

DESCRIBE(LevelUpTab)
{
    FIELDS(m_NowLevel, m_NextLevel, m_UpLevelCount, m_NowBattlePoint, m_NextBattlePoint, m_CostText, m_Attributes,
           m_ButtonRedIcon, m_ButtonRedIcon2, m_LevelUpGroup, m_LevelMaxObj);
    OPERATIONS(ExecuteUpgrade, ExecuteUpgradeToMaxLevel);
}

// ---- showing

void LevelUpTab::ShowLevels(const Strength& now, const Strength& next)
{
    m_Level = now.level;
    m_NowLevel->setText(format("Lv {0}", now.level));
    write(m_NowBattlePoint, now.battlePoint);
    const int cost = CashCost(now.level);
    const bool isLast = cost < 1;
    m_LevelUpGroup->setOn(!isLast);
    m_LevelMaxObj->setOn(isLast);
    show(m_UpLevelCount, !isLast);
    // `next` is not read on this path, so its content doesn't matter at the last level.
    if (isLast) {
        m_Attributes->Show(now.attributes);
        m_NextLevel->setText(format("Lv {0}/{1}", "---", player().Level));
        write(m_NextBattlePoint, "---");
        return;
    }
    m_Attributes->Show(now.attributes, next.attributes);
    ShowStep(next, cost);
}

void LevelUpTab::ShowStep(const Strength& next, int cost)
{
    // Reaching the player's own level is still allowed: for a player of level 10, a step to 10 is
    // lime and one to 11 is red.
    const bool isAllowed = next.level <= player().Level;
    m_NextLevel->setText(
        format("Lv <color={0}>{1}</color>/{2}", isAllowed ? "lime" : "red", next.level, player().Level));
    write(m_UpLevelCount, "+1");
    write(m_NextBattlePoint, next.battlePoint);
    write(m_CostText, cost);
    for (const Ref<SceneObject>& dot : {m_ButtonRedIcon, m_ButtonRedIcon2})
        dot->setOn(isAllowed && player().Cash >= cost);
}

// ---- pressing

bool LevelUpTab::Refuses(int cost) const
{
    // Tested before the cash, so a player who is short of both hears about the level first.
    if (m_Level >= player().Level) {
        popups().Confirm(say(PopupText::AS_HIGH_AS_IT_GOES) + "\n" + say(PopupText::UP_TO_OWN_LEVEL, player().Level));
        return true;
    }
    if (cost < 1 || player().Cash < cost) return popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT)), true;
    return IsBusy();
}

void LevelUpTab::ExecuteUpgrade()
{
    const int cost = CashCost(m_Level);
    if (!Refuses(cost)) start(Raise(m_Level + 1, cost));
}

void LevelUpTab::ExecuteUpgradeToMaxLevel()
{
    if (Refuses(CashCost(m_Level))) return;
    int level = m_Level, sum = 0;
    // Refuses() has let the first step through, so at least one level is gained. With 250 cash and
    // costs of 100, 120 and 140 from level 3, it stops at level 5 with a sum of 220.
    while (level < player().Level) {
        const int cost = CashCost(level);
        if (cost < 1 || player().Cash < sum + cost) break;
        sum += cost;
        ++level;
    }
    if (UITutorSystem::InTutorMode) return start(Raise(level, sum)), void();
    popups().ConfirmOk(say(PopupText::LEVEL_UP_TO, sum, Name(), level),
                       {this, [this, level, sum] { start(Raise(level, sum)); }});
}
