#include "engine/audio/sound_clip.h"
#include "game/account/inventory_net.h"
#include "game/battle/hud/battle_end_panel.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_resource_item_slot.h"

// The end of a fight on the guild's battle front: the boss's remaining hit points decide between the titles.
class UIGuildEventStageWinningPanel : public BattleEndPanel {
protected:
    void created() override;
    bool fill() override;

private:
    Ref<SceneObject> m_WinTitle, m_LoseTitle;
    Ref<UILabel> m_EventPoint;
    Ref<SceneObject> m_RetryBtn;

    DESCRIBED(UIGuildEventStageWinningPanel, BattleEndPanel)
};

// The end of a star war battle. Kills, time and boss each have a bonus.
class UIStarWarWinningPanel : public BattleEndPanel {
protected:
    bool fill() override;

private:
    Ref<RecordPicture> m_KillItemBonus, m_TimeItemBonus, m_BossItemBonus;
    Ref<UILabel> m_KillItemCount, m_TimeItemCount, m_BossItemCount;
    Ref<SoundClip> m_WinSound;

    DESCRIBED(UIStarWarWinningPanel, BattleEndPanel)
};

// The end of a special event. All damage counts, also after a defeat.
class UISpecialEventStageWinningPanel : public BattleEndPanel {
protected:
    void created() override;
    bool comesAfterDefeat() const override { return true; }
    bool fill() override;

private:
    Ref<UILabel> m_EventPoint, m_TotalEventPoint, m_TopEventPoint;
    Ref<SceneObject> m_Spoils; // hidden without rewards, as in games without a server

    DESCRIBED(UISpecialEventStageWinningPanel, BattleEndPanel)
};

// The end of a fight against a boss that all players of a server fight: the points that it brought.
class UIWorldBossWinningPanel : public BattleEndPanel {
protected:
    bool comesAfterDefeat() const override { return true; }
    bool fill() override;

private:
    Ref<UILabel> m_EventPoint;

    DESCRIBED(UIWorldBossWinningPanel, BattleEndPanel)
};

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
    addSample();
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
