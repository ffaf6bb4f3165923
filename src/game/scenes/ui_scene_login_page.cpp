/*
 * Runs the login page from the opening film to the choice of server and the sign-in buttons.
 * Pressing start asks the front-end server for its status; a good reply selects a server, and
 * ShowSignIn reveals the buttons once the static tables are loaded. m_CanStart blocks a second
 * start while one is under way, and m_IsAsking tells whether a request still lacks an answer, so
 * every way a request can fail has to end in ArmStart. Changes of mode or account take effect by
 * reloading through Relogin.
 */
#include "game/scenes/ui_scene_login_page.h"

#include "engine/audio/sound_clip.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "engine/text/number.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/group.h"
#include "engine/ui/label.h"
#include "game/account/inventory_net.h"
#include "game/account/server_state.h"
#include "game/account/social/news_state.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/util/audio_mixer_group_manager.h"
#include "game/net/commands/front_end_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal_code.h"
#include "game/net/stores/plugin_manager.h"
#include "game/scenes/ui_scene_select_server_page.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/social/news_panel.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"

DESCRIBE(UISceneLoginPage)
{
    FIELDS(m_VersionNumber, m_BtnSwitchOnlineMode, m_BtnSwitchOfflineMode, m_BtnRemoveGuestAccount, m_BtnGuestEnroll,
           m_BtnLogin, m_ServerListDropDown, m_StartBtn, m_SelectServerName, m_ServerStatusIcon_Normal,
           m_ServerStatusIcon_Full, m_ServerStatusIcon_Maintain, m_SelectServerPage, m_NewsPanel,
           m_BtnThirdPartyTemplate, m_BtnVeskalSwitchAccount, m_BtnVeskaliOSSwitchAccount, m_TopCopyRight,
           m_LoginBtnSound, m_ClickBtnSound, m_CancelBtnSound, m_AudioMixerGroupManager);
    OPERATIONS(OnStartGame, OnChangeServerBtnPress, OnBtnGuestEnroll, OnBtnGuestLogin, OnSwitchNetwork, OnRemoveGuest,
               OnVeskalSDKSwitchAccount, PassOnlineTutorial, PlayPositiveBtnSound, PlayLoginBtnSound,
               PlayNegativeBtnSound);
    REMOTE_OPERATIONS(ReloadScene);
}

void UISceneLoginPage::created()
{
    clocks().setScale(1);
    UITutorSystem::InTutorMode = false;
    PluginManager::Instance();
    const bool isDebug = GameConfig::EnableDebug;
    // Offline mode exists for debug builds alone; otherwise a switched-off flag is put right here
    // before it is read.
    if (!isDebug) GameConfig::EnableOnlineMode = true;
    const bool isOnline = GameConfig::EnableOnlineMode;
    // In a debug build exactly one of the two switches is visible, the one that leads to the other
    // mode.
    m_BtnSwitchOnlineMode->setOn(isDebug && !isOnline);
    m_BtnSwitchOfflineMode->setOn(isDebug && isOnline);
    m_BtnRemoveGuestAccount->setOn(false); // until there is a guest
    m_VersionNumber->setText(GameConfig::DisplayVersionNumber());
    // ShowSignIn turns these on again as they are needed, except the template, which is there to
    // be copied by AddLoginButton.
    for (SceneObject* control : {&m_BtnGuestEnroll->object(), &m_BtnLogin->object(), &m_BtnThirdPartyTemplate->object(),
                                 m_ServerListDropDown.get(), m_TopCopyRight.get()})
        control->setOn(false);
    m_SelectServerName->setText(say(UILabelText::CHOOSE_SERVER));
    m_BtnVeskalSwitchAccount->object().setOn(GameConfig::EnableVeskal);
    m_BtnVeskaliOSSwitchAccount->object().setOn(GameConfig::GameBuildTarget == GameConfig::BuildTarget::IOS);
}

void UISceneLoginPage::started()
{
    InitThirdPartyLoginButtion();
    start(ShowOpeningFilm());
    ShowWhomToForget();
    GameConfigManager& options = *GameConfigManager::I();
    m_AudioMixerGroupManager->SetBGMVolume(options.EnableBGM);
    m_AudioMixerGroupManager->SetSFXVolume(options.EnableSFX);
    m_AudioMixerGroupManager->PlayBGM();
    NewsState::I()->OnNewsDataLoaded.add(this, &UISceneLoginPage::PopupNewsPanel);
}

void UISceneLoginPage::frame()
{
    // The canvas is disabled during the opening film, so Escape does not ask about quitting then.
    const bool isShown = object().need<UICanvas>()->isEnabled();
    if (isShown && GameConfig::EnableOnlineMode && input().key("Escape").wentDown) popups().ConfirmExit();
}

