#include "game/net/refusal_code.h"
#include "game/scenes/ui_scene_login_page.h"

#include "engine/data/records.h"
#include "engine/net/address.h"
#include "game/account/server_status_data.h"
#include "game/channels/device_info_plugin.h"
#include "game/channels/store.h"
#include "game/channels/store_receiver.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/login_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/stores/role_reports.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <algorithm>

// Players of the stores: the store says who they are, and our server takes its word for it.

using Target = GameConfig::BuildTarget;

// ---- what the server is asked. The names of its fields are those of the table of stores.

template<class Command>
static std::shared_ptr<IHttpCommandBase> ask(const Json& fields)
{
    const auto cmd = std::make_shared<Command>();
    readRecord(fields, cmd->Data());
    return cmd;
}

static constexpr struct {
    Target target;
    std::shared_ptr<IHttpCommandBase> (*ask)(const Json& fields);
} SIGN_INS[] = {
    {Target::VESKAL_DEFAULT, ask<CmdVeskalLogin>},
    {Target::XIAOMI, ask<CmdXiaoMiLogin>},
    {Target::QIHU, ask<CmdQiHu360Login>},
    {Target::UC, ask<CmdUCLogin>},
    {Target::HUAWEI, ask<CmdHuaWeiLogin>},
    {Target::TENCENT, ask<CmdTencentLogin>},
    {Target::VIVO, ask<CmdVivoLogin>},
    {Target::OPPO, ask<CmdOppoLogin>},
    {Target::IQIYI, ask<CmdIQiYiLogin>},
    {Target::KAOPU, ask<CmdKaopuLogin>},
    {Target::MUZHIWAN, ask<CmdMuZhiWanLogin>},
    {Target::M4399, ask<CmdM4399Login>},
    {Target::YOUXIDUO, ask<CmdYouXiDuoLogin>},
    {Target::PENGYOUWAN, ask<CmdPengYouWanLogin>},
    {Target::JIANGUO, ask<CmdJianGuoLogin>},
    {Target::GUOPAN, ask<CmdGuoPanLogin>},
    {Target::DOVEVI, ask<CmdAmigoLogin>},
    {Target::PPTV, ask<CmdPptvLogin>},
    {Target::X72G, ask<CmdX72GLogin>},
    {Target::DIYIYOU, ask<CmdDiYiYouLogin>},
};

// ---- the buttons

void UISceneLoginPage::InitThirdPartyLoginButtion()
{
    if (GameConfig::EnableTencent) {
        AddLoginButton(say(UIText::SIGN_IN_QQ), [] { Store::Call("loginQQ"); });
        AddLoginButton(say(UIText::SIGN_IN_WECHAT), [] { Store::Call("loginWx"); });
    } else if (Store::OfThisBuild())
        AddLoginButton(say(UIText::SIGN_IN), [this] { OnStoreSignIn(); });
    else if (GameConfig::GameBuildTarget == Target::IOS)
        AddLoginButton(say(UIText::SIGN_IN), [] {}); // nobody signs in there yet

    StoreReceiver::OnLoginSuccessEvent->add(this, [this](const std::string&) { OnStoreSignedIn(); });
    StoreReceiver::OnLoginServerSuccessEvent->add(this, [this](const std::string&) { storeLogin({}); });
    const auto tell = [this](const std::string& text) {
        if (isActiveAndEnabled()) popups().Confirm(text);
    };
    StoreReceiver::OnLoginServerFailEvent->add(this, tell);
    StoreReceiver::OnNeedsAppEvent->add(this, tell);
}

void UISceneLoginPage::OnStoreSignIn()
{
    m_NewName.clear(); // the store did not sign that player in
    if (GameConfig::EnableUC && !StoreReceiver::IsInitOk())
        popups().Confirm(say(PopupText::SIGN_IN_WARMING_UP));
    else if (GameConfig::EnableKaopu && StoreReceiver::IsSignedIn() && Store::Ask("isLogin"))
        storeLogin({});
    else
        Store::Call("login");
}

void UISceneLoginPage::OnVeskalSDKSwitchAccount()
{
    if (GameConfig::EnableVeskal) Store::Call("switchAccount");
}

// ---- the store has told who he is

void UISceneLoginPage::OnStoreSignedIn()
{
    if (!GameConfig::EnableX72G) return storeLogin(std::exchange(m_NewName, {}));
    if (m_SelectedServer)
        Store::Call("loginServer",
                    {std::to_string(m_SelectedServer->Id)}); // the sign-in goes on when the store answers
}

void UISceneLoginPage::storeLogin(const std::string& newName)
{
    if (isActiveAndEnabled()) SignInWith(StoreReceiver::SignIn(), newName);
}

// With a name it creates a player. The store's token is only valid for one sign-in, so it is kept for this second step.
void UISceneLoginPage::SignInWith(std::map<std::string, std::string> words, const std::string& newName)
{
    const auto row =
        std::ranges::find(SIGN_INS, *GameConfig::GameBuildTarget, &std::remove_cvref_t<decltype(*SIGN_INS)>::target);
    if (!m_SelectedServer || row == std::end(SIGN_INS)) return;
    const bool isNew = !newName.empty();
    Json fields = Json::object();
    for (const auto& [name, value] : words)
        fields.add(name, GameConfig::EnableVivo && name == "AuthToken" ? unescape(value, false) : value);
    fields.add("ServerId", m_SelectedServer->Id);
    fields.add("AutoCreatePlayer", int(isNew));
    fields.add("ServerVersionCode", GameConfig::BundleVersion);
    fields.add("Nickname", newName);
    if (GameConfig::EnableVeskal && isNew) {
        fields.add("Imei", DeviceInfoPluginAndroid::getIMEI());
        fields.add("MacAddress", DeviceInfoPluginAndroid::getMacAddress());
        fields.add("AndroidId", DeviceInfoPluginAndroid::getAndroidId());
    }
    const auto enter = [this, isNew] {
        RoleReports::SignedIn(isNew);
        LoadLevel();
    };
    HttpCommandExecuter::ExcuteCmd(row->ask(fields), {this, enter},
                                   {this, [this, words](int code) { OnStoreLoginFail(code, words); }});
}

void UISceneLoginPage::OnStoreLoginFail(int code, const std::map<std::string, std::string>& words)
{
    if (handleEnrollErrorCode(code)) return;
    if (code != RefusalCode::NO_PLAYER) {
        popups().Confirm(say(PopupText::SIGN_IN_FAILED));
        return;
    }
    const auto create = [this, words](const std::string& name) {
        if (!GameConfig::EnableAmigo) return SignInWith(words, name);
        m_NewName = name; // its token is good for one request only
        Store::Call("login");
    };
    popups().ShowChangeNamePopup(true, "", 0, {this, create});
}
