#pragma once
#include "game/assets/loading/asset_wish.h"
#include "game/assets/loading/store_asset_path.h"

enum class DynLoadMethod { LOAD_RESOURCES, LOAD_ASSET_BUNDLE };
ENUM_NAMES(DynLoadMethod, LOAD_RESOURCES, LOAD_ASSET_BUNDLE)

// Names an asset by its project path, loads it on demand and holds it for its users. With the object itself in the
// field `resRef`, or with neither path nor name, there is nothing to load: that counts as a success at once.
class AssetReference : public IStoreAssetPath, public AssetPath {
public:
    // The field `resRef` already has the object.
    bool isRestoredResRef() const { return resObjectRef(); }
    // It names nothing.
    bool isNullResRef() const { return !isRestoredResRef() && assetPath.empty() && assetName.empty(); }
    // From a bundle or from the program's own pack.
    DynLoadMethod actualDynLoadMethod() const;

    Task loadRes() override;
    void freeRes() override;
    std::function<void()> freeResLater() override;
    void addLoadResRefCount() override;
    bool isLoadResSuccess() const override;
    bool isLoadResFinish() const override;
    bool isLoadResInProgress() const override;
    void collectLoadResProgress(ReportProgressResult& result) const override;

    // The loaded object of any type; null while nothing is loaded.
    Referable* getObjectLoaded() const;

protected:
    virtual const Type& referenceType() const = 0; // the class, which has the field `resRef`
    virtual Referable* resObjectRef() const = 0;   // the object in that field
    virtual DynLoadMethod authoredLoadMethod() const { return DynLoadMethod::LOAD_ASSET_BUNDLE; }
    virtual AssetWish wish() const;
    bool isLive() const { return !isRestoredResRef() && !isNullResRef(); }
    // Writes the loaded object into a Ref<T>. Works with types that are only declared where this header is included.
    void getObjectLoaded(void* ref) const;
};

// A reference to a T. In a template that is the root object or its component; with `assetName`, those of the object
// with that name.
template<class Base, class T>
class ReferenceTo : public Base {
public:
    Ref<T> resRef;

    // Null before the load has ended, after a failure, and when the template has no such component.
    T* getResLoaded() const
    {
        Ref<T> loaded = resRef;
        if (!loaded) this->AssetReference::getObjectLoaded(&loaded);
        return loaded.get();
    }

protected:
    Referable* resObjectRef() const override { return resRef.target(); }
};
