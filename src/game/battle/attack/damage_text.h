#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"
#include "game/battle/attack/damage_result.h"

class UIElement;
class UILabel;

// The damage number above a target. Colour and size show the kind of hit.
class DamageText : public Component {
public:
    static constexpr int EXACT_UP_TO = 100; // larger numbers are shown with a small random difference
    static constexpr int LARGEST_SHOWN = 999999;

    void SetDamage(DamageResult damageResult, int sortingOrder);

private:
    void paint(const Color& color, bool missToo);

    Ref<SceneObject> m_TextScale;
    Ref<UILabel> m_DamageText;
    Ref<UIElement> m_CriticalText, m_MissText;
    Color m_NormalColor;
    float m_NormalFontScale = 1;
    Color m_CriticalColor;
    float m_CriticalFontScale = 1;
    bool m_EnhancedOverrideColor = false;
    Color m_EnhancedColor;
    float m_EnhancedFontScale = 1;
    bool m_BlockedOverrideColor = false;
    Color m_BlockedColor;
    float m_BlockedFontScale = 1;

    DESCRIBED(DamageText, Component)
};
