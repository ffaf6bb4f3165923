/*
 * Puts a sign at the edge of the screen for a unit that is out of sight. On each late frame the
 * client asks radarEdge for a point; if there is one, it shows its own copy of a sign under the
 * host panel and hands it the point, which the sign turns into anchors and a facing. The canvas
 * enters itself in a shared reference that clients read in Init and started, so it has to exist
 * before Init(bool) if its signs are to be used.
 */
#include "game/battle/hud/ui_unit_radar.h"

#include "engine/math/rotation.h"
#include "engine/object/static.h"
#include "engine/render/camera.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/battle/hud/radar_edge.h"
#include "game/battle/units/unit.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UIUnitRadarIcon) { NEEDS(UIRect); }
DESCRIBE(UIUnitRadarIconWDesc)
{
    FIELDS(m_TopArrowImage, m_RightArrowImage, m_BotArrowImage, m_LeftArrowImage);
    OPTIONAL_FIELDS(m_DescImage);
}

void UIUnitRadarIcon::created() { rectTransform = get<UIRect>(); }

// The sides are tested before top and bottom, so a corner such as (1, 1) faces right. A point with
// neither value at an end keeps the last direction.
void UIUnitRadarIcon::SetViewportPos(const Vector3& viewportEdgePos)
{
    const float x = viewportEdgePos.x, y = viewportEdgePos.y;
    SetFaceDirection(x <= -1   ? RADAR_DIRECTION::FACE_LEFT
                     : x >= 1  ? RADAR_DIRECTION::FACE_RIGHT
                     : y <= -1 ? RADAR_DIRECTION::FACE_BOT
                     : y >= 1  ? RADAR_DIRECTION::FACE_TOP
                               : m_OldDir);
    // Turns -1..1 into fractions of the panel: (-1, 0.5) gives (0, 0.75). Both anchors take this
    // one point and the offset is zero, so the pivot lands exactly on it.
    const Vector2 place{(x + 1) / 2, (y + 1) / 2};
    rectTransform->setAnchors(place, place);
    rectTransform->setAnchoredPosition({0, 0});
}

// Angles run counter-clockwise from up, so 90 points left and 270 right. Top and none need no
// turn.
Quaternion UIUnitRadarIcon::RadarFaceDirToQuaternion(RADAR_DIRECTION dir)
{
    switch (dir) {
    case RADAR_DIRECTION::FACE_RIGHT: return rotationFromAngles(0, 0, 270);
    case RADAR_DIRECTION::FACE_BOT: return rotationFromAngles(0, 0, 180);
    case RADAR_DIRECTION::FACE_LEFT: return rotationFromAngles(0, 0, 90);
    default: return NO_ROTATION;
    }
}

void UIUnitRadarIcon::SetFaceDirection(RADAR_DIRECTION dir)
{
    // The exchange stores the new direction and yields the old one, so an unchanged direction
    // costs nothing.
    if (std::exchange(m_OldDir, dir) == dir) return;
    object().setLocalRotation(RadarFaceDirToQuaternion(dir));
}

// The pivot lies on the screen's edge, so that all of the sign stays inside.
void UIUnitRadarIconWDesc::SetFaceDirection(RADAR_DIRECTION dir)
{
    // The field starts as FACE_NONE, so the first real direction always gets through and hides the
    // other three arrows.
    if (std::exchange(m_OldDir, dir) == dir) return;
    // The rows refer to the fields themselves. At the right edge the pivot (1, 0.5) lets the body
    // reach left from the border.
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
        if (edge.dir == dir) rectTransform->setPivot(edge.pivot);
    }
}

DESCRIBE(UIUnitRadarCanvas) { FIELDS(m_RadarNPCPrefab, m_RadarNPCBossPrefab); }

void UIUnitRadarCanvas::created() { UIUnitRadarClient::defaultHostPanel() = this; }

