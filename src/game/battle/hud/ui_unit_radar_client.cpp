/*
 * Decides on each late frame whether its object needs a sign at the edge of the screen, and owns
 * the one copy that shows it. Init picks the panel and the sign to copy, calcRadarObjectOn finds
 * the point, and radarObjectOn or radarObjectOff acts on the answer.
 */
#include "game/battle/hud/ui_unit_radar_client.h"

#include "engine/object/static.h"
#include "engine/render/camera.h"
#include "engine/ui/rect.h"
#include "game/battle/hud/radar_edge.h"
#include "game/battle/hud/ui_unit_radar_canvas.h"
#include "game/battle/hud/ui_unit_radar_icon.h"
#include "game/battle/units/unit.h"
#include "game/ui/widgets/parts.h"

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
    // A unit that joins the player's side switches the client off, and disabled() destroys its
    // sign; turning hostile again switches it back on.
    if (auto* enemy = get<Unit>())
        enemy->changeSideEvent.add(
            this, [this, enemy] { setEnabled(Unit::isHostileSide(enemy->SideId(), Unit::PLAYER_SIDEID)); });
}

void UIUnitRadarClient::Init(UIRect* hostPanel, UIUnitRadarIcon* icon)
{
    if (icon) m_RadarObjectPrefab = icon;
    m_HostPanel = hostPanel ? hostPanel : defaultHostPanel() ? UIRect::of(defaultHostPanel()->object()) : nullptr;
}

void UIUnitRadarClient::started()
{
    // A panel set by a field or by Init stays; only a client without one takes the default, and
    // its sign to copy is left as it was.
    if (!m_HostPanel) Init(nullptr, nullptr);
}

bool UIUnitRadarClient::calcRadarObjectOn(Vector3& viewportEdgePos, int& rangeGrade) const
{
    viewportEdgePos = {0, 0, 0};
    rangeGrade = 0;
    const Camera* camera = Camera::main();
    // An inactive panel counts as no panel, so an existing sign is hidden as well.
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
    if (!m_RadarObjectInst) {
        // With nothing to copy, the unit simply gets no sign.
        if (!m_RadarObjectPrefab) return;
        m_RadarObjectInst = &SceneObject::copy(*m_RadarObjectPrefab, m_HostPanel->object());
    }
    show(m_RadarObjectInst, true);
    m_RadarObjectInst->SetViewportPos(viewportEdgePos);
}

void UIUnitRadarClient::radarObjectOff(bool shortTimeHide)
{
    if (!m_RadarObjectInst) return;
    if (shortTimeHide) return show(m_RadarObjectInst, false);
    // Clearing the reference lets radarObjectOn make a new copy after the client is enabled again.
    m_RadarObjectInst->object().destroy();
    m_RadarObjectInst = nullptr;
}
