/*
 * Runs one skill of a pilot, from its row of step icons to the two upgrades. SetupSlot copies the
 * record into fields, and the display, the checks on the buttons and the requests all work from
 * that copy. Each button starts a task that waits for the answer and shows nothing if it is
 * refused. Raising the level costs skill points and stays within the limit; studying costs notes
 * and raises that limit.
 */
#include "game/roster/pilots/ui_pilot_skill_slot.h"

#include "engine/audio/sound_source.h"
#include "engine/math/random.h"
#include "engine/ui/label.h"
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/pilots/confirm_pilot_skill_lv_up_panel.h"
#include "game/tables/units/pilot_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIPilotSkillPointIcon) { FIELDS(m_EmptyIcon, m_NeedLearnIcon, m_MaxLevelIcon, m_CurLevelIcon, m_LevelUpIcon); }
DESCRIBE(UIPilotSkillSlot)
{
    FIELDS(m_SkillName, m_SkillLevel, m_SkillInfo, m_SkillLevelUpPoint, m_SkillMaxLvIcon, m_LevelUpBtnGroup, m_LearnBtn,
           m_SkillLevelPointIconList, m_SkillLevelUpSound);
    OPERATIONS(OnLevelUpBtnPress, OnLearnBtnPress);
}

using Status = UIPilotSkillPointIcon::SkillPointStatus;
using Upgrade = UpgradePilotData::UpgradeType;

// Level and limit of each skill.
static constexpr std::pair<int NetPilotInfo::*, int NetPilotInfo::*> SKILLS[] = {
    {&NetPilotInfo::SkillLevel1, &NetPilotInfo::SkillMaxLevel1},
    {&NetPilotInfo::SkillLevel2, &NetPilotInfo::SkillMaxLevel2},
    {&NetPilotInfo::SkillLevel3, &NetPilotInfo::SkillMaxLevel3},
    {&NetPilotInfo::SkillLevel4, &NetPilotInfo::SkillMaxLevel4},
};

// ---- steps

void UIPilotSkillPointIcon::SetupIcon(SkillPointStatus skillPointStatus)
{
    m_EmptyIcon->setOn(skillPointStatus == Status::Empty);
    m_NeedLearnIcon->setOn(skillPointStatus == Status::NeedLearn);
    m_CurLevelIcon->setOn(skillPointStatus == Status::CurLevel);
    m_MaxLevelIcon->setOn(skillPointStatus == Status::MaxLevel);
    // Every refill clears the flash, which LevelUp turns on again for a single step.
    ShowLevelUpIcon(false);
}

void UIPilotSkillPointIcon::ShowLevelUpIcon(bool isShow) { m_LevelUpIcon->setOn(isShow); }

// ---- showing

void UIPilotSkillSlot::SetupSlot(const NetPilot& pilot, int slotId)
{
    // Needs a pilot with a table entry and a slotId that is valid in both passiveSkillInfo and
    // SKILLS.
    const PilotInfo& info = *pilot->pilotInfo();
    const PilotPassiveSkillInfo& skill = *info.passiveSkillInfo[size_t(slotId)];
    m_Pilot = pilot;
    m_SkillSlotId = slotId;
    m_CurLevel = (*pilot).*SKILLS[slotId].first;
    m_CurMaxLv = (*pilot).*SKILLS[slotId].second;
    m_SkillMaxLv = GameConfig::GetPilotSkillMaxLevel(TarvexRareEnum(info.rare));
    // The cost depends on the level before the upgrade, so it must be read after m_CurLevel is
    // set.
    m_ReqSkillPoint = skill.GetLevelUpSkillPointCost(m_CurLevel);

    m_SkillName->setText(skill.DisplayName());
    // At level 0 this describes level 1, which SetupLevel then shows in grey with a note.
    SetupLevel(skill.GetEffectDesc(std::max(m_CurLevel, 1)));
    m_LevelUpBtnGroup->setOn(m_CurLevel > 0 && m_CurLevel < m_CurMaxLv);
    m_LearnBtn->setOn(m_CurMaxLv < m_SkillMaxLv);
    // Compares with the limit of the rarity, not with the studied one: level 3 of limit 3 isn't
    // complete if the rarity allows 5.
    m_SkillMaxLvIcon->setOn(m_CurLevel >= m_SkillMaxLv);
    m_SkillLevelUpPoint->setText(format("{0}{1}", m_ReqSkillPoint, say(UIText::SKILL_POINTS_AFTER)));
    SetupLevelPoint();
}

void UIPilotSkillSlot::SetupLevel(std::string effect)
{
    while (effect.ends_with('\n')) effect.pop_back(); // the note follows on the same line
    m_SkillLevel->setText(m_CurLevel > 0 ? format("Lv {0}", m_CurLevel) : say(UIText::LOCKED));
    m_SkillInfo->setText(m_CurLevel > 0 ? effect
                                        : format("<color=grey>{0}</color>{1}", effect, say(UIText::NOT_LEARNT)));
}

