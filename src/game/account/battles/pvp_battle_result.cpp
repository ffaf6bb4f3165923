/*
 * Reads fights between two teams and the history of past ones from the server's JSON, and can
 * write a fight to the log turn by turn. The winners and the damage come from the server; the log
 * only follows them, with one Fighter for each side that remembers whose turn it is and the points
 * left.
 */
#include "game/account/battles/pvp_battle_result.h"

#include "engine/data/records.h"
#include "engine/device/log.h"
#include "engine/text/format.h"
#include "engine/text/format_error.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(PvpTeamDetail) { FIELDS(PlayerFriendCode, PlayerName, PlayerLevel, PlayerRank, PlayerTeamTotalBattlePoint); }
DESCRIBE(PvpBattleTurn) { FIELDS(WinSide, DamageReceive); }
// WinSide is not listed, because ReadJsonResult turns it into a SideFlag for m_WinSide.
DESCRIBE(PvpBattleResult) { FIELDS(RankDifference, NewRank); }
DESCRIBE(PvpBattleHistory) { FIELDS(WinSide, IsAttacker, HistoryTime, TargetName, RankDiff); }

void PvpTeamDetail::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    // Without "TeamDetail" the units read earlier stay.
    if (const Json team = json["TeamDetail"]) m_TeamList = readTable<PvpTeamUnitSlot>(team);
}

void PvpBattleResult::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    if (const Json turns = json["TurnDetail"]) m_BattleTurnList = readTable<PvpBattleTurn>(turns);
    // The team is emptied first, since its own ReadJsonResult would keep the old units if the new
    // JSON has none.
    if (const Json team = json["AttackTeam"]) (m_AttackTeam = {}).ReadJsonResult(team);
    if (const Json team = json["DefendTeam"]) (m_DefendTeam = {}).ReadJsonResult(team);
    // Above 0 means the defenders; 0, a negative number or something that is no number means the
    // attackers. Without the member the earlier value stays.
    if (const Json side = json["WinSide"])
        m_WinSide = side.as<double>().value_or(0) > 0 ? SideFlag::DEFEND_TEAM : SideFlag::ATTACK_TEAM;
}

// ---- the log

namespace {
// The unit that fights for a team now, with its remaining battle points.
struct Fighter {
    // This is a reference, so the list must outlive the Fighter.
    const std::vector<PvpTeamUnitSlot>& team;
    size_t place = 0;
    int points = team.empty() ? 0 : team[0].BattlePoint;

    bool isThere() const { return place < team.size(); }
    int element() const { return team[place].Element; }
    std::string name() const
    {
        const CharInfo* unit = team[place].charInfo();
        return unit ? unit->DisplayName() : std::to_string(team[place].CharInfoId);
    }
    // After the last unit the points stay as they were; isThere then turns false and must be asked
    // before element or name.
    void makeRoom()
    {
        if (++place < team.size()) points = team[place].BattlePoint;
    }
};
}

void PvpBattleResult::PrintDebugMessage() const
{
    Log::info("<color=green>PVP 對戰資料</color>");
    Fighter attacker{m_AttackTeam.m_TeamList}, defender{m_DefendTeam.m_TeamList};
    int number = 0;
    for (const PvpBattleTurn& turn : m_BattleTurnList) {
        // A turn for which one side has no unit left does not fit the teams, and going on would
        // read past the end of a list.
        if (!attacker.isThere() || !defender.isThere()) {
            Log::error("回合列表不正確");
            break;
        }
        Log::info(format("<color=white>第 {0} 回合</color>", ++number));
        Log::info(format("攻擊方 {0}:{1} VS 防守方 {2}:{3}", attacker.name(), attacker.points, defender.name(),
                         defender.points));
        // Elements win in a ring of three: each beats the one below it, and the lowest beats the
        // highest. So 3 against 2 gives 1 and 1 against 3 gives -2, both good for the attacker.
        // The reduced points are only logged, rounded down: 1005 is shown as 904, while points
        // stays 1005.
        const int advantage = attacker.element() - defender.element();
        if (advantage == 1 || advantage == -2)
            Log::info(format("<color=red>攻擊方優勢: 防守方戰力下降到 {0}</color>", defender.points * 9 / 10));
        if (advantage == 2 || advantage == -1)
            Log::info(format("<color=red>防守方優勢: 攻擊方戰力下降到 {0}</color>", attacker.points * 9 / 10));

        const bool defended = turn.WinSide != 0;
        Fighter& winner = defended ? defender : attacker;
        Fighter& loser = defended ? attacker : defender;
        // The winner stays for the next turn with what is left: 500 points and 200 damage leave
        // 300. The loser's place goes to the next unit of his team.
        winner.points -= turn.DamageReceive;
        Log::info(format(defended ? "防守方勝利 受到傷害 {0} 剩餘血量 {1}" : "攻擊方勝利 受到傷害 {0} 剩餘血量 {1}",
                         turn.DamageReceive, winner.points));
        loser.makeRoom();
        // A defender who wins with exactly 0 points left leaves too, so the next turn starts with
        // new units on both sides.
        if (defended && defender.points == 0) defender.makeRoom();
    }
    Log::info(m_WinSide == SideFlag::DEFEND_TEAM ? "<color=green>防守方 最後勝利</color>"
                                                 : "<color=green>攻擊方 最後勝利</color>");
}

// ---- fights of the past

void PvpBattleHistory::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    const std::optional<double> seconds = readNumber<double>(HistoryTime);
    if (!seconds) throw FormatError("a fight without its time");
    // The shift is part of the stored date: midnight UTC becomes 08:00. Compare it only with dates
    // that are shifted in the same way.
    HistoryDateTime = Date::fromUnix(*seconds) + Span::ofHours(8); // the server's time zone
    // Emptied first, so that no earlier unit remains when the JSON has no "LeaderUnit".
    HeadIconUnit = {};
    if (const Json unit = json["LeaderUnit"]) readRecord(unit, HeadIconUnit);
}

std::vector<PvpBattleHistory> readBattleHistory(const Json& fights)
{
    std::vector<PvpBattleHistory> history;
    for (const Json& fight : fights) history.emplace_back().ReadJsonResult(fight);
    // Newest first; the stable sort keeps fights of the same time in the order of the reply. A
    // single fight without a readable time has thrown before this, and then there is no list at
    // all.
    std::stable_sort(history.begin(), history.end(), [](const PvpBattleHistory& a, const PvpBattleHistory& b) {
        return a.HistoryDateTime > b.HistoryDateTime;
    });
    return history;
}