Task UISceneLoginPage::ShowOpeningFilm()
{
    // Without a stored setting the film is shown.
    if (!settings().flag("opening_film", true)) co_return;
    const SceneRequest film = Scenes::current().open("Opening", Scenes::Mode::ADD);
    UICanvas* const page = object().need<UICanvas>();
    page->setEnabled(false);
    while (!film.done() || Scenes::current().isOpen("Opening")) co_await nextFrame();
    page->setEnabled(true);
    constexpr float SECONDS = 0.6f;
    UIGroup* const title = object().need<UIGroup>();
    for (float passed = 0; passed < SECONDS; passed += float(clocks().step())) {
        // After 0.3 s the alpha is 0.5. The loop ends before it reaches 1, hence the last setAlpha
        // below.
        title->setAlpha(passed / SECONDS);
        co_await nextFrame();
    }
    title->setAlpha(1);
}

void UISceneLoginPage::PopupNewsPanel() { m_NewsPanel->object().need<UIPopupFadePanel>()->FadeInPanel(); }

void UISceneLoginPage::Play(const Ref<SoundClip>& sound) { m_AudioMixerGroupManager->PlaySFX(sound); }

// ---- servers

void UISceneLoginPage::OnStartGame()
{
    if (!m_CanStart) return;
    // Cleared before anything is started, so a double press counts once. ArmStart sets it again
    // after a failure, and OnServerStatusOk before a redirect is followed.
    m_CanStart = false;
    if (!GameConfig::EnableOnlineMode) {
        start(DirectLoadingProgress());
        return;
    }
    m_StartBtn->setOn(false);
    RequestServerStatus();
}

void UISceneLoginPage::RequestServerStatus()
{
    auto cmd = std::make_shared<CmdGetServerStatus>();
    cmd->Data().BuildTarget = nameOf(*GameConfig::GameBuildTarget);
    cmd->Data().ChannelId = GameConfig::GetChannelId();
    cmd->Data().BuildVersion = GameConfig::BundleVersion;
    // Set before the command is sent, in case a handler runs at once; the other way round its
    // reset would be overwritten.
    m_IsAsking = true;
    HttpCommandExecuter::ExcuteCmd(cmd, {this, [this, cmd] { OnServerStatusOk(cmd->Result().NeedRedirect); }},
                                   {this, &UISceneLoginPage::OnServerStatusFail});
    start(WatchServerStatus(cmd));
}

// Some replies end the request without calling a handler; then the player may start again.
Task UISceneLoginPage::WatchServerStatus(std::shared_ptr<IHttpCommandBase> cmd)
{
    while (HttpCommandExecuter::IsRunning(*cmd)) co_await nextFrame();
    // Both handlers clear m_IsAsking. If it is still set when the command has ended, neither was
    // called.
    if (m_IsAsking) ArmStart();
}

void UISceneLoginPage::ArmStart()
{
    m_IsAsking = false;
    m_CanStart = true;
    m_StartBtn->setOn(true);
}

void UISceneLoginPage::OnServerStatusOk(bool needRedirect)
{
    constexpr int MOST_REDIRECTS = 5;
    m_IsAsking = false;
    if (!needRedirect) {
        // The count is of redirects in a row, so a normal reply starts it afresh.
        m_Redirects = 0;
        OnServerListOk();
    } else if (++m_Redirects > MOST_REDIRECTS) {
        m_Redirects = 0;
        // The sixth redirect in a row is treated as a failure, which gives the start button back.
        OnServerStatusFail(0);
    } else {
        // OnStartGame returns at once without this. The button itself stays hidden, so the player
        // can't press it during the half second before the repeat.
        m_CanStart = true;
        callLater(&UISceneLoginPage::OnStartGame, 0.5);
    }
}

void UISceneLoginPage::OnServerStatusFail(int errorCode)
{
    // Armed before the message, so the player can try again as soon as it is closed.
    ArmStart();
    popups().Confirm(say(errorCode == RefusalCode::MAINTENANCE ? PopupText::MAINTENANCE : PopupText::CLOSED_NOW));
}

// The server of the last sign-in, else the first one that is open.
static const ServerListData* serverToOffer(const std::vector<ServerListData>& servers)
{
    // Without a stored number, as after RemoveGuest, this is empty and the first loop finds
    // nothing.
    const std::optional<int> last = readNumber<int>(*GameConfigManager::I()->LoginServerId);
    for (const ServerListData& server : servers)
        if (last && server.Id == *last) return &server;
    for (const ServerListData& server : servers)
        if (server.StatusFlag != ServerListData::CLOSED) return &server;
    // Every server is closed. The label then keeps asking the player to choose, and the sign-in
    // buttons appear all the same.
    return nullptr;
}

void UISceneLoginPage::OnServerListOk()
{
    const std::vector<ServerListData>& servers = ServerState::I()->ServerList;
    if (servers.empty()) {
        popups().ConfirmOnlyOKBtn(say(PopupText::SERVER_DATA_FAILED), {this, &UISceneLoginPage::ReloadScene});
        return;
    }
    if (const ServerListData* server = serverToOffer(servers)) ChangeServer(*server);
    LoginOrEnrollState();
}

