#pragma once
#include "engine/object/task.h"
#include "engine/reflect/ref.h"

class ReportProgressResult;

// The interface of everything that loads assets. Each `loadRes` and each `addLoadResRefCount` counts one use, also when
// the load fails, and needs exactly one `freeRes`.
class IStoreAssetPath {
public:
    virtual ~IStoreAssetPath() = default;

    virtual Task loadRes() = 0;
    virtual void freeRes() = 0;
    // Returns a function that does the same, also after this object was destroyed.
    virtual std::function<void()> freeResLater();
    virtual void addLoadResRefCount() = 0;
    virtual bool isLoadResSuccess() const = 0; // everything is there
    virtual bool isLoadResFinish() const = 0;  // every load has ended, with or without success
    virtual bool isLoadResInProgress() const = 0;
    virtual void collectLoadResProgress(ReportProgressResult& result) const = 0;
};
