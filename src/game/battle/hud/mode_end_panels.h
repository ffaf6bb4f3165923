#pragma once
#include "game/battle/hud/battle_end_panel.h"

class RecordPicture;
class SoundClip;

// The guild's front: how far the boss was brought down.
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

// The war of the stars pays for the kills, the time and the boss.
class UIStarWarWinningPanel : public BattleEndPanel {
protected:
    bool fill() override;

private:
    Ref<RecordPicture> m_KillItemBonus, m_TimeItemBonus, m_BossItemBonus;
    Ref<UILabel> m_KillItemCount, m_TimeItemCount, m_BossItemCount;
    Ref<SoundClip> m_WinSound;

    DESCRIBED(UIStarWarWinningPanel, BattleEndPanel)
};

// A special event counts all damage, whoever stands at the end.
class UISpecialEventStageWinningPanel : public BattleEndPanel {
protected:
    void created() override;
    bool comesAfterDefeat() const override { return true; }
    bool fill() override;

private:
    Ref<UILabel> m_EventPoint, m_TotalEventPoint, m_TopEventPoint;
    Ref<SceneObject> m_Spoils; // nothing is paid where there is no server

    DESCRIBED(UISpecialEventStageWinningPanel, BattleEndPanel)
};

// Bosses that a whole world fights: each battle adds its points.
class UIWorldBossWinningPanel : public BattleEndPanel {
protected:
    bool comesAfterDefeat() const override { return true; }
    bool fill() override;

private:
    Ref<UILabel> m_EventPoint;

    DESCRIBED(UIWorldBossWinningPanel, BattleEndPanel)
};
