#pragma once
#include "engine/object/component.h"

class Sprite;
class StageInfo;
class UIImage;
class UILabel;

// What earns the stars of a stage, and which ones the player has; see parts/StarGoals.
class StarGoals : public Component {
public:
    void Show(const StageInfo* stage, const std::array<bool, 3>& earned);

private:
    std::vector<Ref<UILabel>> m_Goals;
    std::vector<Ref<UIImage>> m_Stars;
    Ref<Sprite> m_EmptyStar, m_NormalStar;

    DESCRIBED(StarGoals, Component)
};
