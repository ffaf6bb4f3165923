/*
 * Shows how far the player's stars in the given challenges have come towards the chests of the
 * day, and lists those chests in a popup. The bar counts the stars afresh on each reload and keeps
 * the sum; opening the popup hands that sum over together with the stars per chest. After that the
 * popup redraws by itself when the account changes, but with the star count it was last given.
 */
#include "game/story/ui_challenge_chest_reward.h"

#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/story/ui_stage_star_reward.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UIChallengeChestReward)
{
    FIELDS(m_ProgressBar, m_CurStarCount, m_ChestObj_Open, m_ChestObj_Close, m_BonusEffect, m_Popup);
    OPERATIONS(OnOpenPopup);
}
DESCRIBE(UIChallengeChestRewardPopup)
{
    FIELDS(m_StarRewardList);
    OPERATIONS(Close);
}

// ---- the bar

void UIChallengeChestReward::created()
{
    follow(this, &UIChallengeChestReward::ReloadDisplay, today(), account().challengeStageGroup);
}

void UIChallengeChestReward::SetInfo(std::vector<int> stageIds)
{
    m_stageIdList = std::move(stageIds);
    ReloadDisplay();
}

void UIChallengeChestReward::ReloadDisplay()
{
    constexpr int ALL = starsForChest(CHALLENGE_CHESTS - 1, STARS_PER_CHALLENGE_CHEST);
    m_CurrentStar = 0;
    // A stage without a record adds nothing. The sum starts from zero each time, so repeated
    // reloads do not count a star twice.
    for (int stage : m_stageIdList)
        if (const auto won = account().GetChallengeStageInfo(stage)) m_CurrentStar += won->StarCount();
    bool isAnyLeft = false;
    for (int chest = 0; chest < CHALLENGE_CHESTS; ++chest) isAnyLeft |= !today().IsChallengeChestTaken(chest);
    const bool isReached = m_CurrentStar >= ALL;
    // The effect needs both: all stars reached and at least one chest not yet taken. The open
    // chest appears once all are taken as well; otherwise the closed one stands there, so exactly
    // one of the two is visible.
    show(m_BonusEffect, isAnyLeft && isReached);
    show(m_ChestObj_Open, !isAnyLeft && isReached);
    show(m_ChestObj_Close, isAnyLeft || !isReached);
    write(m_CurStarCount, format("{0}/{1}", m_CurrentStar, ALL));
    m_ProgressBar->setAmount(std::min(float(m_CurrentStar) / ALL, 1.0f));
}

void UIChallengeChestReward::OnOpenPopup()
{
    m_Popup->object().getAbove<UIPopupFadePanel>()->FadeInPanel();
    m_Popup->SetupPopup(m_CurrentStar, STARS_PER_CHALLENGE_CHEST);
}

// ---- the chests

void UIChallengeChestRewardPopup::created()
{
    follow(this, &UIChallengeChestRewardPopup::ReloadDisplay, today(), account().challengeStageGroup,
           account().challengeChestInfoGroup);
}

void UIChallengeChestRewardPopup::Close() { object().getAbove<UIPopupFadePanel>()->FadeOutPanel(); }

void UIChallengeChestRewardPopup::SetupPopup(int curStar, int starPerBox)
{
    m_CurStar = curStar;
    m_StarPerBox = starPerBox;
    ReloadDisplay();
}

void UIChallengeChestRewardPopup::ReloadDisplay()
{
    int index = 0;
    m_StarRewardList->Fill<UIStageStarRewardBox>(
        account().challengeChestInfoGroup.GetNetObjectList(), [&](UIStageStarRewardBox& box, const auto& chest) {
            const RewardItemRec reward{{chest->GetTypeEnum(), chest->ResourceId, chest->Qty}, false, true};
            // Numbers the boxes from 0 in the order in which Fill hands them out.
            box.SetupBox(reward, m_CurStar, index++, m_StarPerBox);
        });
}
