#pragma once
#include "game/team/member_card.h"

class ShipCaptainInfo;
class ShipInfo;
struct NetShipInfo;

// The card of a ship: a new one, or the player's own with its level and refits.
class UIShipCardPanel : public MemberCard {
public:
    void SetCardDetail(const ShipInfo& ship);
    void SetCardDetail(const NetShipInfo& ship);

private:
    DESCRIBED(UIShipCardPanel, MemberCard)
};

class ShipCaptainCard : public MemberCard {
public:
    void Show(const ShipCaptainInfo& captain, int star);

private:
    DESCRIBED(ShipCaptainCard, MemberCard)
};
