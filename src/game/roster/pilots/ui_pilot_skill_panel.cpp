/*
 * Shows a pilot's passive skills and lets the player improve them in two ways. The panel fills one
 * slot for each skill, and the slot copies level, limit and cost from the pilot's record into its
 * fields. The buttons check those fields and the player's items, then start a task that sends the
 * upgrade and ends early if it is refused. A level gained flashes on its step icon, while a study
 * ends in a popup that tells success from failure. The slot's fields change only in SetupSlot, so
 * a slot must be set up before its buttons are used.
 */
#include "engine/audio/sound_source.h"
#include "engine/math/random.h"
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/pilots/ui_pilot_panel.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/team/member_records.h"
#include "game/ui/framework/fading_popup.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <algorithm>
#include <ranges>

// The result of studying: the limit of a skill has risen, or the attempt has failed.
class ConfirmPilotSkillLvUpPanel : public FadingPopup {
public:
    // Takes the number of levels by which the limit rose; zero means that the study failed.
    static void PopUpPilotSkillLevelUp(int levelsGained);

private:
    Ref<UILabel> m_DescText;
    Ref<SceneObject> m_LevelUpIcon, m_FailIcon;

    DESCRIBED(ConfirmPilotSkillLvUpPanel, FadingPopup)
};

DESCRIBE(ConfirmPilotSkillLvUpPanel) { FIELDS(m_DescText, m_LevelUpIcon, m_FailIcon); }

void ConfirmPilotSkillLvUpPanel::PopUpPilotSkillLevelUp(int levelsGained)
{
    auto* popup = dynamic_cast<ConfirmPilotSkillLvUpPanel*>(popups().GetPopup("ConfirmPilotSkillLvUpPopup"));
    // Without a popup of this type under that name the result goes unannounced, but the upgrade
    // itself stands.
    if (!popup) return;
    // The two conditions are exact opposites for whole numbers, so one icon is on and the other
    // off, whatever the popup showed last time.
    popup->m_LevelUpIcon->setOn(levelsGained > 0);
    popup->m_FailIcon->setOn(levelsGained < 1);
    popup->m_DescText->setText(levelsGained > 0 ? say(PopupText::STUDY_SUCCEEDED, levelsGained)
                                                : say(PopupText::STUDY_FAILED));
    popup->FadeInPanel();
}

// One step of a skill: reached, possible, still to be studied, or all done. It flashes when it has just been reached.
class UIPilotSkillPointIcon : public Component {
public:
    // Empty is a step within the limit that the level hasn't reached; NeedLearn lies beyond the
    // limit. MaxLevel is used for all steps at once, when the skill is complete.
    enum class SkillPointStatus { Empty, NeedLearn, CurLevel, MaxLevel };

    void SetupIcon(SkillPointStatus skillPointStatus);
    void ShowLevelUpIcon(bool isShow);

private:
    Ref<SceneObject> m_EmptyIcon, m_NeedLearnIcon, m_MaxLevelIcon, m_CurLevelIcon, m_LevelUpIcon;

    DESCRIBED(UIPilotSkillPointIcon, Component)
};

// A skill of a pilot. Skill points raise its level; studying raises how far it can go, up to the limit of his rarity.
class UIPilotSkillSlot : public Component {
public:
    void SetupSlot(const NetPilot& pilot, int slotId);
    void OnLevelUpBtnPress();
    void OnLearnBtnPress();

private:
    void SetupLevel(std::string effect);
    void SetupLevelPoint();
    Task LevelUp();
    Task Learn();

    // LevelUp and Learn take the pilot's id from here when they send.
    NetPilot m_Pilot;
    int m_SkillSlotId = 0;
    // Zero means that the skill isn't learnt yet; the first study brings it to 1.
    int m_CurLevel = 0;
    int m_CurMaxLv = 0; // the limit that studying has reached
    // The highest limit that the pilot's rarity allows, and also the number of step icons.
    int m_SkillMaxLv = 0;
    // The price of going from m_CurLevel to the next level, in skill points.
    int m_ReqSkillPoint = 0;

