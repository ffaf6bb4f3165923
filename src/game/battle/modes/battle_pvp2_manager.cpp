/*
 * Plays out a battle between two teams whose winner is already fixed in m_BattleResult. started
 * takes the record, CreateTeamMembers fills the slots with the first units, and onBattleStart has
 * the others loaded one after another. From then on deaths drive the flow: the slot is freed,
 * passOver takes off the member's points, and onSideThinned brings the next one or, with nobody
 * left, starts CheckBattleEnd. ShowExitPanel reads the outcome from the record and not from who
 * survived, so the skip button can call it early.
 */
#include "game/battle/modes/battle_pvp2_manager.h"

#include "engine/device/device.h"
#include "engine/math/rotation.h"
#include "engine/scene/resources.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "engine/ui/scroll_view.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/displays.h"
#include "game/battle/modes/versus_battle.h"
#include "game/battle/stage/enemy_spawn_point.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_controller_base.h"
#include "game/battle/units/unit_team.h"
#include "game/core/config/game_config.h"
#include "game/core/util/vector3b.h"
#include "game/tables/expedition_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/smooth_progress_bar.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <algorithm>
#include <numeric>

DESCRIBE(BattlePvp2Manager)
{
    OPTIONAL_FIELDS(m_AttackUnitPrefab, m_DefendUnitPrefab, m_FaceIconPrefab, m_CurTeamIconPos, m_EnemyTeamIconPos,
                    m_CurScrollRect, m_EnemyScrollRect, m_BlueTeamName, m_RedTeamName, m_BlueCurBP, m_RedCurBP,
                    m_FastForwardText, m_BlueCurBPBar, m_RedCurBPBar, m_PvpResultPanel, m_ExpeditionResultPanel,
                    m_GuildWarResultPanel, m_UIControls);
    OPERATIONS(OnSkipBtnPressed, OnFastForwardBtnPressed, OnCurTeamLeftBtnPress, OnCurTeamRightBtnPress,
               OnEnemyTeamLeftBtnPress, OnEnemyTeamRightBtnPress);
}

// ---- the two sides

bool BattlePvp2Manager::TeamSlot::isUnitLiving() const { return Unit::isAlive(m_SlotUnit); }

// A slot counts as free once m_SlotUnit is null, which the death handler sees to at once, while
// the body still lies there. Returns null if the field is full.
BattlePvp2Manager::TeamSlot* BattlePvp2Manager::PvpTeam::freeSlot()
{
    const auto slot = std::ranges::find_if(m_Slots, [](const TeamSlot& slot) { return !slot.m_SlotUnit; });
    return slot == m_Slots.end() ? nullptr : &*slot;
}

bool BattlePvp2Manager::PvpTeam::isAnybodyLiving() const
{
    return std::ranges::any_of(m_Slots, &TeamSlot::isUnitLiving);
}

// Needs m_MaxBattlePoint to be set before. With 700 of 1000 points left the text is "700/1000"; a
// maximum below 1 leaves the bar at 0.
void BattlePvp2Manager::PvpTeam::setTotalBattlePoint(int battlePoint)
{
    m_TotalBattlePoint = battlePoint;
    write(m_CurBPText, format("{0}/{1}", m_TotalBattlePoint, m_MaxBattlePoint));
    if (m_CurBPBar) m_CurBPBar->setTargetValue(m_MaxBattlePoint < 1 ? 0 : float(m_TotalBattlePoint));
}

// ---- start

void BattlePvp2Manager::started()
{
    write(m_FastForwardText, say(UIText::SPEED, 1));
    state().battleStageInfo = nullptr;
    state().battleUnitArray.clear();
    state().battleAIUnitArray.clear();
    // The record has to be there before CreateTeamMembers reads it, and the subscription below is
    // made before the base class starts, so the event can't be missed.
    takeRecord();
    for (const Ref<SceneObject>& control : m_UIControls) show(control, false);
    battleStartEvent.add(this, &BattlePvp2Manager::onBattleStart);
    BattleManager::started();
    // Nobody has to touch the screen during this battle, so it would otherwise go dark.
    // ShowExitPanel and DestroyTeamMember both give the setting back.
    device().screenSleep = Device::NEVER_SLEEPS;
}

