/*
 * Decides which lesson starts when a screen comes up, from the account's flags, level, items and
 * stage history. CheckNeedTutorial first marks lessons that the player no longer needs, then takes
 * the list from DueLessons, which goes through RULES from top to bottom, and begins the first
 * lesson that can begin. If there is none, it goes on to TellNews. The arena and expedition checks
 * each look after a single lesson. Flags join lessons into chains, since many rows ask for the
 * flag of an earlier lesson.
 */
#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/account/roster/improvements.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/hub/ui_index_panel.h"
#include "game/lessons/marking.h"
#include "game/lessons/ui_tutor_main_scene.h"
#include "game/tables/expedition_info.h"
#include "game/tables/gift_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#include <set>

// When each lesson of the hub is due. The first row that fits is chosen. What fights bring is spread so that two come
// after one at the most (`brings` in content/tables/chapters.yaml).

namespace {

// ---- what the account tells

bool isOpen(TutorFlag lesson) { return !account().IsTutorialPassed(lesson); }
bool isGiven(TutorFlag lesson) { return account().IsTutorialPassed(lesson); }
int level() { return player().Level; }

// The stages that the player has fought.
struct Road {
    bool isFirstFightWon = false, isStoryBegun = false, isFortressLost = false, isSweepReady = false;
    // Sum over the won story stages, by day and night; tutorial and fortress stages add nothing.
    int stars = 0;
    std::set<int> won; // 10103 is 1-3 by day, 20103 the same by night

