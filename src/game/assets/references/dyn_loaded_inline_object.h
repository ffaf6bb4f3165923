/*
 * Declares inline references to scene objects and scenes, with path and loading from
 * DynLoadedInlineRes.
 */
#pragma once
#include "game/assets/references/dyn_loaded_inline_res.h"
#include "game/assets/references/scene_reference.h"

// A template, or one object in it.
class DynLoadedInlineGameObject : public DynLoadedInlineImpl<SceneObject> {
    DESCRIBED_REFERENCE(DynLoadedInlineGameObject, DynLoadedInlineRes)
};

// Also holds a SceneObject, but as a separate class it shares no loads with
// DynLoadedInlineGameObject.
class DynLoadedInlineTransform : public DynLoadedInlineImpl<SceneObject> {
    DESCRIBED_REFERENCE(DynLoadedInlineTransform, DynLoadedInlineRes)
};

class DynLoadedInlineScene : public SceneReference<DynLoadedInlineRes> {
    DESCRIBED_REFERENCE(DynLoadedInlineScene, DynLoadedInlineRes)
};
