#pragma once
#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class UIImage;

// A bar whose width shows a value. A mark can follow its end; it stands beside the image, below an object whose origin
// is the middle of the full bar.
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