// The result that the server has sent, from the screen that started the battle.
void BattlePvp2Manager::takeRecord()
{
    // std::exchange takes the record out of the shared state, so the next battle doesn't show it
    // again. The first record found wins, and at most one of the two flags is set, which later
    // picks the result panel.
    if (state().PvpShowBattleResult) {
        m_BattleResult = std::exchange(state().PvpShowBattleResult, nullptr);
    } else if (state().ExpeditionAttackResult) {
        m_BattleResult = std::exchange(state().ExpeditionAttackResult, nullptr);
        m_RevengeID = std::exchange(state().RevengeExpeditonID, 0);
        state().SelectExpeditonStrikeTarget = 0;
        state().ExpeditionStrikeUnitList.clear();
        m_IsExpeditionBattle = true;
    } else if (state().GuildWarResult) {
        m_BattleResult = std::exchange(state().GuildWarResult, nullptr);
        m_IsGuildWar = true;
    } else {
        // Without a record a sample battle is shown, with the fourth attacker also added to the
        // defenders. The sample must therefore have at least four attackers.
        m_BattleResult = sampleVersusBattle();
        PvpTeamUnitSlot fourth = m_BattleResult->m_AttackTeam.m_TeamList[3];
        m_BattleResult->m_DefendTeam.m_TeamList.push_back(fourth);
    }
}

void BattlePvp2Manager::setUpTeam(PvpTeam& team, PvpTeamDetail& detail, PvpBattleResult::SideFlag side)
{
    const bool attacks = side == PvpBattleResult::SideFlag::ATTACK_TEAM;
    team.m_unitPrefab = attacks ? m_AttackUnitPrefab : m_DefendUnitPrefab;
    team.m_isWinner = m_BattleResult->m_WinSide == side;
    team.m_CurBPText = attacks ? m_BlueCurBP : m_RedCurBP;
    team.m_CurBPBar = attacks ? m_BlueCurBPBar : m_RedCurBPBar;
    // Points into m_BattleResult, as do the entries of m_pvpUnitToFree later. The list must not
    // grow or shrink from here on, or those pointers would dangle.
    team.m_MemberList = &detail.m_TeamList;
    // Adds to the existing value, so a team is to be set up once.
    for (const PvpTeamUnitSlot& member : detail.m_TeamList) team.m_MaxBattlePoint += member.BattlePoint;
    if (team.m_CurBPBar) {
        // The range is set before setTotalBattlePoint gives the bar its first value.
        team.m_CurBPBar->setMinValue(0);
        team.m_CurBPBar->setMaxValue(float(team.m_MaxBattlePoint));
    }
    team.setTotalBattlePoint(team.m_MaxBattlePoint);
    team.m_MemberIconList =
        showTeamFaces(detail.m_TeamList, m_FaceIconPrefab, attacks ? m_CurTeamIconPos : m_EnemyTeamIconPos);
    write(attacks ? m_BlueTeamName : m_RedTeamName, literalText(detail.PlayerName));
}

// Start positions are map objects with side and place in their names, such as "S1P3".
void BattlePvp2Manager::placeSlots()
{
    constexpr float BETWEEN = 3, ABOVE_GROUND = 0.05f;
    for (int i = 0; i < TEAM_MEMBER_ON_FIELD; ++i) {
        // Default rows for maps without named points: slot 2 lies at x = 6, with the attackers at
        // z = -3 and the defenders at z = 3, turned by 180 degrees.
        m_AttackTeam.m_Slots[size_t(i)] = {{BETWEEN * float(i), ABOVE_GROUND, -BETWEEN}, 0, nullptr};
        m_DefendTeam.m_Slots[size_t(i)] = {{BETWEEN * float(i), ABOVE_GROUND, BETWEEN}, 180, nullptr};
    }
    if (!m_EnemySpawnerRoot) return;
    for (const Ref<EnemySpawnPoint>& point : m_EnemySpawnerRoot->SpawnPoints()) {
        constexpr const char* DIGITS = "0123456789";
        const std::string& name = point->object().name();
        const size_t side = name.find_first_of(DIGITS);
        // Without a first digit, place becomes npos as well, so one test below covers both cases.
        const size_t place = side == std::string::npos ? side : name.find_first_of(DIGITS, side + 1);
        // Keeps the slot index within bounds. "S1P3" has side '1' and place '3', which is slot 2
        // of the attackers. Single digits are read, so "S1P12" would count as place 1.
        if (place == std::string::npos || name[side] < '1' || name[side] > '2' || name[place] < '1' ||
            name[place] > '0' + TEAM_MEMBER_ON_FIELD)
            continue;
        TeamSlot& slot = (name[side] == '1' ? m_AttackTeam : m_DefendTeam).m_Slots[size_t(name[place] - '1')];
        slot.m_StartPos = point->object().position();
        slot.m_StartEulerY = anglesOf(point->object().rotation()).y;
    }
}

