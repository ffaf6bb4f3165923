/*
 * Registers renderers while they are enabled and replaces shared materials by private copies on
 * request.
 */
#include "engine/render/renderer.h"

DESCRIBE(Renderer)
{
    OPTIONAL_FIELDS(materials);
    FIELDS(order);
}

static Registry<Renderer> renderers;

const Registry<Renderer>& Renderer::all() { return renderers; }

void Renderer::enabled() { renderers.add(this); }
void Renderer::disabled() { renderers.remove(this); }

void Renderer::setMaterial(Ref<Material> material)
{
    if (materials.empty()) materials.emplace_back();
    materials.front() = std::move(material);
}

const std::vector<Ref<Material>>& Renderer::ownMaterials()
{
    m_Own.resize(materials.size());
    // Each copy goes into both lists, so the next call finds them equal and copies nothing. A
    // material set later differs and is copied again.
    for (size_t i = 0; i < materials.size(); ++i)
        if (materials[i] != m_Own[i]) materials[i] = m_Own[i] = materials[i] ? materials[i]->copy() : nullptr;
    return m_Own;
}
