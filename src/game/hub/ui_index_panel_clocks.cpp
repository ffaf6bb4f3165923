// The count-downs on the home screen. All go by the server's clock.
#include "engine/text/format.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/hub/game_modes.h"
#include "game/hub/hub_dots.h"
#include "game/hub/ui_index_panel.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/net_request_manager.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// Both boss clocks show this text when they have no event to count for.
static const std::string& noEvent() { return say(PopupText::WORLD_BOSS_AWAY); }

static std::string timeOfDay(Date time, TextName<> suffix)
{
    return format("{0:D2}:{1:D2}{2}", time.hour(), time.minute(), say(suffix));
}
static std::string dayOfYear(Date time, TextName<> suffix)
{
    return format("{0:D2}/{1:D2}{2}", time.month(), time.day(), say(suffix));
}
// Whole days would be lost here, so both callers come only after they have ruled out a day or
// more.
static std::string hoursLeft(Span left)
{
    return format("{0}{1}{2}", left.hours(), say(UIText::HOURS_SHORT), say(UIText::ENDS));
}
// Hours are folded into the minutes: 1 hour, 5 minutes and 9 seconds give 65:09. The world boss
// relies on this, as its clock uses this form for the whole time that is left.
static std::string lastHour(Span left, const std::string& suffix)
{
    return format("<color=red>{0:D2}:{1:D2}{2}</color>", left.minutes() + left.hours() * 60, left.seconds(), suffix);
}
// Minutes run on past 59, and the fraction is cut off: 75.5 minutes give 75:30.
static std::string minutesAndSeconds(Span left)
{
    return format("{0:D2}:{1:D2}", int(left.totalMinutes()), left.seconds());
}

// ---- the world boss: the next hours in which one can fight it, or what is left of them

void UIIndexPanel::SetupSeasonTime()
{
    // UpdateSeasonTime queues its next call before it comes back here. Without the cancel, each
    // new setup would add one more chain of calls.
    cancelCalls(&UIIndexPanel::UpdateSeasonTime);
    const auto season = state().WorldBossSeasonDetail;
    const auto hours = season ? season->NextHours(serverTime()) : std::nullopt;
    // No call is queued on this path, so the clock rests until SetupSeasonTime is called again.
    if (!hours) return m_WorldBossCountDown->setText(noEvent());
    // Kept in members because each tick is a call of its own and looks at the same pair.
    std::tie(m_NextSeasonStartTime, m_NextSeasonEndTime) = *hours;
    UpdateSeasonTime();
}

void UIIndexPanel::UpdateSeasonTime()
{
    callLater(&UIIndexPanel::UpdateSeasonTime, 1); // also before it begins, for players who wait here
    const Date now = serverTime();
    if (m_NextSeasonStartTime >= now)
        return m_WorldBossCountDown->setText(timeOfDay(m_NextSeasonStartTime, UIText::STARTS));
    // The hours are over, so the next ones are looked up and the clock starts on them at once.
    // NextHours must not return hours that have already ended, or the two methods would go on
    // calling each other.
    if (m_NextSeasonEndTime < now) return SetupSeasonTime();
    m_WorldBossCountDown->setText(lastHour(m_NextSeasonEndTime - now, say(UIText::ENDS)));
}

// ---- the boss of several servers

void UIIndexPanel::SetupTime_ServerBoss()
{
    const auto event = state().XServerBossEventData;
    // Done before the test for an event, so that a vanished event also ends its clock, and a call
    // from outside leaves a single tick waiting.
    cancelCalls(&UIIndexPanel::SetupTime_ServerBoss);
    if (!event) return m_ServerBossCountDown->setText(noEvent());
    // Queued ahead of the branches, since each of them returns and the clock has to go on after
    // all of them.
    callLater(&UIIndexPanel::SetupTime_ServerBoss, 1);
    const Date now = serverTime(), start = dateOrPast(event->StartTime), death = dateOrPast(event->DieTime);
    // A start 5 hours away is shown as a time of day, one 2 days away as a date.
    if (start >= now)
        return m_ServerBossCountDown->setText((start - now).days() < 1 ? timeOfDay(start, UIText::STARTS)
                                                                       : dayOfYear(start, UIText::STARTS));
    // Tested before the death, because an event that is over is also past its DieTime in the usual
    // case and would otherwise stay on the beaten text. The label keeps its last text while the
    // next boss is asked for.
    if (dateOrPast(event->EndTime) < now) return AskForNextServerBoss();
    if (death <= now) return m_ServerBossCountDown->setText(say(UIText::BEATEN));
    // The count runs to DieTime, not to EndTime. With 3 days left the date is shown, with 5 hours
    // and 20 minutes just the 5 hours, and with 40 minutes and 10 seconds a red 40:10.
    const Span left = death - now;
    if (left.days() >= 1) return m_ServerBossCountDown->setText(dayOfYear(death, UIText::ENDS_ON));
    if (left.hours() >= 1) return m_ServerBossCountDown->setText(hoursLeft(left));
    m_ServerBossCountDown->setText(lastHour(left, say(UIText::ENDS)));
}

// The servers tell of one boss at the sign-in, and of the next one when they are asked.
void UIIndexPanel::AskForNextServerBoss()
{
    constexpr double PAUSE = 60;
    const Date now = serverTime();
    // SetupTime_ServerBoss comes here each second once the event is over, so the pause is what
    // keeps it from sending a request every time.
    if (!isActiveAndEnabled() || (now - m_LastAskedForBoss).totalSeconds() < PAUSE) return;
    // The server refuses a request that comes after a later one, so none may be left to be repeated.
    if (!GameConfig::EnableOnlineMode || NetRequestManager::I()->isWaitingRequest()) return;
    // Set before the request goes out: an answer that brings no new boss leads straight back here
    // and must find the pause running.
    m_LastAskedForBoss = now;
    HttpCommandExecuter::ExcuteCmd(std::make_shared<CmdGetNextXServerBoss>(),
                                   {this, &UIIndexPanel::SetupTime_ServerBoss});
}

