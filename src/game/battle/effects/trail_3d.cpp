/*
 * Records pairs of world points while sampling is on and drops them by age and number. Before
 * drawing, buildMesh turns the queue into a ribbon whose colours fade with age. Sampling and
 * fading follow the game's clock, so a pause freezes the trail.
 */
#include "game/battle/effects/trail_3d.h"

#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"

DESCRIBE(Trail3D)
{
    FIELDS(outwardLocalPos, outwardStartColor, outwardEndColor, inwardLocalPos, inwardStartColor, inwardEndColor,
           fadeOutTime, sampleSize, isTakingSample);
}

void Trail3D::created()
{
    sampleSize = std::max(sampleSize, 2);
    buildMesh();
}

void Trail3D::frame()
{
    // In a pause, samples would pile up at one time and push out the older ones.
    if (isTakingSample && clocks().step() > 0) takeSample();
    // Also runs when sampling is off, so the rest of the trail fades out.
    trim();
}

void Trail3D::takeSample()
{
    if (int(sampleQueue.size()) >= sampleSize) sampleQueue.pop_front();
    const Placement& place = object().world();
    sampleQueue.push_back({place.pointToWorld(outwardLocalPos), place.pointToWorld(inwardLocalPos), clocks().game()});
}

void Trail3D::trim()
{
    while (!sampleQueue.empty() && clocks().game() - double(fadeOutTime) > sampleQueue.front().pointTime)
        sampleQueue.pop_front();
}

void Trail3D::clearSamples()
{
    if (m_Strip) m_Strip->clear();
    sampleQueue.clear();
}

void Trail3D::buildMesh()
{
    auto* shown = get<MeshRenderer>();
    if (!shown) return;
    if (!m_Strip) m_Strip = makeAsset<Mesh>();
    shown->mesh = m_Strip;
    m_Strip->clear();
    // The age is divided by this, so it must not be zero.
    fadeOutTime = std::max(fadeOutTime, 0.01f);
    if (sampleQueue.size() < 2) return m_Strip->setBounds({});

    std::vector<Vector3> positions;
    std::vector<Vector2> places;
    std::vector<Color32> colors;
    std::vector<uint32_t> triangles;
    const Placement& node = object().world();
    for (const TrailSample& sample : sampleQueue) {
        const float age = float(clocks().game() - sample.pointTime) / fadeOutTime;
        const uint32_t corner = uint32_t(positions.size());
        positions.insert(positions.end(),
                         {node.pointToLocal(sample.outwardPoint), node.pointToLocal(sample.inwardPoint)});
        places.insert(places.end(), {{age, 1}, {age, 0}});
        colors.insert(colors.end(), {toBytes(blend(outwardStartColor, outwardEndColor, age)),
                                     toBytes(blend(inwardStartColor, inwardEndColor, age))});
        if (corner > 0)
            triangles.insert(triangles.end(), {corner - 2, corner - 1, corner, corner, corner - 1, corner + 1});
    }
    m_Strip->setPositions(std::move(positions));
    m_Strip->setTexturePlaces(std::move(places));
    m_Strip->setColors(std::move(colors));
    m_Strip->setTriangles(std::move(triangles));
}
