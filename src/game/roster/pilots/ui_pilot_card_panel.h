#pragma once
#include "game/team/member_card.h"

class PilotInfo;
struct NetPilotInfo;

// The card of a pilot: a new one, or the player's own with his level and stars.
class UIPilotCardPanel : public MemberCard {
public:
    void SetCardDetail(const PilotInfo& pilot);
    void SetCardDetail(const NetPilotInfo& pilot);

private:
    DESCRIBED(UIPilotCardPanel, MemberCard)
};
