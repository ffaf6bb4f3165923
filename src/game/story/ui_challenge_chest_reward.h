#pragma once
#include "engine/object/component.h"

class RowList;
class UIImage;
class UILabel;

// The chests of the day, which stars of challenges open.
class UIChallengeChestRewardPopup : public Component {
public:
    void SetupPopup(int curStar, int starPerBox);
    void Close();

protected:
    void created() override;

private:
    void ReloadDisplay();

    Ref<RowList> m_StarRewardList;
    int m_CurStar = 0;
    int m_StarPerBox = 6;

    DESCRIBED(UIChallengeChestRewardPopup, Component)
};

// How many stars the player has in the challenges of today, on the way to the last chest.
class UIChallengeChestReward : public Component {
public:
    void SetInfo(std::vector<int> stageIds);
    void OnOpenPopup();

protected:
    void created() override;

private:
    void ReloadDisplay();

    std::vector<int> m_stageIdList;
    int m_CurrentStar = 0;
    Ref<UIImage> m_ProgressBar;
    Ref<UILabel> m_CurStarCount;
    Ref<SceneObject> m_ChestObj_Open, m_ChestObj_Close, m_BonusEffect;
    Ref<UIChallengeChestRewardPopup> m_Popup;

    DESCRIBED(UIChallengeChestReward, Component)
};
