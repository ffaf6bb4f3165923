#pragma once
#include "engine/math/placement.h"
#include "engine/math/ray.h"
#include "engine/object/component.h"
#include "engine/ui/canvas_picture.h"

class Camera;
class SceneObject;
class UIElement;
class UIRect;
struct View;

// The sheet on which elements are drawn. Inside, the tree gives the order: parents first, later children over earlier
// ones.
//
// An inner canvas belongs to the outer one's picture. With an order of its own it is drawn separately, in that order.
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
    // The canvas with the higher number lies in front of others of its kind.
    int order() const { return m_Order; }
    void setOrder(int order);

    // For camera canvases. Without one they lie over everything.
    Camera* camera() const;
    bool isOverlay() const { return m_Kind != Kind::WORLD && !filmedBy(); }
    void setCamera(Camera* camera);

    // Pixels for each unit.
    float scale() const;
    void setScale(float scale);
    // In units.
    Vector2 size() const;

    UIRect& rect() const;
    // From a point of the screen to the element's own space; false if the element is seen from its edge. The camera is
    // found by itself.
    static bool toLocal(const UIRect& element, const Vector2& screenPoint, Vector2& local);
    static Vector2 toScreen(const UIRect& element, const Vector2& local);

    // The topmost element that takes a pointer here; none when nothing does.
    static UIElement* hit(const Vector2& screenPoint);
    // Everything drawn under the point, the topmost first, also what lets pointers through.
    static std::vector<UIElement*> elementsAt(const Vector2& screenPoint);
    // Whether the player can see an object. For the interface this includes its canvas.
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
    // Canvases on the screen that are drawn separately, the backmost first.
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
    mutable Vector2 m_ViewSize{0, 0}; // the two values above hold for this size; 0: they are not known

    // Counts changes of the outermost canvas, so that each layer knows whether its picture is up to date.
    uint32_t m_Changes = 1;
    uint32_t m_Drawn = 0;
    bool m_ChangedSinceLayout = true;
    CanvasPicture m_Picture;

    DESCRIBED(UICanvas, Component)
};
ENUM_NAMES(UICanvas::Kind, OVERLAY, CAMERA, WORLD)
