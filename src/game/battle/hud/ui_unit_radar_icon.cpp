/*
 * Places a sign on the panel's border and makes it point outwards. SetViewportPos picks the edge
 * and calls the virtual SetFaceDirection: the plain sign turns as a whole, while the one with a
 * picture swaps arrows and moves its pivot.
 */
#include "game/battle/hud/ui_unit_radar_icon.h"

#include "engine/math/rotation.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UIUnitRadarIcon) { NEEDS(UIRect); }
DESCRIBE(UIUnitRadarIconWDesc)
{
    FIELDS(m_TopArrowImage, m_RightArrowImage, m_BotArrowImage, m_LeftArrowImage);
    OPTIONAL_FIELDS(m_DescImage);
}

void UIUnitRadarIcon::created() { rectTransform = get<UIRect>(); }

void UIUnitRadarIcon::SetViewportPos(const Vector3& viewportEdgePos)
{
    const float x = viewportEdgePos.x, y = viewportEdgePos.y;
    // Left and right win over top and bottom, so (-1, -1) faces left.
    SetFaceDirection(x <= -1   ? RADAR_DIRECTION::FACE_LEFT
                     : x >= 1  ? RADAR_DIRECTION::FACE_RIGHT
                     : y <= -1 ? RADAR_DIRECTION::FACE_BOT
                     : y >= 1  ? RADAR_DIRECTION::FACE_TOP
                               : m_OldDir);
    // The point (0, 1) becomes (0.5, 1), the middle of the top border.
    const Vector2 place{(x + 1) / 2, (y + 1) / 2};
    rectTransform->setAnchors(place, place);
    rectTransform->setAnchoredPosition({0, 0});
}

Quaternion UIUnitRadarIcon::RadarFaceDirToQuaternion(RADAR_DIRECTION dir)
{
    switch (dir) {
    // The sign is drawn pointing up and turns counter-clockwise, hence 270 for right.
    case RADAR_DIRECTION::FACE_RIGHT: return rotationFromAngles(0, 0, 270);
    case RADAR_DIRECTION::FACE_BOT: return rotationFromAngles(0, 0, 180);
    case RADAR_DIRECTION::FACE_LEFT: return rotationFromAngles(0, 0, 90);
    default: return NO_ROTATION;
    }
}

void UIUnitRadarIcon::SetFaceDirection(RADAR_DIRECTION dir)
{
    // Stores the new direction in any case, and goes on only if it differs.
    if (std::exchange(m_OldDir, dir) == dir) return;
    object().setLocalRotation(RadarFaceDirToQuaternion(dir));
}

// The pivot lies on the screen's edge, so that all of the sign stays inside.
void UIUnitRadarIconWDesc::SetFaceDirection(RADAR_DIRECTION dir)
{
    if (std::exchange(m_OldDir, dir) == dir) return;
    const struct {
        RADAR_DIRECTION dir;
        Ref<SceneObject>& arrow;
        Vector2 pivot;
    } edges[] = {{RADAR_DIRECTION::FACE_TOP, m_TopArrowImage, {0.5f, 1}},
                 {RADAR_DIRECTION::FACE_RIGHT, m_RightArrowImage, {1, 0.5f}},
                 {RADAR_DIRECTION::FACE_BOT, m_BotArrowImage, {0.5f, 0}},
                 {RADAR_DIRECTION::FACE_LEFT, m_LeftArrowImage, {0, 0.5f}}};
    for (const auto& edge : edges) {
        show(edge.arrow, edge.dir == dir);
        // The pivot changes only for the chosen edge; FACE_NONE would hide all arrows and leave
        // the pivot alone.
        if (edge.dir == dir) rectTransform->setPivot(edge.pivot);
    }
}
