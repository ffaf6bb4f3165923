#include "game/net/refusal_code.h"
#include "game/scenes/ui_scene_login_page.h"

#include "engine/device/device.h"
#include "engine/ui/button.h"
#include "game/account/server_status_data.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/util/hash.h"
#include "game/net/commands/login_commands.h"
#include "game/net/http_command_executer.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

// Guests: an account that lives on this device, for builds without a store.

static void notice(TextName<> text) { popups().Confirm(say(text)); }

bool UISceneLoginPage::handleEnrollErrorCode(int code)
{
    static constexpr std::pair<int, TextName<>> TEXTS[] = {{RefusalCode::NAME_TAKEN, PopupText::NAME_TAKEN},
                                                           {RefusalCode::NAME_REFUSED, PopupText::NAME_REFUSED},
                                                           {RefusalCode::NAME_LENGTH, PopupText::NAME_LENGTH},
                                                           {RefusalCode::SERVER_FULL, PopupText::SERVER_FULL}};
    for (auto [known, text] : TEXTS) {
        if (known != code) continue;
        notice(text);
        return true;
    }
    return false;
}

void UISceneLoginPage::guestEnroll()
{
    auto cmd = std::make_shared<CmdGuestEnroll>();
    auto keep = [this, cmd] {
        GameConfigManager& options = *GameConfigManager::I();
        options.LoginType = cmd->Result().Type;
        options.LoginIdentifier = cmd->Result().LoginIdentifier;
        options.LoginCredential = device().protect(cmd->Result().LoginCredential);
        LoginOrEnrollState();
    };
    HttpCommandExecuter::ExcuteCmd(cmd, {this, keep}, {this, [this](int code) {
                                                           if (!handleEnrollErrorCode(code))
                                                               notice(PopupText::ACCOUNT_NOT_MADE);
                                                       }});
}

void UISceneLoginPage::guestLogin(bool autoCreatePlayer, std::string nickName)
{
    if (!m_SelectedServer) return;
    auto cmd = std::make_shared<CmdGetLoginKey>();
    cmd->Data().LoginIdentifier = *GameConfigManager::I()->LoginIdentifier;
    cmd->Data().ServerVersionCode = GameConfig::BundleVersion;
    HttpCommandExecuter::ExcuteCmd(
        cmd, {this, [=, this] { sendGuestLogin(cmd->Result().LoginKey, autoCreatePlayer, nickName); }},
        {this, [](int) { notice(PopupText::SIGN_IN_FAILED); }});
}

void UISceneLoginPage::sendGuestLogin(const std::string& loginKey, bool autoCreatePlayer, const std::string& nickName)
{
    const GameConfigManager& options = *GameConfigManager::I();
    const std::string secret = device().unprotect(*options.LoginCredential) + ";" + loginKey;
    constexpr size_t LONGEST_SECRET = 87; // that the server's key can take
    if (secret.size() > LONGEST_SECRET) return notice(PopupText::SIGN_IN_FAILED);

    auto cmd = std::make_shared<CmdGuestLogin>();
    GuestLoginData& data = cmd->Data();
    data.LoginIdentifier = *options.LoginIdentifier;
    data.LoginCredential = Hash::rsaEncrypt(secret, *GameConfig::RsaPublicKey);
    data.ServerId = m_SelectedServer->Id;
    data.AutoCreatePlayer = autoCreatePlayer;
    data.ServerVersionCode = GameConfig::BundleVersion;
    data.Nickname = nickName;
    HttpCommandExecuter::ExcuteCmd(cmd, {this, &UISceneLoginPage::LoadLevel},
                                   {this, &UISceneLoginPage::OnGuestLoginFail});
}

void UISceneLoginPage::OnGuestLoginFail(int errorCode)
{
    if (errorCode != RefusalCode::NO_PLAYER)
        return notice(errorCode == RefusalCode::WRONG_CREDENTIAL ? PopupText::ACCOUNT_UNKNOWN
                                                                 : PopupText::SIGN_IN_FAILED);
    popups().ShowChangeNamePopup(true, "", 0, {this, [this](const std::string& name) { guestLogin(true, name); }});
}
