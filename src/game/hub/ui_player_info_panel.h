#pragma once
#include "engine/object/component.h"

class Animator;
class UICharRareImage;
class UIImage;
class UILabel;
class UIPlayerFaceIcon;

// Who the player is, and how strong: the box in the corner of the hub.
class UIPlayerInfoPanel : public Component {
public:
    static constexpr float BASE_EXP_WIDTH = 248; // of a full bar
    static UIPlayerInfoPanel* Instance();

    void UpdatePlayerDetail();
    static int GetTotalForce();
    void SetupExpBar(int curExp, int maxExp);
    void SetPlayerRank(int rank);
    // Shows how strong he is now, and ends when it has been seen.
    Task PlayForcePlusAnimation();
    static bool isAnimationPlaying(const Animator& animator);

protected:
    void created() override;
    void started() override;
    void destroyed() override;

private:
    Ref<UILabel> m_PlayerNameText, m_PlayerLevel, m_PlayerForce;
    Ref<UIPlayerFaceIcon> m_PlayerIcon;
    Ref<UIImage> m_ExpBar, m_ExpBarEndImage;
    Ref<Animator> m_ForcePlusAnimator;
    Ref<UILabel> m_ForcePlusNumText;
    Ref<UICharRareImage> m_PlayerRank;
    Ref<UILabel> m_PlayerRankText;

    DESCRIBED(UIPlayerInfoPanel, Component)
};
