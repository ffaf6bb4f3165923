/*
 * Switches the renderers below the listed roots on or off, and hides them at creation.
 */
#include "game/battle/stage/nav_mesh_baking_root.h"

#include "engine/object/scene_object.h"
#include "engine/render/renderer.h"

DESCRIBE(NavMeshBakingRoot) { FIELDS(colliderRoots, applyInactive); }

void NavMeshBakingRoot::created()
{
    // The roots need not lie below this object, so switching it off might not hide them.
    ChildRendererOff();
    object().setOn(false);
}

void NavMeshBakingRoot::setRenderers(bool on)
{
    for (const Ref<SceneObject>& root : colliderRoots)
        if (root)
            for (Renderer* renderer : root->getBelow<Renderer>(applyInactive)) renderer->setEnabled(on);
}
