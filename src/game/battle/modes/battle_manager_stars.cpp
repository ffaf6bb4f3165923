/*
 * Judges the star conditions of a stage, once for the result and continuously for the tips on
 * screen. After a victory countStars walks through the stage's stars in order and asks
 * CheckStageStarCondition about each, which compares the teams and the counters gathered during
 * the fight with the star's para. UpdateMissionTipsObj reads some of the same counters while the
 * fight is on, but only for limits that can still be broken: dashes, switches and hits taken.
 */
#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/stage/trap_area.h"
#include "game/battle/stage/unit_trap_victim.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/units/unit_info.h"
#include "texts/UIText.h"

#include <algorithm>

// ---- at the end

int BattleManager::countStars(const StageInfo& stage) const
{
    // One bit for each star, the first star being the lowest: 1 + 2 + 4.
    constexpr int ALL_THREE = 7;
    const BattleKind::Stars rule = kindOf(stage.stageType).stars;
    if (rule == BattleKind::Stars::GIVEN) return ALL_THREE;
    if (rule == BattleKind::Stars::NONE) return 0;
    int flags = 0, count = 0;
    for (size_t i = 0; i < stage.stageStarArray.size(); ++i) {
        // `count` holds the stars earned before this one, so the order of the array matters to
        // STAR_COMPLETE_SAMETIME.
        if (!CheckStageStarCondition(&stage, stage.stageStarArray[i], count,
                                     rule == BattleKind::Stars::EARNED_WITH_HELPERS))
            continue;
        // The bit follows the star's place, not the number earned: with the first and third
        // fulfilled, flags is 1 | 4 = 5 while count is 2.
        flags |= 1 << i;
        ++count;
    }
    return flags;
}

bool BattleManager::CheckStageStarCondition(const StageInfo*, const StageStarInfo& star, int curStar,
                                            bool checkGuestUnit) const
{
    // The player's team must exist by now. Dead units stay in the list and count for party size,
    // level and element; only empty references are dropped. If nobody is left, the all_of
    // conditions below hold and the any_of conditions fail.
    std::vector<Unit*> units;
    for (const Ref<Unit>& unit : *m_PlayerTeam) units.push_back(unit.get());
    if (checkGuestUnit)
        for (const Ref<Unit>& unit : GuestTeamList()) units.push_back(unit.get());
    std::erase(units, nullptr);

    const auto isAlive = [](const Unit* unit) { return !unit->attrib().IsDead(); };
    const auto hasElement = [&](const Unit* unit) {
        // A unit without charInfo has no element and fails the condition.
        return unit->charInfo() && unit->charInfo()->defaultDamageElementType == star.targetElementType;
    };
    const auto isCommon = [&](const Unit* unit) {
        const auto* info = dynamic_cast<const CharInfo*>(unit->charInfo());
        // Here para is the highest rarity allowed. Units whose info isn't a CharInfo fail.
        return info && info->rare <= star.para;
    };
    const auto isLow = [&](const Unit* unit) { return unit->attrib().getCharLevel() <= star.para; };
    const auto hasStars = [&](const Unit* unit) { return unit->attrib().getCharStar() >= star.para; };

    const auto sparedByFences = [](const Unit* unit) {
        const auto* victim = unit->get<UnitTrapVictim>();
        // A unit that doesn't record traps at all counts as spared.
        return !victim || !victim->QueryTriggeredTrapName(std::string(StageStarInfo::TRAP_ELEC_FENCE_NAME));
    };
    const auto holdsTrap = [](const Ref<SceneObject>& feature) {
        return feature && feature->isActive() && feature->getFirstBelow<TrapArea>(false);
    };

    using enum StarTypeEnum;
    switch (star.starType) {
    case STAGE_FINISH: return true;
    case BOSS_SKILL_LAST_HIT: return m_LastBossKilledBySkill;
    case HELPER_LAST_HIT: return m_LastBossKilledByGuest;
    case UNIT_ALIVE: return std::ranges::count_if(units, isAlive) >= star.para;
    case PARTY_SIZE_GE: return int(units.size()) >= star.para;
    case PARTY_SIZE_LE: return int(units.size()) <= star.para;
    case NO_SKILL_USED: return !m_PlayerSkillUsed;
    case UNIT_TYPE_LIMIT: return std::ranges::all_of(units, hasElement);
    case UNIT_LEVEL_LIMIT_LE: return std::ranges::all_of(units, isLow);
    case BOSS_CHAIN_DAMAGE: return m_BossMaxChainDamage >= star.para;
    case UNIT_TYPE_CONTAIN: return std::ranges::any_of(units, hasElement);
    // Compared in ticks, and strictly: with a para of 60 the limit is 600000 ticks, so 599999
    // passes and exactly 60 seconds doesn't.
    case TIME_USED: return m_Duration < star.para * TICKS_PER_SECOND;
    case UNIT_RARE_CONTAIN_LE: return std::ranges::any_of(units, isCommon);
    // Needs two stars earned earlier in the array, so it can be fulfilled from the third place
    // onwards.
    case STAR_COMPLETE_SAMETIME: return curStar > 1;
    case DASH_TIME_LE: return m_PlayerDashCount <= star.para;
    case ENEMY_ALL_KILLED: return m_AllEnemyKilled;
    case UNIT_RARE_LIMIT_LE: return std::ranges::all_of(units, isCommon);
    case UNIT_HURT_LE: return m_PlayerHurtCount <= star.para;
    case UNIT_SWITCH_LE: return m_PlayerSwitchCount <= star.para;
    case UNIT_STAR_CONTAIN_GE: return std::ranges::any_of(units, hasStars);
    case UNIT_STAR_LIMIT_GE: return std::ranges::all_of(units, hasStars);
    case TRAP_ELEC_FENCE_NO_DAMAGE: return std::ranges::all_of(units, sparedByFences);
    case TRAP_ICE_TRAP_ALL_TRIGGER:
        // Fulfilled once no active map feature holds a TrapArea any more; without a spawner there
        // are no features to ask.
        return !m_EnemySpawnerRoot || std::ranges::none_of(m_EnemySpawnerRoot->mapFeatures, holdsTrap);
    case TRAP_CANNON_NO_DAMAGE:
    case TRAP_BOMBER_NO_DAMAGE:
    case TRAP_METOR_TRIGGER: return false; // no stage asks for these
    }
    return false;
}