    Road();
    bool has(int stage) const { return won.contains(stage); }
    bool has(int stage, int other) const { return has(stage) || has(other); }
};

// One pass over the stage history. The fields start out false or zero, so an account without
// history gives a Road on which no fight is won.
Road::Road()
{
    constexpr int NIGHT_STAGE = 20101, PLAYS_A_DAY = 2;
    for (const auto& history : account().stageHistoryGroup.GetNetObjectList()) {
        const StageInfo* stage = history->stageInfo();
        // A record whose stage is not in the tables has no type or cost to judge by.
        if (!stage) continue;
        const bool isWon = history->WinCount > 0;
        if (stage->stageType == StageType::Tutorial) isFirstFightWon |= isWon;
        // More plays than wins means at least one play without a win: 3 plays with 2 wins count, 2
        // with 2 do not.
        if (stage->stageType == StageType::FortressStage) isFortressLost |= history->PlayCount > history->WinCount;
        // Only won story stages get past this line, so tutorial and fortress records have to be
        // looked at above it.
        if (stage->stageType != StageType::Normal || !isWon) continue;
        isStoryBegun = true;
        stars += history->StarCount();
        won.insert(history->StageId);
        if (history->StageId == NIGHT_STAGE && history->StarCount() == 3 &&
            history->HardModeDayPlayCount <= PLAYS_A_DAY)
            isSweepReady = player().Energy >= stage->energyCost &&
                           account().GetItemQty(stage->autoTicketItemId) >= stage->autoTicketCost;
    }
}

// Lessons that the player has had in a fight.
void markWhatFightsTaught(const Road& road)
{
    constexpr int AUTO_STAGE = 10102, THIRD_STAGE = 10103;
    // The road keeps holding these stages for good, so without isOpen the flags would be marked
    // again at each check.
    if (road.isStoryBegun && isOpen(PARTY_TUTOR)) markPassed(PARTY_TUTOR);
    if (road.has(AUTO_STAGE) && isOpen(AUTO_TUTOR)) markPassed(AUTO_TUTOR);
    if (road.has(THIRD_STAGE) && isOpen(STAGE1_3_TUTOR)) markPassed(STAGE1_3_TUTOR);
}

// Skips null entries, so a predicate can take a reference without a check of its own. False for an
// empty list.
template<class Records, class Holds>
bool any(const Records& records, const Holds& holds)
{
    return std::ranges::any_of(records, [&](const auto& one) { return one && holds(*one); });
}

// Universal shards do not count.
bool canRiseInStars(const NetUnitInfo& unit)
{
    // charInfo() is checked before maxStar is read from it. With 30 shards, a cost of 30 and 4 of
    // 5 stars the unit fits; at 5 of 5 it does not, however many shards there are.
    return unit.isUnlocked() && unit.charInfo() && unit.ShardCount >= unit.nextStarShardCost() &&
           unit.Star < unit.charInfo()->maxStar;
}
bool canWake(const NetPilotInfo& pilot) { return pilot.pilotInfo() && Improvements::CanUnlock(*pilot.pilotInfo()); }
bool isKnown(const NetPilotInfo& pilot) { return pilot.isUnlocked(); }
int pilots()
{
    return int(std::ranges::count_if(account().pilotGroup.GetNetObjectList(),
                                     [](const auto& pilot) { return isKnown(*pilot); }));
}
// A leader who is as high as the player would only be refused.
bool canLeaderLevelUp()
{
    // Without a current party there is no leader, and the answer is false.
    const auto party = account().GetCurrentPartyInfo();
    const auto leader = party ? account().GetUnitInfo(party->LeaderCharInfoId) : nullptr;
    return leader && Improvements::CanLevelUp(*leader);
}
// May be null, so the rows test the pointer before they use it; the same goes for meliva().
std::shared_ptr<NetUnitInfo> korrin() { return account().GetUnitInfo(UITutorMainScene::KorrinCharId); }
std::shared_ptr<NetPilotInfo> meliva() { return account().GetPilotInfo(UITutorMainScene::MelivaPilotId); }

using Chain = MainMissionInfo::MainMissionType;
// TutorDailyMissionPart2 asks this about the player's level, TutorMainMission2Pilot about the
// number of pilots. One mission of the chain that can be claimed is enough.
bool hasPrize(Chain type)
{
    return any(StaticResManager::GetInfoList<MainMissionInfo>(),
               [type](const MainMissionInfo& mission) { return mission.missionType == type && canClaim(mission); });
}
// The daily mission that counts night stages, in progress or done, and not taken yet.
bool hasNightMission(bool isDone)
{
    return any(StaticResManager::GetInfoList<DailyMissionInfo>(), [&](const DailyMissionInfo& mission) {
        if (mission.missionType != DailyMissionType::STAGE_HARD_COUNT) return false;
        const auto record = account().dailyMissionGroup.GetNetObject(mission.missionId);
        // With reqCount 3 and CurCount 2 the mission fits isDone false; at 3 it fits isDone true.
        // Once rewarded it fits neither, so neither sweep lesson is due.
        return record && !record->Rewarded && (record->CurCount >= mission.reqCount) == isDone;
    });
}
// Only after the first wave: before that there is nothing to sweep.
bool canStartFortressAnew()
{
    return account().statusInfo.FortressCurWaveNum > 0 && today().FortressFreeResetRemainCount > 0;
}
bool wasEverOnExpedition()
{
    // A record alone is not enough: one that still stands at READY does not count as having gone.
    return any(StaticResManager::GetInfoList<ExpeditionInfo>(), [](const ExpeditionInfo& expedition) {
        const auto record = account().expeditionHistoryGroup.GetNetObject(expedition.InfoId());
        return record && record->Progress != NetExpeditionInfo::READY;
    });
}

// ---- the order in which the player learns

struct Rule {
    const char* lesson; // none: nothing is due any more
    // A plain function pointer, so the lambdas in the table cannot capture; what they need comes
    // from the road or straight from the account.
    bool (*isDue)(const Road& road);
};
constexpr int TICKET = 3032;
// Order is priority. Before the first story win only the first four rows matter: with no flag set,
// DueLessons gives TutorDrawEggTutorial and TutorParty; once DRAW_EGG_TUTOR is passed,
// TutorTarvexParty and TutorParty. Then the row without a lesson stops the search. After a story
// win its condition is false and the rows below count. TutorUnboundedStageTutorial and
// TutorStage1Map3 ask for no flag and stay due until their stage is won, so the rows below them
// get a turn only when they cannot begin.
const Rule RULES[] = {
    {"TutorDrawEggTutorial", [](const Road& road) { return !road.isStoryBegun && isOpen(DRAW_EGG_TUTOR); }},
    {"TutorTarvexParty",
     [](const Road& road) { return !road.isStoryBegun && isGiven(DRAW_EGG_TUTOR) && isOpen(TARVEX_PARTY_TUTOR); }},
    {"TutorParty", [](const Road& road) { return !road.isStoryBegun; }},
    {nullptr, [](const Road& road) { return !road.isStoryBegun; }},
    {"TutorTarvexUpgrade", [](const Road&) { return isOpen(UPGRADE_TUTOR) && level() >= 2; }},
    {"TutorTarvexStarUp",
     [](const Road&) { return isOpen(STAR_UP_TUTOR) && any(account().unitGroup.GetNetObjectList(), canRiseInStars); }},
    {"TutorUnboundedStageTutorial", [](const Road& road) { return !road.has(10102); }},
    {"TutorPilotUnlock",
     [](const Road&) {
         // Due also when a pilot is unlocked already. TutorPilotParty waits for
         // PILOT_UNLOCK_TUTOR, so a player who woke a pilot by himself would otherwise not get
         // there.
         const auto& all = account().pilotGroup.GetNetObjectList();
         return isOpen(PILOT_UNLOCK_TUTOR) && (any(all, isKnown) || any(all, canWake));
     }},
    {"TutorPilotParty",
     [](const Road&) { return isGiven(PILOT_UNLOCK_TUTOR) && isOpen(PILOT_PARTY_TUTOR) && pilots() > 0; }},
    {"TutorDailySignin",
     [](const Road&) { return isOpen(DAILY_SIGNIN_TUTOR) && account().statusInfo.CanPickDayGift(); }},
    {"TutorPilotLevelUp", [](const Road&) { return isOpen(PILOT_LEVEL_UP_TUTOR) && pilots() > 0; }},
    {"TutorChapterRewardTutorial", [](const Road& road) { return road.stars >= 6 && isOpen(CHAPTER_REWARD_TUTOR); }},
    {"TutorStage1Map3", [](const Road& road) { return !road.has(10103); }},
    {"TutorDailyMissionPart1", [](const Road&) { return isOpen(DAILY_MISSION_TUTOR1_PART1) && level() >= 3; }},
    {"TutorDailyMissionPart2",
     [](const Road&) { return isOpen(DAILY_MISSION_TUTOR1_PART2) && hasPrize(Chain::PLAYER_LEVEL); }},
    {"TutorBattleFortress", [](const Road&) { return isOpen(BATTLE_FORTRESS_TUTOR) && level() >= 6; }},
    {"TutorEventCenter",
     [](const Road&) { return isOpen(EVENT_CENTER_TUTOR) && level() >= 6 && !account().IsNewbieGiftRewarded(6); }},
    {"TutorTarvexRankup", [](const Road&) { return isOpen(TARVEX_RANKUP_TUTOR) && isGiven(EVENT_CENTER_TUTOR); }},
    {"TutorRedDot", [](const Road&) { return isOpen(RED_DOT_TUTOR) && account().GetItemQty(TICKET) >= 1; }},
    {"TutorSevenDay", [](const Road&) { return isOpen(SEVEN_DAY_TUTOR) && today().IsFirstWeek(); }},
    {"TutorHardMode", [](const Road& road) { return isOpen(HARD_MODE_TUTOR) && road.has(10106); }},
    {"TutorSweep", [](const Road& road) { return isOpen(SWEEP_TUTOR) && road.isSweepReady && hasNightMission(false); }},
    {"TutorSweepPart2",
     [](const Road&) { return isOpen(SWEEP_TUTOR_PART2) && isGiven(SWEEP_TUTOR) && hasNightMission(true); }},
    {"TutorTarvexDungeon", [](const Road&) { return isOpen(TARVEX_DUNGEON_TUTOR) && level() >= 13; }},
    {"TutorPvp", [](const Road&) { return isOpen(PVP_TUTOR) && level() >= 10; }},
    {"TutorEventCenterPart2",
     [](const Road&) {
         // Once the gift is taken this row no longer fits, and markWhatIsKnown passes the flag
         // instead.
         return isOpen(EVENT_CENTER_TUTOR_PART2) && level() >= 12 && !account().IsNewbieGiftRewarded(12);
     }},
    {"TutorKorrinUnlock",
     [](const Road&) {
         // The first of four lessons on this unit: unlock, upgrade, star up, rank up. Each later
         // one asks for the flag of the one before, so an open flag holds up the rest.
         const auto unit = korrin();
         return isOpen(KORRIN_UNLOCK_TUTOR) && isGiven(EVENT_CENTER_TUTOR_PART2) && unit && unit->charInfo() &&
                Improvements::CanUnlock(*unit->charInfo());
     }},
    {"TutorKorrinUpgrade",
     [](const Road&) {
         // Strictly below the player's level, as a unit may not rise above it.
         return isOpen(KORRIN_UPGRADE_TUTOR) && isGiven(KORRIN_UNLOCK_TUTOR) && korrin() && korrin()->isUnlocked() &&
                korrin()->Level < level();
     }},
    {"TutorKorrinStarup",
     [](const Road&) {
         // canRiseInStars also asks whether the unit is unlocked, so that is not repeated here.
         return isOpen(KORRIN_STARUP_TUTOR) && isGiven(KORRIN_UPGRADE_TUTOR) && korrin() && canRiseInStars(*korrin());
     }},
    {"TutorKorrinRankup",
     [](const Road&) {
         return isOpen(KORRIN_RANKUP_TUTOR) && isGiven(KORRIN_STARUP_TUTOR) && korrin() && korrin()->isUnlocked();
     }},
    {"TutorGuild", [](const Road&) { return isOpen(GUILD_TUTOR) && level() >= 14; }},
    {"TutorStarWar",
     [](const Road&) {
         // The lesson chooses two friends from the list, and a sortie must be left for today.
         return isOpen(STAR_WAR_TUTOR) && level() >= 16 && account().friendInfoGroup.GetNetObjectCount() >= 2 &&
                today().StageStarWarPlayRemainCount >= 1;
     }},
    {"TutorCoinDungeon", [](const Road&) { return isOpen(COIN_DUNGEON_TUTOR) && level() >= 22; }},
    {"TutorMail", [](const Road&) { return isOpen(MAIL_TUTOR) && account().mailCountHist >= 1; }},
    {"TutorAddFriend", [](const Road& road) { return isOpen(ADD_FRIEND_TUTOR) && road.has(10201, 20102); }},
    {"TutorExpedition",
     [](const Road& road) { return isOpen(EXPEDITION_TUTOR) && road.has(10201, 20102) && !wasEverOnExpedition(); }},
    {"TutorOneButtonLevelup",
     [](const Road& road) { return isOpen(ONE_BUTTON_LEVELUP_TUTOR) && road.has(10203, 20103) && canLeaderLevelUp(); }},
    {"TutorMelivaUnlock", [](const Road&) { return isOpen(MELIVA_UNLOCK_TUTOR) && meliva() && canWake(*meliva()); }},
    {"TutorMelivaParty",
     [](const Road&) {
         return isOpen(MELIVA_PARTY_TUTOR) && isGiven(MELIVA_UNLOCK_TUTOR) && meliva() && meliva()->isUnlocked();
     }},
    {"TutorMainMission2Pilot",
     [](const Road&) {
         return isOpen(MAIN_MISSION_2PILOT_TUTOR) && pilots() >= 2 && hasPrize(Chain::PILOT_UNLOCK_COUNT);
     }},
    {"TutorResetFortress",
     [](const Road& road) { return isOpen(RESET_FORTRESS_TUTOR) && road.isFortressLost && canStartFortressAnew(); }},
};

// Skips lessons on what the player has already found out himself.
void markWhatIsKnown(const Road& road)
{
    // The number is both the level needed and the key of the gift. Without these marks the chains
    // would break: a player who took the gift of level 6 by himself no longer has TutorEventCenter
    // due, so its flag would stay open and TutorTarvexRankup, which waits for it, would not come.
    // The gift of level 12 would hold up TutorKorrinUnlock in the same way.
    const std::tuple<TutorFlag, int> GIFTS[] = {{EVENT_CENTER_TUTOR, 6}, {EVENT_CENTER_TUTOR_PART2, 12}};
    for (const auto& [lesson, gift] : GIFTS)
        if (isOpen(lesson) && level() >= gift && account().IsNewbieGiftRewarded(gift)) markPassed(lesson);
    // Whoever went through the first expedition lesson has its flag and leaves here, so part two
    // still awaits him. Only a player who went out without the lesson has both parts passed, after
    // winning 2-1 by day or 1-2 by night.
    if (!isOpen(EXPEDITION_TUTOR) || !road.has(10201, 20102) || !wasEverOnExpedition()) return;
    markPassed(EXPEDITION_TUTOR);
    markPassed(EXPEDITION_TUTOR_PART2);
}
}

