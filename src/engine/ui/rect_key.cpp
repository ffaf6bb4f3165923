// The key `rect` of authored objects: {anchor: top-left, size: [148, 148], at: [20, -20]}
#include "engine/reflect/fill.h"
#include "engine/scene/content.h"
#include "engine/scene/suggest.h"
#include "engine/ui/rect.h"

namespace {
// One word of an anchor and the fractions it gives to the low and high anchor of its axis. Equal
// fractions pin that axis to a line, 0 and 1 stretch it over the parent.
struct Edge {
    std::string_view word;
    int axis; // 2 means both
    float low, high;
};
constexpr Edge EDGES[] = {
    {"left", 0, 0, 0},         {"right", 0, 1, 1},        {"bottom", 1, 0, 0}, {"top", 1, 1, 1},
    {"middle", 1, 0.5f, 0.5f}, {"center", 2, 0.5f, 0.5f}, {"fill", 2, 0, 1},
};
}

// Words are joined by dashes: "top-left", "center", "fill". "fill-top" lies along the upper edge, "top" in the middle
// of it.
static bool readAnchor(const Value& value, Vector2& low, Vector2& high)
{
    if (const auto* pairs = value.as<Value::List>()) {
        if (pairs->size() != 2) return false;
        return fill(&low, kindOf<Vector2>(), (*pairs)[0]) && fill(&high, kindOf<Vector2>(), (*pairs)[1]);
    }
    const auto* words = value.as<std::string>();
    if (!words) return false;
    // An axis that no word sets stays in the middle, so "top" alone ends as (0.5, 1) for both
    // anchors.
    low = high = {0.5f, 0.5f};
    bool isSet[2] = {false, false};
    for (size_t at = 0; at <= words->size();) {
        // Without another dash, find returns npos and min turns it into the length, which makes
        // this the last word. An empty text or a dash at the end gives an empty word, which
        // matches no edge and is refused.
        const size_t end = std::min(words->find('-', at), words->size());
        const std::string_view word = std::string_view(*words).substr(at, end - at);
        const Edge* edge =
            std::find_if(std::begin(EDGES), std::end(EDGES), [&](const Edge& edge) { return edge.word == word; });
        if (edge == std::end(EDGES)) return false;
        for (int axis : {0, 1}) {
            // A word for both axes leaves alone an axis that has been named before. So "fill-top"
            // and "top-fill" both give (0, 1) and (1, 1).
            if (edge->axis != axis && (edge->axis != 2 || isSet[axis])) continue;
            low[axis] = edge->low;
            high[axis] = edge->high;
            isSet[axis] |= edge->axis == axis;
        }
        at = end + 1;
    }
    return true;
}

// Returns an empty string on success, otherwise the message for the author.
static std::string readRect(SceneObject& node, const Value& value)
{
    const bool isNew = !node.get<UIRect>();
    UIRect& rect = isNew ? node.add<UIRect>() : *node.get<UIRect>();
    const auto* members = value.as<Value::Map>();
    if (!members) return "a rectangle is written as {anchor: top-left, at: [20, -20], size: [200, 60]}";
    if (const Value* anchor = value.member("anchor")) {
        Vector2 low, high;
        if (!readAnchor(*anchor, low, high))
            return "an anchor is a corner, an edge, center, fill, fill-top and so on, or two pairs of fractions";
        // A length that isn't given: nothing is added when it stretches; otherwise that of the copied part stays.
        Vector2 size = rect.sizeOffset();
        // Has to come before setAnchors, because stretches() must still see the anchors of the
        // copied part.
        for (int axis : {0, 1}) {
            if (low[axis] != high[axis])
                size[axis] = 0;
            else if (isNew || rect.stretches(axis))
                size[axis] = 100;
        }
        rect.setAnchors(low, high);
        rect.setSizeOffset(size);
        rect.setPivot((low + high) * 0.5f); // positions at a corner are measured from that corner
    }
    // The anchor is done by now, so a size or pivot given here replaces its defaults, wherever it
    // stands among the members.
    for (const auto& [name, part] : *members) {
        if (name == "anchor") continue;
        const Field* field = UIRect::type().field(name == "size" ? "sizeOffset" : name);
        if (!field || name.starts_with("anchor"))
            return "a rectangle has no " + name +
                   suggest(name, {"anchor", "at", "size", "pivot", "fit", "ratio", "preferred", "clip"});
        if (!fill(field->in(static_cast<void*>(&rect)), *field->kind, part))
            return name + " takes " + formOf(*field->kind);
    }
    // The fields were filled directly, past the setters, so the rectangle is told here.
    rect.fieldsWritten();
    return {};
}

static const NodeKey s_Rect("rect", readRect);
