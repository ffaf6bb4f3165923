#include "game/assets/loading/asset_use.h"

#include "engine/object/scene_object.h"
#include "game/assets/loading/async_load_manager.h"
#include "game/assets/loading/store_asset_path.h"

// The load goes on while whoever uses the asset is hidden: the manager drives it.
AssetUse::AssetUse(IStoreAssetPath& asset)
{
    Component* driver = AsyncLoadManager::Instance();
    if (!driver || !driver->object().isActive()) return;
    m_GiveBack = asset.freeResLater();
    m_Load = driver->start(asset.loadRes());
}

// What both use stays loaded: the old one goes last.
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
