#pragma once
#include "game/battle/hud/battle_end_panel.h"

class ClipPlayer;
class SoundClip;
class UIButton;
class UILabel;

// Victory in a stage of the story: the rewards, and the stars one after the other.
class UIWinningPanel : public BattleEndPanel {
public:
    Task PlayAnim(int star);

protected:
    void created() override;
    bool fill() override;
    void play() override;

private:
    void ShowConditions();
    void LandStar(size_t star);

    Ref<UILabel> m_ExpGain, m_CashGain;
    std::vector<Ref<SceneObject>> m_NormalStar, m_EmptyStar;
    Ref<ClipPlayer> m_CompleteAnim;
    Ref<UIButton> m_RetryBtn;
    Ref<SoundClip> m_StarSound, m_WinSound, m_WinBgMusic;
    Ref<SceneObject> m_RightPanel; // the conditions of the stars
    std::vector<Ref<SceneObject>> m_NormalStar_StarInfo, m_EmptyStar_StarInfo;
    std::vector<Ref<UILabel>> m_StarInfoText;

    DESCRIBED(UIWinningPanel, BattleEndPanel)
};
