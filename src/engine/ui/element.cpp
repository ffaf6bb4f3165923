/*
 * Keeps how an element looks and hands each change on to the UIRect of the same object. The
 * element enters the rect's list when it joins and leaves it in its destructor. The setters for
 * colour, look and lit report only a real difference.
 */
#include "engine/ui/element.h"

#include "engine/render/sprite.h"
#include "engine/ui/rect.h"

DESCRIBE_AS(UIElement, "Element", __COUNTER__)
{
    FIELD_NAMED(color, m_Color);
    OPTIONAL_FIELD_NAMED(material, m_Material);
    FIELD_NAMED(catchesPointer, m_CatchesPointer);
    FIELD_NAMED(passWhenClear, m_PassWhenClear);
    FIELD_NAMED(look, m_Look);
    FIELD_NAMED(lit, m_Lit);
    NEEDS(UIRect);
}

UIRect& UIElement::rect() const { return *UIRect::of(object()); }

void UIElement::joined() { rect().m_Elements.push_back(this); }

UIElement::~UIElement()
{
    // The rect may be gone by now, so this tests for it instead of calling rect(), which needs
    // one.
    if (UIRect* rect = UIRect::of(object())) std::erase(rect->m_Elements, this);
}

void UIElement::lookChanged() const { rect().lookChanged(); }
void UIElement::contentChanged() const { rect().contentChanged(); }

void UIElement::setColor(const Color& color)
{
    if (m_Color == color) return;
    m_Color = color;
    lookChanged();
}

void UIElement::setMaterial(Ref<Material> material)
{
    // The default is stored as null, so that naming it and passing none lead to the same state.
    m_Material = material == Material::standardInterface() ? nullptr : std::move(material);
    lookChanged();
}

void UIElement::setLook(UILook look, const Color& tint, Ref<Sprite> sprite)
{
    if (m_Look == look && m_Tint == tint && m_LookSprite == sprite) return;
    m_Look = look;
    m_Tint = tint;
    m_LookSprite = std::move(sprite);
    lookChanged();
}

void UIElement::setLit(bool lit)
{
    if (std::exchange(m_Lit, lit) != lit) lookChanged();
}