// Loads and creates one member at a time until the slots are full or the team is used up. A member
// that fails takes no slot, so the next one gets its chance.
Task BattlePvp2Manager::CreateTeamMembers()
{
    setUpTeam(m_AttackTeam, m_BattleResult->m_AttackTeam, PvpBattleResult::SideFlag::ATTACK_TEAM);
    setUpTeam(m_DefendTeam, m_BattleResult->m_DefendTeam, PvpBattleResult::SideFlag::DEFEND_TEAM);
    placeSlots();
    for (PvpTeam* team : {&m_AttackTeam, &m_DefendTeam})
        while (team->freeSlot() && team->m_MemberCreated < team->memberCount()) {
            co_await LoadNextTeamMembersRes(team, 1, 0);
            CreateTeamUnit(*team, team->m_MemberCreated, false);
        }
    // Waits for all of them, so that they appear in the same frame.
    for (PvpTeam* team : {&m_AttackTeam, &m_DefendTeam})
        for (TeamSlot& slot : team->m_Slots)
            while (slot.m_SlotUnit && !slot.m_SlotUnit->OnStartDone()) co_await nextFrame();
    for (PvpTeam* team : {&m_AttackTeam, &m_DefendTeam})
        for (TeamSlot& slot : team->m_Slots)
            if (slot.m_SlotUnit) slot.m_SlotUnit->object().setOn(true);
    UnitAIEnable(false);
    co_await Resources::unloadUnused();
}

void BattlePvp2Manager::onBattleStart()
{
    for (const Ref<SceneObject>& control : m_UIControls) show(control, true);
    for (PvpTeam* team : {&m_AttackTeam, &m_DefendTeam}) {
        start(LoadNextTeamMembersRes(team, team->memberCount() - team->m_MemberResLoaded, LOAD_MEMBER_INTERVAL));
        // If none of the first members could be created, there will be no death to call the next
        // one, so the chain is started here.
        if (!team->isAnybodyLiving()) onSideThinned(*team);
    }
}

// ---- who comes

Task BattlePvp2Manager::LoadNextTeamMembersRes(PvpTeam* team, int memberCount, double interval)
{
    // Never goes past the end of the team, even if more members are asked for.
    const int end = std::min(team->m_MemberResLoaded + memberCount, team->memberCount());
    // The starts follow a timetable, so loading time isn't added to the interval: with an interval
    // of 2 and loads of 1.5 seconds, they begin after 2 and 4 seconds. A load that takes longer
    // than the interval lets the next begin at once, as does an interval of 0.
    double next = clocks().game() + interval;
    for (int i = team->m_MemberResLoaded; i < end; ++i) {
        if (const double wait = next - clocks().game(); wait > 0) co_await seconds(wait);
        next += interval;
        PvpTeamUnitSlot& member = (*team->m_MemberList)[size_t(i)];
        m_pvpUnitToFree.push_back(&member);
        // Counts loads that have begun, not finished ones, so WaitCreateNextUnit still has to ask
        // the member itself.
        team->m_MemberResLoaded = std::max(team->m_MemberResLoaded, i + 1);
        co_await member.loadRes();
    }
}

