#include "game/assets/loading/asset_use.h"

#include "engine/object/scene_object.h"
#include "game/assets/loading/async_load_manager.h"
#include "game/assets/loading/store_asset_path.h"

// The manager runs the load, so that it continues while the user of the asset is hidden.
AssetUse::AssetUse(IStoreAssetPath& asset)
{
    Component* driver = AsyncLoadManager::Instance();
    if (!driver || !driver->object().isActive()) return;
    m_GiveBack = asset.freeResLater();
    m_Load = driver->start(asset.loadRes());
}

// Gives the old asset back last, so that parts used by both stay loaded.
AssetUse& AssetUse::operator=(AssetUse&& other) noexcept
{
    AssetUse(std::move(other)).swap(*this);
    return *this;
}

AssetUse::~AssetUse()
{
    if (!m_GiveBack) return;
    if (Component* driver = AsyncLoadManager::GetInstance()) driver->stop(m_Load);
    m_GiveBack();
}

void AssetUse::swap(AssetUse& other) noexcept
{
    std::swap(m_Load, other.m_Load);
    std::swap(m_GiveBack, other.m_GiveBack);
}
