/*
 * Freezes the look of a renderer at one moment and fades it by age. copy takes over place and
 * mesh, then dress supplies materials that belong to this sample. frame advances the age and
 * writes the blended colours as overrides. The sample does not retire itself: its owner reads age,
 * and onLeaveCache starts the age again for the next use.
 */
#include "game/tables/units/trail_mesh_sample.h"

#include "engine/object/scene_object.h"
#include "engine/render/mesh_renderer.h"
#include "engine/time/clocks.h"

DESCRIBE(TrailMeshSample::ColorProperty) { FIELDS(propertyName, startValue, endValue); }

DESCRIBE(TrailMeshSample) { FIELDS(fadeOutTime, materialColorEndProperty, targetRenderer); }

void TrailMeshSample::onEnterCache() { object().setOn(false); }

void TrailMeshSample::onLeaveCache()
{
    m_Age = 0;
    object().setOn(true);
}

Ref<Material> TrailMeshSample::MaterialPrefab() const
{
    if (m_MaterialPrefab) return m_MaterialPrefab;
    return targetRenderer ? targetRenderer->material() : nullptr;
}

void TrailMeshSample::copy(Renderer& source)
{
    const SceneObject& from = source.object();
    object().setPosition(from.position());
    object().setRotation(from.rotation());
    Vector3 scale{1, 1, 1};
    // Cleared first, so a source of neither kind below leaves no mesh from the previous use.
    targetRenderer->mesh = nullptr;
    if (auto* figure = dynamic_cast<SkinnedRenderer*>(&source)) {
        // The baked mesh is made once and filled again on each copy. A plain mesh is shared with
        // the source instead, and only that case takes the source's world scale.
        if (!m_Pose) m_Pose = makeAsset<Mesh>();
        figure->bakeInto(*m_Pose);
        targetRenderer->mesh = m_Pose;
    } else if (auto* solid = dynamic_cast<MeshRenderer*>(&source)) {
        targetRenderer->mesh = solid->mesh;
        scale = from.worldScale();
    }
    object().setLocalScale(scale);
    dress(source);
}

// A copy of the template's material for each of the source's, with the source's picture.
void TrailMeshSample::dress(const Renderer& source)
{
    std::vector<Ref<Material>>& own = targetRenderer->materials;
    if (!m_MaterialPrefab) {
        // Must be kept before the list is cleared, because afterwards the list holds only copies.
        m_MaterialPrefab = targetRenderer->material();
        own.clear();
    }
    // Copies from earlier uses are kept and only the difference is made: going from 1 material to
    // 3 adds two.
    own.resize(std::min(own.size(), source.materials.size()));
    while (own.size() < source.materials.size()) own.push_back(m_MaterialPrefab ? m_MaterialPrefab->copy() : nullptr);
    for (size_t i = 0; i < own.size(); ++i)
        if (own[i]) own[i]->setMainTexture(source.materials[i] ? source.materials[i]->mainTexture() : nullptr);
}

void TrailMeshSample::frame()
{
    const float step = float(clocks().step());
    if (step == 0) return;
    m_Age += step;
    if (materialColorEndProperty.empty() || !targetRenderer) return;
    // At an age of 0.125 with a fade of 0.5 the part is 0.25. A fade time of 0 goes straight to 1
    // and is never divided by.
    const float part = m_Age < fadeOutTime ? m_Age / fadeOutTime : 1;
    // Starts from the present overrides so that values other than these colours stay.
    ShaderValues values = targetRenderer->overrides();
    for (const ColorProperty& property : materialColorEndProperty)
        values.set(property.propertyName, blend(property.startValue, property.endValue, part));
    targetRenderer->setOverrides(std::move(values));
}