// ---- the home screen has come

std::vector<std::string> UITutorMainScene::DueLessons()
{
    // Collects each fitting row, not just the first, so that the caller can try the next when one
    // cannot begin. The rules read the flags during this call, so marks have to be made before it.
    const Road road;
    std::vector<std::string> due;
    if (!road.isFirstFightWon) return due;
    for (const Rule& rule : RULES) {
        if (!rule.isDue(road)) continue;
        if (!rule.lesson) break;
        due.push_back(rule.lesson);
    }
    return due;
}

void UITutorMainScene::CheckNeedTutorial()
{
    if (InTutorMode) return;
    if (isGiven(SUPPRESS_ALL_TUTORIAL)) return Rest();
    const Road road;
    // Both kinds of marking come before DueLessons reads the flags; otherwise a lesson already
    // learnt could be begun.
    markWhatFightsTaught(road);
    if (!road.isFirstFightWon) return Rest();
    if (road.isStoryBegun) markWhatIsKnown(road);
    BeginLesson();
    // Begin returns false for a lesson that cannot start, and the next one is tried. EndLesson is
    // reached only when none of them started.
    for (const std::string& lesson : DueLessons())
        if (Begin(lesson)) return;
    EndLesson();
    if (!road.isStoryBegun) return Rest();
    object().setOn(true);
    // Stops before it starts, so that a TellNews from an earlier check does not run beside the new
    // one.
    stopAllTasks();
    start(TellNews());
}

