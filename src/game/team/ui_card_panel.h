#pragma once
#include "game/team/member_card.h"

class CharInfo;
class UICharElementType;
class UICharModelRTLoader;
struct NetUnitInfo;

// The card of a machine: a new one, or the player's own with its improvements. Where a layout has a stage for it, the
// machine itself stands there and shows its moves.
class UICardPanel : public MemberCard {
public:
    void SetCardDetail(const CharInfo& unit);
    void SetCardDetail(const NetUnitInfo& unit);
    void PlayLevelUpAnimation(Callback<> ended = {}) override;
    void OnMachinePress();

protected:
    void enabled() override;
    void disabled() override;

private:
    Ref<UICharModelRTLoader> m_Model;
    Ref<UICharElementType> m_TypeIcon;

    DESCRIBED(UICardPanel, MemberCard)
};
