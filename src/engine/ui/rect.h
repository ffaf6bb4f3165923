#pragma once
#include "engine/math/rectangle.h"
#include "engine/object/scene_object.h"

class UICanvas;
class UIElement;
class UIGroup;
class UILayout;
class UIScrollView;

// The place and size of one element of the interface. Lengths are canvas units, y points up.
//
// Two anchors, as fractions of the parent, place it: where both are the same it keeps its own size, where they differ
// it stretches. All values are always up to date.
class UIRect final : public Component, public PlacementDriver {
public:
    ~UIRect() override;
    // None for an object that does not belong to the interface.
    static UIRect* of(const SceneObject& object)
    {
        PlacementDriver* driver = object.driver(); // the driver of a bone is an animation
        return driver && typeid(*driver) == typeid(UIRect) ? static_cast<UIRect*>(driver) : nullptr;
    }
    // The nearest rectangle above; objects without one may lie between.
    UIRect* parent() const;

    Vector2 anchorMin() const { return m_AnchorMin; }
    Vector2 anchorMax() const { return m_AnchorMax; }
    Vector2 pivot() const { return m_Pivot; }
    // From the anchors to the pivot.
    Vector2 anchoredPosition() const;
    // What is added to the distance between the anchors. Without stretching it is the size.
    Vector2 sizeOffset() const { return m_SizeOffset; }

    // None of these moves the anchored position.
    void setAnchors(const Vector2& lowest, const Vector2& highest);
    void setPivot(const Vector2& pivot);
    void setSizeOffset(const Vector2& offset);
    void setAnchoredPosition(const Vector2& position);

    // The actual size; writing it keeps the anchors.
    Vector2 size() const { return {width(), height()}; }
    void setSize(const Vector2& size);
    float width() const { return length(0); }
    float height() const { return length(1); }
    // Around the pivot, which is the origin of the element's own space.
    Rectangle area() const;
    // Bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> worldCorners() const;
    bool contains(const Vector3& worldPoint) const;

    // ---- inside rows, columns and grids
    // For layouts, instead of the size. Below 0 the size counts.
    void setPreferredSize(const Vector2& size);
    // Which sides follow the contents: the elements in a row, column or grid, or the text of a label.
    enum class Fit { NONE, WIDTH, HEIGHT, BOTH };
    void setFit(Fit fit);
    // Width to height; 0 leaves both free. The height follows, unless only the height stretches.
    void setRatio(float ratio);
    float contentLength(int axis) const;

    // ---- for the parts of the interface; axis 0 is the width
    float length(int axis) const;
    void contentChanged();    // a text or layout has another preferred size
    void lookChanged();       // only the picture has changed
    UICanvas* canvas() const; // the outermost one; none while the element hangs nowhere
    bool clips() const { return m_Clips; }
    void setClips(bool clips);
    const std::vector<UIElement*>& elements() const { return m_Elements; }
    UIGroup* group() const { return m_Group; }
    bool isLayerOfItsOwn() const; // a canvas that is drawn apart
    UILayout* layout() const { return m_Layout; }
    // For layouts: the preferred length, and whether it takes all the room there is.
    float wantedLength(int axis) const;
    bool stretches(int axis) const { return m_AnchorMin[axis] != m_AnchorMax[axis]; }
    void arrange(int axis, float corner, float length) const;

    void fieldsWritten() override;

protected:
    void joined() override;

private:
    friend class UICanvas;
    friend class UIElement;
    friend class UIGroup;
    friend class UILayout;
    friend class UIScrollView;
    void settle() override;
    void placementWritten() override;
    void beforeParentChange() override { lookChanged(); } // it vanishes from there
    void parentChanged() override;
    void childrenChanged() override;

    Vector2 anchorPoint() const;      // in the parent's space
    const UILayout* arranger() const; // the layout that places this element
    bool fits(int axis) const { return int(m_Fit) & (1 << axis); }
    bool widthFollowsHeight() const; // of those that keep a ratio
    void placeChanged();
    void sizeChanged();
    void forget();
    static void forgetBelow(const SceneObject& object);

    Vector2 m_AnchorMin{0.5f, 0.5f};
    Vector2 m_AnchorMax{0.5f, 0.5f};
    Vector2 m_Pivot{0.5f, 0.5f};
    Vector2 m_AnchoredPosition{0, 0};
    Vector2 m_SizeOffset{100, 100};
    Vector2 m_PreferredSize{-1, -1};
    Fit m_Fit = Fit::NONE;
    float m_Ratio = 0;
    bool m_Clips = false;

    // Computed when needed. A known value depends only on known values, so a change need not be passed on to children
    // whose values are unknown already.
    enum Known : uint8_t { WIDTH = 1, HEIGHT = 2, PLACE = 4 };
    mutable uint8_t m_Known = 0;
    mutable Vector2 m_Size{0, 0};
    mutable Vector2 m_Corner{0, 0}; // bottom left inside the parent, when a layout has put it there

    UICanvas* m_Canvas = nullptr; // on the same object
    UIGroup* m_Group = nullptr;
    UILayout* m_Layout = nullptr;
    UIScrollView* m_ScrollView = nullptr;
    std::vector<UIElement*> m_Elements;

    DESCRIBED(UIRect, Component)
};
ENUM_NAMES(UIRect::Fit, NONE, WIDTH, HEIGHT, BOTH)
