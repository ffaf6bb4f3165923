#include "game/account/runtime_data_manager.h"

#include "engine/device/settings.h"
#include "engine/object/single.h"

DESCRIBE(RuntimeDataManager) {}

RuntimeDataManager* RuntimeDataManager::I()
{
    if (Single<RuntimeDataManager>::everMade()) return Single<RuntimeDataManager>::live();
    return Single<RuntimeDataManager>::make("RuntimeDataManager");
}

void RuntimeDataManager::created()
{
    if (!Single<RuntimeDataManager>::claim(this)) return;
    HttpServerUrl = settings().text("command_server_url");
    World::current().survive(object());
}

void RuntimeDataManager::destroyed() { Single<RuntimeDataManager>::release(this); }
