/*
 * Sets up the store plugins of the build in two steps. On creation the object claims its place as
 * the single instance, subscribes to the event of leaving a server and makes the scene object that
 * listens to the store; once started, it initialises analytics and, if enabled, sharing. Waiting
 * for the channel id needs no instance, since the id lives in GameConfig.
 */
#include "game/net/stores/plugin_manager.h"

#include "engine/device/settings.h"
#include "engine/net/address.h"
#include "engine/object/single.h"
#include "engine/time/clocks.h"
#include "game/account/inventory_net.h"
#include "game/channels/data_eye_plugin_helper.h"
#include "game/channels/java_plugin.h"
#include "game/channels/store.h"
#include "game/channels/store_picture.h"
#include "game/channels/store_receiver.h"
#include "game/channels/veskal_plugin_ios.h"
#include "game/net/stores/role_reports.h"
#include "game/net/stores/store_window.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/AttributeText.h"
#include "texts/UIText.h"

DESCRIBE(PluginManager)
{
    OPERATIONS(Share);
    REMOTE_OPERATIONS(SetPluginChannelId);
}

static JavaPlugin s_WeiXin("com.brindlework.quilloweixinplugin.QuilloWeiXinPlugin");

PluginManager* PluginManager::Instance()
{
    PluginManager* live = Single<PluginManager>::live();
    return live ? live : Single<PluginManager>::make("PluginManager");
}

void PluginManager::created()
{
    // A second instance stops here, before it could subscribe again or make another listener.
    if (!Single<PluginManager>::claim(this)) return;
    object().setName("PluginManager");
    World::current().survive(object());
    StoreReceiver::OnLeaveServerEvent->add(this, [] { RoleReports::LeavesServer(); });
    AddPluginMsgManager();
}

void PluginManager::destroyed() { Single<PluginManager>::release(this); }
void PluginManager::started() { InitPlugin(); }
void PluginManager::quitting() { DataEyePluginHelper::Deinit(); }

void PluginManager::AddPluginMsgManager()
{
    StoreWindow::Open();
    // A store takes precedence: the iOS object is made only when the build has no store, and other
    // builds without one get neither.
    if (const Store* store = Store::OfThisBuild())
        SceneObject::make(store->Listener()).add<StoreReceiver>();
    else if (GameConfig::GameBuildTarget == GameConfig::BuildTarget::IOS)
        SceneObject::make("VeskalPluginiOS").add<VeskalPluginiOS>();
}

void PluginManager::InitPlugin()
{
    DataEyePluginHelper::SetReportLoginMode(true);
    DataEyePluginHelper::SetDebugMode(GameConfig::EnableDebug);
    DataEyePluginHelper::OpenAdTracking();
    DataEyePluginHelper::Init(settings().text("dataeye_app_id", ""), GameConfig::GetChannelId());
    if (GameConfig::EnableVeskal) s_WeiXin.init({settings().text("weixin_app_id"), object().name(), 1});
}

void PluginManager::SetPluginChannelId(const std::string& channelId) { GameConfig::PluginChannelId = channelId; }

// Looks once per frame and returns at once if the id is already there. It ends the same way after
// 60 seconds of game time, so the caller must look at PluginChannelId to learn which it was.
Task PluginManager::WaitGetChannelId()
{
    constexpr double LONGEST = 60;
    for (const double since = clocks().game();
         GameConfig::PluginChannelId->empty() && clocks().game() < since + LONGEST;)
        co_await nextFrame();
}

void PluginManager::Share(int mode)
{
    if (!player().InviteCode) return;
    // The nickname is free text, so it is escaped; an & or = in it would otherwise break up the
    // query.
    const std::string page = settings().text("share_server") +
                             "/html/share/?NICKNAME=" + escapeForm(player().Nickname) +
                             "&SHARECODE=" + std::to_string(player().InviteCode);
    s_WeiXin.call("share",
                  {page, say(AttributeText::GAME_NAME), say(UIText::SHARE_LINE), StorePicture("Store_Share"), mode});
}
