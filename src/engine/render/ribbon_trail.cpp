/*
 * Keeps timed points along the path of an object and draws them as a strip of triangles. Once a
 * frame, beforeCameras() moves the newest point to the object and drops the ones that are too old.
 * draw() rebuilds the strip from the rest, with width, colour and texture place taken from the age
 * of each point.
 */
#include "engine/render/ribbon_trail.h"

#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/render/draw_list.h"
#include "engine/time/clocks.h"

DESCRIBE(RibbonTrail) { FIELDS(time, startWidth, endWidth, startColor, endColor, pieceLength); }

void RibbonTrail::disabled()
{
    clear();
    Renderer::disabled();
}

void RibbonTrail::beforeCameras()
{
    if (!(time > 0)) return clear();
    double now = clocks().game();
    const Vector3& here = object().position();
    // The last point follows the object, so the distance counts from the one before it. With a
    // pieceLength of 0.1, the last point stays behind and a new one takes over when the object is
    // 0.1 or more away from that earlier point.
    if (m_Points.size() < 2 || glm::distance(m_Points[m_Points.size() - 2].position, here) >= pieceLength)
        m_Points.push_back({here, now});
    m_Points.back() = {here, now};
    std::erase_if(m_Points, [&](const Point& point) { return now - point.left > time; });
}

Box RibbonTrail::bounds()
{
    Box box{object().position(), {0, 0, 0}};
    for (const Point& point : m_Points) box = box.with({point.position, {0, 0, 0}});
    box.extents += std::max(startWidth, endWidth) / 2;
    return box;
}

void RibbonTrail::draw(DrawList& list)
{
    m_Strip.clear();
    if (m_Points.size() < 2) return;
    m_Strip.setMaterial(material());
    Ref<Texture> texture = material() ? material()->mainTexture() : nullptr;

    double now = clocks().game();
    std::vector<Shapes::Corner> corners;
    std::vector<uint32_t> indices;
    for (size_t i = 0; i < m_Points.size(); ++i) {
        const Vector3& position = m_Points[i].position;
        // Runs between both neighbours, which smooths bends. At the ends the point itself replaces
        // the missing neighbour.
        Vector3 along = m_Points[std::min(i + 1, m_Points.size() - 1)].position - m_Points[i ? i - 1 : 0].position;
        // The strip turns its broad side to the camera.
        Vector3 side = normalized(glm::cross(along, list.view().eye - position));
        float age = clamp01(float((now - m_Points[i].left) / time));
        side *= blend(startWidth, endWidth, age) / 2;
        Color32 color = toBytes(blend(startColor, endColor, age));
        corners.push_back({position + side, {age, 1}, color});
        corners.push_back({position - side, {age, 0}, color});
        if (i == 0) continue;
        // Each point has two corners: point 1 owns corners 2 and 3 and adds the triangles 0, 1, 2
        // and 2, 1, 3.
        uint32_t last = uint32_t(i) * 2;
        for (uint32_t index : {last - 2, last - 1, last, last, last - 1, last + 1}) indices.push_back(index);
    }
    m_Strip.triangles(texture, corners, indices);
    list.add(m_Strip, Matrix4(1), bounds().center, order, object().layer());
}
