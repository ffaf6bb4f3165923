#pragma once
#include "game/assets/loading/asset_wish.h"
#include "game/assets/loading/store_asset_path.h"

enum class DynLoadMethod { LOAD_RESOURCES, LOAD_ASSET_BUNDLE };
ENUM_NAMES(DynLoadMethod, LOAD_RESOURCES, LOAD_ASSET_BUNDLE)

// Names an asset by its project path, loads it on demand and holds it for its users. With the object itself in the
// field `resRef`, or with neither path nor name, there is nothing to load: that counts as a success at once.
class AssetReference : public IStoreAssetPath, public AssetPath {
public:
    // The object was put into the field itself.
    bool isRestoredResRef() const { return resObjectRef(); }
    // It names nothing.
    bool isNullResRef() const { return !isRestoredResRef() && assetPath.empty() && assetName.empty(); }
    // Out of a bundle, or out of what comes with the program.
    DynLoadMethod actualDynLoadMethod() const;

    Task loadRes() override;
    void freeRes() override;
    std::function<void()> freeResLater() override;
    void addLoadResRefCount() override;
    bool isLoadResSuccess() const override;
    bool isLoadResFinish() const override;
    bool isLoadResInProgress() const override;
    void collectLoadResProgress(ReportProgressResult& result) const override;

    // What there is to use now, of whatever kind.
    Referable* getObjectLoaded() const;

protected:
    virtual const Type& referenceType() const = 0; // the class, which has the field `resRef`
    virtual Referable* resObjectRef() const = 0;   // what stands in it
    virtual DynLoadMethod authoredLoadMethod() const { return DynLoadMethod::LOAD_ASSET_BUNDLE; }
    virtual AssetWish wish() const;
    bool isLive() const { return !isRestoredResRef() && !isNullResRef(); }
    // Writes it into a Ref of the class's own kind, of which headers may know no more than the name.
    void getObjectLoaded(void* ref) const;
};

// Adds the kind of thing that is held. Of a template it is the root object or a component there, or those of the object
// that is called `assetName`.
template<class Base, class T>
class ReferenceTo : public Base {
public:
    Ref<T> resRef;

    // None before the end of a load, after a failure, and when the template has no such component.
    T* getResLoaded() const
    {
        Ref<T> loaded = resRef;
        if (!loaded) this->AssetReference::getObjectLoaded(&loaded);
        return loaded.get();
    }

protected:
    Referable* resObjectRef() const override { return resRef.target(); }
};
