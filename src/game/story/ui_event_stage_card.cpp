/*
 * Fills the large card from a stage and, for a timed run, from its opening window. Both overloads
 * of SetupSlot share ShowStage for the picture, level icon and power, and ShowBonus for the bonus
 * marks, then add their own name, drops and lock. One card can serve both kinds in turn, so parts
 * that one overload hides are shown again by the other.
 */
#include "game/story/ui_event_stage_card.h"

#include "engine/ui/image.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/inventory_net.h"
#include "game/core/text/roman.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "texts/AttributeText.h"
#include "texts/UIText.h"

DESCRIBE(UIEventStageSubPanelSlot)
{
    FIELDS(m_SlotName, m_RecommendPowerText, m_LevelBlockText, m_DropText, m_Mask, m_IconImage, m_IconSpriteList,
           m_TarvexIconImage, m_LevelIcons, m_EventIcons);
}

void UIEventStageSubPanelSlot::SetupSlot(const StageInfo& stage, const EventStageData& window)
{
    const CharBaseInfo* boss = stage.bossModelInfo.get();
    const bool isCash = stage.stageType == StageType::CashStage;
    ShowStage(stage);
    ShowBonus(window);
    show(m_DropText, true);
    show(m_Mask, player().Level < stage.reqKingLevel);
    write(m_LevelBlockText, say(UIText::OPENS_AT_LEVEL, stage.reqKingLevel));
    if (!isCash) {
        // A stage may lack a boss here; the name is then just the general word, and the drop text
        // is empty.
        write(m_SlotName, (boss ? boss->DisplayName() : "") + say(AttributeText::EVENT_RUN));
        write(m_DropText, boss ? boss->DisplayName() + say(AttributeText::SHARDS) : "");
        return;
    }
    write(m_SlotName, say(AttributeText::CASH) + say(AttributeText::EVENT_RUN) + ToRoman(stage.chapterStageNumber));
    int most = 0; // in one drop
    // Takes the largest displayed cash reward, not the sum: amounts of 100 and 300 give 300, which
    // is then multiplied by CASH_RUN_DROPS.
    for (const RewardItemRec& reward : stage.rewardRandomItems)
        if (reward.resourceType == ResourceDataEnum::CASH && reward.displayOnUI) most = std::max(most, reward.qty);
    write(m_DropText, CASH_RUN_DROPS * most);
    // An index outside the list falls to its nearest end: with 4 sprites, -1 gives 0 and 9 gives
    // 3. An empty list is skipped, as size() - 1 would wrap around.
    if (!m_IconSpriteList.empty())
        m_IconImage->setSprite(
            m_IconSpriteList[std::min(size_t(std::max(stage.eventStageIconIndex, 0)), m_IconSpriteList.size() - 1)]);
}

void UIEventStageSubPanelSlot::SetupSlot(const StageInfo& stage, int index)
{
    ShowStage(stage);
    ShowBonus({});
    show(m_Mask, false);
    write(m_SlotName, say(UIText::CHALLENGE) + ToRoman(index + 1));
    show(m_DropText, false); // the page lists the drops of a challenge
}

void UIEventStageSubPanelSlot::ShowStage(const StageInfo& stage)
{
    const bool isCash = stage.stageType == StageType::CashStage;
    for (size_t level = 0; level < m_LevelIcons.size(); ++level)
        show(m_LevelIcons[level],
             stage.stageType == StageType::CharShardStage && stage.chapterStageNumber == int(level) + 1);
    show(m_IconImage, isCash);
    m_TarvexIconImage->SetCardGraphic(isCash ? nullptr : stage.bossModelInfo.get());
    write(m_RecommendPowerText, stage.recommandBattlePoint);
}

void UIEventStageSubPanelSlot::ShowBonus(const EventStageData& window)
{
    const int exp = window.ExtraExpModifier, cash = window.ExtraCashModifier;
    // Of each pair at most one mark is on: 150 to 199 lights the first, 200 and more the second
    // alone.
    const bool marks[] = {exp >= 150 && exp < 200, exp >= 200, cash >= 150 && cash < 200, cash >= 200,
                          window.ExtraDropCountModifier >= 200};
    for (size_t mark = 0; mark < std::min(m_EventIcons.size(), std::size(marks)); ++mark)
        show(m_EventIcons[mark], marks[mark]);
}
