#pragma once
#include "engine/math/rectangle.h"
#include "engine/object/component.h"
#include "game/assets/loading/store_asset_path.h"

class Sprite;
class Texture;

// A reference to an asset in the program's own pack. It is searched for once; uses are not counted and nothing is
// freed.
class ResourcesLoadedPath : public IStoreAssetPath {
public:
    std::string assetPath; // below "Assets/Resources/", with its ending
    std::string assetName;

    Task loadRes() override;
    void freeRes() override {}
    void addLoadResRefCount() override {}
    bool isLoadResSuccess() const override { return isNothingToLoad() || vars().loadSuccess; }
    bool isLoadResFinish() const override { return isNothingToLoad() || vars().loadTried; }
    bool isLoadResInProgress() const override { return false; }
    void collectLoadResProgress(ReportProgressResult&) const override {}

protected:
    struct LoadVars {
        bool loadTried = false;
        bool loadSuccess = false;
    };
    virtual Referable* resObjectRef() const = 0; // the object in the field `resRef`
    virtual bool isThere(const std::string& resourcesPath) const = 0;
    virtual LoadVars& vars() const = 0;
    bool isNothingToLoad() const { return resObjectRef() || assetPath.empty(); }
    // Whether the asset exists. The first call searches for it.
    bool tryLoad() const;
    std::string resourcesLoadPath() const; // empty outside of the resources folder
};

// A reference to a T.
template<class Base, class T>
class ResourcesLoaded : public Base {
public:
    Ref<T> resRef;

    // Null when there is no such asset.
    Ref<T> getResLoaded() const;

protected:
    Referable* resObjectRef() const override { return resRef.target(); }
    bool isThere(const std::string& resourcesPath) const override;
};

// The reference as a component. Each one searches for itself.
class ResourcesLoadedRes : public Component, public ResourcesLoadedPath {
protected:
    LoadVars& vars() const override { return m_Vars; }

private:
    mutable LoadVars m_Vars;

    DESCRIBED(ResourcesLoadedRes, Component)
};
class ResourcesLoadedTexture2D : public ResourcesLoaded<ResourcesLoadedRes, Texture> {
    DESCRIBED(ResourcesLoadedTexture2D, ResourcesLoadedRes)
};

// The reference as a field. All references of one type and path share the result of the search.
class ResourcesLoadedInlineRes : public ResourcesLoadedPath {
protected:
    LoadVars& vars() const override;

    DESCRIBED(ResourcesLoadedInlineRes)
};
template<class T>
using ResourcesLoadedInline = ResourcesLoaded<ResourcesLoadedInlineRes, T>;

class ResourcesLoadedInlineTexture2D : public ResourcesLoadedInline<Texture> {
    DESCRIBED(ResourcesLoadedInlineTexture2D, ResourcesLoadedInlineRes)
};
class ResourcesLoadedInlineTexture2DWithUVRect : public ResourcesLoadedInlineTexture2D {
public:
    Rectangle uvRect{0, 0, 1, 1}; // the part that is shown

    DESCRIBED(ResourcesLoadedInlineTexture2DWithUVRect, ResourcesLoadedInlineTexture2D)
};
class ResourcesLoadedInlineGameObject : public ResourcesLoadedInline<SceneObject> {
    DESCRIBED(ResourcesLoadedInlineGameObject, ResourcesLoadedInlineRes)
};
class ResourcesLoadedInlineSprite : public ResourcesLoadedInline<Sprite> {
    DESCRIBED(ResourcesLoadedInlineSprite, ResourcesLoadedInlineRes)
};
