/*
 * Puts a sprite and a material on one image according to a rarity number. SetByRare gets both from
 * FindRareSprite, which tries this component's sets, then those of the default source, and at last
 * the nearest entry. SetByRare also switches the image on again after SetInactive.
 */
#include "game/ui/widgets/ui_char_rare_image.h"

#include "engine/object/scene_object.h"
#include "engine/ui/image.h"

DESCRIBE(UICharRareImage)
{
    FIELDS(m_SpriteBGSet, m_MaterialBGSet);
    OPTIONAL_FIELDS(m_BGImage, m_defaultCharRareSpriteSource);
}

void UICharRareImage::SetByRare(int rare)
{
    if (!m_BGImage) return;
    Ref<Sprite> sprite;
    Ref<Material> material;
    FindRareSprite(rare, sprite, material);
    m_BGImage->setSprite(sprite);
    m_BGImage->setMaterial(material);
    m_BGImage->object().setOn(true);
}

void UICharRareImage::SetInactive()
{
    if (m_BGImage) m_BGImage->object().setOn(false);
}

template<class T>
static Ref<T> entryOrNone(const std::vector<Ref<T>>& set, size_t place)
{
    return place < set.size() ? set[place] : Ref<T>();
}
template<class T>
static void takeNearest(const std::vector<Ref<T>>& set, size_t place, Ref<T>& result)
{
    // A gap inside the set falls back to the first entry, a place past the end to the last: place
    // 6 in a set of 4 gives entry 3. An empty set leaves what the source gave.
    if (!set.empty()) result = place < set.size() ? set.front() : set.back();
}

bool UICharRareImage::FindRareSprite(int rare, Ref<Sprite>& sprite, Ref<Material>& material) const
{
    // Rarities count from 1 and places from 0: 0 and 1 both give place 0, and 5 gives place 4.
    const size_t place = size_t(std::max(rare - 1, 0));
    if (const Ref<Sprite> own = entryOrNone(m_SpriteBGSet, place)) {
        sprite = own;
        material = entryOrNone(m_MaterialBGSet, place);
        return true;
    }
    sprite = nullptr;
    material = nullptr;
    const UICharRareImage* source = m_defaultCharRareSpriteSource.get();
    if (source && source != this && source->FindRareSprite(rare, sprite, material)) return true;
    takeNearest(m_SpriteBGSet, place, sprite);
    takeNearest(m_MaterialBGSet, place, material);
    return false;
}

bool UICharRareImage::FindRareSprite(int rare, Ref<Sprite>& sprite) const
{
    Ref<Material> material;
    return FindRareSprite(rare, sprite, material);
}