void UISceneLoginPage::ChangeServer(const ServerListData& server)
{
    // A copy, so the choice does not depend on the entries of ServerList staying where they are.
    m_SelectedServer = std::make_shared<ServerListData>(server);
    m_ServerStatusIcon_Normal->setOn(server.StatusFlag == ServerListData::OPEN);
    m_ServerStatusIcon_Maintain->setOn(server.StatusFlag == ServerListData::CLOSED);
    m_ServerStatusIcon_Full->setOn(server.StatusFlag == ServerListData::FULL);
    m_SelectServerName->setText(server.Name);
    // Later requests to the game server go to this address, so the server has to be changed before
    // the player signs in.
    ServerState::I()->HttpServerUrl = server.ServerAddressURL;
}

bool UISceneLoginPage::IsChosen(const ServerListData& server) const
{
    // Compared by Id, because the selected server is a copy. Before the first choice the answer is
    // false.
    return m_SelectedServer && m_SelectedServer->Id == server.Id;
}

void UISceneLoginPage::OnChangeServerBtnPress()
{
    // The list is empty until a status reply has filled it, and there would be nothing to choose
    // from.
    if (ServerState::I()->ServerList.empty()) return;
    m_SelectServerPage->SetupPanel(this);
    m_SelectServerPage->object().need<UIPopupFadePanel>()->FadeInPanel();
}

void UISceneLoginPage::LoginOrEnrollState() { start(ShowSignIn()); }

// The account of a sign-in is read with the static tables, so they come first.
Task UISceneLoginPage::ShowSignIn()
{
    while (!StaticResManager::I() || !StaticResManager::I()->loadFinished) co_await nextFrame();
    GameConfigManager& options = *GameConfigManager::I();
    // The stored credential must also be readable on this device. If it is not, the guest counts
    // as missing and enrolling is offered instead of signing in.
    const bool hasGuest = *options.LoginType == "guest" && !options.LoginIdentifier->empty() &&
                          !device().unprotect(*options.LoginCredential).empty();
    m_TopCopyRight->setOn(GameConfig::EnableTencent);
    for (const Ref<UIButton>& button : m_BtnThirdPartys) button->object().setOn(true);
    m_ServerListDropDown->setOn(true);
    // In a debug build either this or the enroll button is shown, depending on hasGuest; otherwise
    // both stay hidden.
    m_BtnLogin->object().setOn(hasGuest && GameConfig::EnableDebug);
    m_BtnGuestEnroll->object().setOn(!hasGuest && GameConfig::EnableDebug);
    ShowWhomToForget();
}

void UISceneLoginPage::AddLoginButton(const std::string& name, std::function<void()> action)
{
    UIButton& button = SceneObject::copy(*m_BtnThirdPartyTemplate, *m_BtnThirdPartyTemplate->object().parent());
    // The template needs at least one label below it; the first takes the name.
    button.object().getBelow<UILabel>().front()->setText(name);
    button.onClick->add(this, [this, action = std::move(action)] {
        constexpr double GUARD = 2;
        const double now = clocks().real();
        // lastClickTime is shared by all buttons made here, so a quick press on a second one is
        // ignored too. After a click at 10.0 one at 11.5 is dropped and one at 12.1 works. A
        // dropped click does not extend the wait, and a negative time means that there was none
        // yet.
        if (lastClickTime >= 0 && now - lastClickTime <= GUARD) return;
        lastClickTime = now;
        action();
    });
    button.object().setOn(false); // until a server is chosen
    // Kept so that ShowSignIn can reveal the buttons together.
    m_BtnThirdPartys.push_back(&button);
}

// ---- for developers, and when nothing else helps

void UISceneLoginPage::OnSwitchNetwork()
{
    // created() reads the flag after the reload and sets up the page for the new mode.
    GameConfig::EnableOnlineMode = !GameConfig::EnableOnlineMode;
    ReloadScene();
}

// Also a guest whose secret can no longer be read, and who can't sign in.
void UISceneLoginPage::ShowWhomToForget()
{
    m_BtnRemoveGuestAccount->setOn(GameConfig::EnableDebug && GameConfig::EnableOnlineMode &&
                                   *GameConfigManager::I()->LoginType == "guest");
}

// Without its identifier nobody can sign in to the account again.
void UISceneLoginPage::OnRemoveGuest()
{
    popups().ConfirmOk(say(PopupText::FORGET_GUEST), {this, &UISceneLoginPage::RemoveGuest});
}

void UISceneLoginPage::RemoveGuest()
{
    GameConfigManager& options = *GameConfigManager::I();
    // For another kind of account nothing is erased, but the page is still reloaded.
    if (*options.LoginType == "guest") {
        GameConfig::EnableOnlineMode = true;
        // The server is forgotten along with the account, so serverToOffer falls back to the first
        // one that is open.
        for (auto* option :
             {&options.LoginServerId, &options.LoginType, &options.LoginIdentifier, &options.LoginCredential})
            *option = "";
    }
    ReloadScene();
}

// Shared by the network switch, the removal of a guest and the message about an empty server list.
void UISceneLoginPage::ReloadScene() { HttpCommandExecuter::Relogin(); }