void UITutorMainScene::PvpCheckNeedTutorial()
{
    constexpr int OPENS = 10;
    if (InTutorMode) return;
    // Begin stands last, so it is tried only if nothing before it rules the lesson out. If it
    // fails as well, the check ends in Rest().
    if (isGiven(SUPPRESS_ALL_TUTORIAL) || isGiven(PVP_TUTOR_PART2) || level() < OPENS || !Begin("TutorPvpPart2"))
        Rest();
}

void UITutorMainScene::ExpeditionCheckNeedTutorial()
{
    if (InTutorMode) return;
    // Part two needs the flag of part one, while the arena's check asks only for its level.
    if (isGiven(SUPPRESS_ALL_TUTORIAL) || isGiven(EXPEDITION_TUTOR_PART2) || isOpen(EXPEDITION_TUTOR) ||
        !Begin("TutorExpeditionPart2"))
        Rest();
}

// ---- when there is nothing to learn

static int flagOfUnlock(int opens) { return LV_UNLOCK_POPUP_1 + opens - 1; }

void UITutorMainScene::NoteNextUnlock() { markPassed(flagOfUnlock(m_IndexFunctionPanel->NextUnlock(level()))); }

// Offers a gift for one hour, or tells what the next levels open. Each comes once, and never over another popup.
Task UITutorMainScene::TellNews()
{
    if (GameConfig::EnableOnlineMode) {
        // flagOfUnlock(1) is LV_UNLOCK_POPUP_1 itself, so 0 has no popup of its own. That is why
        // isPreview tests opens > 0 before it looks at the flag. A gift goes first, and the
        // preview keeps its flag open for a later check.
        const int gift = OpenGift(), opens = m_IndexFunctionPanel->NextUnlock(level()), preview = flagOfUnlock(opens);
        // There is a lesson that shows the very first one.
        const bool isPreview =
            gift == 0 && opens > 0 && !account().IsTutorialPassed(preview) && isGiven(DAILY_MISSION_TUTOR1_PART1);
        if (gift || isPreview) co_await WaitForBeginning("IndexPanel", false);
        BeginLesson();
        if (gift) {
            markPassed(gift);
            ShowTimedGiftPanel();
        } else if (isPreview) {
            markPassed(preview);
            ShowLvUnlockPopUp(opens);
        }
    }
    Rest();
}

