/*
 * Shows how far the stars of a chapter have come towards its next reward box, and lets the player
 * open a popup to claim the boxes. The bar counts the stars and hands its numbers to the popup,
 * which sets up one box for each reward. A claim sets a bit in the chapter history and updates
 * chapterHistoryGroup, which both bar and popup follow, so they redraw without calling each other.
 * The same box also serves the daily challenge chests, whose bits are kept in today().
 */
#include "game/story/ui_stage_star_reward.h"

#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/stage_commands.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"

DESCRIBE(UIStageStarReward)
{
    FIELDS(m_ProgressBar, m_CurStarCount, m_ChestObj_Open, m_ChestObj_Close, m_BonusEffect, m_Popup);
    OPERATIONS(OnOpenPopup);
}
DESCRIBE(UIStageStarRewardPopup)
{
    FIELDS(m_StarRewardList);
    OPERATIONS(Close);
}
DESCRIBE(UIStageStarRewardBox) { FIELDS(m_StarNum, m_ItemName); }

// A null stage or one without a history counts as 0 stars, so a sum over a chapter can include
// stages not yet played.
static int starsOf(const StageInfo* stage)
{
    const auto history = stage ? account().GetStageHistory(stage->stageId) : nullptr;
    return history ? history->StarCount() : 0;
}

// ---- the bar

void UIStageStarReward::created()
{
    // Both groups matter: stage histories change the star count, chapter histories change which
    // box is next.
    follow(this, &UIStageStarReward::ReloadDisplay, account().chapterHistoryGroup, account().stageHistoryGroup);
}

void UIStageStarReward::SetInfo(int chapterId, int hardMode)
{
    m_ChapterId = chapterId;
    m_HardMode = hardMode;
    ReloadDisplay();
}

// Finds the first box not yet taken and measures the stars against it. With 6 stages and the first
// box taken, next is 1 and wanted is min(3, 2) * 6 = 12.
void UIStageStarReward::ReloadDisplay()
{
    const ChapterInfo* chapter = StaticResManager::GetInfoByID<ChapterInfo>(m_ChapterId);
    // Also covers a change in the account that arrives before SetInfo has named a chapter.
    if (!chapter) return;
    m_CurrentStar = 0;
    const auto& modes = chapter->stageModeArray;
    const auto mode =
        std::find_if(modes.begin(), modes.end(), [&](const auto& mode) { return mode.hardMode == m_HardMode; });
    if (mode == modes.end()) return UpdateProgressBar(0, 0);

    const auto history = account().GetChapterHistory(m_ChapterId);
    const int boxes = int(mode->starRewardItems.size());
    int next = 0; // the first box that is still there
    while (history && next < boxes && !history->CanGetReward(m_HardMode, next)) ++next;
    // Without a chapter history no box has been taken, so there is still one to come.
    const bool hasNext = !history || next < boxes;

    constexpr int STARS_OF_STAGE = 3;
    m_StarPerBox = int(mode->stageInfoArray.size());
    // The cap matters when all boxes are gone: with three taken, next + 1 is 4, but the goal stays
    // at the full 3 stars a stage.
    const int wanted = std::min(STARS_OF_STAGE, next + 1) * m_StarPerBox;
    for (const Ref<StageInfo>& stage : mode->stageInfoArray) m_CurrentStar += starsOf(stage.get());
    const bool isReached = m_CurrentStar >= wanted;
    // The effect marks a box that can be claimed now. The open chest appears only when every box
    // is taken and the goal is met; in all other cases the closed one shows.
    show(m_BonusEffect, hasNext && isReached);
    show(m_ChestObj_Open, !hasNext && isReached);
    show(m_ChestObj_Close, hasNext || !isReached);
    UpdateProgressBar(m_CurrentStar, wanted);
}

void UIStageStarReward::UpdateProgressBar(int cur, int max)
{
    write(m_CurStarCount, format("{0}/{1}", cur, max));
    // A missing mode passes 0 for max, which must not become a divisor.
    m_ProgressBar->setAmount(max > 0 ? float(cur) / float(max) : 0);
}

// The popup gets the star count as it stands now. It does not count again by itself, so
// ReloadDisplay must have run before.
void UIStageStarReward::OnOpenPopup()
{
    if (!m_Popup) return;
    m_Popup->object().getAbove<UIPopupFadePanel>()->FadeInPanel();
    m_Popup->SetupPopup(m_ChapterId, m_CurrentStar, m_HardMode, m_StarPerBox);
}

// ---- the boxes of a chapter

