/*
 * Builds and destroys ShopState with the headers of its records at hand, passes StarWarShopInfo to
 * makeEmpty(), and returns the running manager as ShopState.
 */
#include "game/account/shop_state.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/itemmall_records.h"
#include "game/account/packed_records.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/shop_data.h"

ShopState::ShopState() { makeEmpty(StarWarShopInfo); }
ShopState::~ShopState() = default;

ShopState* ShopState::I() { return RuntimeDataManager::I(); }
