#pragma once
#include "engine/object/task.h"

class IStoreAssetPath;

// Loads an asset and holds it. The use is given back when this object is destroyed or gets another asset, also in the
// middle of the load.
//
//     m_Card = AssetUse(unit->cardGraphicRef);
//     co_await m_Card;
//     if (Texture* card = unit->cardGraphicRef.getResLoaded()) ...
class AssetUse {
public:
    AssetUse() = default;
    explicit AssetUse(IStoreAssetPath& asset);
    AssetUse(AssetUse&& other) noexcept { swap(other); }
    AssetUse& operator=(AssetUse&& other) noexcept;
    ~AssetUse();

    // Whether the load has ended, with or without success.
    bool done() const { return m_Load.done(); }

private:
    void swap(AssetUse& other) noexcept;

    TaskHandle m_Load;
    std::function<void()> m_GiveBack;
};
