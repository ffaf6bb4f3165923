/*
 * Keeps pointers to the registered kinds and searches them in order of registration, so the first
 * match wins.
 */
#include "engine/scene/asset_kind.h"

static std::vector<const AssetKind*>& kinds()
{
    // Made at first use: registrations in other files may run before this file's statics exist.
    static std::vector<const AssetKind*> kinds;
    return kinds;
}

AssetKind::Registration::Registration(const AssetKind& kind) { kinds().push_back(&kind); }

const AssetKind* AssetKind::find(std::string_view name)
{
    for (const AssetKind* kind : kinds())
        if (kind->name == name) return kind;
    return nullptr;
}

const AssetKind* AssetKind::forEnding(std::string_view ending)
{
    for (const AssetKind* kind : kinds())
        if (std::find(kind->endings.begin(), kind->endings.end(), ending) != kind->endings.end()) return kind;
    return nullptr;
}
