#pragma once
#include "game/battle/minds/unit_ai.h"
#include "game/battle/units/actions/action_enum.h"
#include "game/net/room/nl_packets.h"

class NLUnit;

// Moves every unit of a room but the player's own: enemies, helpers, other players' machines. The client that owns the
// unit lets the mind act and tells the others; they repeat it, up to 15 fixed steps later, with even ways between the
// places that they hear of. An enemy goes over to the client whose player it fights, so that he sees its blows when
// they fall.
class NLUnitAI : public UnitAI {
public:
    Ref<NLUnit> m_NetworkUnit;
    bool m_CanChangeOwner = true;

    void onStart() override;
    void onUpdate() override;

    void ReceiveMessagePack(const NLMessagePack& pack); // one that is about this unit
    void ShowEmotion(int emotionId);

    // Whom it fights, none for nobody yet, and whether this client moves it from now on.
    void SetHostAITarget(IAttacked* target, bool isHostAI);
    // Its player has left, or another host has come: the host moves it for good.
    void SwitchToHostControlAI();
    // Asks the client of that player's unit to take it over; true when the question went out.
    bool ChangeNetworkOwner(NLUnit* targetGuest);
    void CancelTargetChange(); // nobody answered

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
    int m_ChangeTargetDelay = 20; // fixed steps until the next question
    ActionEnum m_LastWalkActionEnum = ActionEnum::WALK;
    std::vector<NLMessagePack> m_SnapShotQueue; // to be repeated, by their frames
    std::vector<NLMessagePack> m_CachedQueue;   // as they came
    int m_LastExecuteFrame = 0;
    int m_FrameIndex = 0; // on the clock of the owner, up to 15 behind what came last
    bool m_WaitFrame = true;
    bool m_GoingToDie = false;
    int m_LastAliveFrame = 0;  // when the owner last told of a living unit
    int m_LastDeathFrame = -1; // what is older says nothing any more

    DESCRIBED(NLUnitAI, UnitAI)
};
