#pragma once
#include "engine/object/task.h"
#include "engine/reflect/ref.h"

class ReportProgressResult;

// Whatever holds or names assets loads them this way. Each `loadRes` and each `addLoadResRefCount` takes one use, also
// when the load fails, and is matched by exactly one `freeRes`.
class IStoreAssetPath {
public:
    virtual ~IStoreAssetPath() = default;

    virtual Task loadRes() = 0;
    virtual void freeRes() = 0;
    // Does the same when it is called, also when this object is gone by then.
    virtual std::function<void()> freeResLater();
    virtual void addLoadResRefCount() = 0;
    virtual bool isLoadResSuccess() const = 0; // everything is there
    virtual bool isLoadResFinish() const = 0;  // every load has ended, well or not
    virtual bool isLoadResInProgress() const = 0;
    virtual void collectLoadResProgress(ReportProgressResult& result) const = 0;
};
