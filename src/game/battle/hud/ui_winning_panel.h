#pragma once
#include "engine/object/component.h"

class ClipPlayer;
class SoundClip;
class UIButton;
class UILabel;
class UIResourceItemSlot;

// Victory in a stage of the story: what it brought, and the stars that land one after the other.
class UIWinningPanel : public Component {
public:
    static constexpr int SHOWN_OFFLINE = 3001; // an item that nobody gets: a cell to look at without a server

    void StartWinningAnimation();
    Task PlayAnim(int star);

protected:
    void created() override;

private:
    void InitData();
    void ShowConditions();
    void LandStar(size_t star);

    Ref<UIResourceItemSlot> m_ItemPrefab;
    Ref<SceneObject> m_RewardItemGroup;
    Ref<UILabel> m_ExpGain, m_CashGain;
    std::vector<Ref<SceneObject>> m_NormalStar, m_EmptyStar;
    Ref<ClipPlayer> m_CompleteAnim;
    Ref<UIButton> m_RetryBtn;
    Ref<SoundClip> m_StarSound, m_WinSound, m_WinBgMusic;
    Ref<SceneObject> m_RightPanel; // the conditions of the stars
    std::vector<Ref<SceneObject>> m_NormalStar_StarInfo, m_EmptyStar_StarInfo;
    std::vector<Ref<UILabel>> m_StarInfoText;

    DESCRIBED(UIWinningPanel, Component)
};
