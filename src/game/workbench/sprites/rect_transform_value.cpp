/*
 * Copies the transform and layout of an interface element into plain values, writes them back to
 * an element, and compares two such copies with a small tolerance.
 */
#include "game/workbench/sprites/rect_transform_value.h"
#include "engine/ui/rect.h"

DESCRIBE(RectTransformValue)
{
    FIELDS(localPosition, localRotation, localScale, anchorMin, anchorMax, anchoredPosition, sizeDelta, pivot);
}

void RectTransformValue::setValue(const UIRect& source)
{
    localPosition = source.object().localPosition();
    localRotation = source.object().localRotation();
    localScale = source.object().localScale();
    anchorMin = source.anchorMin();
    anchorMax = source.anchorMax();
    anchoredPosition = source.anchoredPosition();
    sizeDelta = source.sizeOffset();
    pivot = source.pivot();
}

void RectTransformValue::restoreValue(UIRect& target) const
{
    target.object().setLocal({localPosition, localRotation, localScale});
    target.setAnchors(anchorMin, anchorMax);
    target.setAnchoredPosition(anchoredPosition);
    target.setSizeOffset(sizeDelta);
    target.setPivot(pivot);
}

bool RectTransformValue::Equals(const RectTransformValue& other) const
{
    // Squared distance again saves the root: values count as equal while they are less than
    // 0.00001 apart.
    const auto meets = [](const auto& a, const auto& b) { return glm::dot(a - b, a - b) < 1e-10f; };
    // For rotations of unit length the dot product is the cosine of half the angle between them,
    // so 0.999999 lets through about 0.16 degrees.
    return meets(localPosition, other.localPosition) && glm::dot(localRotation, other.localRotation) > 0.999999f &&
           meets(localScale, other.localScale) && meets(anchorMin, other.anchorMin) &&
           meets(anchorMax, other.anchorMax) && meets(anchoredPosition, other.anchoredPosition) &&
           meets(sizeDelta, other.sizeDelta) && meets(pivot, other.pivot);
}
