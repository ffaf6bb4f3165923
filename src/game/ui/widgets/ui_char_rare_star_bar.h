#pragma once
#include "engine/object/component.h"

class Sprite;
class UIImage;

// Shows how many of its stars a member has. Seven stars are shown as one large one.
class UICharRareStarBar : public Component {
public:
    static constexpr int SUPER_STAR_INDEX = 7;

    void Show(int stars, int maxStars);
    int RareStar() const { return m_Rare; }
    void setRareStar(int stars);
    int MaxRareStar() const { return m_MaxRare; }
    void setMaxRareStar(int stars);
    int capacity() const { return int(m_RareArray.size()); }

private:
    void Redraw();

    std::vector<Ref<UIImage>> m_RareArray;
    Ref<UIImage> m_SuperStarImage;
    Ref<Sprite> m_EmptySprite, m_StarSprite;
    int m_Rare = 0;
    int m_MaxRare = 0;

    DESCRIBED(UICharRareStarBar, Component)
};
