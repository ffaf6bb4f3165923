/*
 * Makes a canvas the clients' default panel when it is created, and withdraws it only if no newer
 * canvas has replaced it.
 */
#include "game/battle/hud/ui_unit_radar_canvas.h"

#include "game/battle/hud/ui_unit_radar_client.h"
#include "game/battle/hud/ui_unit_radar_icon.h"

DESCRIBE(UIUnitRadarCanvas) { FIELDS(m_RadarNPCPrefab, m_RadarNPCBossPrefab); }

void UIUnitRadarCanvas::created() { UIUnitRadarClient::defaultHostPanel() = this; }

void UIUnitRadarCanvas::destroyed()
{
    if (UIUnitRadarClient::defaultHostPanel().get() == this) UIUnitRadarClient::defaultHostPanel() = nullptr;
}