    Ref<UILabel> m_SkillName, m_SkillLevel, m_SkillInfo, m_SkillLevelUpPoint;
    Ref<SceneObject> m_SkillMaxLvIcon, m_LevelUpBtnGroup, m_LearnBtn;
    Ref<RowList> m_SkillLevelPointIconList;
    Ref<SoundSource> m_SkillLevelUpSound;

    DESCRIBED(UIPilotSkillSlot, Component)
};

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
    // A row that is filled again loses its old flash, so LevelUp has to switch the new one on
    // afterwards.
    ShowLevelUpIcon(false);
}

void UIPilotSkillPointIcon::ShowLevelUpIcon(bool isShow) { m_LevelUpIcon->setOn(isShow); }

// ---- showing

void UIPilotSkillSlot::SetupSlot(const NetPilot& pilot, int slotId)
{
    // The pilot and his table entry must exist, and slotId must be within both his passive skills
    // and SKILLS, as none of this is checked here. ShowPilot keeps the index in range.
    const PilotInfo& info = *pilot->pilotInfo();
    const PilotPassiveSkillInfo& skill = *info.passiveSkillInfo[size_t(slotId)];
    m_Pilot = pilot;
    m_SkillSlotId = slotId;
    // SKILLS holds pointers to members, so the slot's number picks the matching pair of fields in
    // the record.
    m_CurLevel = (*pilot).*SKILLS[slotId].first;
    m_CurMaxLv = (*pilot).*SKILLS[slotId].second;
    m_SkillMaxLv = GameConfig::GetPilotSkillMaxLevel(TarvexRareEnum(info.rare));
    m_ReqSkillPoint = skill.GetLevelUpSkillPointCost(m_CurLevel);

    m_SkillName->setText(skill.DisplayName());
    // A skill not learnt yet has level 0, so the effect of level 1 is described as a preview.
    SetupLevel(skill.GetEffectDesc(std::max(m_CurLevel, 1)));
    // Hidden for an unlearnt skill, which has to be studied first, and for one that has reached
    // its limit. Both buttons can show together: level 2 with limit 3 of 5 can be raised and
    // studied.
    m_LevelUpBtnGroup->setOn(m_CurLevel > 0 && m_CurLevel < m_CurMaxLv);
    m_LearnBtn->setOn(m_CurMaxLv < m_SkillMaxLv);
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
    // All steps start as MaxLevel and stay so when the skill is complete. Otherwise each is set
    // anew: level 2, limit 4 and a highest limit of 6 give two CurLevel, two Empty and two
    // NeedLearn.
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
    // The limit is tested before the points, so a player who lacks both is told about the limit.
    // An unlearnt skill with limit 0 also stops here.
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
    Sending<CmdUpgradePilot> up{{.Type = Upgrade::SkillLevel,
                                 .PilotInfoId = m_Pilot->PilotInfoId,
                                 .FromValue = m_CurLevel,
                                 .ToValue = m_CurLevel + 1,
                                 .SkillSlot = m_SkillSlotId}};
    // The function passed in makes the change in the account itself: it takes the points and
    // raises the level by one.
    co_await up.send([&] {
        Alone::AddItem(GameConfig::SKILL_POINT_ITEM_ID, -m_ReqSkillPoint);
        Alone::Change(account().pilotGroup, m_Pilot->PilotInfoId,
                      [this](NetPilotInfo& pilot) { ++(pilot.*SKILLS[m_SkillSlotId].first); });
    });
    // A refusal leaves without flash or sound.
    if (up.refused()) co_return;
    // Steps are counted from 1 to match levels: at level 3 the third icon flashes and the others
    // are switched off. This relies on the icons being found in the order of the steps.
    int step = 0;
    for (UIPilotSkillPointIcon* icon : m_SkillLevelPointIconList->object().getBelow<UIPilotSkillPointIcon>())
        icon->ShowLevelUpIcon(++step == m_CurLevel);
    m_SkillLevelUpSound->play();
}

