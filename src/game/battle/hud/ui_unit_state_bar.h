#pragma once
#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class UIImage;

// A bar that shrinks from its full width, with a mark that may ride on its end. The mark stands beside the image, under
// something whose origin is the middle of the full bar.
class UIUnitStateBar : public Component {
public:
    float fillAmount() const { return percent; }
    void setFillAmount(float amount);
    void SetColor(const Color& color);

protected:
    void created() override;

private:
    Ref<SceneObject> m_EndTransform;
    Ref<UIImage> m_ImageCompRef;
    Vector2 m_dummySize{0, 0};
    float percent = 1;

    DESCRIBED(UIUnitStateBar, Component)
};
