/*
 * Checks the condition behind each kind of stage star against a battle manager whose facts the
 * test writes itself. Facts opens the manager's protected counters and flags, and isMet turns a
 * kind and its parameter into the question that the manager answers. Two recruits and a guest
 * supply levels, rarities and elements. Conditions with a number are asked at the last value that
 * passes and the first that fails, so a shifted limit shows at once.
 */
#include "battlefield.h"

#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/unit_team.h"
#include "game/tables/stages/stage_info.h"

// A battle at its end, in which the test says what has happened.
struct Facts : BattleManager {
    using BattleManager::m_AllEnemyKilled, BattleManager::m_LastBossKilledByGuest,
        BattleManager::m_LastBossKilledBySkill, BattleManager::m_PlayerDashCount, BattleManager::m_PlayerHurtCount,
        BattleManager::m_PlayerSkillUsed, BattleManager::m_PlayerSwitchCount, BattleManager::m_PlayerTeam,
        BattleManager::m_GuestUnits;
    DESCRIBED(Facts, BattleManager)
};
DESCRIBE(Facts) {}

struct BattleStars : Battlefield {
    // Made while the fixture is constructed, after its base classes, so the world that takes the
    // object is already there.
    Facts& facts = SceneObject::make("Facts").add<Facts>();

    // The defaults describe a star that needs no number, no element and no other stars, and that
    // leaves guests out.
    bool isMet(StarTypeEnum type, int para = 0, DamageElementType element = DamageElementType::NONE, int earlier = 0,
               bool guests = false)
    {
        return facts.CheckStageStarCondition(nullptr, {.starType = type, .para = para, .targetElementType = element},
                                             earlier, guests);
    }
};

TEST_F(BattleStars, EachKindAsksForItsOwnFact)
{
    facts.object().setOn(false); // it shall not begin a battle
    Unit& first = player(1003, {0, 0, 0}, 10);
    Unit& second = player(1004, {3, 0, 0}, 20);
    Unit& guest = player(1058, {6, 0, 0}, 50);
    facts.m_PlayerTeam = std::make_shared<UnitTeam>();
    facts.m_PlayerTeam->push_back(&first);
    facts.m_PlayerTeam->push_back(&second);
    facts.m_GuestUnits.push_back(&guest);
    // The fallen one no longer counts as alive but still belongs to the party: its level of 20
    // decides the level limit, and the party size stays 2.
    second.attrib().setDead(nullptr);
    const auto* info = dynamic_cast<const CharInfo*>(first.charInfo());
    const auto* other = dynamic_cast<const CharInfo*>(second.charInfo());
    // Taken from the tables, so the rows below hold whatever rarities these two have. One unit at
    // or below the limit is enough for CONTAIN, while LIMIT binds both.
    const int commonest = std::min(info->rare, other->rare), rarest = std::max(info->rare, other->rare);
    const bool isMixed = info->defaultDamageElementType != other->defaultDamageElementType;

    using enum StarTypeEnum;
    EXPECT_TRUE(isMet(STAGE_FINISH));
    const struct {
        StarTypeEnum type;
        int met, missed;
    } byNumber[]{
        {UNIT_ALIVE, 1, 2},
        {PARTY_SIZE_GE, 2, 3},
        {PARTY_SIZE_LE, 2, 1},
        {UNIT_LEVEL_LIMIT_LE, 20, 19},
        {UNIT_RARE_CONTAIN_LE, commonest, commonest - 1},
        {UNIT_RARE_LIMIT_LE, rarest, rarest - 1},
        {UNIT_STAR_CONTAIN_GE, 1, 2},
        {UNIT_STAR_LIMIT_GE, 1, 2},
        {TIME_USED, 91, 90},
        {BOSS_CHAIN_DAMAGE, 500, 501},
        {DASH_TIME_LE, 3, 2},
        {UNIT_HURT_LE, 5, 4},
        {UNIT_SWITCH_LE, 7, 6},
    };
    // The time has to be shorter than the limit: 90 seconds pass for 91 but not for 90. The counts
    // below may equal theirs.
    facts.setBattleDuration(90);
    facts.UpdateBossChainDamage(500);
    // The smaller chain must not replace the greater one; 500 remains the best.
    facts.UpdateBossChainDamage(20);
    facts.m_PlayerDashCount = 3, facts.m_PlayerHurtCount = 5, facts.m_PlayerSwitchCount = 7;
    for (const auto& row : byNumber) {
        EXPECT_TRUE(isMet(row.type, row.met)) << nameOf(row.type);
        EXPECT_FALSE(isMet(row.type, row.missed)) << nameOf(row.type);
    }

    const struct {
        StarTypeEnum type;
        // A reference, so that writing to a row changes the manager's own flag.
        bool& fact;
        bool wanted;
    } byFact[]{
        {BOSS_SKILL_LAST_HIT, facts.m_LastBossKilledBySkill, true},
        {HELPER_LAST_HIT, facts.m_LastBossKilledByGuest, true},
        {ENEMY_ALL_KILLED, facts.m_AllEnemyKilled, true},
        {NO_SKILL_USED, facts.m_PlayerSkillUsed, false},
    };
    for (const auto& row : byFact)
        for (const bool fact : {false, true}) {
            row.fact = fact;
            EXPECT_EQ(isMet(row.type), fact == row.wanted) << nameOf(row.type);
        }

    EXPECT_TRUE(isMet(UNIT_TYPE_CONTAIN, 0, info->defaultDamageElementType));
    EXPECT_FALSE(isMet(UNIT_TYPE_CONTAIN, 0, DamageElementType::NONE));
    // The first one's element satisfies the limit only if the second one shares it.
    EXPECT_EQ(isMet(UNIT_TYPE_LIMIT, 0, info->defaultDamageElementType), !isMixed);
    // One star earned is too few here, two are enough.
    EXPECT_FALSE(isMet(STAR_COMPLETE_SAMETIME, 0, DamageElementType::NONE, 1));
    EXPECT_TRUE(isMet(STAR_COMPLETE_SAMETIME, 0, DamageElementType::NONE, 2));
    for (const StarTypeEnum never : {TRAP_CANNON_NO_DAMAGE, TRAP_BOMBER_NO_DAMAGE, TRAP_METOR_TRIGGER})
        EXPECT_FALSE(isMet(never));
    // The same limit of 20 was met above; with guests included, the guest's level of 50 breaks it.
    EXPECT_FALSE(isMet(UNIT_LEVEL_LIMIT_LE, 20, DamageElementType::NONE, 0, true)) << "challenges look at guests, too";
}
