#pragma once
#include "engine/object/component.h"

class Material;
class Sprite;
class UIImage;

// A frame or badge that follows a rarity, a quality, a VIP level or a rank: 0 and 1 show the first entry of its sets.
class UICharRareImage : public Component {
public:
    void SetByRare(int rare);
    void SetInactive();

    // False when nobody has an entry for it; then the results are the nearest thing to show.
    bool FindRareSprite(int rare, Ref<Sprite>& sprite, Ref<Material>& material) const;
    bool FindRareSprite(int rare, Ref<Sprite>& sprite) const;

private:
    Ref<UIImage> m_BGImage;
    std::vector<Ref<Sprite>> m_SpriteBGSet;
    std::vector<Ref<Material>> m_MaterialBGSet;
    Ref<UICharRareImage> m_defaultCharRareSpriteSource; // has what this one lacks

    DESCRIBED(UICharRareImage, Component)
};
