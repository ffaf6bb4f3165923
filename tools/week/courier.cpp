/*
 * Runs the visits of one simulated player and prints what comes of them. visit() signs in, resets
 * the counters of the visit and repeats a round of gifts, shopping, improving and playing until
 * the time is up or play() finds nothing. lookRound() turns the state of the account into short
 * texts; tellOnce() lets each through once and so ends the current wait. tell() prints a line and
 * empties the news and replays gathered since the last one.
 */
#include "courier.h"

#include "crew.h"
#include "engine/text/format.h"
#include "game/core/config/game_config.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#include <cstdio>

static constexpr double PATIENCE = 10; // minutes without anything new

void Courier::visit(int day, double minutes)
{
    m_Day = day;
    m_Reach.signIn();
    // m_Seen stays empty until something has been seen, so it marks the first visit. Both tests of
    // it must come before lookRound(), which fills it.
    m_Purse.note(m_Seen.empty() ? "beginning" : "time");
    m_SatDown = m_LastNews = m_Reach.now();
    m_LongestWait = 0;
    m_Repeated = 0;
    m_Did.clear();
    if (m_Seen.empty()) {
        lookRound();
        tell("begins");
    }
    bool isBusy = true;
    // The time is checked only between rounds: a fight that begins just before the limit is still
    // played to its end.
    while (isBusy && minutesHere() < minutes) {
        takeGifts();
        openEggs();
        if (!m_RoadAlone && me().Level >= GameConfig::CREATE_GUILD_LEVEL_LIMIT) helpGuild();
        if (!m_RoadAlone) sendExpeditions();
        shop();
        improve();
        lookRound();
        isBusy = play();
    }
    // The sweeps in useUp() can bring new stock, hence one more round of gifts and improvements
    // after it.
    useUp();
    takeGifts();
    improve();
    lookRound();
    // Counts the stretch since the last news as a wait too; without this a long dull end would be
    // missing from m_LongestWait.
    waitEnds();
    tell(isBusy ? "leaves" : "has nothing left to do");
    if (isQuiet) return;
    std::printf("       %.0f minutes, at most %.0f without anything new; the road waits for %s\n", minutesHere(),
                m_LongestWait, m_Obstacle.empty() ? "nothing" : m_Obstacle.c_str());
    if (m_LongestWait > PATIENCE) std::printf("       too long with %s\n", m_DidInLongestWait.c_str());
}

void Courier::endDay(int day)
{
    int stars = 0, stages = 0;
    for (const auto& stage : mine().stageHistoryGroup.GetNetObjectList())
        if (stage->stageInfo() && stage->stageInfo()->stageType == StageType::Normal)
            stars += stage->StarCount(), stages += stage->WinCount > 0;
    std::printf("  day %d: %d fights, %d won; %d stages of the road by day and night, %d stars\n", day, m_Fights, m_Won,
                stages, stars);
    for (const auto& unit : bestMachines()) {
        // Only stock that falls short is added, for instance "12 of 30 shards, 3 of 5" and the
        // name of the item.
        std::string missing = format("{0} of {1} shards", unit->ShardCount, unit->nextStarShardCost());
        for (const auto& [item, count] : refitStock(*unit))
            if (const int held = mine().GetItemQty(item); held < count)
                missing += format(", {0} of {1} {2}", held, count,
                                  StaticResManager::GetInfoByID<ItemInfo>(item)->DisplayName());
        std::printf("    %s: level %d, %d stars, refit %d, power %d; %s\n", unit->charInfo()->DisplayName().c_str(),
                    unit->Level, unit->Star, unit->Quality, unit->GetBattlePoint(), missing.c_str());
    }
    m_Purse.closeSheet();
    m_Fights = m_Won = 0;
    m_DoneToday.clear();
}

int Courier::power() { return mine().GetCurrentPartyBattlePoint(); }

double Courier::minutesHere() const { return (m_Reach.now() - m_SatDown).totalMinutes(); }

