/*
 * Brings the player's units and guests into the scene, passes control from one team member to
 * another, and reacts to their hits, skills and deaths. CreateTeamMembers loads and copies the
 * units, joinTeam subscribes to their events, and CreateGuestUnit adds companions, which stay out
 * of m_PlayerTeam. Switching goes through SwitchControlPlayer, which either refuses without a
 * change or replaces m_ControlUnit; the retrying tasks repeat it frame by frame, and a death leads
 * to it through a delayed ForceSwitchPlayer. Loaded records are noted in the ToFree lists, which
 * DestroyTeamMember empties.
 */
#include "engine/math/rotation.h"
#include "engine/navigation/ground.h"
#include "engine/scene/resources.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/util/vector3b.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/npc_ai_info.h"
#include "game/tables/units/unit_info.h"

static constexpr float BACKWARDS = 180; // the team looks away from the start marker

// ---- who comes

BattleManager::StartPlace BattleManager::startPlace(int player) const
{
    constexpr float APART = 2.5f;
    const Ref<StageInfo> stage = state().battleStageInfo;
    StartPlace place{object().position(), anglesOf(object().rotation()).y};
    // The stage's object replaces the position, while its yaw is added to the manager's: 90 here
    // and 30 there give 120.
    if (stage) place = {stage->object().position(), place.yaw + anglesOf(stage->object().rotation()).y};
    // Player 4 stands 2 * 2.5 = 5 units to one side and player 5 equally far to the other. Numbers
    // 0 and 1 both give step 0, the middle.
    const int step = player % 2 ? -(player / 2) : player / 2; // 0, 1, -1, 2, -2 from the first on
    const Vector3 beside = place.position + Vector3B::EulerYVector(place.yaw + 90) * (APART * float(step));
    Vector3 edge, back;
    // If the ground is cut between the middle and the wanted place, the unit stands at the edge
    // instead. Step 0 has no distance to test.
    place.position = step && Ground::isCut(place.position, beside, edge, back) ? edge : beside;
    return place;
}

// Noted before loading, so that the resources are released at the end even if loading fails.
Task BattleManager::LoadForBattle(std::shared_ptr<NetUnitInfo> unit, std::shared_ptr<NetPilotInfo> pilot)
{
    m_UnitToFree.push_back(unit);
    co_await unit->loadRes();
    // A unit may come without a pilot. After a failed unit the pilot is neither loaded nor noted,
    // so m_PilotToFree holds just those whose loading was begun.
    if (!unit->isLoadResSuccess() || !pilot || !pilot->pilotInfo()) co_return;
    m_PilotToFree.push_back(pilot);
    co_await pilot->loadRes();
}

// Runs over many frames: first the units, then the guests, then a wait until the units have
// started, and last the ships. A member without table data or with failed resources is left out,
// so an index in m_PlayerTeam can differ from the one in battleUnitArray.
Task BattleManager::CreateTeamMembers()
{
    const RuntimeDataManager& setUp = state();
    const StartPlace place = startPlace();
    std::shared_ptr<NetShipCaptainInfo> captain;
    if (!setUp.battleShipArray.empty() && setUp.battleShipArray[0] && InventoryNet::I())
        captain = account().GetShipCaptainInfo(setUp.battleShipArray[0]->EquippedShipCaptainInfoId);

    // Loops over a copy, since the task is suspended while loading and a change of battleUnitArray
    // in between would invalidate the iteration.
    for (const RuntimeDataManager::BattleUnitInfo& member : std::vector(setUp.battleUnitArray)) {
        if (!member.m_UnitInfo || !member.m_UnitInfo->charInfo()) continue;
        co_await LoadForBattle(member.m_UnitInfo, member.m_PilotInfo);
        if (!member.m_UnitInfo->isLoadResSuccess()) continue;
        Unit& unit =
            SceneObject::copy(*m_PlayerUnitPrefab, place.position, Vector3B::EulerYQuaternion(place.yaw + BACKWARDS));
        CharAttribCPN& attrib = *unit.get<CharAttribCPN>();
        attrib.charUnitInfo = member.m_UnitInfo;
        attrib.charPilotInfo = member.m_PilotInfo;
        attrib.shipCaptainInfo = captain;
        if (setUp.battleUnitAttribBonus) attrib.unitAttribBonus = *setUp.battleUnitAttribBonus;
        attrib.skillUsedEvent.add(this, &BattleManager::OnPlayerSkillUsed);
        joinTeam(unit);
    }
    m_IsTeamEmpty = m_PlayerTeam->empty();
    co_await CreateGuestUnit();
    for (const Ref<Unit>& unit : std::vector(*m_PlayerTeam)) {
        if (unit) unit->attrib().setModifierVectorOutdate();
        while (unit && !unit->OnStartDone()) co_await endOfFrame();
    }
    for (const std::shared_ptr<NetShipInfo>& ship : std::vector(setUp.battleShipArray)) {
        if (!ship || !ship->shipInfo()) continue;
        m_ShipToFree.push_back(ship);
        co_await ship->loadRes();
    }
    // The handler belongs to Unit as a whole and captures this manager, so DestroyTeamMember has
    // to clear it.
    Unit::summonNPCHandler() = [this](SummonNPCParam& param, int sideId, bool isNPCAttrib, int level, float lifeTime,
                                      const Vector3& position, float eulerY) {
        SummonNPC(param, sideId, isNPCAttrib, level, lifeTime, position, eulerY);
    };
    co_await Resources::unloadUnused();
}

