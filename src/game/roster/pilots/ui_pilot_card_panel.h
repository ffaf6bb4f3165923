#pragma once
#include "game/team/member_card.h"

class PilotInfo;
struct NetPilotInfo;

// The card of a pilot: as he comes, or as the player has trained him.
class UIPilotCardPanel : public MemberCard {
public:
    void SetCardDetail(const PilotInfo& pilot);
    void SetCardDetail(const NetPilotInfo& pilot);

private:
    DESCRIBED(UIPilotCardPanel, MemberCard)
};