void Courier::lookRound()
{
    // The text itself is the key in m_Seen, so a changed wording would make old things new again.
    const auto see = [this](const std::string& what) { tellOnce(what); };
    for (const auto& unit : mine().unitGroup.GetNetObjectList()) {
        if (!unit->isUnlocked()) continue;
        see(unit->charInfo()->DisplayName());
        if (const int frame = CharInfo::GetDisplayQualityIndex(unit->Quality); frame > 1)
            see(format("{0} frame {1}", unit->charInfo()->DisplayName(), frame));
        if (unit->Star > unit->charInfo()->initStar)
            see(format("{0} {1} stars", unit->charInfo()->DisplayName(), unit->Star));
        // Counts before it tests, so each skill keeps its place as number: with levels 1, 0 and 2
        // only "skill 3" is told. The first skill is left out.
        int skill = 0;
        for (const auto& learnt : unit->usableSkills())
            if (++skill > 1 && learnt.skilllevel() > 0)
                see(format("{0} skill {1}", unit->charInfo()->DisplayName(), skill));
    }
    for (const auto& pilot : mine().pilotGroup.GetNetObjectList()) {
        if (!pilot->isUnlocked()) continue;
        see(pilot->pilotInfo()->DisplayName());
        if (pilot->Star > 1) see(format("{0} {1} stars", pilot->pilotInfo()->DisplayName(), pilot->Star));
    }
    for (const auto& ship : mine().shipGroup.GetNetObjectList()) {
        if (!ship->isUnlocked()) continue;
        see(ship->shipInfo()->DisplayName());
        if (ship->Quality > 0) see(format("{0} refit {1}", ship->shipInfo()->DisplayName(), ship->Quality));
    }
    for (const auto& captain : mine().shipCaptainGroup.GetNetObjectList())
        if (captain->isUnlocked()) see(captain->shipCaptainInfo()->DisplayName());
    if (me().RankTitle() > 0) see(format("title {0}", me().RankTitle()));
    // A chapter is told when its first stage is the next one to win.
    if (const StageInfo* next = nextOnTheRoad(); next && next->chapterStageNumber == 1)
        see(format("chapter {0}", next->chapterNameId));
    static constexpr std::pair<int, const char*> OPENS[] = {{6, "fortress"}, {10, "arena"},     {13, "shard runs"},
                                                            {14, "guild"},   {15, "bosses"},    {16, "sorties"},
                                                            {20, "gems"},    {22, "cash runs"}, {30, "co-op"}};
    // All levels reached are offered each time and tellOnce() drops the known ones, so a jump from
    // level 9 to 13 tells both the arena and the shard runs.
    for (const auto& [level, what] : OPENS)
        if (me().Level >= level) see(what);
}

void Courier::waitEnds()
{
    const double wait = (m_Reach.now() - m_LastNews).totalMinutes();
    std::string did;
    // Taking the list out empties m_Did in the same step, so the next wait begins with nothing
    // done.
    for (const auto& [what, minutes] : std::exchange(m_Did, {}))
        did += format("{0}{1} {2:F1}'", did.empty() ? "" : ", ", what, minutes);
    // Only a longer wait replaces the old one, together with what was done in it; of two equal
    // ones the first stays.
    if (wait > m_LongestWait) m_LongestWait = wait, m_DidInLongestWait = did;
    m_LastNews = m_Reach.now();
}

void Courier::tellOnce(const std::string& news)
{
    if (!m_Seen.insert(news).second) return;
    m_News.push_back(news);
    waitEnds();
}

void Courier::tellReplays()
{
    std::string all;
    for (const auto& [why, times] : std::exchange(m_Replays, {}))
        all += format("{0}{1} {2}", all.empty() ? "" : ", ", times, why);
    if (!all.empty()) std::printf("       meanwhile: %s\n", all.c_str());
}

void Courier::tell(const std::string& what, const StageInfo* stage)
{
    // A quiet visit leaves before the exchanges below, so m_News and m_Replays keep what they have
    // gathered.
    if (isQuiet) return;
    tellReplays();
    std::string all;
    for (const std::string& one : std::exchange(m_News, {})) all += (all.empty() ? "  new: " : ", ") + one;
    const Date now = m_Reach.now();
    std::printf("%d %02d:%02d %3.0f'  %-34s level %-2d  power %5d", m_Day, now.hour(), now.minute(), minutesHere(),
                what.c_str(), me().Level, power());
    // Both branches print ten characters, which keeps the columns after them in line.
    if (stage)
        std::printf(" for %5d", stage->recommandBattlePoint);
    else
        std::printf("          ");
    std::printf("  energy %3d  cash %6d  coins %4d%s\n", me().DisplayEnergy(), me().Cash, me().Pibocoin, all.c_str());
    std::fflush(stdout);
}