// ---- a higher limit

void UIPilotSkillSlot::OnLearnBtnPress()
{
    // A complete skill is turned away first, so no notes can be spent on it.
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
    // No ToValue is given, because the outcome of the study isn't known when it is sent.
    Sending<CmdUpgradePilot> up{{.Type = Upgrade::SkillMaxLevel,
                                 .PilotInfoId = m_Pilot->PilotInfoId,
                                 .FromValue = m_CurMaxLv,
                                 .SkillSlot = m_SkillSlotId}};
    co_await up.send([&] {
        // The comparison turns the draw into 0 or 1, so one study raises the limit by one level at
        // most. With level 0 there is no draw and the gain is 1. The value is also stored in the
        // result, where the popup reads it.
        const int gain = up.result().MaxLevelGain = m_CurLevel ? chance().whole(0, 3) > 0 : 1;
        // The notes are used up even if the study fails.
        Alone::AddItem(GameConfig::LEARN_SKILL_ITEM_ID, -1);
        Alone::Change(account().pilotGroup, m_Pilot->PilotInfoId, [&](NetPilotInfo& pilot) {
            const auto [level, limit] = SKILLS[m_SkillSlotId];
            // The first study also unlocks the skill: level 0 becomes 1, and limit 0 becomes 1. A
            // level already above 0 stays as it is.
            pilot.*level = std::max(pilot.*level, 1);
            pilot.*limit = std::min(pilot.*limit + gain, m_SkillMaxLv);
        });
    });
    if (up.refused()) co_return;
    ConfirmPilotSkillLvUpPanel::PopUpPilotSkillLevelUp(up.result().MaxLevelGain);
}

// The skills of a pilot, with all that the player has to improve them.
class UIPilotSkillPanel : public Component, public IPilotTab {
public:
    void ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card) override;
    void OnInfoBtnPress();

private:
    Ref<RowList> m_PilotSkillSlotList;
    Ref<UILabel> m_SkillPointCount, m_ItemCount;
    Ref<RecordPicture> m_ItemIcon;

    DESCRIBED(UIPilotSkillPanel, Component)
};

DESCRIBE(UIPilotSkillPanel)
{
    FIELDS(m_PilotSkillSlotList, m_SkillPointCount, m_ItemCount, m_ItemIcon);
    OPERATIONS(OnInfoBtnPress);
}

void UIPilotSkillPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel&)
{
    constexpr int MOST_SKILLS = 4;
    // SKILLS has four pairs of fields, so a fifth skill would have no level to read. A pilot with
    // two skills gets two rows.
    const int count = std::min(int(pilot->pilotInfo()->passiveSkillInfo.size()), MOST_SKILLS);
    m_PilotSkillSlotList->Fill<UIPilotSkillSlot>(std::views::iota(0, count),
                                                 [&](UIPilotSkillSlot& slot, int i) { slot.SetupSlot(pilot, i); });
    write(m_SkillPointCount, account().GetItemQty(GameConfig::SKILL_POINT_ITEM_ID));
    write(m_ItemCount, account().GetItemQty(GameConfig::LEARN_SKILL_ITEM_ID));
    const ItemInfo* notes = StaticResManager::GetInfoByID<ItemInfo>(GameConfig::LEARN_SKILL_ITEM_ID);
    // The icon depends on the table entry of the notes, which can be missing; the picture is set
    // only if there is one.
    show(m_ItemIcon, notes);
    if (notes) m_ItemIcon->Show(notes->iconTextureRef);
}

void UIPilotSkillPanel::OnInfoBtnPress()
{
    popups().Confirm(say(UIText::PILOT_SKILL_RULES), {}, false, 24, TextAlignment::Left);
}