void UIPilotSkillSlot::SetupLevelPoint()
{
    // With level 1, limit 3 and a highest limit of 5, the steps become one CurLevel, two Empty and
    // two NeedLearn. At level 5 the loop is skipped and all five stay MaxLevel.
    std::vector<Status> steps(size_t(m_SkillMaxLv), Status::MaxLevel);
    if (m_CurLevel < m_SkillMaxLv)
        for (int step = 0; step < m_SkillMaxLv; ++step)
            steps[size_t(step)] = step < m_CurLevel    ? Status::CurLevel
                                  : step >= m_CurMaxLv ? Status::NeedLearn
                                                       : Status::Empty;
    m_SkillLevelPointIconList->Fill(steps, &UIPilotSkillPointIcon::SetupIcon);
}

// ---- a higher level

void UIPilotSkillSlot::OnLevelUpBtnPress()
{
    // Checks the limit first, as points are of no use until further study has raised it.
    if (m_CurLevel >= m_CurMaxLv)
        popups().Confirm(say(PopupText::SKILL_AT_LIMIT));
    else if (account().GetItemQty(GameConfig::SKILL_POINT_ITEM_ID) < m_ReqSkillPoint)
        popups().Confirm(say(PopupText::SKILL_POINTS_SHORT));
    else
        start(LevelUp());
}

// The account has changed when it flashes, and this row shows the new level.
Task UIPilotSkillSlot::LevelUp()
{
    // Both values come from the slot's copy of the level, read before the wait.
    Sending<CmdUpgradePilot> up{{.Type = Upgrade::SkillLevel,
                                 .PilotInfoId = m_Pilot->PilotInfoId,
                                 .FromValue = m_CurLevel,
                                 .ToValue = m_CurLevel + 1,
                                 .SkillSlot = m_SkillSlotId}};
    co_await up.send([&] {
        Alone::AddItem(GameConfig::SKILL_POINT_ITEM_ID, -m_ReqSkillPoint);
        Alone::Change(account().pilotGroup, m_Pilot->PilotInfoId,
                      [this](NetPilotInfo& pilot) { ++(pilot.*SKILLS[m_SkillSlotId].first); });
    });
    if (up.refused()) co_return;
    int step = 0;
    // Reads m_CurLevel after the wait, when it is the new level. The count starts at 1, so going
    // from 2 to 3 lights the third icon.
    for (UIPilotSkillPointIcon* icon : m_SkillLevelPointIconList->object().getBelow<UIPilotSkillPointIcon>())
        icon->ShowLevelUpIcon(++step == m_CurLevel);
    m_SkillLevelUpSound->play();
}

// ---- a higher limit

void UIPilotSkillSlot::OnLearnBtnPress()
{
    // Studying stops at the limit of the rarity, whatever level the skill has.
    if (m_CurMaxLv >= m_SkillMaxLv)
        popups().Confirm(say(PopupText::PILOT_KNOWS_ALL));
    else if (!account().GetItemQty(GameConfig::LEARN_SKILL_ITEM_ID))
        popups().Confirm(say(PopupText::STUDY_NOTES_SHORT));
    else
        start(Learn());
}

// Studying may fail, except the first time.
Task UIPilotSkillSlot::Learn()
{
    Sending<CmdUpgradePilot> up{{.Type = Upgrade::SkillMaxLevel,
                                 .PilotInfoId = m_Pilot->PilotInfoId,
                                 .FromValue = m_CurMaxLv,
                                 .SkillSlot = m_SkillSlotId}};
    co_await up.send([&] {
        // The number drawn is itself the gain, and 0 is a failure. An unlearnt skill skips the
        // draw and gains 1. Storing it in the result passes it on to the popup.
        const int gain = up.result().MaxLevelGain = m_CurLevel ? chance().whole(0, 2) : 1;
        // One note is spent whatever the draw.
        Alone::AddItem(GameConfig::LEARN_SKILL_ITEM_ID, -1);
        Alone::Change(account().pilotGroup, m_Pilot->PilotInfoId, [&](NetPilotInfo& pilot) {
            const auto [level, limit] = SKILLS[m_SkillSlotId];
            // Lifts an unlearnt skill to level 1 and leaves higher levels alone.
            pilot.*level = std::max(pilot.*level, 1);
            // Keeps the limit within what the rarity allows, whatever the gain.
            pilot.*limit = std::min(pilot.*limit + gain, m_SkillMaxLv);
        });
    });
    if (up.refused()) co_return;
    ConfirmPilotSkillLvUpPanel::PopUpPilotSkillLevelUp(up.result().MaxLevelGain);
}
