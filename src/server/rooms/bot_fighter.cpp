/*
 * Plays a machine in a room as a player's companion. hear() keeps a picture of the others from the
 * room's messages, step() advances the bot in fixed frames, and tell() reports what it and its
 * enemies do. An enemy that turns to the bot becomes its own (isMine): from then on the bot moves
 * it, strikes with it, takes health from it and reports its death, until it is handed over or
 * somebody else is heard moving it.
 */
#include "server/rooms/bot_fighter.h"

#include "engine/math/rotation.h"
#include "engine/navigation/ground.h"
#include "engine/time/clocks.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/battle/units/actions/action_enum.h"
#include "game/battle/units/room_ids.h"
#include "game/tables/units/unit_info.h"

using enum NLHandlerType;

static constexpr int FRAMES_BETWEEN_STEPS = 11; // a position is sent every so many frames

static bool isBlow(int action)
{
    return action == int(ActionEnum::MELEE_ATTACK) || action == int(ActionEnum::SKILL_ATTACK) ||
           action == int(ActionEnum::SKILL_ATTACK_AI);
}
// Distance on the ground; height doesn't count.
static float away(const Vector3& a, const Vector3& b) { return glm::length(Vector2(a.x - b.x, a.z - b.z)); }

BotFighter::BotFighter(RoomGuest& room, Random& random, const NetUnitInfo& unit, const NetPilotInfo* pilot)
    : m_Room(room), m_Random(random)
{
    const CharInfo& info = *unit.charInfo();
    UnitAttrib strength = unit.GetUnitAttrib();
    // A pilot adds only health here; the power below is the machine's own.
    if (pilot) strength.hpMax += pilot->GetUnitAttrib(&info).hpMax;
    const bool hasWeapon = !info.weaponCategories.empty() && info.weaponCategories[0];
    m_MostHp = m_Self.hp = std::max(1, strength.hpMax);
    m_Power = std::max(strength.phyAtk, strength.spAtk);
    // A moveSpeed of 25 becomes 5 units a second.
    m_Speed = float(strength.moveSpeed) * 0.2f;
    // Long weapons strike from 9 units away, all others and bare hands from 2.6.
    m_Reach = hasWeapon && CharBaseInfo::isLongWeaponType(info.weaponCategories[0]->weaponType) ? 9 : 2.6f;
    m_Combo = hasWeapon ? int(info.weaponCategories[0]->normalAttackSeq.size()) : 1;
}

// ---- what it hears

void BotFighter::hear(const NLMessagePack& pack)
{
    switch (pack.MsgType) {
    case SYS_PLAYER_LEAVE:
        m_Others.erase(pack.Para1);
        // Remembered, because a late action may put the player back among the others; leader() and
        // the handing over then still pass him by.
        m_Gone.insert(pack.Para1);
        return;
    case SYS_GAME_WAVE_START: return getUp();
    case SYS_GAME_WAVE_CLEAR:
        if (isLucky(0.4f)) callOut();
        return;
    // A fallen player is forgotten until his next action with health left.
    case PLAYER_STATUS_SYNC_DEAD:
    case ENEMY_STATUS_SYNC_DEAD: m_Others.erase(pack.Para1); return;
    case ENEMY_STATUS_SPAWN:
        if (const auto* enemy = pack.nested<NLEnemyInfo>()) m_Others[pack.Para1] = {.place = enemy->unitPos};
        return;
    case ENEMY_STATUS_TARGET_CHANGE:
        if (const auto enemy = m_Others.find(pack.Para1); enemy != m_Others.end() && enemy->second.hp > 0) {
            enemy->second.isMine = true;
            enemy->second.mineSince = m_Now;
            // The frame of the change; hearAction() takes actions up to it for old ones.
            enemy->second.mineFrom = pack.FrameIndex;
            tell(pack.Para1, enemy->second, ActionEnum::IDLE); // the sender waits for an answer
        }
        return;
    case UNIT_STATUS_SYNC_ACTION:
        if (const auto* action = pack.nested<NLPendingActionSnapShot>())
            hearAction(pack.Para1, pack.FrameIndex, *action);
        return;
    default: return;
    }
}

// After a beaten wave: what is true then, by its number among the calls of players.
void BotFighter::callOut()
{
    constexpr int MY_SKILL_IS_READY = 8, NICELY_DONE = 10, THANKS = 11;
    // m_UpAt is 0 while the bot stands, so a skill isn't called ready by one lying down.
    const bool isReady = !m_UpAt && m_Now >= m_SkillAt;
    const int call = isLucky(0.5f) ? NICELY_DONE : isReady ? MY_SKILL_IS_READY : THANKS;
    m_Room.say(NLMessagePack(PLAYER_SENT_EMOTION, m_Room.index, call));
}