// Returns null if the member can't appear. Its points are then already taken off, and the caller
// has to see to the next one.
Unit* BattlePvp2Manager::CreateTeamUnit(PvpTeam& team, int memberIndex, bool activeUnitFlag)
{
    constexpr float WHOLE_DAY = 86400;
    PvpTeamUnitSlot& member = (*team.m_MemberList)[size_t(memberIndex)];
    team.m_MemberCreated = std::max(team.m_MemberCreated, memberIndex + 1);
    // m_MemberCreated is raised as soon as a member is reserved, this count only when its turn is
    // carried out. With 5 members reserved and 4 carried out, the side isn't beaten yet, even if
    // nobody is on the field.
    ++team.m_MemberCreateCount;
    const auto record = std::make_shared<NetUnitInfo>();
    record->CharInfoId = member.CharInfoId;
    record->Level = member.Level;
    record->Star = member.Star;
    record->Quality = member.Quality;
    if (!team.m_unitPrefab || !record->charInfo() || !member.isLoadResSuccess()) {
        passOver(team, memberIndex);
        return nullptr;
    }

    // Not tested for null: both callers make sure of a free slot first.
    TeamSlot& slot = *team.freeSlot();
    Unit& unit = SceneObject::copy(*team.m_unitPrefab, slot.m_StartPos, Vector3B::EulerYQuaternion(slot.m_StartEulerY));
    Pvp2AttribCPN& attrib = *unit.get<Pvp2AttribCPN>();
    attrib.charUnitInfo = record;
    // An id of 0 means that the member has no pilot.
    if (member.PilotInfoId) {
        attrib.charPilotInfo = std::make_shared<NetPilotInfo>();
        attrib.charPilotInfo->PilotInfoId = member.PilotInfoId;
        attrib.charPilotInfo->Star = member.PilotStar;
    }
    attrib.pvpTeamMember = {m_BattleResult, &member};
    if (!activeUnitFlag) unit.setInactiveOnStartDone();
    slot.m_SlotUnit = &unit;
    // Lasts a whole day of 86400 seconds, so it doesn't run out during a battle.
    unit.addPainlessTime(WHOLE_DAY);
    // The help depends on how many members are left, this one included: in a team of 6, index 2
    // leaves 4 and gets the stronger help, and index 5 is the last one and gets the most.
    if (team.m_isWinner) CheatOnUnitCreate(unit, team, memberIndex);
    // team and slot are captured by reference, which works because they are parts of this manager.
    // The slot is emptied before onSideThinned, which would otherwise find no room for the next
    // unit; the body is removed 2 seconds later.
    unit.dieEvent.add(this, [this, &team, &slot, &unit, memberIndex](IAttacker*) {
        constexpr double GONE_AFTER = 2;
        unit.object().destroy(GONE_AFTER);
        slot.m_SlotUnit = nullptr;
        passOver(team, memberIndex);
        onSideThinned(team);
    });
    return &unit;
}

// Dead, or not loadable.
void BattlePvp2Manager::passOver(PvpTeam& team, int memberIndex)
{
    // The list of icons may be shorter than the team, so the index is tested.
    if (size_t(memberIndex) < team.m_MemberIconList.size()) team.m_MemberIconList[size_t(memberIndex)]->setDead(true);
    team.setTotalBattlePoint(team.m_TotalBattlePoint - (*team.m_MemberList)[size_t(memberIndex)].BattlePoint);
}

// Compares the number carried out, not the number reserved. While a reserved member is still on
// its way, the extra task started here ends at once and the battle goes on.
void BattlePvp2Manager::onSideThinned(PvpTeam& team)
{
    if (team.m_MemberCreateCount < team.memberCount())
        start(WaitCreateNextUnit(&team));
    else if (!team.isAnybodyLiving())
        start(CheckBattleEnd());
}

Task BattlePvp2Manager::WaitCreateNextUnit(PvpTeam* team)
{
    constexpr float PROTECTED_FOR = 1;
    if (team->m_MemberCreated >= team->memberCount()) co_return;
    // Reserved before the first wait, so two deaths in the same frame call two different members.
    const int memberIndex = team->m_MemberCreated++;
    if (memberIndex >= team->m_MemberResLoaded) co_await nextFrame();
    const PvpTeamUnitSlot& member = (*team->m_MemberList)[size_t(memberIndex)];
    while (!member.isLoadResFinish() || !team->freeSlot()) co_await nextFrame();
    // A newcomer is protected for a second. A failed one will never die and so never call its
    // successor, hence the direct call to onSideThinned.
    if (Unit* unit = CreateTeamUnit(*team, memberIndex, true))
        unit->addProtectFurtherDamage(PROTECTED_FOR);
    else
        onSideThinned(*team);
}

// ---- the end

Task BattlePvp2Manager::CheckBattleEnd()
{
    // Counted in game time from the start of this task, including the first second. After that
    // time the end comes even if a unit is still in the middle of an action.
    constexpr double LONGEST_WAIT = 10;
    const double begin = clocks().game();
    co_await seconds(1);
    const auto isAnybodyBusy = [this] {
        for (const PvpTeam* team : {&m_AttackTeam, &m_DefendTeam})
            for (const TeamSlot& slot : team->m_Slots)
                if (slot.m_SlotUnit && !slot.m_SlotUnit->isAcceptingAction()) return true;
        return false;
    };
    // A pause holds the loop whatever the time says, so the result doesn't appear over a paused
    // battle.
    while (m_GameState == BattleState::PAUSED ||
           (clocks().game() - begin < LONGEST_WAIT && isRunning() && isAnybodyBusy()))
        co_await nextFrame();
    co_await seconds(1);
    while (m_GameState == BattleState::PAUSED) co_await nextFrame();
    // The battle may have ended in the meantime, and the panel must not come a second time.
    if (isRunning()) ShowExitPanel();
}

