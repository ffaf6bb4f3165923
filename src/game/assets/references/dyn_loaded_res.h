#pragma once
#include "engine/object/component.h"
#include "game/assets/references/scene_reference.h"

class Animator;
class ClipPlayer;
class Renderer;
class SkinnedRenderer;

// A reference as a component of its own, for assets that are needed later or never.
class DynLoadedRes : public Component, public AssetReference {
public:
    // Whether `testParent` is loaded before this reference.
    bool isDependOn(const DynLoadedRes& testParent) const;
    void freeRes() override;

    DynLoadMethod dynLoadMethod = DynLoadMethod::LOAD_RESOURCES;
    std::vector<Ref<DynLoadedRes>> dependentParents;

protected:
    const Type& referenceType() const override { return concreteType(); }
    DynLoadMethod authoredLoadMethod() const override { return dynLoadMethod; }
    AssetWish wish() const override;

    DESCRIBED(DynLoadedRes, Component)

private:
    using Seen = std::vector<const DynLoadedRes*>;
    bool isDependOn(const DynLoadedRes& testParent, Seen& seen) const;
    AssetWish wish(Seen& seen) const;
};

template<class T>
using DynLoadedComponentImpl = ReferenceTo<DynLoadedRes, T>;

// References to one component of a template.
class DynLoadedAnimation : public DynLoadedComponentImpl<ClipPlayer> {
    DESCRIBED(DynLoadedAnimation, DynLoadedRes)
};
class DynLoadedAnimator : public DynLoadedComponentImpl<Animator> {
    DESCRIBED(DynLoadedAnimator, DynLoadedRes)
};
class DynLoadedRenderer : public DynLoadedComponentImpl<Renderer> {
    DESCRIBED(DynLoadedRenderer, DynLoadedRes)
};
class DynLoadedSkinnedMeshRenderer : public DynLoadedComponentImpl<SkinnedRenderer> {
    DESCRIBED(DynLoadedSkinnedMeshRenderer, DynLoadedRes)
};
// A template, or one object in it.
class DynLoadedTransform : public DynLoadedComponentImpl<SceneObject> {
    DESCRIBED(DynLoadedTransform, DynLoadedRes)
};

class DynLoadedScene : public SceneReference<DynLoadedRes> {
    DESCRIBED(DynLoadedScene, DynLoadedRes)
};
