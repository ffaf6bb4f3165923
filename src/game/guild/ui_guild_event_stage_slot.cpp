/*
 * Shows one boss with his portrait, element and health, and reports presses on him. SetupSlot
 * stores the place of the boss first, because Boss() derives his number from it and the health
 * lookup needs that number. The health then decides whether he counts as beaten or open, and the
 * open state gates the button.
 */
#include "game/guild/ui_guild_event_stage_slot.h"

#include "engine/ui/slider.h"
#include "game/account/guild/guild_activity_records.h"
#include "game/net/guild_manager.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_char_element_type.h"

DESCRIBE(UIGuildEventStageSlot)
{
    FIELDS(m_TarvexIcon, m_ElementType, m_KilledIcon, m_NotOpen, m_LineObj, m_LineLit, m_EnemyHpBar, m_EnemyHpText,
           m_GrayScaleMat);
    OPERATIONS(OnSlotBtnPress);
}

void UIGuildEventStageSlot::SetupSlot(const Ref<StageInfo>& stage, GuildEventStageType type, bool isLast, int index)
{
    m_StageInfo = stage;
    m_Type = type;
    m_index = index;
    show(m_LineObj, !isLast);
    if (stage) {
        m_ElementType->SetByElementType(stage->bossElement);
        if (stage->bossModelInfo) m_TarvexIcon->SetCardGraphic(stage->bossModelInfo.get());
    }
    UpdateBossHp(GuildManager::I()->BattleOverviewRecord.get());
}

// Numbers run through all paths: with three bosses on a path, index 1 on Hard gives 1 + 2 * 3 = 7.
int UIGuildEventStageSlot::Boss() const { return m_index + int(m_Type) * FRONT_BOSSES_OF_PATH; }

void UIGuildEventStageSlot::UpdateBossHp(const GuildBattleFrontOverviewRecord* record)
{
    const std::vector<int> health = record ? record->BossHPDisplay : std::vector<int>();
    const bool isKnown = size_t(Boss()) < health.size();
    // Without a record, or with one too short for this boss, he counts as unhurt at 100.
    const int left = isKnown ? health[size_t(Boss())] : 100;
    m_EnemyHpBar->setValueQuietly(left / 100.0);
    write(m_EnemyHpText, std::to_string(left) + "%");
    SetupIconInfo(left == 0, isFrontBossOpen(health, Boss()));
}

void UIGuildEventStageSlot::SetupIconInfo(bool isKilled, bool isOpen)
{
    m_IsOpen = isOpen;
    m_TarvexIcon->setMaterial(isKilled ? m_GrayScaleMat : nullptr);
    m_TarvexIcon->setColor(isOpen ? Color() : Color(0, 0, 0, 1));
    // A beaten boss who isn't open gets neither icon, only the grey portrait and the lit line.
    show(m_KilledIcon, isOpen && isKilled);
    show(m_NotOpen, !isOpen && !isKilled);
    show(m_LineLit, isKilled);
}

void UIGuildEventStageSlot::OnSlotBtnPress()
{
    if (m_IsOpen) m_BtnCallBack(m_StageInfo, Boss(), m_Type);
}