// ---- for players who have come back

void UIIndexPanel::CheckOldEventOpen()
{
    // Leaves one tick waiting at most, however often UpdateDisplay or the clock itself comes here.
    cancelCalls(&UIIndexPanel::CheckOldEventOpen);
    const bool isOpen = HubDots::IsOldHandEventOpen();
    m_OldHandEventBtn->setOn(isOpen);
    if (!isOpen) return;
    // Queued only while the event is open. The tick that finds it closed hides the button and is
    // the last one.
    callLater(&UIIndexPanel::CheckOldEventOpen, 1);
    const Span left = dateOrPast(account().oldHandStatusInfo.ValidPeriodEndTime) - serverTime();
    if (left.days() >= 1)
        return m_OldHandEventCountDown->setText(
            format("{0}{1}{2}", left.days(), say(UIText::DAYS_SHORT), say(UIText::ENDS)));
    if (left.hours() >= 1) return m_OldHandEventCountDown->setText(hoursLeft(left));
    m_OldHandEventCountDown->setText(lastHour(left, ""));
}

// ---- an hour to buy the gift of the level that was reached

static void chooseTimedGift(RuntimeDataManager& state)
{
    // The flag is raised by UIMainScene when a new level is told. Clearing it here keeps later
    // updates from choosing again and giving the hour anew.
    state.needCheckTimedGift = false;
    int best = 0;
    // Finds the gift with the highest level that the player has reached: of 5, 10 and 15, a player
    // at level 12 gets 10. Of two gifts with the same level the later in the list wins.
    for (const Ref<TimedGiftInfo>& gift : StaticResManager::GetInfoList<TimedGiftInfo>())
        if (gift && gift->reqLevel <= player().Level && gift->reqLevel >= best) {
            best = gift->reqLevel;
            state.timedGiftInfo = gift;
        }
    state.timedGiftCountTime = serverTime() + Span::ofMinutes(GameConfig::TIMED_GIFT_COUNT_TIME);
}

void UIIndexPanel::CheckTimedGift()
{
    if (state().needCheckTimedGift) chooseTimedGift(state());
    // A clock from an earlier update would go on writing into the same label beside the new one.
    stop(m_TimedGiftClock);
    // The test for a gift has to stand first, since the last one reads its level.
    const bool isOffered = state().timedGiftInfo && state().timedGiftCountTime >= serverTime() &&
                           !account().IsTimedGiftBought(state().timedGiftInfo->reqLevel);
    m_TimedGiftBtn->setOn(isOffered);
    if (!isOffered) return;
    // Written here because the clock waits a second before its first text.
    m_TimedGiftText->setText(minutesAndSeconds(state().timedGiftCountTime - serverTime()));
    m_TimedGiftClock = start(TimedGiftCountDown());
}

Task UIIndexPanel::TimedGiftCountDown()
{
    // A copy, so this run keeps its own end. A new end takes effect when CheckTimedGift replaces
    // the task.
    const Date end = state().timedGiftCountTime;
    co_await realSeconds(1);
    while (end >= serverTime()) {
        m_TimedGiftText->setText(minutesAndSeconds(end - serverTime()));
        co_await realSeconds(1);
    }
    m_TimedGiftBtn->setOn(false);
}

// ---- presents for staying, and free eggs

Task UIIndexPanel::CheckDisplayOnlinePresentHints()
{
    m_OnlinePresentNewIcon->setOn(false);
    // This text stays for as long as the next present is an hour or more away, and for good when
    // offline.
    m_OnlinePresentCountDown->setText(say(UIText::CLAIMED));
    co_await nextFrame();
    if (!GameConfig::EnableOnlineMode) co_return;
    while (true) {
        // Read anew in each round, so that a changed time is followed without a restart.
        const Span left = dateOrPast(today().OnlinePresentNextTime) - serverTime();
        if (left <= Span()) break;
        if (left.totalHours() < 1) m_OnlinePresentCountDown->setText(minutesAndSeconds(left));
        // Under an hour the label shows seconds, and looking five times a second keeps them from
        // skipping. Before that nothing is written, and one look a second will do.
        co_await seconds(left.totalHours() < 1 ? 0.2 : 1);
    }
    m_OnlinePresentCountDown->setText(say(UIText::PRESENT_READY));
    m_OnlinePresentNewIcon->setOn(true);
}

Task UIIndexPanel::CheckDisplayDrawEggHints()
{
    co_await nextFrame();
    m_DrawEggNewIcon->setOn(false);
    ShowDrawEgg(); // a ticket opens an egg, too
    // Looks each second, since the free ones of a new day are heard of only after it has begun.
    const NetDailyStatusInfo& today = account().dailyStatusInfo;
    // The status is held by reference, so each look sees the account's present counts and times
    // and not those from the start of the task.
    const auto isOneFree = [&today] {
        return (today.DrawEggCashRemainCount > 0 || today.DrawEggPibocoinRemainCount > 0) &&
               std::min(today.GetNextFreeCashDrawEggTime(), today.GetNextFreePibocoinDrawEggTime()) <= serverTime();
    };
    while (!isOneFree()) co_await seconds(1);
    m_DrawEggNewIcon->setOn(true);
}
