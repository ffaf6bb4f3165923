#pragma once
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/stage/turret_room.h"
#include "game/tables/units/npc_ai_info.h"

class Cannon2;

// The AI of a turret: chooses targets and fires. In a cooperative battle it also takes over the hit points that the
// owner reports.
class Cannon2Controller : public Component {
public:
    Ref<Cannon2> cannonComponent;

    void onStart();  // from the turret's start
    void onUpdate(); // from its fixed step

    // ---- its target
    void setTarget(IAttacked* newTarget);
    IAttacked* getTarget() const { return curTarget.get(); }
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget);
    void onTargetLost(IAttacked* lostTarget);
    void onTargetSideChange(IAttacked* changeTarget);
    void aiClearTarget(bool willFindTarget);
    bool isValidTarget(IAttacked& candTarget) const;
    void addHostileGuest(uint32_t targetInstanceID); // the only guest that it may attack; later ones are ignored
    bool isHostileGuest(uint32_t id) const { return hostileGuestID == id; }
    void onBeforeHit(Cannon2* victim, AttackDamageEventArgs* attackArgs);
    void ChangeAiPara(const NPCAiPara& npcAiPara);
    void ChangeAiPara(const NPCAiInfo& npcAiInfo) { ChangeAiPara(npcAiInfo.paraRec); }

    // ---- in a room
    void ReceiveMessagePack(const TurretNews& news);
    void SwitchToHostControlAI(); // from now on the host owns it

    void onDie(IAttacker*) { aiClearTarget(false); } // answers the message "onDie"
    void onDie() { aiClearTarget(false); }

protected:
    void destroyed() override { aiClearTarget(false); }

private:
    void onRevive();
    void findNewTarget();
    void searchAround(float radius);
    void onUpdateTarget();
    bool aimsAt(const IAttacked& target, float heading) const;
    bool defaultValidTarget(IAttacked& candTarget) const;
    void takeTarget(IAttacked& newTarget);
    void searchIn(float least, float most);

    void SyncNetworkHp();
    bool CleanUpQueue();
    Task ProcessSnapShotQueue();

    NPCAiPara aiPara;
    float normalAttackRange = 0;
    int searchTargetCount = 0; // failed searches in a row
    double searchTargetTime = 0;
    Ref<IAttacked> curTarget;
    float curTargetBodyRadius = 0;
    uint32_t hostileGuestID = 0;
    double lastShootTime = 0;

    std::vector<TurretNews> m_CachedQueue;   // as received
    std::vector<TurretNews> m_SnapShotQueue; // reported hit points, sorted by frame
    int m_LastExecuteFrame = 0;
    int m_FrameIndex = 0;
    bool m_WaitFrame = true; // reports wait until their frame
    int m_LastSyncHp = 0;

    DESCRIBED(Cannon2Controller, Component)
};
