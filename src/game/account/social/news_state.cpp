/*
 * Makes and destroys the news state where the element types of its lists are complete, since the
 * header only declares them; I() hands out the live RuntimeDataManager.
 */
#include "game/account/social/news_state.h"

#include "game/account/runtime_data_manager.h"
#include "game/account/server_status_data.h"
#include "game/account/social/announcement_data.h"
#include "game/account/social/social_records.h"

NewsState::NewsState() = default;
NewsState::~NewsState() = default;

NewsState* NewsState::I() { return RuntimeDataManager::I(); }