// The unit is to be inactive once it has started; SwitchControlPlayer turns it on when its turn
// comes and turns the previous one off.
void BattleManager::joinTeam(Unit& unit)
{
    unit.team = m_PlayerTeam;
    unit.killEvent.add(this, &BattleManager::OnPlayerKill);
    unit.damageHitEvent.add(this, &BattleManager::OnPlayerMakeDamage);
    unit.beingHitEvent.add(this, &BattleManager::OnPlayerBeingHit);
    unit.dieEvent.add(this, &BattleManager::OnPlayerDie);
    m_PlayerTeam->push_back(&unit);
    unit.setInactiveOnStartDone();
}

Task BattleManager::CreateGuestUnit()
{
    constexpr float ABOVE_GROUND = 0.05f;
    const std::vector<RuntimeDataManager::BattleUnitInfo> guests = state().battleAIUnitArray;
    int number = guests.size() > 1 ? 1 : 0; // a single one stands behind the player, others at his sides
    for (const RuntimeDataManager::BattleUnitInfo& guest : guests) {
        // Counted up before the checks, so a guest who can't come leaves a gap and the others keep
        // their places. Two guests get numbers 2 and 3, which startPlace turns into steps 1 and
        // -1; a single one gets 1 and so step 0.
        const StartPlace place = startPlace(++number);
        if (!guest.m_UnitInfo || !guest.m_UnitInfo->charInfo()) continue;
        co_await LoadForBattle(guest.m_UnitInfo);
        if (!guest.m_UnitInfo->isLoadResSuccess()) continue;
        const float reach = 2 * guest.m_UnitInfo->charInfo()->bodyRadius;
        const bool isLate = m_GameState > BattleState::STARTING;
        // Along the marker's yaw is behind the unit, which is turned by BACKWARDS. A bodyRadius of
        // 0.5 gives a distance of 1.
        Vector3 position = place.position + Vector3B::EulerYVector(place.yaw) * reach;
        // The controlled unit may have left the start place long ago, so a late guest appears
        // where it is now.
        if (isLate && m_ControlUnit) position = m_ControlUnit->object().position();
        Ground::nearest(position, reach, position);
        Unit& unit = SceneObject::copy(*m_GuestUnitPrefab, position + UP * ABOVE_GROUND,
                                       Vector3B::EulerYQuaternion(place.yaw + BACKWARDS));
        CharAttribCPN& attrib = *unit.get<CharAttribCPN>();
        attrib.charUnitInfo = guest.m_UnitInfo;
        attrib.charPilotInfo = guest.m_PilotInfo;
        if (NPCAiInfo* temper = unit.get<NPCAiInfo>())
            temper->paraRec.disperseMoveDisable = guests.size() < 2; // a single guest stays close to the player
        // Guests report their kills alone. Their own hits and deaths don't reach the player's
        // counters or the decision that the battle is lost.
        unit.killEvent.add(this, &BattleManager::OnPlayerKill);
        m_GuestUnits.push_back(&unit);
        // At the start takeControl tells the guests whom to follow. Later there may be no further
        // switch, so the event is raised with the same unit as old and new, and the guest gets its
        // leader here.
        if (!isLate) continue;
        controlUnitChangedEvent(m_ControlUnit.get(), m_ControlUnit.get());
        if (unit.unitControllerComponent) unit.unitControllerComponent->setFollowUnit(m_ControlUnit.get());
    }
}

// std::exchange empties each list before its entries are destroyed or freed, so a second call
// finds nothing to do. The units go before the resources they were made from.
void BattleManager::DestroyTeamMember()
{
    m_ControlUnit = nullptr;
    const auto destroyAll = [](std::vector<Ref<Unit>>& units) {
        for (const Ref<Unit>& unit : std::exchange(units, {}))
            if (unit) unit->object().destroy();
    };
    if (m_PlayerTeam) destroyAll(*m_PlayerTeam); // null if the battle has not begun
    destroyAll(m_GuestUnits);
    Unit::summonNPCHandler() = nullptr;
    const auto giveBack = [](auto& records) {
        for (const auto& record : std::exchange(records, {})) record->freeRes();
    };
    giveBack(m_UnitToFree);
    giveBack(m_PilotToFree);
    giveBack(m_ShipToFree);
}

