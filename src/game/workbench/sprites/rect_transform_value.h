#pragma once
#include "engine/math/rotation.h"
#include "engine/reflect/type.h"

class UIRect;

// The stored placement of an interface element, to restore it later.
struct RectTransformValue {
    Vector3 localPosition{0, 0, 0};
    Quaternion localRotation{1, 0, 0, 0};
    Vector3 localScale{1, 1, 1};
    Vector2 anchorMin{0, 0}, anchorMax{0, 0}, anchoredPosition{0, 0}, sizeDelta{0, 0}, pivot{0, 0};

    RectTransformValue() = default;
    explicit RectTransformValue(const UIRect& source) { setValue(source); }
    void setValue(const UIRect& source);
    void restoreValue(UIRect& target) const;
    bool Equals(const RectTransformValue& other) const; // ignores invisible differences

    DESCRIBED(RectTransformValue)
};
