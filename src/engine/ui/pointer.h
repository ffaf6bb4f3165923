#pragma once
#include "engine/math/vector.h"
#include "engine/object/guard.h"
#include "engine/object/scene_object.h"

class UIElement;

// A finger or a mouse button. It stays with the object that it has pressed, also outside of it.
struct PointerEvent {
    int id = 0; // a finger's number from 0 on; see MOUSE_LEFT and so on
    Vector2 position{0, 0};
    Vector2 movement{0, 0}; // since the last event
    Vector2 scroll{0, 0};

    Ref<UIElement> hit;      // under it now
    Ref<SceneObject> object; // that element's object
    Vector2 pressPosition{0, 0};
    Ref<UIElement> pressHit;
    Ref<SceneObject> pressed;    // the object that got the press
    Ref<SceneObject> rawPressed; // the object under the pointer at that time
    Ref<SceneObject> dragged;    // gets the drag; set before the drag begins
    bool isDown = false;
    bool isDragging = false;
    bool usesThreshold = true; // a drag begins only after a few pixels
    bool mayClick = false;
    int clickCount = 0;
    double clickTime = 0;         // real time of the last press
    Ref<SceneObject> lastPressed; // who took it

    std::vector<Ref<SceneObject>> entered; // from the top of the tree down
};

// A key or stick, sent to the selected object.
struct KeyEvent {
    Vector2 direction{0, 0}; // of a move
    bool isUsed = false;     // the object uses the key itself
};

// A component implements the interfaces of the events that it needs. Most events go to the nearest object that listens,
// from the one under the pointer upwards.
#define POINTER_CALLBACK(Interface, callback, ...)                                                                     \
    struct Interface {                                                                                                 \
        virtual ~Interface() = default;                                                                                \
        virtual void callback(__VA_ARGS__) = 0;                                                                        \
    };
POINTER_CALLBACK(IPointerDown, OnPointerDown, PointerEvent& event)
POINTER_CALLBACK(IPointerUp, OnPointerUp, PointerEvent& event)
POINTER_CALLBACK(IPointerClick, OnPointerClick, PointerEvent& event)
POINTER_CALLBACK(IPointerEnter, OnPointerEnter, PointerEvent& event)
POINTER_CALLBACK(IPointerExit, OnPointerExit, PointerEvent& event)
POINTER_CALLBACK(IDragPossible, OnDragPossible, PointerEvent& event) // may switch the threshold off
POINTER_CALLBACK(IBeginDrag, OnBeginDrag, PointerEvent& event)
POINTER_CALLBACK(IDrag, OnDrag, PointerEvent& event)
POINTER_CALLBACK(IEndDrag, OnEndDrag, PointerEvent& event)
POINTER_CALLBACK(IDrop, OnDrop, PointerEvent& event)
POINTER_CALLBACK(IScroll, OnScroll, PointerEvent& event)
POINTER_CALLBACK(ISelect, OnSelect)
POINTER_CALLBACK(IDeselect, OnDeselect)
POINTER_CALLBACK(IUpdateSelected, OnUpdateSelected, KeyEvent& event)
POINTER_CALLBACK(IMove, OnMove, KeyEvent& event)
POINTER_CALLBACK(ISubmit, OnSubmit, KeyEvent& event)
POINTER_CALLBACK(ICancel, OnCancel, KeyEvent& event)
#undef POINTER_CALLBACK

// The interfaces that a class implements, looked up once for each class.
uint32_t callbacksOf(const Component& component);
template<class... All>
struct CallbackList {
    template<class I>
    static constexpr uint32_t bit()
    {
        uint32_t place = 0, found = 0;
        ((std::same_as<I, All> ? found = 1u << place : 0, ++place), ...);
        return found;
    }
    static uint32_t of(const Component& component)
    {
        return ((dynamic_cast<const All*>(&component) ? bit<All>() : 0) | ...);
    }
};
using PointerCallbacks =
    CallbackList<IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit, IDragPossible, IBeginDrag, IDrag,
                 IEndDrag, IDrop, IScroll, ISelect, IDeselect, IUpdateSelected, IMove, ISubmit, ICancel>;

// Events that end something also reach hidden and disabled components.
enum class Reach { SHOWN, HIDDEN_TOO };

// The components of one object that listen, in their order.
template<class I>
std::vector<Ref<I>> listeners(const SceneObject& object, Reach reach = Reach::SHOWN)
{
    std::vector<Ref<I>> found;
    if (object.isMarked() || (reach == Reach::SHOWN && !object.isActive())) return found;
    for (size_t i = 0; i < object.componentCount(); ++i) {
        Component& component = object.component(i);
        if (component.isMarked() || !(callbacksOf(component) & PointerCallbacks::bit<I>())) continue;
        if (reach == Reach::HIDDEN_TOO || component.isActiveAndEnabled())
            found.push_back(Ref<I>(dynamic_cast<I*>(&component)));
    }
    return found;
}

// Sends an event to one object; false if nobody there listens. An exception ends only that listener's call.
template<class I, class... Args>
bool sendTo(SceneObject* object, void (I::*callback)(Args...), std::type_identity_t<Args>... args)
{
    if (!object) return false;
    const std::vector<Ref<I>> found = listeners<I>(*object);
    sendToListeners(*object, found, callback, args...);
    return !found.empty();
}
template<class I, class... Args>
void sendToListeners(SceneObject& object, const std::vector<Ref<I>>& found, void (I::*callback)(Args...),
                     std::type_identity_t<Args>... args)
{
    for (const Ref<I>& listener : found)
        if (listener) guard(object, "a pointer event", [&] { ((*listener).*callback)(args...); });
}
// For events that end a press, a drag or a selection.
template<class I, class... Args>
void sendEndTo(SceneObject* object, void (I::*callback)(Args...), std::type_identity_t<Args>... args)
{
    if (object) sendToListeners(*object, listeners<I>(*object, Reach::HIDDEN_TOO), callback, args...);
}

// The first object at or above this one that would take the event; none when there is none.
template<class I>
SceneObject* listenerAt(SceneObject* object)
{
    for (; object; object = object->parent())
        if (!listeners<I>(*object).empty()) return object;
    return nullptr;
}

// Sends it to the nearest object upwards that listens, and answers that object.
template<class I, class... Args>
SceneObject* sendUp(SceneObject* object, void (I::*callback)(Args...), std::type_identity_t<Args>... args)
{
    SceneObject* taker = listenerAt<I>(object);
    sendTo(taker, callback, args...);
    return taker;
}
