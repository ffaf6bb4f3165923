#pragma once
#include "engine/reflect/type.h"
#include "game/assets/loading/store_asset_path.h"

// A field that names an asset by its project path and holds it once it is there.
class DynLoadedInlineRes : public IStoreAssetPath {
public:
    std::string assetPath;       // "Assets/" and on, with its ending
    std::string assetName;       // which of the file's objects is meant; empty takes any
    int64_t assetFileID = 0;
    std::string assetBundleName;

    // The object was put into the field itself: nothing to load.
    virtual bool isRestoredResRef() const = 0;
    // It names nothing: nothing to load either.
    bool isNullResRef() const { return !isRestoredResRef() && assetPath.empty() && assetName.empty(); }

    Task loadRes() override;
    void freeRes() override {}
    void addLoadResRefCount() override {}
    bool isLoadResSuccess() const override { return isRestoredResRef() || isNullResRef(); }
    bool isLoadResFinish() const override { return true; }
    bool isLoadResInProgress() const override { return false; }
    void collectLoadResProgress(ReportProgressResult&) const override {}

    DESCRIBED(DynLoadedInlineRes)
};

// The same with the kind of thing that it holds.
template<class T>
class DynLoadedInlineImpl : public DynLoadedInlineRes {
public:
    Ref<T> resRef;

    T* getResLoaded() const { return resRef.get(); }
    bool isRestoredResRef() const override { return bool(resRef); }
};

// A component of an object template.
template<class T>
class DynLoadedInlineComponentImpl : public DynLoadedInlineImpl<T> {};

// Declares the reference to one class of component; DESCRIBE_COMPONENT_REFERENCE in a source file describes it.
#define COMPONENT_REFERENCE(Name, Held)                                                                                \
    class Name : public DynLoadedInlineComponentImpl<Held> {                                                           \
        DESCRIBED(Name, DynLoadedInlineRes)                                                                            \
    };
#define DESCRIBE_COMPONENT_REFERENCE(Name)                                                                             \
    DESCRIBE(Name) { OPTIONAL_FIELDS(resRef); }