void BotFighter::hearAction(int id, int frame, const NLPendingActionSnapShot& action)
{
    constexpr float NEAR_BLOW = 4.5f, BLOW = 0.05f;
    constexpr double KEPT = 2, JOINED = 3, ON_ITS_WAY = 1;
    if (id < 1 || (id >= RoomIds::FIRST_TURRET && id < RoomIds::FIRST_ENEMY))
        return;                                                       // turrets and helpers belong to the host
    if (id >= RoomIds::FIRST_ENEMY && !m_Others.contains(id)) return; // a late message about a fallen enemy
    if (action.curHp <= 0) {
        m_Others.erase(id);
        return;
    }
    Machine& machine = m_Others[id];
    // Messages of the former mover may still arrive after the enemy became the bot's. For a
    // second, or if their frame isn't newer than the change, they neither move it nor take it
    // back. Lower health is still accepted, so that no damage is lost.
    if (machine.isMine && (frame <= machine.mineFrom || m_Now - machine.mineSince < ON_ITS_WAY)) {
        machine.hp = std::min(machine.hp, action.curHp);
        return;
    }
    machine.place = action.snapShotPosition();
    machine.hp = action.curHp;
    machine.isMine = false; // somebody else moves it now
    if (id == leader() && isMove(ActionEnum(action.actionEnum))) makeWay(machine.place, action.actionVector());
    if (!isBlow(action.actionEnum)) return;
    if (id >= RoomIds::FIRST_ENEMY) {
        if (away(machine.place, m_Self.place) < NEAR_BLOW) suffer(BLOW);
        return;
    }
    // Enemies turn to whoever strikes them, but not all the time.
    const Vector3 reach = machine.place + rotationAbout(UP, action.actionAngleY) * FORWARD * 2.0f;
    // For 3 seconds the bot goes for this spot too if it sees no enemy itself.
    if (id == leader()) m_Struck = {.place = reach, .busyUntil = m_Now + JOINED};
    // Over a copy, since strike() may erase the enemy.
    for (const auto& [other, enemy] : std::map(m_Others)) {
        if (!enemy.isMine || away(enemy.place, reach) > NEAR_BLOW) continue;
        strike(other);
        // It may have fallen to the blow just now. Otherwise it turns to the striker once the bot
        // has had it for more than 2 seconds, which keeps it from changing sides at every blow.
        if (m_Others.contains(other) && !m_Gone.contains(id) && m_Now - enemy.mineSince > KEPT) handOver(other, id);
    }
}

void BotFighter::makeWay(const Vector3& place, const Vector3& way)
{
    constexpr float CROWDED = 2.5f, ASIDE = 3;
    const Vector3 self = m_Self.place - place, right = glm::cross(UP, way);
    // Only if the bot is close and in front of the leader. A leader with a zero `way` ends here
    // too, before it would be normalized.
    if (away(place, m_Self.place) > CROWDED || glm::dot(self, way) <= 0) return;
    // To the side on which the bot already stands, so that it needn't cross the leader's path.
    const Vector3 side = glm::normalize(right) * (glm::dot(self, right) < 0 ? -ASIDE : ASIDE);
    m_Aside = place + side;
    Ground::nearest(*m_Aside, ASIDE, *m_Aside);
}

void BotFighter::handOver(int id, int player)
{
    Machine& enemy = m_Others[id];
    // Gives the last place and health while the enemy is still the bot's, before the new player
    // takes over.
    tell(id, enemy, ActionEnum::IDLE);
    enemy.isMine = false;
    m_Room.say(NLMessagePack(ENEMY_STATUS_TARGET_CHANGE, id, player));
}

// ---- its health

void BotFighter::suffer(float share)
{
    constexpr float SHORTEST_FALL = 8, LONGEST_FALL = 16;
    if (m_UpAt || isLucky(0.3f)) return; // dodged
    // The share is of full health, give or take half: 0.06 of 1000 costs between 30 and 90.
    m_Self.hp -= int(float(m_MostHp) * share * m_Random.real(0.5f, 1.5f));
    if (m_Self.hp > 0) return;
    m_Self.hp = 0;
    // Any value but 0 means that the bot is down, and says until when.
    m_UpAt = m_Now + m_Random.real(SHORTEST_FALL, LONGEST_FALL);
    tell(m_Room.index, m_Self, ActionEnum::DIE);
    m_Room.say(NLMessagePack(PLAYER_STATUS_SYNC_DEAD, m_Room.index));
    // A fallen bot passes its enemies to the leader; without one it keeps them.
    for (const auto& [id, enemy] : std::map(m_Others))
        if (enemy.isMine && leader()) handOver(id, leader());
}

