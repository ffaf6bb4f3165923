#pragma once
#include "game/prizes/claim_row.h"

class RowList;
class UIImage;
class UILabel;
class UIStageStarRewardPopup;
enum class StageType;

// How many stars the player has in a chapter, on the way to its next box.
class UIStageStarReward : public Component {
public:
    void SetInfo(int chapterId, int hardMode);
    void ReloadDisplay();
    void OnOpenPopup();

protected:
    void created() override;

private:
    void UpdateProgressBar(int cur, int max);

    int m_ChapterId = 0;
    int m_HardMode = 0;
    int m_CurrentStar = 0;
    int m_StarPerBox = 0; // as many as the chapter has stages
    Ref<UIImage> m_ProgressBar;
    Ref<UILabel> m_CurStarCount;
    Ref<SceneObject> m_ChestObj_Open, m_ChestObj_Close, m_BonusEffect;
    Ref<UIStageStarRewardPopup> m_Popup;

    DESCRIBED(UIStageStarReward, Component)
};

// The boxes of a chapter.
class UIStageStarRewardPopup : public Component {
public:
    void SetupPopup(int chapterId, int curStar, int hardMode, int starPerBox);
    void ReloadDisplay();
    void Close();

protected:
    void created() override;

private:
    int m_ChapterId = 0;
    int m_CurStar = 0;
    int m_HardMode = 0;
    int m_StarPerBox = 6;
    Ref<RowList> m_StarRewardList;

    DESCRIBED(UIStageStarRewardPopup, Component)
};

// One box: what is in it, and the stars that open it. The chests of the daily challenges look the same.
class UIStageStarRewardBox : public ClaimRow {
public:
    void SetupBox(const RewardItemRec& item, int curStar, int chapterId, int hardMode, int rewardIndex, int starPerBox);
    void SetupBox(const RewardItemRec& item, int curStar, int rewardIndex, int starPerBox);
    void OnGetBtnPress() override;

private:
    void Show(const RewardItemRec& item, int curStar, int starPerBox, bool isTaken);

    int m_ChapterId = 0;
    int m_HardMode = 0;
    int m_RewardIndex = 0;
    StageType m_stageType{}; // Normal, or ChallengeStage
    Ref<UILabel> m_StarNum, m_ItemName;

    DESCRIBED(UIStageStarRewardBox, ClaimRow)
};