void UIUnitRadarCanvas::destroyed()
{
    // A newer canvas may have taken the place already; the old one must not wipe it out when it
    // goes.
    if (UIUnitRadarClient::defaultHostPanel().get() == this) UIUnitRadarClient::defaultHostPanel() = nullptr;
}

DESCRIBE(UIUnitRadarClient)
{
    OPTIONAL_FIELDS(m_RadarObjectPrefab, m_HostPanel);
    FIELDS(m_PrefabRadius);
}

Ref<UIUnitRadarCanvas>& UIUnitRadarClient::defaultHostPanel()
{
    static Static<Ref<UIUnitRadarCanvas>> s_DefaultHostPanel;
    return *s_DefaultHostPanel;
}

void UIUnitRadarClient::Init(bool isBoss)
{
    const UIUnitRadarCanvas* panel = defaultHostPanel().get();
    if (panel)
        Init(UIRect::of(panel->object()), (isBoss ? panel->m_RadarNPCBossPrefab : panel->m_RadarNPCPrefab).get());
    auto* enemy = get<Unit>();
    if (!enemy) return;
    // The client works only while its unit is alive and hostile to the player. Switching it off
    // runs disabled(), which destroys the sign.
    const auto update = [this, enemy] {
        setEnabled(!enemy->attrib().IsDead() && Unit::isHostileSide(enemy->SideId(), Unit::PLAYER_SIDEID));
    };
    enemy->changeSideEvent.add(this, update);
    // The handlers hold copies of the lambda, since they outlive this call; this one only drops
    // the attacker.
    enemy->dieEvent.add(this, [update](IAttacker*) { update(); });
    enemy->reviveEvent.add(this, update);
}

void UIUnitRadarClient::Init(UIRect* hostPanel, UIUnitRadarIcon* icon)
{
    if (icon) m_RadarObjectPrefab = icon;
    // A given panel wins, then the battle's own; with neither, calcRadarObjectOn keeps answering
    // no.
    m_HostPanel = hostPanel ? hostPanel : defaultHostPanel() ? UIRect::of(defaultHostPanel()->object()) : nullptr;
}

void UIUnitRadarClient::started()
{
    if (!m_HostPanel) Init(nullptr, nullptr);
}

bool UIUnitRadarClient::calcRadarObjectOn(Vector3& viewportEdgePos, int& rangeGrade) const
{
    // Both results are set before the first return, so the caller never reads them unset.
    viewportEdgePos = {0, 0, 0};
    rangeGrade = 0;
    const Camera* camera = Camera::main();
    if (!camera || !m_HostPanel || !m_HostPanel->object().isActive()) return false;
    const auto edge = radarEdge(*camera, object().position(), m_PrefabRadius);
    if (edge) viewportEdgePos = *edge;
    return bool(edge);
}

void UIUnitRadarClient::lateFrame()
{
    Vector3 edge;
    int grade;
    if (calcRadarObjectOn(edge, grade))
        radarObjectOn(edge, grade);
    else
        radarObjectOff(true);
}

void UIUnitRadarClient::radarObjectOn(const Vector3& viewportEdgePos, int)
{
    // The copy is made on first need. The panel is used unchecked here, because calcRadarObjectOn
    // has just made sure of it; any other caller must do the same.
    if (!m_RadarObjectInst) {
        if (!m_RadarObjectPrefab) return;
        m_RadarObjectInst = &SceneObject::copy(*m_RadarObjectPrefab, m_HostPanel->object());
    }
    show(m_RadarObjectInst, true);
    m_RadarObjectInst->SetViewportPos(viewportEdgePos);
}

void UIUnitRadarClient::radarObjectOff(bool shortTimeHide)
{
    if (!m_RadarObjectInst) return;
    // A short hide keeps the copy for the next time; otherwise it is destroyed, and the cleared
    // reference makes a second call harmless.
    if (shortTimeHide) return show(m_RadarObjectInst, false);
    m_RadarObjectInst->object().destroy();
    m_RadarObjectInst = nullptr;
}
