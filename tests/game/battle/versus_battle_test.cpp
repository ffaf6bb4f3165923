/*
 * Plays fights between two teams whose record names the winner beforehand, and checks that the
 * battle on the screen comes to that result. The fixture builds a record, puts it into the shared
 * state and opens the battle scene on top of the stage. The tests then let frames pass until the
 * fight reaches what they look for: a replacement for the fallen, a beaten team, or the end of a
 * series of duels.
 */
#include "battle_course.h"

#include "engine/math/random.h"
#include "engine/ui/label.h"
#include "game/battle/modes/battle_pvp2_manager.h"
#include "game/battle/modes/versus_battle.h"

// A fight between two teams, whose winner the server has already decided.
struct VersusBattle : BattleCourse {
    using Side = PvpBattleResult::SideFlag;

    BattlePvp2Manager& open(std::shared_ptr<PvpBattleResult> record)
    {
        // The stage and the record are set before any scene opens, so that the battle finds both
        // when it starts.
        choose(9999);
        state->PvpShowBattleResult = std::move(record);
        Scenes::current().open(stage->levelName);
        Scenes::current().open("Tarvex_PvpBattleScene", Scenes::Mode::ADD);
        EXPECT_TRUE(waitFor([] { return BattleManager::I() != nullptr; }));
        battle = dynamic_cast<BattlePvp2Manager*>(BattleManager::I());
        EXPECT_TRUE(reaches(BattleState::RUNNING));
        return *battle;
    }
    // Equal teams, so that only the record decides.
    static std::shared_ptr<PvpBattleResult> evenMatch(size_t members, Side winner)
    {
        const auto record = sampleVersusBattle();
        auto& attackers = record->m_AttackTeam.m_TeamList;
        attackers.resize(members);
        for (PvpTeamUnitSlot& member : attackers) member.BattlePoint = 2000;
        // The defenders get a copy of the list, so the points must be set before this line.
        record->m_DefendTeam.m_TeamList = attackers;
        record->m_WinSide = winner;
        return record;
    }
    static int standing(const BattlePvp2Manager::PvpTeam& team)
    {
        return int(std::ranges::count_if(team.m_Slots, &BattlePvp2Manager::TeamSlot::isUnitLiving));
    }

    Ref<BattlePvp2Manager> battle;
};

TEST_F(VersusBattle, TheNextOneStepsUpForEachWhoFalls)
{
    open(evenMatch(6, Side::ATTACK_TEAM));
    const auto& team = battle->AttackTeam();
    EXPECT_EQ(standing(team), 4);
    EXPECT_EQ(standing(battle->DefendTeam()), 4);
    // Six members of 2000 points make 12000 though only four stand: those who wait are counted
    // too.
    EXPECT_EQ(team.m_TotalBattlePoint, 12000);
    // Until the last two have loaded, nobody falls.
    for (int i = 0; i < 13 * 60; ++i) {
        frame();
        for (const auto* side : {&team, &battle->DefendTeam()})
            for (const auto& slot : side->m_Slots)
                if (slot.isUnitLiving())
                    slot.m_SlotUnit->attrib().setCurHpDec(slot.m_SlotUnit->attrib().CurAttrib().hpMax *
                                                          UnitAttribCPN::CUR_HP_SCALE);
    }
    // Both values are taken after the healing loop, just before the blow, so that they describe
    // the team that loses a member.
    const int before = team.m_TotalBattlePoint;
    const int stood = standing(team);
    for (const auto& slot : team.m_Slots)
        if (slot.isUnitLiving()) {
            kill(*slot.m_SlotUnit);
            break;
        }
    // The points of the fallen go at once, and whoever steps up adds none, because he was counted
    // from the start: 12000 becomes 10000.
    EXPECT_EQ(team.m_TotalBattlePoint, before - 2000);
    EXPECT_TRUE(waitFor([&] { return standing(team) == stood; }, 3));
}

TEST_F(VersusBattle, WhoeverShallWinStandsAtTheEnd)
{
    int asDecided = 0;
    constexpr int FIGHTS = 6;
    for (int fight = 0; fight < FIGHTS; ++fight) {
        // Each fight has its own fixed seed, 5, 82, 159 and so on, so that the fights differ but a
        // run can be repeated.
        chance() = Random(uint64_t(fight) * 77 + 5);
        const Side winner = fight % 2 ? Side::ATTACK_TEAM : Side::DEFEND_TEAM;
        open(evenMatch(3, winner));
        int fallen[2]{};
        EXPECT_TRUE(waitFor(
            [&] {
                fallen[0] = !battle->AttackTeam().isAnybodyLiving();
                fallen[1] = !battle->DefendTeam().isAnybodyLiving();
                return fallen[0] || fallen[1];
            },
            400));
        // The flag of the team that should lose is added: index 1, the defenders, when the
        // attackers are to win.
        asDecided += fallen[winner == Side::ATTACK_TEAM ? 1 : 0];
        EXPECT_TRUE(reaches(winner == Side::ATTACK_TEAM ? BattleState::WINNING : BattleState::LOSING, 15));
        // The next open() waits until a battle manager exists, so the old one has to go first.
        for (SceneObject* root : World::current().roots())
            if (root->name() == "BattleManager") root->destroy();
        frame();
    }
    EXPECT_GE(asDecided, FIGHTS - 1);
}

TEST_F(VersusBattle, DuelsFollowTheRecordToItsEnd)
{
    Scenes::current().open("Duels");
    ASSERT_TRUE(waitFor([] { return sees("1870") && sees("2604"); }));
    EXPECT_TRUE(waitFor([] { return sees("胜利"); }, 120));
    EXPECT_EQ(World::current().find("/Versus/Blue/Bar/Points")->get<UILabel>()->text(), "516")
        << "The fourth attacker has won the last duel";
}
