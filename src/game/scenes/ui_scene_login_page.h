#pragma once
#include "engine/object/component.h"

#include <map>

class AudioMixerGroupManager;
class NewsPanel;
class SoundClip;
class UIButton;
class UILabel;
class UISceneSelectServerPage;
struct ServerListData;

// Where a player enters the game: start asks the front-end server for the game servers, then the controls to sign in
// appear. Every sign-in ends in the hub, or in the first lesson. Without servers the account of this device is taken.
class UISceneLoginPage : public Component {
public:
    // ---- bound to the controls of the scene
    void OnStartGame();
    void OnChangeServerBtnPress();
    void OnBtnGuestEnroll() { guestEnroll(); }
    void OnBtnGuestLogin() { guestLogin(false, ""); }
    void OnSwitchNetwork();
    void OnVeskalSDKSwitchAccount();
    void OnRemoveGuest();
    void RemoveGuest();
    void ReloadScene();
    void PassOnlineTutorial(bool isPassed) { m_SkipTutorial = isPassed; } // for players who know such games
    void PlayPositiveBtnSound() { Play(m_ClickBtnSound); }
    void PlayLoginBtnSound() { Play(m_LoginBtnSound); }
    void PlayNegativeBtnSound() { Play(m_CancelBtnSound); }

    // ---- for the pages beside it
    void ChangeServer(const ServerListData& server);
    bool IsChosen(const ServerListData& server) const;
    // A way to sign in through a store. A second press within two seconds does nothing.
    void AddLoginButton(const std::string& name, std::function<void()> action);

protected:
    void created() override;
    void started() override;
    void frame() override;

private:
    Task ShowOpeningFilm();
    void PopupNewsPanel();
    void Play(const Ref<SoundClip>& sound);

    // ---- servers
    void RequestServerStatus();
    void OnServerStatusOk(bool needRedirect);
    void OnServerStatusFail(int errorCode);
    void ArmStart();
    Task WatchServerStatus(std::shared_ptr<class IHttpCommandBase> cmd);
    void OnServerListOk();
    void LoginOrEnrollState();
    Task ShowSignIn();

    // ---- guests
    void ShowWhomToForget();
    void guestEnroll();
    void guestLogin(bool autoCreatePlayer, std::string nickName);
    void sendGuestLogin(const std::string& loginKey, bool autoCreatePlayer, const std::string& nickName);
    void OnGuestLoginFail(int errorCode);
    bool handleEnrollErrorCode(int code);

    // ---- players of the stores
    void InitThirdPartyLoginButtion();
    void OnStoreSignIn();
    void OnStoreSignedIn();
    void storeLogin(const std::string& newName);
    void SignInWith(std::map<std::string, std::string> words, const std::string& newName);
    void OnStoreLoginFail(int code, const std::map<std::string, std::string>& words);

    // ---- into the game
    void LoadLevel();
    void EnterHub();
    void EnterFirstLesson();
    Task DirectLoadingProgress();

    Ref<UILabel> m_VersionNumber;
    Ref<SceneObject> m_BtnSwitchOnlineMode, m_BtnSwitchOfflineMode, m_BtnRemoveGuestAccount;
    Ref<UIButton> m_BtnThirdPartyTemplate, m_BtnGuestEnroll, m_BtnLogin;
    Ref<UIButton> m_BtnVeskalSwitchAccount, m_BtnVeskaliOSSwitchAccount;
    Ref<SceneObject> m_ServerListDropDown, m_StartBtn;
    Ref<UILabel> m_SelectServerName;
    Ref<SceneObject> m_ServerStatusIcon_Normal, m_ServerStatusIcon_Full, m_ServerStatusIcon_Maintain;
    Ref<UISceneSelectServerPage> m_SelectServerPage;
    Ref<NewsPanel> m_NewsPanel;
    Ref<SceneObject> m_TopCopyRight;
    Ref<SoundClip> m_LoginBtnSound, m_ClickBtnSound, m_CancelBtnSound;
    Ref<AudioMixerGroupManager> m_AudioMixerGroupManager;

    std::vector<Ref<UIButton>> m_BtnThirdPartys;
    std::string m_NewName;     // the chosen player name, while the store signs him in a second time
    double lastClickTime = -1; // of these buttons
    bool m_CanStart = true;
    bool m_IsAsking = false; // the front-end server has not answered yet
    bool m_SkipTutorial = false;
    int m_Redirects = 0; // in a row
    std::shared_ptr<const ServerListData> m_SelectedServer;

    DESCRIBED(UISceneLoginPage, Component)
};
