#pragma once
#include "game/battle/minds/unit_ai.h"
#include "game/battle/units/actions/action_enum.h"
#include "game/net/room/nl_packets.h"

class NLUnit;

// Controls all units of a cooperative battle except the player's own. The client that owns a unit runs its AI and
// reports what it does. The others repeat it up to 15 fixed steps later and interpolate between the reported places.
// An enemy is handed over to the client whose player it fights, since that player must see its attacks without
// delay.
class NLUnitAI : public UnitAI {
public:
    Ref<NLUnit> m_NetworkUnit;
    bool m_CanChangeOwner = true;

    void onStart() override;
    void onUpdate() override;

    void ReceiveMessagePack(const NLMessagePack& pack); // a message about this unit
    void ShowEmotion(int emotionId);

    // Sets its target (null for none) and whether this client owns it from now on.
    void SetHostAITarget(IAttacked* target, bool isHostAI);
    // Called when its player has left or the host has changed: from now on the host owns it.
    void SwitchToHostControlAI();
    // Asks the client of that player to take over the unit. True if the request was sent.
    bool ChangeNetworkOwner(NLUnit* targetGuest);
    void CancelTargetChange(); // no answer came

private:
    // ---- as owner
    void SendActions();
    bool IsWorthSending(const NLPendingActionSnapShot& snapShot) const;
    void Send(NLPendingActionSnapShot snapShot);
    void StandAndWait();
    void SendPlace();
    void SetOwner(bool isOwner);

    // ---- as one of the others; frames are fixed steps
    bool IsReplaying() const;
    Task Replay();
    Task Repeat(NLMessagePack pack);
    Task WalkTo(Vector3 place, int frame);
    Task Perform(NLPendingActionSnapShot snapShot, int frame);
    Task SmoothPosition(Vector3 goal, int framesLeft);
    Task SmoothRotation(Quaternion goal, int framesLeft);
    Task Approach(NLMessagePack next);
    Task WaitForFrame(int frame);
    void Begin(const NLPendingActionSnapShot& snapShot);
    void TakeReceived();
    void TakeOver(int frame);
    void HearOfDeath(int frame);
    void Fall();

    int m_LastSentFrame = 0;
    bool m_IsWaitingChangeOwner = false;
    int m_ChangeTargetDelay = 20; // fixed steps until the next request
    ActionEnum m_LastWalkActionEnum = ActionEnum::WALK;
    std::vector<NLMessagePack> m_SnapShotQueue; // to be repeated, sorted by frame
    std::vector<NLMessagePack> m_CachedQueue;   // as received
    int m_LastExecuteFrame = 0;
    int m_FrameIndex = 0; // on the owner's clock, up to 15 frames behind the last report
    bool m_WaitFrame = true;
    bool m_GoingToDie = false;
    int m_LastAliveFrame = 0;  // last report of a living unit
    int m_LastDeathFrame = -1; // older reports are ignored

    DESCRIBED(NLUnitAI, UnitAI)
};