// Called when the time is up and at each start of a wave. Health is filled in both cases, but only
// a bot that was down and has entered the room reports it.
void BotFighter::getUp()
{
    m_Self.hp = m_MostHp;
    if (std::exchange(m_UpAt, 0) && m_HasCome) tell(m_Room.index, m_Self, ActionEnum::IDLE);
}

// ---- what it does

void BotFighter::step(double seconds)
{
    const double frame = clocks().fixedLength();
    // Whole frames only; the rest waits for the next call. With frames of 0.02 seconds, 0.05 makes
    // two frames and leaves 0.01.
    for (m_Passed += seconds; m_Passed >= frame; m_Passed -= frame) {
        m_Now += frame;
        act(float(frame));
    }
}

void BotFighter::act(float seconds)
{
    constexpr float BESIDE = 3, LEFT_BEHIND = 7, NEAR_ENOUGH = 0.5f;
    const int friendly = leader();
    // The bot appears only once it knows of a leader to stand beside.
    if (!m_HasCome) {
        if (!friendly) return;
        m_HasCome = true;
        m_Self.place = beside(m_Others[friendly].place, BESIDE);
        return tell(m_Room.index, m_Self, ActionEnum::IDLE);
    }
    // Before the checks of its own state, because its enemies go on moving while it lies or is
    // busy.
    for (auto& [id, machine] : m_Others)
        if (machine.isMine) moveEnemy(id, machine, seconds);
    if (m_UpAt && m_Now >= m_UpAt) getUp();
    if (m_UpAt || m_Now < m_Self.busyUntil) return;
    // Making way comes before fighting. walk() returns false on arrival, and the goal is then
    // forgotten.
    if (m_Aside && walk(m_Room.index, m_Self, *m_Aside, NEAR_ENOUGH, m_Speed * seconds)) return;
    m_Aside.reset();

    if (const int enemy = nearestEnemy()) {
        attack(m_Others[enemy].place, seconds);
        // busyUntil had passed when the frame began, so if it lies ahead now, attack() has struck
        // and not just walked. Health is taken only from an enemy that the bot moves itself.
        if (m_Self.busyUntil > m_Now && m_Others[enemy].isMine) strike(enemy);
        return;
    }
    if (m_Now < m_Struck.busyUntil) return attack(m_Struck.place, seconds);
    // Sets out when the leader is more than 7 away but then walks on until it is beside him, so it
    // doesn't stop and start at the limit.
    if (friendly && (m_Self.isWalking || away(m_Others[friendly].place, m_Self.place) > LEFT_BEHIND))
        walk(m_Room.index, m_Self, beside(m_Others[friendly].place, BESIDE), NEAR_ENOUGH, m_Speed * seconds);
}

int BotFighter::leader() const
{
    // The map is sorted by id, so this is the lowest player still present. If the first one found
    // is no player, there is none, and 0 says so.
    const auto first =
        std::ranges::find_if(m_Others, [this](const auto& other) { return !m_Gone.contains(other.first); });
    return first != m_Others.end() && first->first < RoomIds::FIRST_TURRET ? first->first : 0;
}

int BotFighter::nearestEnemy() const
{
    constexpr float IN_SIGHT = 30, TOGETHER = 18;
    const auto friendly = m_Others.find(leader());
    int nearest = 0;
    float least = IN_SIGHT;
    // Enemies have the highest ids, so the search starts where they begin.
    for (auto enemy = m_Others.lower_bound(RoomIds::FIRST_ENEMY); enemy != m_Others.end(); ++enemy) {
        // Enemies far from the leader are left alone, which keeps the bot with him.
        if (friendly != m_Others.end() && away(enemy->second.place, friendly->second.place) > TOGETHER) continue;
        const float distance = away(enemy->second.place, m_Self.place);
        if (distance >= least) continue;
        least = distance;
        nearest = enemy->first;
    }
    return nearest;
}

void BotFighter::attack(const Vector3& place, float seconds)
{
    constexpr float SKILL_LASTS = 1.8f, BLOW_LASTS = 0.55f, NEAR_ENOUGH = 0.5f;
    // Once walking it goes on to its goal. For a reach of 2.6 that lies 2.1 from the target, and
    // stopping within 0.5 of it still leaves the target in reach.
    const bool isFar = m_Self.isWalking || away(place, m_Self.place) > m_Reach;
    if (isFar && walk(m_Room.index, m_Self, beside(place, m_Reach - NEAR_ENOUGH), NEAR_ENOUGH, m_Speed * seconds))
        return;
    const Vector3 towards = place - m_Self.place;
    if (glm::length(towards) > 2 * m_Reach) return; // unreachable
    if (m_Now >= m_SkillAt) {
        m_SkillAt = m_Now + m_Random.real(9, 20);
        m_Self.busyUntil = m_Now + SKILL_LASTS;
        tell(m_Room.index, m_Self, ActionEnum::SKILL_ATTACK, m_Random.whole(0, 3), towards);
    } else {
        // With a combo of 3 the blows are 0, 1, 2 and then 0 again, with a longer pause after the
        // last. A combo of 0 repeats blow 0.
        const bool isLast = m_Blow + 1 >= m_Combo;
        m_Self.busyUntil = m_Now + BLOW_LASTS + (isLast ? m_Random.real(0.3f, 1.2f) : 0);
        tell(m_Room.index, m_Self, ActionEnum::MELEE_ATTACK, m_Blow, towards);
        m_Blow = isLast ? 0 : m_Blow + 1;
    }
}

