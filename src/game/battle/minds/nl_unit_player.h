#pragma once
#include "game/battle/minds/unit_player.h"
#include "game/net/room/nl_packets.h"

class NLUnit;

// Controls the player's own unit in a cooperative battle and reports its actions to the others.
class NLUnitPlayer : public UnitPlayer {
public:
    void onStart() override;
    void onUpdate() override;

private:
    void Send(NLPendingActionSnapShot snapShot);
    bool IsTurningInSkill() const;

    Ref<NLUnit> m_NetworkUnit;
    int m_FrameIndex = 0;
    int m_LastSentFrame = 0;
    NLPendingActionSnapShot m_LastSnapShot;

    DESCRIBED(NLUnitPlayer, UnitPlayer)
};
