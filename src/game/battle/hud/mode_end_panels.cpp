#include "game/battle/hud/mode_end_panels.h"

#include "engine/audio/sound_clip.h"
#include "game/account/inventory_net.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_resource_item_slot.h"

// ---- the guild's front

DESCRIBE(UIGuildEventStageWinningPanel)
{
    FIELDS(m_WinTitle, m_LoseTitle, m_EventPoint);
    OPTIONAL_FIELDS(m_RetryBtn);
}

void UIGuildEventStageWinningPanel::created()
{
    write(m_EventPoint, 0);
    BattleEndPanel::created();
}

bool UIGuildEventStageWinningPanel::fill()
{
    addListed();
    const auto record = finished<GuildBattleFrontResult>();
    if (!record) return false;
    addRewards(*record);
    show(m_WinTitle, record->endHpDisplay < 1);
    show(m_LoseTitle, record->endHpDisplay > 0);
    write(m_EventPoint, record->scoreGain);
    return true;
}

// ---- the war of the stars

DESCRIBE(UIStarWarWinningPanel)
{
    FIELDS(m_KillItemBonus, m_TimeItemBonus, m_BossItemBonus, m_KillItemCount, m_TimeItemCount, m_BossItemCount);
    OPTIONAL_FIELDS(m_WinSound);
}

bool UIStarWarWinningPanel::fill()
{
    const auto record = finished<ClientBattleResult>();
    if (!record || state().battleStageType() != StageType::StarWarStage) return false;
    const struct {
        Ref<RecordPicture>& icon;
        Ref<UILabel>& count;
    } bonuses[] = {
        {m_KillItemBonus, m_KillItemCount}, {m_TimeItemBonus, m_TimeItemCount}, {m_BossItemBonus, m_BossItemCount}};
    for (size_t i = 0; i < std::min(std::size(bonuses), record->rewardData.size()); ++i) {
        const ItemInfo* item = record->rewardData[i].GetItemInfo();
        if (!item) continue;
        bonuses[i].icon->Show(item->iconTextureRef);
        write(bonuses[i].count, record->rewardData[i].Qty);
    }
    if (BattleAudioController* audio = BattleAudioController::findInstance()) audio->PlaySFX(m_WinSound);
    return true;
}

// ---- the special event

DESCRIBE(UISpecialEventStageWinningPanel) { FIELDS(m_EventPoint, m_TotalEventPoint, m_TopEventPoint, m_Spoils); }

void UISpecialEventStageWinningPanel::created()
{
    write(m_EventPoint, 0);
    BattleEndPanel::created();
}

bool UISpecialEventStageWinningPanel::fill()
{
    const auto record = finished<SpecialEventResult>();
    if (!record) return false;
    write(m_EventPoint, record->damageDeal);
    write(m_TotalEventPoint, account().GetSpecialEventAccDamage());
    write(m_TopEventPoint, account().GetSpecialEventMaxDamage());
    show(m_Spoils, !record->rewardData.empty());
    addRewards(*record);
    return true;
}

// ---- bosses of a world

DESCRIBE(UIWorldBossWinningPanel) { FIELDS(m_EventPoint); }

bool UIWorldBossWinningPanel::fill()
{
    const auto score = [&]<class Result>(const std::shared_ptr<Result>& record) {
        if (!record) return false;
        write(m_EventPoint, record->scoreGain);
        addRewards(*record);
        return true;
    };
    return score(finished<WorldBossResult>()) || score(finished<XServerBossResult>()) ||
           score(finished<FactionWarResult>());
}
