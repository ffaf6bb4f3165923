/*
 * Builds and destroys ScreenMemory with the headers of its referenced types at hand, and returns
 * the running manager as ScreenMemory.
 */
#include "game/account/screen_memory.h"

#include "engine/render/texture.h"
#include "game/account/runtime_data_manager.h"
#include "game/tables/gift_info.h"

ScreenMemory::ScreenMemory() = default;
ScreenMemory::~ScreenMemory() = default;

ScreenMemory* ScreenMemory::I() { return RuntimeDataManager::I(); }
