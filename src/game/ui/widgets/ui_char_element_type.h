#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"
#include "game/tables/units/unit_enums.h"

class Sprite;
class UIImage;

// The badge of paper, shear or rock.
class UICharElementType : public Component {
public:
    struct ElementTypeSpriteGroup {
        DamageElementType m_ElementType = DamageElementType::NONE;
        Ref<Sprite> m_BGSprite;
        Color m_BGColor;
        Ref<Sprite> m_IconSprite;
        DESCRIBED(ElementTypeSpriteGroup)
    };

    void SetByElementType(DamageElementType damageType);
    void Tint(const Color& color); // over its own colours
    // False when nobody has it; then the result, if any, is what shows no element.
    bool FindTypeSpriteGroup(DamageElementType damageType, const ElementTypeSpriteGroup*& group) const;

private:
    Ref<UIImage> m_TypeBaseImage, m_TypeIconImage;
    std::vector<ElementTypeSpriteGroup> m_TypeSpriteList;
    Ref<UICharElementType> m_defaultTypeSpriteSource;

    DESCRIBED(UICharElementType, Component)
};
