#include "engine/ui/key_way.h"

#include "engine/device/device.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"

#include <algorithm>

Rectangle KeyWay::placeOf(const UIControl& control)
{
    const UIRect& rect = *UIRect::of(control.object());
    const Rectangle area = rect.area();
    const Vector2 a = UICanvas::toScreen(rect, {area.x, area.y}),
                  b = UICanvas::toScreen(rect, {area.x + area.width, area.y + area.height});
    const Vector2 low = glm::min(a, b), size = glm::abs(b - a);
    return {low.x, low.y, size.x, size.y};
}

static bool doTheSame(const UIButton& a, const UIButton& b)
{
    const auto &one = a.onClick->bindings(), &other = b.onClick->bindings();
    return !one.empty() &&
           std::equal(one.begin(), one.end(), other.begin(), other.end(),
                      [](const auto& a, const auto& b) { return a.target == b.target && a.operation == b.operation; });
}

bool KeyWay::fillsScreen(const UIControl& control)
{
    const Rectangle place = placeOf(control);
    return place.width >= float(device().screen.width) - 1 && place.height >= float(device().screen.height) - 1;
}

// These are no stops of their own: pictures without a function, a face on a card that does what the card does, and the
// background of a notice that also has a button.
static bool isPartOfOther(const UIControl& control)
{
    const auto* button = dynamic_cast<const UIButton*>(&control);
    if (!button) return false;
    const SceneObject& object = control.object();
    if (!*button->onClick && listeners<IPointerDown>(object).size() < 2) return true;
    if (KeyWay::fillsScreen(control)) {
        const std::vector<UIButton*> inside = object.getBelow<UIButton>(false);
        return std::any_of(inside.begin(), inside.end(),
                           [&](const UIButton* other) { return other != button && doTheSame(*button, *other); });
    }
    const SceneObject* above = object.parent();
    const auto* card = above ? above->getAbove<UIButton>() : nullptr;
    return card && card->isInteractable() && doTheSame(*button, *card) && !KeyWay::fillsScreen(*card);
}

static bool isStop(const UIControl& control)
{
    return control.isActiveAndEnabled() && control.isInteractable() && !isPartOfOther(control);
}

std::vector<UIControl*> KeyWay::stops()
{
    std::vector<UIControl*> stops;
    for (const UICanvas* canvas : UICanvas::all())
        if (canvas->isLayer())
            for (UIControl* control : canvas->object().getBelow<UIControl>(false))
                if (std::find(stops.begin(), stops.end(), control) == stops.end() && // a layer may lie within another
                    isStop(*control) && control->isInReach())
                    stops.push_back(control);
    return stops;
}

// The page that holds the object, or a bar over the pages: the child of the canvas.
static const SceneObject* sheetOf(const SceneObject& object)
{
    const SceneObject* sheet = &object;
    while (sheet->parent() && !sheet->parent()->get<UICanvas>()) sheet = sheet->parent();
    return sheet;
}

// How well `to` fits a push in this direction from `from`; 0: not at all.
static float appeal(const Rectangle& from, const Rectangle& to, const Vector2& direction, bool isOnOwnSheet)
{
    const int axis = direction.x == 0, across = 1 - axis;
    const Vector2 low(from.x, from.y), high(from.x + from.width, from.y + from.height);
    const Vector2 otherLow(to.x, to.y), otherHigh(to.x + to.width, to.y + to.height);
    const Vector2 way = to.center() - from.center(), shared = glm::min(high, otherHigh) - glm::max(low, otherLow);
    const float along = glm::dot(way, direction);
    if (along <= 0) return 0;
    // Two controls of one row are not above each other just because one is a little higher.
    const float size = std::min(high[axis] - low[axis], otherHigh[axis] - otherLow[axis]);
    if (shared[axis] > size / 2 && shared[across] <= 0) return 0;
    const float gap = std::max(-shared[across], 0.0f);
    if (axis == 0 && gap > 3 * along) return 0; // the end of a row
    const float aside = gap + std::abs(way[across]) / 4;
    const float appeal = along / (along * along + aside * aside);
    if (axis == 1 || gap <= 0) return appeal;
    // The same row comes first, and the selection doesn't leave a page for a bar.
    return isOnOwnSheet ? appeal / 100 : 0;
}

UIControl* KeyWay::next(const UIControl& from, const Vector2& direction)
{
    const Rectangle place = placeOf(from);
    const SceneObject* sheet = sheetOf(from.object());
    UIControl* next = nullptr;
    float best = 0;
    const auto search = [&](const SceneObject& within, bool unseenToo) {
        for (UIControl* control : within.getBelow<UIControl>(false)) {
            if (control == &from || !isStop(*control)) continue;
            const bool isOnOwnSheet = sheetOf(control->object()) == sheet;
            const float appeal = ::appeal(place, placeOf(*control), direction, isOnOwnSheet);
            if (appeal <= best || !(unseenToo || control->isInReach())) continue;
            best = appeal;
            next = control;
        }
    };
    const UIScrollView* list = from.object().getAbove<UIScrollView>();
    if (list && list->scrolls(direction)) search(list->object(), true);
    if (!next)
        for (const UICanvas* canvas : UICanvas::all())
            if (canvas->isLayer()) search(canvas->object(), false);
    return next;
}
