/*
 * Keeps the last few poses of its object, one a frame, and derives speeds from the newest against
 * the one before and against the oldest.
 */
#include "game/battle/projectiles/speed_meter.h"

#include "engine/math/rotation.h"
#include "engine/time/clocks.h"

DESCRIBE(SpeedMeter) {}

void SpeedMeter::frame()
{
    const double now = clocks().game();
    // While game time stands still no sample is taken; two with the same time would divide by
    // zero.
    if (!m_PosHists.empty() && now <= m_PosHists.back().t) return;
    if (m_PosHists.size() == SAMPLE_MAX_COUNT) m_PosHists.erase(m_PosHists.begin());
    m_PosHists.push_back({now, object().localPosition(), object().localRotation()});
    if (m_PosHists.size() < 2) return;
    const PosHist& last = m_PosHists.back();
    const auto since = [&](const PosHist& earlier, Vector3& velocity, float& speed, float& angularSpeed) {
        const float seconds = float(last.t - earlier.t);
        velocity = (last.pos - earlier.pos) / seconds;
        speed = glm::length(velocity);
        angularSpeed = angleBetween(earlier.rot, last.rot) / seconds;
    };
    since(m_PosHists[m_PosHists.size() - 2], velocity1, speed1, angularSpeed1);
    // Four samples span three frames.
    since(m_PosHists.front(), velocity2, speed2, angularSpeed2);
}