void BattlePvp2Manager::ShowExitPanel()
{
    const bool isWin = m_BattleResult->m_WinSide == PvpBattleResult::SideFlag::ATTACK_TEAM;
    // Stops the loading and the arrival of further units, as well as a CheckBattleEnd that is
    // still waiting when the skip button is pressed.
    stopAllTasks();
    // Takes back the fast-forward, so the result screen runs at normal speed.
    clocks().setScale(1);
    device().screenSleep = Device::AS_THE_SYSTEM_SAYS;
    for (PvpTeam* team : {&m_AttackTeam, &m_DefendTeam})
        for (TeamSlot& slot : team->m_Slots)
            if (slot.isUnitLiving() && slot.m_SlotUnit->unitControllerComponent)
                slot.m_SlotUnit->unitControllerComponent->setEnabled(false);
    endAs(isWin ? BattleState::WINNING : BattleState::LOSING);
    playSound(isWin ? m_WinningAudioClip : m_LosingAudioClip);

    VersusEnd end{.isWin = isWin,
                  .rank = m_BattleResult->NewRank,
                  .rankDifference = m_BattleResult->RankDifference,
                  .team = m_BattleResult->m_AttackTeam.m_TeamList};
    if (m_IsGuildWar) {
        if (m_GuildWarResultPanel) m_GuildWarResultPanel->ShowEnd(end);
    } else if (m_IsExpeditionBattle) {
        if (m_ExpeditionResultPanel) showExpeditionResult(end);
        // Cleared after showExpeditionResult has read it, and also if there is no panel.
        state().battleRecord = nullptr;
    } else if (m_PvpResultPanel) {
        m_PvpResultPanel->ShowEnd(end);
    }
}

static std::vector<ResourceData> cashAndExp(int cash, int exp)
{
    return {{.ResourceType = "CASH", .Qty = cash}, {.ResourceType = "EXP", .Qty = exp}};
}

// end receives pointers to local vectors, so ShowEnd has to be called in here, while they exist. A
// win shows the record's rewards, a lost revenge an empty list, and another defeat no list at all.
void BattlePvp2Manager::showExpeditionResult(VersusEnd& end)
{
    const auto record = std::dynamic_pointer_cast<ExpeditionStrikeBattleResult>(state().battleRecord);
    end.isRevenge = record && record->isRevenge;
    std::vector<ResourceData> rewards, savedRewards;
    if (record && (end.isWin || end.isRevenge)) {
        if (end.isWin) rewards = cashAndExp(record->rewardCash, record->rewardExp);
        end.rewards = &rewards;
        // Looked up only for a revenge with an id of at least 1; otherwise end.saved is left
        // unset.
        const ExpeditionInfo* saved =
            end.isRevenge && m_RevengeID >= 1 ? StaticResManager::GetInfoByID<ExpeditionInfo>(m_RevengeID) : nullptr;
        if (saved) {
            savedRewards = cashAndExp(GameConfig::GetExpeditionStrikeGCoin(saved->rewardCash),
                                      GameConfig::GetExpeditionStrikeExp(saved->rewardExp));
            end.saved = &savedRewards;
        }
    }
    m_ExpeditionResultPanel->ShowEnd(end);
}

// Frees each member whose loading was begun, finished or not. The screen setting is given back
// here too, for a battle left without the result panel.
void BattlePvp2Manager::DestroyTeamMember()
{
    for (PvpTeamUnitSlot* member : std::exchange(m_pvpUnitToFree, {})) member->freeRes();
    device().screenSleep = Device::AS_THE_SYSTEM_SAYS;
}

// ---- buttons

bool BattlePvp2Manager::needVip(int level)
{
    if (player().VipLevel >= level) return true;
    popups().Confirm(say(PopupText::VIP_NEEDED, level));
    return false;
}

void BattlePvp2Manager::OnSkipBtnPressed()
{
    if (needVip(GameConfig::VIP_SKIP_PVP_FIGHT)) ShowExitPanel();
}

void BattlePvp2Manager::OnFastForwardBtnPressed()
{
    constexpr double FAST = 1.5;
    if (!needVip(GameConfig::VIP_FAST_FORWARD_LEVEL)) return;
    // The clock itself holds the state, so the button needs no flag of its own. The label says 2
    // while the real factor is 1.5.
    const bool wasFast = clocks().scale() > 1;
    clocks().setScale(wasFast ? 1 : FAST);
    write(m_FastForwardText, say(UIText::SPEED, wasFast ? 1 : 2));
}

void BattlePvp2Manager::scroll(const Ref<UIScrollView>& view, float step)
{
    if (view) view->setPosition(view->position() + Vector2(step, 0));
}