void UIStageStarRewardPopup::created()
{
    // Only claims redraw the popup; the star count stays the one given to SetupPopup.
    follow(this, &UIStageStarRewardPopup::ReloadDisplay, account().chapterHistoryGroup);
}

void UIStageStarRewardPopup::Close() { object().getAbove<UIPopupFadePanel>()->FadeOutPanel(); }

void UIStageStarRewardPopup::SetupPopup(int chapterId, int curStar, int hardMode, int starPerBox)
{
    m_ChapterId = chapterId;
    m_CurStar = curStar;
    m_HardMode = hardMode;
    m_StarPerBox = starPerBox;
    ReloadDisplay();
}

void UIStageStarRewardPopup::ReloadDisplay()
{
    const ChapterInfo* chapter = StaticResManager::GetInfoByID<ChapterInfo>(m_ChapterId);
    // A negative mode turns into a huge size_t and fails the test as well. The mode is used as a
    // position here, while the bar searches by value, so the table has to keep each mode at the
    // place of its number.
    const bool isThere = chapter && size_t(m_HardMode) < chapter->stageModeArray.size();
    const std::vector<RewardItemRec> none;
    int index = 0;
    m_StarRewardList->Fill<UIStageStarRewardBox>(
        isThere ? chapter->stageModeArray[size_t(m_HardMode)].starRewardItems : none,
        [&](UIStageStarRewardBox& box, const RewardItemRec& item) {
            // The running index tells the box which reward it claims, so rows have to be filled in
            // list order.
            box.SetupBox(item, m_CurStar, m_ChapterId, m_HardMode, index++, m_StarPerBox);
        });
}

// ---- a box

void UIStageStarRewardBox::SetupBox(const RewardItemRec& item, int curStar, int chapterId, int hardMode,
                                    int rewardIndex, int starPerBox)
{
    // The type decides which command OnGetBtnPress sends. The index has to be set before Show,
    // which works out the needed stars from it.
    m_stageType = StageType::Normal;
    m_ChapterId = chapterId;
    m_HardMode = hardMode;
    m_RewardIndex = rewardIndex;
    const auto history = account().GetChapterHistory(chapterId);
    Show(item, curStar, starPerBox, history && !history->CanGetReward(hardMode, rewardIndex));
}

// For a daily challenge chest. Chapter and mode are left alone, since the challenge claim does not
// send them.
void UIStageStarRewardBox::SetupBox(const RewardItemRec& item, int curStar, int rewardIndex, int starPerBox)
{
    m_stageType = StageType::ChallengeStage;
    m_RewardIndex = rewardIndex;
    Show(item, curStar, starPerBox, today().IsChallengeChestTaken(rewardIndex));
}

void UIStageStarRewardBox::Show(const RewardItemRec& item, int curStar, int starPerBox, bool isTaken)
{
    const ResourceData prize = ResourceData::of(item.resourceType, item.resourceId, item.qty);
    ShowPrizes({prize});
    write(m_ItemName, prize.GetDisplayName());
    const int wanted = starsForChest(m_RewardIndex, starPerBox);
    write(m_StarNum, wanted);
    ShowState(curStar >= wanted, isTaken);
}

// Records a claim locally. The first claim in a chapter may find no history, so one is made.
// Setting a bit twice does no harm: flag 1 with bit 4 gives 5, and again 5.
static void markTaken(int chapterId, int hardMode, int bit)
{
    auto history = account().GetChapterHistory(chapterId);
    if (!history) {
        history = std::make_shared<NetChapterInfo>();
        history->ChapterId = chapterId;
    }
    (hardMode < 1 ? history->NormalRewardFlag : history->HardRewardFlag) |= bit;
    // Puts a new record into the group and lets the followers redraw.
    account().chapterHistoryGroup.UpdateNetObject(history);
}

// Each reward has its own bit: index 0 gives 1, index 2 gives 4. The callbacks copy their values
// instead of using the box, so the right reward is marked even if this row shows another one by
// then.
void UIStageStarRewardBox::OnGetBtnPress()
{
    const int bit = 1 << m_RewardIndex;
    if (m_stageType == StageType::ChallengeStage)
        Claim(Sending<CmdGetChallengeChest>{{.RewardIndex = m_RewardIndex}}, [bit] {
            today().ChallengeChestFlag |= bit;
            today().infoUpdated();
        });
    else
        Claim(
            Sending<CmdGetChapterReward>{
                {.ChapterId = m_ChapterId, .HardMode = m_HardMode, .RewardIndex = m_RewardIndex}},
            [chapter = m_ChapterId, mode = m_HardMode, bit] { markTaken(chapter, mode, bit); });
}
