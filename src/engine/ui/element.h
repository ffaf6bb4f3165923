#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"
#include "engine/ui/brush.h"

class UIRect;

// The states of a control that one can see.
enum class UILook { NORMAL, PRESSED, SELECTED, DISABLED };
ENUM_NAMES(UILook, NORMAL, PRESSED, SELECTED, DISABLED)

// Something that is drawn on a canvas: images, pictures, texts. Derive for a look of its own and override `draw`.
class UIElement : public Component {
public:
    ~UIElement() override;

    const Color& color() const { return m_Color; }
    void setColor(const Color& color);
    // Without one of its own it has the default one, the plain look of the interface; setting none goes back to that.
    const Ref<Material>& material() const { return m_Material ? m_Material : Material::standardInterface(); }
    void setMaterial(Ref<Material> material);

    // Whether it takes presses, so that they don't reach what lies below.
    bool catchesPointer() const { return m_CatchesPointer; }
    void setCatchesPointer(bool catches) { m_CatchesPointer = catches; }
    // Ignores pointers while its colour is transparent.
    void setPassWhenClear(bool passes) { m_PassWhenClear = passes; }
    bool takesPointer() const { return m_CatchesPointer && isEnabled() && !(m_PassWhenClear && m_Color.a <= 0); }

    // The look that a control gives it: a state, a tint, and perhaps another sprite.
    void setLook(UILook look, const Color& tint, Ref<Sprite> sprite);
    UILook look() const { return m_Look; }
    // Set by a toggle that is on.
    void setLit(bool lit);
    bool isLit() const { return m_Lit; }

    UIRect& rect() const;
    // The preferred length of the content. The height depends on the present width.
    virtual float preferredLength(int axis) const
    {
        (void)axis;
        return 0;
    }
    void fieldsWritten() override { contentChanged(); }

protected:
    explicit UIElement(bool catchesPointer = true) : m_CatchesPointer(catchesPointer) {}
    void joined() override;
    void enabled() override { lookChanged(); }
    void disabled() override { lookChanged(); }

    virtual void draw(UIBrush& brush) = 0;

    void lookChanged() const;
    void contentChanged() const;

    Color m_Color;
    Ref<Material> m_Material;
    UILook m_Look = UILook::NORMAL;
    Color m_Tint;
    Ref<Sprite> m_LookSprite;

private:
    friend class CanvasPicture;
    friend class UIRect;
    bool m_CatchesPointer;
    bool m_PassWhenClear = false;
    bool m_Lit = false;

    DESCRIBED(UIElement, Component)
};
