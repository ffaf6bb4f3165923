#pragma once
#include "engine/math/vector.h"
#include "engine/ui/element.h"

// Shows another element and all below it as they look at this moment, fitted into its own rectangle; the other one may
// belong to any canvas. A control beside it makes the picture give way under a finger.
class UIMirror : public UIElement {
public:
    UIRect* shown() const { return m_Shown.get(); }
    void show(UIRect* other);
    Matrix4 fit() const; // from the other one's plane to that of the mirror

protected:
    void lateFrame() override { lookChanged(); }
    void draw(UIBrush&) override {} // CanvasPicture does

private:
    Ref<UIRect> m_Shown;

    DESCRIBED(UIMirror, UIElement)
};
