/*
 * Fills a row with a step of a main mission chain, a daily mission or, with no argument, a
 * nameless limited entry, and handles its buttons. Each SetupSlot stores its source, writes the
 * texts and rewards and ends in CheckMissionIsClear, which picks the button and the count. The go
 * button passes the way and the mission's number on to the screen above; the get button sends a
 * claim with the rewards kept in m_Rewards.
 */
#include "game/missions/ui_daily_mission_slot.h"

#include "engine/text/format.h"
#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/missions/ui_daily_mission_base_panel.h"
#include "game/missions/ui_rank_mission_panel.h"
#include "game/net/commands/event_commands.h"
#include "game/prizes/claim_prizes.h"
#include "game/prizes/price_tag.h"
#include "game/tables/mission_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "game/ui/widgets/way_button.h"

DESCRIBE(UIDailyMissionSlot::Mark) { FIELDS(kind, mark, count); }
DESCRIBE(UIDailyMissionSlot)
{
    FIELDS(m_MissionIcon, m_MissionName, m_ClearMissionCount, m_ItemText, m_EndGameText, m_LostRankExpText, m_Marks,
           m_GoBtn, m_GetBonusBtn, m_CantGetBonusBtn, m_EndGameObj, m_BgImg, m_BgImg_RankMission);
    OPERATIONS(OnGoBtnPress, OnGetBtnPress);
}

using Way = DailyMissionSubType;

// The way chosen here serves twice: OnGoBtnPress hands it to the screen to find the function to
// call, and levelFor takes the button's level from it. A type without a case goes to
// Clear_Mission.
static Way wayOf(MainMissionInfo::MainMissionType type)
{
    using enum MainMissionInfo::MainMissionType;
    switch (type) {
    case STAGE_FINISH:
    case PLAYER_LEVEL: return Way::Clear_Mission;
    case CHAR_UNLOCK_COUNT:
    case CHAR_STAR_COUNT:
    case CHAR_QUALITY_COUNT: return Way::Upgrade_Tarvex;
    case PILOT_UNLOCK_COUNT:
    case PILOT_STAR_COUNT: return Way::Upgrade_Pilot;
    case PLAYER_RANK_TITLE: return Way::Rank_Title;
    }
    return Way::Clear_Mission;
}

// Types that share a way also share its level: both fortress counts lead to Clear_FortressReset
// and so to FORTRESS_LV_LIMIT.
static Way wayOf(DailyMissionType type)
{
    using enum DailyMissionType;
    switch (type) {
    case ENERGY_CHECK_IN: // nobody has to go anywhere for these two
    case DAILY_FINISH_COUNT: return Way::Clear_Mission;
    case PIBOCOIN_CONSUME: return Way::Shop_UsePiboCoin;
    case DRAWEGG_COUNT: return Way::Draw_Card;
    case CHAR_LEVELUP_COUNT:
    case CHAR_QUALITYUP_COUNT: return Way::Upgrade_Tarvex;
    case STAGE_NORMAL_COUNT: return Way::Clear_Mission;
    case STAGE_HARD_COUNT: return Way::Clear_Hard_Mission;
    case STAGE_EVENT_COUNT: return Way::Clear_EventStage;
    case PIBO_EXCHANGE_CASH_COUNT: return Way::Buy_GCoin;
    case PIBO_EXCHANGE_ENERGY_COUNT: return Way::Buy_Energy;
    case STAR_WAR_COUNT: return Way::Clear_StarWar;
    case FORTRESS_RESET_COUNT:
    case FORTRESS_COUNT: return Way::Clear_FortressReset;
    case PVP_FIGHT_COUNT: return Way::Clear_PVPBattle;
    case GUILD_SUPPLY_COUNT:
    case GUILD_BATTLE_FRONT_COUNT:
    case GUILDCOIN_CONSUME: return Way::Guild;
    case EXPEDITION_COUNT:
    case EXPEDITION_STRIKE_COUNT: return Way::Clear_Expedition;
    case DAILY_CHECK_IN: return Way::Daily_Check_In;
    case SHIP_LEVELUP_COUNT: return Way::Upgrade_Ship;
    case PILOT_LEVELUP_COUNT: return Way::Upgrade_Pilot;
    case FACTION_WAR_COUNT:
    case FACTION_WAR_WIN: return Way::Clear_Faction_War;
    }
    return Way::Clear_Mission;
}

// ---- what is shown