// ---- control

static bool canHandOver(const Unit& unit, bool ignoreDyingFinish)
{
    // Disabled control refuses even for a dying unit, whatever ignoreDyingFinish says, which is
    // why ForceSwitchPlayer has to be able to try again.
    if (unit.ControlDisabled()) return false;
    switch (unit.LatestActionEnum()) {
    case ActionEnum::IDLE:
    case ActionEnum::WALK:
    case ActionEnum::RUN: return true;
    case ActionEnum::DIE: return ignoreDyingFinish || unit.isDyingFinish();
    default: return false;
    }
}

// Returns false and changes nothing if the index is out of range, the current unit can't hand
// over, or the wanted one is dead or already in control. Without a current unit, changeOver and
// the effect are left out. The old unit is switched off last, after its place and controller state
// have been read.
bool BattleManager::SwitchControlPlayer(int index, bool ignoreDyinyFinish)
{
    if (index < 0 || index >= int(m_PlayerTeam->size())) return false;
    Unit* oldUnit = m_ControlUnit.get();
    if (oldUnit && !canHandOver(*oldUnit, ignoreDyinyFinish)) return false;
    const Ref<Unit> newUnit = (*m_PlayerTeam)[size_t(index)];
    if (!Unit::isAlive(newUnit) || newUnit == oldUnit) return false;

    newUnit->object().setOn(true);
    if (oldUnit) changeOver(oldUnit, *newUnit);
    newUnit->clearBufferedAction();
    newUnit->setPendingAction(ActionEnum::IDLE);
    newUnit->setMoveVelocity(Vector3(0));
    m_ControlUnit = newUnit;
    if (oldUnit) {
        showSwitchEffect(*newUnit);
        oldUnit->object().setOn(false);
    }
    takeControl(*newUnit);
    controlUnitChangedEvent(oldUnit, newUnit.get());
    // Switches outside the running phase don't count for the missions.
    if (isRunning()) {
        ++m_PlayerSwitchCount;
        UpdateMissionTipsObj();
    }
    // A living unit is in control now, so a forced switch still waiting after a death is no longer
    // wanted.
    cancelCalls(&BattleManager::ForceSwitchPlayer);
    return true;
}

static UnitPlayer* handsOf(const Ref<Unit>& unit)
{
    return unit ? dynamic_cast<UnitPlayer*>(unit->unitControllerComponent.get()) : nullptr;
}

void BattleManager::changeOver(Unit* oldUnit, Unit& newUnit)
{
    // The controller state passes over only if both units have a UnitPlayer; position and rotation
    // do so in either case.
    const UnitPlayer* before = handsOf(oldUnit);
    if (UnitPlayer* hands = handsOf(&newUnit); hands && before) hands->takeOver(*before);
    newUnit.object().setPosition(oldUnit->object().position());
    newUnit.object().setRotation(oldUnit->object().rotation());
    IAttackedStatic::notifyReplaceTarget(*oldUnit, newUnit);
}

void BattleManager::takeControl(Unit& newUnit)
{
    for (const Ref<Unit>& guest : GuestTeamList())
        if (guest && guest->unitControllerComponent) guest->unitControllerComponent->setFollowUnit(&newUnit);
    UnitPlayer* hands = handsOf(&newUnit);
    if (!hands) return;
    hands->InitBattleSceneObject(true);
    // Cleared first, as the unit may hold a handler from an earlier turn. A team of one gets none,
    // having nobody to change to.
    hands->switchPlayerHandler = nullptr;
    if (m_PlayerTeam->size() > 1) hands->switchPlayerHandler = [this] { return AIPlayerRequestSwitchControlPlayer(); };
}

void BattleManager::showSwitchEffect(Unit& unit)
{
    if (!m_SwitchPlayerEffectPrefab) return;
    SceneObject::copy(*m_SwitchPlayerEffectPrefab, unit.object().position(), unit.object().rotation())
        .setParent(&unit.object(), Keep::WORLD);
}

void BattleManager::SwitchControlPlayerRetrying(int index) { start(RetrySwitch(index)); }

// Tries the same index once a frame and asks the leaving unit to make way in between. Gives up if
// that unit dies, control goes elsewhere, the battle stops running or the wanted unit is not
// available.
Task BattleManager::RetrySwitch(int index)
{
    const Ref<Unit> leaving = m_ControlUnit;
    while (!SwitchControlPlayer(index, false)) {
        if (m_ControlUnit != leaving || !Unit::isAlive(leaving) || !isRunning()) co_return;
        if (index < 0 || index >= int(m_PlayerTeam->size())) co_return;
        const Ref<Unit> wished = (*m_PlayerTeam)[size_t(index)];
        if (wished == leaving || !Unit::isAlive(wished)) co_return;
        if (UnitPlayer* hands = handsOf(leaving)) hands->makeWay();
        co_await nextFrame();
        // Tested again after the wait, because the loop condition switches at once and would
        // override a change of control made in the meantime.
        if (m_ControlUnit != leaving || !Unit::isAlive(leaving) || !isRunning()) co_return;
    }
}

