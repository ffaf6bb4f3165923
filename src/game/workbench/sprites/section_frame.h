#pragma once
#include "engine/ui/element.h"
#include "engine/ui/pointer.h"

// The outline of a section; its thickness doesn't change with the zoom. The mouse moves the section or one of its edges
// by whole pixels. They snap to other sections' edges and stay inside the picture.
class SectionFrame : public UIElement, public IPointerDown, public IDragPossible, public IDrag, public IEndDrag {
public:
    // Takes hold of the edges near a place on the screen, or of the whole section when none is near.
    void grab(const Vector2& place);
    void grabUpperRight(const Vector2& place);
    void pull(const Vector2& place);
    void drop();

    void OnPointerDown(PointerEvent& event) override;
    void OnDragPossible(PointerEvent& event) override { event.usesThreshold = false; }
    void OnDrag(PointerEvent& event) override { pull(event.position); }
    void OnEndDrag(PointerEvent&) override { drop(); }

protected:
    void draw(UIBrush& brush) override;

private:
    UIRect& section() const;
    Vector2 inPicture(const Vector2& place) const;
    float unitsOf(float pixels) const;
    std::optional<float> edgeNear(float place, int axis) const;
    float settled(float place, int axis) const;

    Vector2 m_Side{0, 0}; // -1 and 1 are the edges that the mouse holds; with none it moves the whole
    Vector2 m_GrabbedAt{0, 0};
    Vector2 m_Low{0, 0}, m_High{0, 0}; // corners at that moment

    DESCRIBED(SectionFrame, UIElement)
};