void UIDailyMissionSlot::SetupSlot(const MissionSlotData& mission)
{
    m_MainInfo = mission;
    m_DailyInfo = nullptr;
    m_MissionSubType = wayOf(mission.m_MainInfo->missionType);
    const auto& step = mission.m_MainInfo->subMissionInfo[size_t(mission.m_SubInfoIndex)];
    SetupTexts(step.DisplayName(), false, 0);
    SetItemInfo({ResourceData::ConvertToRD(step.rewardItem)});
    CheckMissionIsClear();
}

void UIDailyMissionSlot::SetupSlot(const Ref<DailyMissionInfo>& mission)
{
    // Just one of the two sources may stay set. CheckMissionIsClear and the buttons ask mainInfo()
    // first, so a chain left over from an earlier filling would hide the daily mission.
    m_MainInfo = {};
    m_DailyInfo = mission;
    m_MissionSubType = wayOf(mission->missionType);
    SetupTexts(mission->DisplayName(), false, mission->rankExpFailDecay);
    std::vector<ResourceData> rewards;
    for (const ResourceDataSlim& reward : mission->rewardItemArray)
        rewards.push_back(ResourceData::ConvertToRD(reward));
    SetItemInfo(std::move(rewards));
    CheckMissionIsClear();
}

void UIDailyMissionSlot::SetupSlot()
{
    m_MainInfo = {};
    m_DailyInfo = nullptr;
    SetupTexts("", true, 0);
    SetItemInfo({ResourceData::of(ResourceDataEnum::EXP, 0, 100)});
    CheckMissionIsClear();
}

void UIDailyMissionSlot::SetupTexts(const std::string& name, bool isLimited, int lostRankExp)
{
    m_MissionName->setText(name);
    m_EndGameObj->setOn(isLimited);
    // A loss of at least 1 selects the other background, and exactly one of the two is on. A loss
    // of 20 reads -20.
    m_BgImg->setOn(lostRankExp < 1);
    m_BgImg_RankMission->setOn(lostRankExp >= 1);
    write(m_LostRankExpText, format("-{0}", lostRankExp));
}

void UIDailyMissionSlot::SetItemInfo(std::vector<ResourceData> rewards)
{
    // From here on m_Rewards has to be read, as the parameter has been moved from. The list is
    // kept because OnGetBtnPress passes it on with the claim.
    m_Rewards = std::move(rewards);
    show(m_MissionIcon, !m_Rewards.empty());
    if (!m_Rewards.empty()) m_MissionIcon->SetItemInfo(&m_Rewards.front(), false);
    // Marks of an earlier filling would stay on without this.
    for (const Mark& mark : m_Marks) mark.mark->setOn(false);
    std::string things;
    for (const ResourceData& reward : m_Rewards) {
        // A reward with a mark of its kind shows its quantity there; the others are joined into
        // one text with two spaces between. A RANK_EXP of 30 reads +30 in lime, another marked
        // kind just 30.
        const auto mark = std::ranges::find(m_Marks, reward.GetTypeEnum(), &Mark::kind);
        if (mark == m_Marks.end()) {
            things += (things.empty() ? "" : "  ") + amountOf(reward);
            continue;
        }
        mark->mark->setOn(true);
        const bool isStanding = mark->kind == ResourceDataEnum::RANK_EXP;
        mark->count->setText(format(isStanding ? "<color=lime>+{0}</color>" : "{0}", reward.Qty));
    }
    m_ItemText->object().setOn(!things.empty());
    m_ItemText->setText(things);
}

// ---- how far it is

void UIDailyMissionSlot::CheckMissionIsClear()
{
    if (const MissionSlotData* mission = mainInfo()) {
        ShowButtons(!mission->isClear(), mission->isClear(), false);
        // For a stage mission the required number is the stage and not a count, so progress is
        // shown out of 1.
        const bool isStage = mission->m_MainInfo->missionType == MainMissionInfo::MainMissionType::STAGE_FINISH;
        setClearMissionCount(mission->m_FinishCount,
                             isStage ? 1 : mission->m_MainInfo->GetReqCount(mission->m_SubInfoIndex));
    } else if (!m_DailyInfo) {
        ShowButtons(true, false, false);
        setClearMissionCount(0, 1);
    } else if (m_DailyInfo->missionType == DailyMissionType::ENERGY_CHECK_IN) {
        // Here reqCount picks the meal's hours. The row offers the prize during them, shows the
        // button for being early before them and has no button once they are over. The count is a
        // fixed 1/1.
        const CheckInTime time = checkInTime(m_DailyInfo->reqCount, serverTime());
        ShowButtons(false, time.has(serverTime()), serverTime() < time.begin);
        setClearMissionCount(1, 1);
    } else {
        const int count = GetCurrentCount(*m_DailyInfo);
        ShowButtons(count < m_DailyInfo->reqCount, count >= m_DailyInfo->reqCount, false);
        setClearMissionCount(count, m_DailyInfo->reqCount);
    }
}