// ---- during the fight: what may happen only so often

void BattleManager::UpdateMissionTipsObj()
{
    if (!m_NeedUpdateStarMissionTips) return;
    struct Row {
        const Ref<SceneObject>& holder;
        const Ref<UILabel>&title, &count;
    };
    const Row rows[]{{m_StarMissionTips_1, m_StarMissionTipsTitle_1, m_StarMissionCount_1},
                     {m_StarMissionTips_2, m_StarMissionTipsTitle_2, m_StarMissionCount_2}};
    // Everything is hidden first, so that rows the stage doesn't need stay off.
    for (const Ref<SceneObject>& shown : {m_StarMissionTips_1, m_StarMissionTips_2, m_StarMissionDashObj})
        if (shown) shown->setOn(false);
    // Stays false unless a star below has a limit to show, so for other stages later calls return
    // at the top. Where there is such a star it is set again, and each call redraws the tips.
    m_NeedUpdateStarMissionTips = false;
    const Ref<StageInfo> stage = state().battleStageInfo;
    if (!stage || !kindOf(stage->stageType).isOnRoad) return;

    size_t next = 0;
    for (const StageStarInfo& star : stage->stageStarArray) {
        const bool isSwitch = star.starType == StarTypeEnum::UNIT_SWITCH_LE;
        if (star.starType == StarTypeEnum::DASH_TIME_LE) {
            m_NeedUpdateStarMissionTips = true;
            if (!m_StarMissionDashObj) continue;
            m_StarMissionDashObj->setOn(true);
            // The number stays visible up to the limit: with a para of 2, the second dash shows 2
            // and the third a red X.
            m_DashCount->setText(m_PlayerDashCount <= star.para ? toText(m_PlayerDashCount) : "<color=red>X</color>");
        } else if (isSwitch || star.starType == StarTypeEnum::UNIT_HURT_LE) {
            m_NeedUpdateStarMissionTips = true;
            const Row& row = rows[next];
            if (!row.holder) continue;
            const int count = isSwitch ? m_PlayerSwitchCount : m_PlayerHurtCount;
            // Reaching the limit is still fine: with a para of 3, a count of 3 is lime and 4 is
            // red.
            const std::string_view color = star.para < count ? "red" : "lime";
            row.holder->setOn(true);
            row.title->setText(format("<color={0}>{1}</color>", color,
                                      isSwitch ? say(UIText::BATTLE_SWITCHES) : say(UIText::BATTLE_HITS_TAKEN)));
            row.count->setText(format("<color={0}>{1}</color>", color, say(UIText::COUNT_OF, count, star.para)));
            // The first such star takes row 0 and any later one row 1, which keeps the index
            // within the two rows.
            next = 1;
        }
    }
}
