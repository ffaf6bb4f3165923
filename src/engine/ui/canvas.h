#pragma once
#include "engine/math/placement.h"
#include "engine/math/ray.h"
#include "engine/object/component.h"
#include "engine/ui/canvas_picture.h"

class Camera;
class SceneObject;
class UIElement;
class UIRect;
class UIScaler;
struct View;

// The sheet on which elements are drawn. Inside, the tree gives the order: parents first, later children over earlier
// ones.
//
// A canvas inside another one belongs to its surface; with a number of its own it is drawn apart, in the place that the
// number gives it.
class UICanvas : public Component {
public:
    enum class Kind {
        OVERLAY, // over everything; its units in the world are pixels of the screen
        CAMERA,  // fills the view of a camera, over what that one films
        WORLD,   // a flat object in the scene that stands where it was put
    };

    ~UICanvas() override;

    Kind kind() const { return m_Kind; }
    void setKind(Kind kind);
    // Of canvases of one kind the one with the higher number lies in front.
    int order() const { return m_Order; }
    void setOrder(int order);

    // That of a camera canvas; without one it lies over everything.
    Camera* camera() const;
    bool isOverlay() const { return m_Kind != Kind::WORLD && !filmedBy(); }
    void setCamera(Camera* camera);

    // Pixels for each unit.
    float scale() const;
    void setScale(float scale);
    // In units.
    Vector2 size() const;

    UIRect& rect() const;
    // Turns a point of the screen into one in the element's own space; false when the element's plane is seen from its
    // edge. An element of an overlay canvas needs no camera, and the others find their own.
    static bool toLocal(const UIRect& element, const Vector2& screenPoint, Vector2& local);
    static Vector2 toScreen(const UIRect& element, const Vector2& local);

    // The topmost element that takes a pointer here; none when nothing does.
    static UIElement* hit(const Vector2& screenPoint);
    // Everything drawn under the point, the topmost first, also what lets pointers through.
    static std::vector<UIElement*> elementsAt(const Vector2& screenPoint);
    // Whether an object is there for the player: shown, and of the interface only on a canvas that can be seen.
    static bool isShown(const SceneObject& object);

    // Once a frame, before the drawing.
    static void layOut();

    // ---- for the parts of the interface
    void lookChanged()
    {
        ++m_Changes;
        m_ChangedSinceLayout = true;
    }
    void parentChanged();
    bool isLayer() const { return isOutermost() || m_Order != 0; }
    bool givesSize() const { return m_Kind != Kind::WORLD && isOutermost(); }
    bool isInScene() const { return m_Kind == Kind::WORLD && isOutermost(); }
    Placement placement() const;
    static const std::vector<UICanvas*>& all();
    // Those on the screen that are drawn apart, the backmost first.
    static std::vector<UICanvas*> inOrder();

    // ---- drawing
    Camera* filmedBy() const { return m_Kind == Kind::CAMERA ? m_Camera.get() : nullptr; }
    Matrix4 sheet() const;
    CanvasPicture& picture();
    void paint(const View& view);

    void fieldsWritten() override;

protected:
    void joined() override;
    void enabled() override;
    void disabled() override;

private:
    bool isOutermost() const;
    bool isSeen() const;
    bool takesPointer(const Vector2& screenPoint) const;
    void standInScene();
    Vector2 viewSize() const; // in pixels
    void measure() const;
    void followCamera();
    Ray rayThrough(const Vector2& screenPoint) const;
    template<class Wanted, class Found>
    static void searchAll(const Vector2& screenPoint, const Wanted& wanted, const Found& found);

    Kind m_Kind = Kind::OVERLAY;
    int m_Order = 0;
    Ref<Camera> m_Camera;
    float m_Distance = 10; // from the camera

    mutable float m_Scale = 1;
    mutable Vector2 m_Size{0, 0};
    mutable Vector2 m_ViewSize{0, 0}; // for which the two above hold; 0 when they are not known

    // Of the outermost canvas; each layer knows which state it has drawn.
    uint32_t m_Changes = 1;
    uint32_t m_Drawn = 0;
    bool m_ChangedSinceLayout = true;
    CanvasPicture m_Picture;

    DESCRIBED(UICanvas, Component)
};
ENUM_NAMES(UICanvas::Kind, OVERLAY, CAMERA, WORLD)