// Some things in the guild open later than the guild itself, to which the button leads.
static int levelFor(Way way, const DailyMissionInfo* mission)
{
    // This type and the next lead to Way::Guild, for which LevelFor would give 0.
    if (mission && mission->missionType == DailyMissionType::GUILD_SUPPLY_COUNT)
        return GameConfig::GUILD_RESOURCES_LEVEL_LIMIT;
    if (mission && mission->missionType == DailyMissionType::GUILD_BATTLE_FRONT_COUNT)
        return GameConfig::GUILD_EVENT_STAGE_LEVEL_LIMIT;
    return UIDailyMissionBasePanel::LevelFor(way);
}

void UIDailyMissionSlot::ShowButtons(bool canGo, bool canGet, bool isEarly)
{
    m_GoBtn->setOn(canGo);
    nameWay(*m_GoBtn, levelFor(m_MissionSubType, m_DailyInfo.get()));
    m_GetBonusBtn->setOn(canGet);
    m_CantGetBonusBtn->setOn(isEarly);
}

void UIDailyMissionSlot::setClearMissionCount(int curCount, int maxCount)
{
    // Only the first number is coloured, and it is held at the maximum: 3 of 5 reads 3/5 with a
    // red 3, 7 of 5 reads 5/5 with a lime 5.
    m_ClearMissionCount->setText(format("{0}{1}</color>/{2}", curCount < maxCount ? "<color=red>" : "<color=lime>",
                                        std::min(curCount, maxCount), maxCount));
}

// Reads the state of the button, so the answer is only as fresh as the last CheckMissionIsClear.
bool UIDailyMissionSlot::canGet() const { return m_GetBonusBtn && m_GetBonusBtn->isActive(); }

Task UIDailyMissionSlot::EndTimeCountDown(Date targetTime)
{
    // A target already past leaves the text as it was, and at the end the last text written stays.
    for (; targetTime > serverTime(); co_await nextFrame()) {
        const Span left = targetTime - serverTime();
        m_EndGameText->setText(format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds()));
    }
}

// ---- its button

void UIDailyMissionSlot::OnGoBtnPress()
{
    auto* screen = object().getAbove<UIDailyMissionBasePanel>();
    // Outside a missions screen there is nobody to take the press, so it does nothing.
    if (!screen) return;
    if (const MissionSlotData* mission = mainInfo()) {
        const auto& step = mission->m_MainInfo->subMissionInfo[size_t(mission->m_SubInfoIndex)];
        screen->OnGoBtnPressFunction(m_MissionSubType, step.reqCount);
    } else if (m_DailyInfo)
        screen->OnGoBtnPressFunction(m_MissionSubType, m_DailyInfo->reqCount);
}

void UIDailyMissionSlot::OnGetBtnPress()
{
    if (const MissionSlotData* mission = mainInfo()) {
        // Asked again at the press. The step is named by its index from 0, and the lambda copies
        // the chain, as the row may hold another one by the time it runs.
        if (mission->isClear())
            claimPrizes(Sending<CmdFinishMainMission>{{.MissionGroupId = mission->m_MainInfo->missionGroupId,
                                                       .FinishProgress = mission->m_SubInfoIndex}},
                        m_Rewards, [chain = mission->m_MainInfo] { markClaimed(*chain); });
        return;
    }
    if (!m_DailyInfo) return;
    const bool isMeal = m_DailyInfo->missionType == DailyMissionType::ENERGY_CHECK_IN;
    // A meal's reqCount stands for its hours, so it can't be compared with progress.
    if (!isMeal && GetCurrentCount(*m_DailyInfo) < m_DailyInfo->reqCount) return;
    Callback<> seen; // on the page for the next title the notice may be followed by another one
    if (auto* page = object().getAbove<UIRankMissionPanel>()) seen = {page, &UIRankMissionPanel::CheckRankUp};
    claimPrizes(
        Sending<CmdFinishDailyMission>{{.MissionId = m_DailyInfo->missionId}}, m_Rewards,
        [mission = m_DailyInfo] { markClaimed(*mission); }, seen);
}