bool BattleManager::SwitchNextControlPlayer(int increment)
{
    const int size = int(m_PlayerTeam->size());
    int index = int(std::ranges::find(*m_PlayerTeam, m_ControlUnit) - m_PlayerTeam->begin());
    for (int tries = 1; tries < size; ++tries) {
        // A remainder can be negative in C++, so size is added and the remainder taken again: from
        // index 0 with increment -1 and size 3, -1 becomes 2.
        index = ((index + increment) % size + size) % size;
        if (SwitchControlPlayer(index, false)) return true;
    }
    return false;
}

void BattleManager::SwitchNextControlPlayerRetrying(int increment) { start(RetrySwitchNext(increment)); }

Task BattleManager::RetrySwitchNext(int increment)
{
    const Ref<Unit> leaving = m_ControlUnit;
    const auto isOther = [&leaving](const Ref<Unit>& unit) { return Unit::isAlive(unit) && unit != leaving; };
    while (!SwitchNextControlPlayer(increment)) {
        // With nobody else alive, waiting can't help. Otherwise the leaving unit may be able to
        // hand over in a later frame.
        if (std::ranges::none_of(*m_PlayerTeam, isOther)) co_return;
        if (UnitPlayer* hands = handsOf(leaving)) hands->makeWay();
        co_await nextFrame();
        if (m_ControlUnit != leaving || !Unit::isAlive(leaving) || !isRunning()) co_return;
    }
}

bool BattleManager::AIPlayerRequestSwitchControlPlayer() { return isRunning() && SwitchNextControlPlayer(1); }

// ---- what happens to them

bool BattleManager::isAnyPlayerAlive() const { return std::ranges::any_of(*m_PlayerTeam, Unit::isAlive); }

// With a survivor, the next unit takes over after 2.5 seconds unless a successful switch cancels
// the call before. With nobody left the battle is lost, unless continueWhenAllPlayerDie keeps it
// open.
void BattleManager::OnPlayerDie(IAttacker*)
{
    constexpr double UNTIL_NEXT_ONE = 2.5;
    if (!isUndecided()) return;
    if (isAnyPlayerAlive())
        callLater(&BattleManager::ForceSwitchPlayer, UNTIL_NEXT_ONE);
    else if (!continueWhenAllPlayerDie)
        start(Decide(false));
}

// Takes the first living member in team order that can be switched to, without waiting for the
// death to be played out, and protects it for a while. If none can be taken yet, it calls itself
// again after half a second while the battle is undecided.
void BattleManager::ForceSwitchPlayer()
{
    constexpr double TRY_AGAIN = 0.5; // a frozen unit can't be exchanged yet
    if (Unit::isAlive(m_ControlUnit)) return;
    for (int i = 0; i < int(m_PlayerTeam->size()); ++i) {
        if (!Unit::isAlive((*m_PlayerTeam)[size_t(i)]) || !SwitchControlPlayer(i, true)) continue;
        m_ControlUnit->addProtectFurtherDamage(DIE_TEAMMATE_PROTECT_TIME);
        return;
    }
    if (isUndecided() && isAnyPlayerAlive()) callLater(&BattleManager::ForceSwitchPlayer, TRY_AGAIN);
}

void BattleManager::OnPlayerMakeDamage(int)
{
    if (m_CameraControl) m_CameraControl->CameraShake();
    playerMakeDamageEvent();
}

void BattleManager::OnPlayerBeingHit(Unit*, AttackDamageEventArgs* damageArgs)
{
    if (m_CameraControl && damageArgs->attackHitData && damageArgs->attackHitData->playHitGroundEffect)
        m_CameraControl->CameraVibrate();
    playerBeingHitEvent();
    // Listeners hear of each hit, but the hurt count grows only in a running battle.
    if (!isRunning()) return;
    ++m_PlayerHurtCount;
    UpdateMissionTipsObj();
}

void BattleManager::OnPlayerSkillUsed(SkillInfo* targetSkill, float)
{
    // The costs of level 1 decide what counts, whatever level is in use.
    const SkillLevelInfo* first = targetSkill ? targetSkill->levelInfo(1) : nullptr;
    if (!first) return;
    if (first->spCost != 0) m_PlayerSkillUsed = true;
    if (first->dashPtCost == 0 || !isRunning()) return;
    ++m_PlayerDashCount;
    UpdateMissionTipsObj();
}
