/*
 * At creation, fills an unset mesh from the renderer on the same object; one already set is kept.
 */
#include "game/workbench/mesh/mesh_filter.h"
#include "engine/object/scene_object.h"
#include "engine/render/mesh_renderer.h"

DESCRIBE(MeshFilter) { OPTIONAL_FIELDS(sharedMesh); }

void MeshFilter::created()
{
    const MeshRenderer* shown = get<MeshRenderer>();
    if (!sharedMesh && shown) sharedMesh = shown->mesh;
}
