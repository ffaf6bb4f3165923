#pragma once
#include "game/battle/hud/battle_end_panel.h"

class RecordPicture;
class SoundClip;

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
