#pragma once
#include "engine/event/event.h"
#include "engine/math/rectangle.h"
#include "engine/render/shapes.h"
#include "engine/render/text.h"
#include "engine/ui/element.h"
#include "engine/ui/pointer.h"

// How one of these controls looks.
struct UIImmediateStyle {
    std::string frame;   // a frame of the theme; none is only what stands on it
    Ref<Sprite> picture; // in the middle, at its own size unless that is too large
    float size = 18;     // of the text
    TextAlignment align = TextAlignment::Center;
    float margin = 0; // around the text

    DESCRIBED(UIImmediateStyle)
};

// Controls without a layout, for developers' tools: code draws them in each frame, and each call returns their state.
// They lie over everything else. Places are pixels from the top left.
//
//     void enabled() override { UIImmediate::onPass().add(this, &Viewer::ShowControls); }
//     void disabled() override { UIImmediate::onPass().remove(this, &Viewer::ShowControls); }
//     void Viewer::ShowControls(UIImmediate& ui) { if (ui.button({10, 10, 60, 30}, "Play")) Play(); }
class UIImmediate : public UIElement,
                    public IPointerDown,
                    public IPointerUp,
                    public IPointerClick,
                    public IDragPossible,
                    public IDrag {
public:
    static Event<UIImmediate&>& onPass();

    // From the places that are given to pixels of the screen, both from the top left.
    Matrix4 matrix{1};
    // What follows is placed inside the area, and cut off at its edge.
    void openGroup(const Rectangle& area);
    void closeGroup();

    void label(const Rectangle& area, std::string_view text, const UIImmediateStyle& style = LABEL);
    // True once, when a finger has pressed and released it.
    bool button(const Rectangle& area, std::string_view text, const UIImmediateStyle& style = BUTTON);
    // Both return their new value.
    bool toggle(const Rectangle& area, std::string_view text, bool on);
    float slider(const Rectangle& area, float value, float lowest, float highest);

    static const UIImmediateStyle LABEL, BUTTON;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnDragPossible(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

protected:
    void created() override;
    void destroyed() override;
    void lateFrame() override;
    void draw(UIBrush& brush) override;

private:
    enum class Finger { NONE, HOLDS, CLICKS };
    struct Group {
        Vector2 corner{0, 0};
        Rectangle clip; // in pixels of the screen, from its bottom left
    };
    Matrix4 toScreen() const;
    Rectangle onScreen(const Rectangle& area) const;
    Rectangle seen(const Rectangle& area) const; // the part that the present group doesn't cut off
    // Whether the finger is in this state, and went down and still is inside this area.
    bool meets(Finger finger, const Rectangle& area) const;
    UILook lookOf(const Rectangle& area) const;
    void add(const Rectangle& area, std::string_view text, const UIImmediateStyle& style, UILook look);

    std::vector<Group> m_Groups;
    Shapes m_Shapes;
    Rectangle m_Drawn;                // the area of all controls
    std::vector<Rectangle> m_Sliders; // areas of sliders, which react to the smallest movement

    Finger m_Finger = Finger::NONE;
    int m_Pointer = 0;
    Vector2 m_Press{0, 0}, m_Place{0, 0}; // in pixels of the screen, from its bottom left

    DESCRIBED(UIImmediate, UIElement)
};
