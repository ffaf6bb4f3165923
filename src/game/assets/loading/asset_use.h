#pragma once
#include "engine/object/task.h"

class IStoreAssetPath;

// One use of something that can be loaded. It ends by itself, also in the middle of the load: when this goes, or takes
// something else.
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

    // The load has ended, well or not.
    bool done() const { return m_Load.done(); }

private:
    void swap(AssetUse& other) noexcept;

    TaskHandle m_Load;
    std::function<void()> m_GiveBack;
};