// The level of the first gift that can be offered; 0 if there is none.
int UITutorMainScene::OpenGift()
{
    // Returns the flag itself, which TellNews marks, not a level. Each flag needs five levels more
    // than the one before: LIMITED_GIFT10 needs 10, the next 15. At level 17 with the first one
    // passed, the second is returned; with both passed, 0. The flags must therefore stay
    // consecutive numbers.
    for (int flag = LIMITED_GIFT10; flag <= LIMITED_GIFT35; ++flag)
        if (level() >= 10 + 5 * (flag - LIMITED_GIFT10) && !account().IsTutorialPassed(flag)) return flag;
    return 0;
}

void UITutorMainScene::ShowTimedGiftPanel()
{
    constexpr double OFFERED_FOR = 60; // minutes
    // Reads the request and clears it in one go, so gift and end time are settled once per
    // request. Later calls show the same gift and leave its countdown alone.
    if (std::exchange(state().needCheckTimedGift, false)) {
        TimedGiftInfo* best = nullptr;
        // The highest level already reached wins: of gifts for 10, 15 and 20, level 17 gets the
        // one for 15. Among equals the later entry wins, because of >=. If none fits, best stays
        // null and no panel is shown.
        for (const Ref<TimedGiftInfo>& gift : StaticResManager::GetInfoList<TimedGiftInfo>())
            if (gift->reqLevel <= level() && (!best || gift->reqLevel >= best->reqLevel)) best = gift.get();
        state().timedGiftInfo = best;
        state().timedGiftCountTime = serverTime() + Span::ofMinutes(OFFERED_FOR);
    }
    const Ref<TimedGiftInfo> gift = state().timedGiftInfo;
    if (!timedGiftPanel || !gift || account().IsTimedGiftBought(gift->reqLevel)) return;
    timedGiftPanel->setOn(true);
    timedGiftPanel->sendNeeded("SetupPanel", gift);
}

void UITutorMainScene::ShowLvUnlockPopUp(int Level) { m_IndexFunctionPanel->OnLvUnlockBtnPress(Level); }
