#pragma once
#include "game/roster/member_card.h"

class CharInfo;
class UICharElementType;
struct NetUnitInfo;

// The card of a machine: as it comes, or as the player has made it.
class UICardPanel : public MemberCard {
public:
    void SetCardDetail(const CharInfo& unit);
    void SetCardDetail(const NetUnitInfo& unit);

private:
    Ref<UICharElementType> m_TypeIcon;

    DESCRIBED(UICardPanel, MemberCard)
};
