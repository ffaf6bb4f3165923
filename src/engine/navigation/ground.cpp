/*
 * Answers walking questions from the ground of the map opened last, and makes and loads that
 * ground. While a map is packed, `workOut` gathers the triangles of its scenery and keeps the
 * built bytes in `m_Data`; when the component is enabled they become a `WalkableGround` listed in
 * `s_Open`. The list holds bare pointers and the component owns the ground, so each entry has to
 * leave before its ground is freed.
 */
#include "engine/navigation/ground.h"

#include "engine/crypto/digest.h"
#include "engine/device/log.h"
#include "engine/navigation/ground_builder.h"
#include "engine/object/static.h"

DESCRIBE(Ground) { OPTIONAL_FIELDS(m_Data); }

// Those of all open maps, the newest last.
static Static<std::vector<const WalkableGround*>> s_Open;

static const WalkableGround* newest() { return s_Open->empty() ? nullptr : s_Open->back(); }

bool Ground::nearest(const Vector3& position, float reach, Vector3& found, int areas)
{
    return newest() && newest()->nearest(position, reach, found, areas);
}

bool Ground::path(const Vector3& from, const Vector3& to, std::vector<Vector3>& corners, int areas)
{
    corners.clear();
    return newest() && newest()->path(from, to, corners, areas);
}

bool Ground::isCut(const Vector3& from, const Vector3& to, Vector3& stop, Vector3& back, int areas)
{
    return newest() && newest()->isCut(from, to, stop, back, areas);
}

// A place is packed several times, by day and by night, and finding out where one can walk there takes a second.
static const std::vector<uint8_t>& walkableGround(const Triangles& scenery)
{
    static Static<std::map<std::string, std::vector<uint8_t>>> s_Known;
    const auto markOf = [](const auto& list) {
        return md5({reinterpret_cast<const uint8_t*>(list.data()), list.size() * sizeof(list[0])}).text();
    };
    // Both digests form the key, so the same corners joined in another way count as new scenery.
    // An empty result is remembered too.
    auto [known, isNew] = s_Known->try_emplace(markOf(scenery.positions) + markOf(scenery.indices));
    if (isNew) known->second = buildWalkableGround(scenery);
    return known->second;
}

std::string Ground::workOut(const std::vector<SceneObject*>& roots)
{
    Triangles scenery;
    for (const SceneObject* root : roots)
        for (const IScenery* part : root->getBelow<IScenery>()) part->addSurface(scenery);
    const std::vector<uint8_t>& data = walkableGround(scenery);
    m_Data.assign(data.begin(), data.end());
    return data.empty() ? "nobody could walk anywhere on this map" : "";
}

void Ground::enabled()
{
    m_Ground = WalkableGround::load({reinterpret_cast<const uint8_t*>(m_Data.data()), m_Data.size()});
    if (!m_Ground) return Log::error("This map has no walkable ground", pathText());
    s_Open->push_back(m_Ground.get());
}

void Ground::disabled()
{
    // Unlisted first, since the list would otherwise point at freed ground. After a failed load
    // the pointer is null and was never listed.
    std::erase(*s_Open, m_Ground.get());
    m_Ground = nullptr;
}
