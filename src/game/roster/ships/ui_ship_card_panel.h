#pragma once
#include "game/team/member_card.h"

class ShipCaptainInfo;
class ShipInfo;
struct NetShipInfo;

// The card of a ship: as it comes, or as the player has fitted it out.
class UIShipCardPanel : public MemberCard {
public:
    void SetCardDetail(const ShipInfo& ship);
    void SetCardDetail(const NetShipInfo& ship);

private:
    DESCRIBED(UIShipCardPanel, MemberCard)
};

// The card of a captain.
class ShipCaptainCard : public MemberCard {
public:
    void Show(const ShipCaptainInfo& captain, int star);

private:
    DESCRIBED(ShipCaptainCard, MemberCard)
};
