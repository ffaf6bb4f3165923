#pragma once
#include "game/assets/references/asset_reference.h"

// A reference that is a plain field of a record or component:
//
//     DynLoadedInlineTexture2D headIconRef;
//     co_await headIconRef.loadRes();
//     if (Texture* icon = headIconRef.getResLoaded()) ...
//     headIconRef.freeRes();
class DynLoadedInlineRes : public AssetReference {
    DESCRIBED(DynLoadedInlineRes)
};

template<class T>
using DynLoadedInlineImpl = ReferenceTo<DynLoadedInlineRes, T>;

// At the end of a class of references, like DESCRIBED.
#define DESCRIBED_REFERENCE(Class, Base)                                                                               \
    DESCRIBED(Class, Base)                                                                                             \
protected:                                                                                                             \
    const Type& referenceType() const override { return type(); }

// Declares the reference to one class of component; DESCRIBE_COMPONENT_REFERENCE in a source file describes it.
#define COMPONENT_REFERENCE(Name, Held)                                                                                \
    class Name : public DynLoadedInlineImpl<Held> {                                                                    \
        DESCRIBED_REFERENCE(Name, DynLoadedInlineRes)                                                                  \
    };
#define DESCRIBE_COMPONENT_REFERENCE(Name)                                                                             \
    DESCRIBE(Name) { OPTIONAL_FIELDS(resRef); }
