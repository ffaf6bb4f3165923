#pragma once
#include "engine/ui/element.h"
#include "engine/ui/pointer.h"

class UIRect;

// Shows a part of its content, which a finger moves. Everything below is clipped to its rectangle.
//
// The position is a pair from 0 to 1: x 0 is the left end, y 1 the top. A written one holds until something moves the
// list, also while rows are still being added in the same frame; afterwards the rows in view stay where they are.
class UIScrollView : public Component,
                     public IDragPossible,
                     public IBeginDrag,
                     public IDrag,
                     public IEndDrag,
                     public IScroll {
public:
    UIRect* content() const { return m_Content.get(); }
    void setContent(UIRect* content);

    Vector2 position() const;
    void setPosition(const Vector2& position);
    // Scrolls no farther than needed to show an element below the content, with its whole row.
    void reveal(const UIRect& element);
    // Whether there is something hidden in this direction.
    bool scrolls(const Vector2& direction) const;

    // Raised with the new position, and once after the first layout each time it is shown.
    std::shared_ptr<Event<const Vector2&>> onChange = std::make_shared<Event<const Vector2&>>();

    // Other components may pass their drags on. Such a drag can start without OnBeginDrag.
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

    void OnDragPossible(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    void fieldsWritten() override;

    // The lower left corner of the content, for its rectangle.
    Vector2 corner() const;
    static void settleAll();
    ~UIScrollView() override;

protected:
    void joined() override;
    void enabled() override;
    void disabled() override;
    void frame() override;

private:
    Vector2 hidden() const; // how much longer the content is than the view
    Vector2 offset() const; // of the content from the left and from the top
    void settle();
    void moveBy(const Vector2& way);
    void takeOver(PointerEvent& event);
    bool toLocal(const PointerEvent& event, Vector2& local) const;

    Ref<UIRect> m_Content;
    bool m_Horizontal = false;
    bool m_Vertical = true;

    Vector2 m_Position{0, 1};
    Vector2 m_Offset{0, 0};  // the same as it was last moved
    bool m_IsWritten = true; // the position counts, not the offset
    bool m_JustShown = false;
    Vector2 m_Told{0, 1};
    int m_Pointer = NO_POINTER; // that moves the list
    Vector2 m_Last{0, 0};       // where it was
    Vector2 m_Speed{0, 0};      // units per second of real time

    static constexpr int NO_POINTER = -100;

    DESCRIBED(UIScrollView, Component)
};
