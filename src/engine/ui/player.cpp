/*
 * Drives the interface through the input system, as fingers and typed text would. find() walks the
 * active objects for a path; press() checks with UICanvas::hit() that the place really leads to
 * that object, then sends a touch and runs a frame. press(), move() and lift() share m_Fingers,
 * which keeps a finger's last place from its press until it is lifted, and tap(), hold() and
 * drag() are built from them. textsInView() reads the screen back.
 */
#include "engine/ui/player.h"

#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/object/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/element.h"
#include "engine/ui/group.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"

#include <stdexcept>

static void collect(SceneObject& object, std::string_view path, std::vector<SceneObject*>& found)
{
    if (!object.isActive()) return;
    const std::string own = "/" + object.path();
    // The slashes in front keep "Buy" from matching an object called "Rebuy", while
    // "ShopPanel/Buy" fits at any depth.
    if (own.ends_with("/" + std::string(path))) found.push_back(&object);
    for (SceneObject* child : object.children()) collect(*child, path, found);
}

SceneObject& Player::find(std::string_view path)
{
    std::vector<SceneObject*> found;
    for (SceneObject* root : World::current().roots()) collect(*root, path, found);
    if (found.empty()) throw std::runtime_error("There is no " + std::string(path) + " in view");
    // Parents come before children and roots in their order, so with several matches the first in
    // the tree wins.
    return *found.front();
}

Vector2 Player::middle(const SceneObject& object)
{
    const UIRect* rect = UIRect::of(object);
    if (!rect) throw std::runtime_error(object.path() + " has no place on the screen");
    return UICanvas::toScreen(*rect, rect->area().center());
}

int Player::press(SceneObject& object)
{
    const Vector2 place = middle(object);
    const UIElement* hit = UICanvas::hit(place);
    // A hit below the object counts as well, such as the label inside a button.
    if (!hit || (&hit->object() != &object && !hit->object().isBelow(object)))
        throw std::runtime_error(object.path() + " cannot be pressed: " +
                                 (hit ? hit->object().path() + " covers it" : "nothing catches the finger there"));
    const int finger = m_LastFinger++;
    m_Fingers.emplace_back(finger, place);
    input().setHasTouch(true);
    input().touch(finger, PointerStep::Kind::DOWN, place);
    m_Step();
    return finger;
}

int Player::press(std::string_view path) { return press(find(path)); }

void Player::move(int finger, const Vector2& way)
{
    for (auto& [number, place] : m_Fingers) {
        if (number != finger) continue;
        place += way;
        input().touch(finger, PointerStep::Kind::MOVE, place);
    }
    // An unknown number moves nothing but still runs a frame.
    m_Step();
}

void Player::lift(int finger)
{
    for (const auto& [number, place] : m_Fingers)
        if (number == finger) input().touch(finger, PointerStep::Kind::UP, place);
    std::erase_if(m_Fingers, [finger](const auto& one) { return one.first == finger; });
    m_Step();
}

void Player::tap(SceneObject& object) { lift(press(object)); }

void Player::hold(std::string_view path, int frames)
{
    const int finger = press(path);
    // press() has already run one frame, so 5 frames are that one and 4 here.
    for (int i = 1; i < frames; ++i) m_Step();
    lift(finger);
}

void Player::drag(std::string_view from, std::string_view to, int frames)
{
    drag(from, middle(find(to)) - middle(find(from)), frames);
}

void Player::drag(std::string_view from, const Vector2& way, int frames)
{
    const int finger = press(from);
    for (int i = 0; i < frames; ++i) move(finger, way / float(frames));
    lift(finger);
}

void Player::type(std::string_view text)
{
    input().type(text);
    m_Step();
}

static bool isFadedOut(const SceneObject& object)
{
    // One group at 0 anywhere above is enough; two at half strength do not add up to it.
    for (const SceneObject* at = &object; at; at = at->parent())
        if (const UIRect* rect = UIRect::of(*at);
            rect && rect->group() && rect->group()->isEnabled() && rect->group()->alpha() <= 0)
            return true;
    return false;
}

// Whether nothing that takes presses covers its middle.
static bool isUncovered(const UILabel& label, const Vector2& place)
{
    if (label.rect().canvas()->kind() == UICanvas::Kind::WORLD) return true;
    for (const UIElement* element : UICanvas::elementsAt(place)) {
        if (element == &label) return true;
        // What comes up before the label lies over it, but counts as cover only if it takes
        // presses and shows some colour.
        if (element->takesPointer() && element->color().a > 0 && !isFadedOut(element->object())) return false;
    }
    return false; // clipped
}

std::vector<std::string> Player::textsInView()
{
    std::vector<std::string> texts;
    const Vector2 screen(device().screen.width, device().screen.height);
    for (const UICanvas* canvas : UICanvas::all()) {
        // An inner canvas is passed over: its labels are found below the outer one and would be
        // listed twice.
        if (canvas->rect().parent()) continue;
        for (const UILabel* label : canvas->object().getBelow<UILabel>(false)) {
            const Vector2 place = middle(label->object());
            if (label->isEnabled() && !label->text().empty() && place.x >= 0 && place.y >= 0 && place.x < screen.x &&
                place.y < screen.y && !isFadedOut(label->object()) && isUncovered(*label, place))
                texts.push_back(label->text());
        }
    }
    return texts;
}