// Only whoever moves an enemy reports its death.
void BotFighter::strike(int id)
{
    Machine& enemy = m_Others[id];
    enemy.hp -= int(float(m_Power) * m_Random.real(0.3f, 0.6f));
    if (enemy.hp > 0) return;
    // `enemy` refers into the map and mustn't be used after this.
    m_Others.erase(id);
    m_Room.say(NLMessagePack(ENEMY_STATUS_SYNC_DEAD, id));
}

void BotFighter::moveEnemy(int id, Machine& enemy, float seconds)
{
    constexpr float SPEED = 4.5f, REACH = 2.4f, BLOW = 0.06f;
    // As long as it walks it doesn't strike; within 2.4 of the bot it stops and does.
    if (m_Now < enemy.busyUntil || walk(id, enemy, m_Self.place, REACH, SPEED * seconds)) return;
    enemy.busyUntil = m_Now + m_Random.real(1.4f, 3);
    // An enemy doesn't strike a fallen bot, but waits as if it had.
    if (m_UpAt) return;
    tell(id, enemy, ActionEnum::MELEE_ATTACK, 0, m_Self.place - enemy.place);
    suffer(BLOW);
}

Vector3 BotFighter::beside(const Vector3& place, float distance) const
{
    constexpr float APART = 137; // degrees between neighbours; this angle spreads any number of bots evenly
    // Index 1 stands at 137 degrees, 2 at 274 and 3 at 411, which is 51.
    Vector3 spot = place + rotationAbout(UP, APART * float(m_Room.index)) * FORWARD * distance;
    return Ground::nearest(spot, distance, spot), spot;
}

bool BotFighter::walk(int id, Machine& machine, const Vector3& goal, float nearEnough, float way)
{
    constexpr float AT_CORNER = 0.05f;
    std::vector<Vector3> corners;
    // Within nearEnough no corners are sought, and the empty list means arrival. If no path is
    // found, the machine goes straight for the goal.
    if (away(goal, machine.place) > nearEnough && !Ground::path(machine.place, goal, corners)) corners = {goal};
    // Corners where the machine already stands are skipped, which also keeps the distance that is
    // divided by below above 0.
    const auto corner = std::find_if(corners.begin(), corners.end(), [&](const Vector3& corner) {
        return glm::distance(corner, machine.place) > AT_CORNER;
    });
    if (corner == corners.end()) {
        if (machine.isWalking) tell(id, machine, ActionEnum::IDLE);
        return false;
    }
    const Vector3 towards = *corner - machine.place;
    const float distance = glm::length(towards);
    // At most up to the corner, so that a long step doesn't overshoot it.
    machine.place += towards * std::min(1.0f, way / distance);
    const bool isDue = m_Room.frame() - machine.toldAt >= FRAMES_BETWEEN_STEPS;
    // The first step is told at once, later ones only when due. The vector is a speed: a way of
    // 0.1 in a frame of 0.02 seconds is told as 5 a second.
    if (!machine.isWalking || isDue)
        tell(id, machine, ActionEnum::WALK, 0, towards * (way / distance / float(clocks().fixedLength())));
    return true;
}

void BotFighter::tell(int id, Machine& machine, ActionEnum action, int para, const Vector3& towards)
{
    auto snapShot = std::make_shared<NLPendingActionSnapShot>();
    snapShot->curHp = machine.hp;
    snapShot->setSnapShotPosition(machine.place);
    snapShot->actionEnum = int(action);
    snapShot->actionPara = para;
    // A move carries its vector, a blow only the angle it is aimed at; other actions leave out
    // `towards`.
    if (isMove(action)) snapShot->setActionVector(towards);
    if (isBlow(int(action))) snapShot->actionAngleY = headingOf(towards);
    m_Room.say(NLMessagePack(UNIT_STATUS_SYNC_ACTION, id, m_Room.room, snapShot));
    machine.toldAt = m_Room.frame();
    // Any action that isn't a move ends the walk, so the next step is told at once again.
    machine.isWalking = isMove(action);
}
