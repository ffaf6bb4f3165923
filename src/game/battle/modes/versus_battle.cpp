/*
 * Supplies a made-up battle result and the row of face icons for a team. The sample fills both
 * teams, the turns and the outcome by hand, so that code reading a PvpBattleResult has consistent
 * data without a real fight. The icons are copies of one template, made in the order of the team.
 */
#include "game/battle/modes/versus_battle.h"

#include "game/ui/widgets/ui_face_icon.h"

static PvpTeamUnitSlot member(int unit, int level, int star, int quality, int element, int battlePoint, int pilot = 0,
                              int pilotStar = 0)
{
    PvpTeamUnitSlot slot;
    slot.CharInfoId = unit;
    slot.Level = level;
    slot.Star = star;
    slot.Quality = quality;
    slot.Element = element;
    slot.BattlePoint = battlePoint;
    slot.PilotInfoId = pilot;
    slot.PilotStar = pilotStar;
    return slot;
}

std::shared_ptr<PvpBattleResult> sampleVersusBattle()
{
    const auto battle = std::make_shared<PvpBattleResult>();
    PvpTeamDetail& attackers = battle->m_AttackTeam;
    // This assignment replaces the whole struct, so the members must be added after it.
    attackers = {.PlayerFriendCode = 100000001,
                 .PlayerName = "Lantern",
                 .PlayerLevel = 40,
                 .PlayerRank = -1,
                 .PlayerTeamTotalBattlePoint = 14260};
    attackers.m_TeamList.push_back(member(1058, 30, 1, 0, 2, 1870));
    const std::pair<int, int> others[] = {{1031, 2}, {1050, 1}, {1068, 3}, {1071, 1}, {1084, 3}, {1121, 2}, {1139, 1}};
    // The total above matches the members: 1870 + 7 * 1770 = 14260. Change both together.
    for (const auto& [unit, element] : others) attackers.m_TeamList.push_back(member(unit, 30, 1, 0, element, 1770));

    PvpTeamDetail& defenders = battle->m_DefendTeam;
    defenders = {.PlayerFriendCode = 100000002,
                 .PlayerName = "Harbour",
                 .PlayerLevel = 15,
                 .PlayerRank = 7,
                 .PlayerTeamTotalBattlePoint = 6714};
    // Here too the sum fits the total: 2604 + 1936 + 2174 = 6714.
    defenders.m_TeamList = {member(1031, 15, 1, 9, 2, 2604, 2125, 1), member(1157, 15, 1, 6, 3, 1936, 2200, 1),
                            member(1124, 15, 3, 2, 2, 2174, 2197, 1)};

    battle->m_BattleTurnList = {{1, 1870}, {0, 734}, {1, 932}, {0, 903}, {1, 780}, {0, 1254}};
    battle->m_WinSide = PvpBattleResult::SideFlag::ATTACK_TEAM;
    // The winning attackers end up at rank 7, the one given to the defenders above.
    battle->NewRank = 7;
    battle->RankDifference = 1;
    return battle;
}

std::vector<Ref<UIFaceIcon>> showTeamFaces(const std::vector<PvpTeamUnitSlot>& team, const Ref<UIFaceIcon>& face,
                                           const Ref<SceneObject>& row)
{
    std::vector<Ref<UIFaceIcon>> faces;
    // Without a template or a row the result is empty.
    if (!face || !row) return faces;
    for (const PvpTeamUnitSlot& member : team) {
        UIFaceIcon& icon = SceneObject::copy(*face, *row);
        icon.object().setOn(true);
        // The icon gets the address of the caller's element, not of a local copy.
        icon.SetPvpUnitInfo(&member);
        faces.push_back(&icon);
    }
    return faces;
}
