#pragma once
#include "game/battle/hud/battle_end_panel.h"

class SoundClip;

// The end of a battle in a room: the waves or turrets that were won, the player's rank, the rewards.
class UINetBattleWinningPanel : public BattleEndPanel {
protected:
    bool fill() override;

private:
    void ShowRanking();

    std::vector<Ref<SceneObject>> m_RankObj;
    std::vector<Ref<UILabel>> m_RankScores;
    std::vector<Ref<SceneObject>> m_CurRankIcon; // first place first
    Ref<SceneObject> m_ClearWaveTitle;
    Ref<UILabel> m_ClearWaveCount;
    Ref<SceneObject> m_OccupyTitle;
    Ref<UILabel> m_OccupyCount;
    Ref<UILabel> m_WhyOver;
    Ref<SoundClip> m_WinSound;

    DESCRIBED(UINetBattleWinningPanel, BattleEndPanel)
};
