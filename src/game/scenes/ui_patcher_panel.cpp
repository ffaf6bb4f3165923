/*
 * Brings the game's bundles up to date and then opens the login scene. loadRes drives it in a
 * fixed order: the version check supplies the bundle locations and version, the bundle manager is
 * initialized with them, the player agrees to the network, and the sections load one by one.
 * Server replies and dialogs answer through a shared WaitReplyYieldInstruction that the waiting
 * task polls each frame. loadSectionStarted counts the sections begun; the progress display and
 * the freeing methods depend on it. The retry dialog is static and runs on the bundle manager's
 * host, so it does not depend on the panel.
 */
#include "game/scenes/ui_patcher_panel.h"

#include "engine/device/device.h"
#include "engine/device/log.h"
#include "engine/object/static.h"
#include "engine/scene/bundle.h"
#include "engine/scene/scenes.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "engine/ui/label.h"
#include "game/assets/bundles/asset_bundle_manager_singleton.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/core/text/language_string.h"
#include "game/core/text/text_res_lang.h"
#include "game/net/commands/front_end_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/net_request_manager.h"
#include "game/net/stores/plugin_manager.h"
#include "game/scenes/hurry_loading.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

using Bundles = AssetBundleManagerSingleton;

DESCRIBE(UIPatcherPanel::LoadSection)
{
    OPTIONAL_FIELDS(dynloader);
    FIELDS(progress, finishMessage, preloading);
}

DESCRIBE(UIPatcherPanel)
{
    FIELDS(loadSections, m_VersionText, m_DownloadProgresText);
    OPTIONAL_FIELDS(progressChangedEvent, patchFailEvent, patchSuccessEvent, patchSuspendRetryEvent, patchRestartEvent);
    // LoadSections calls these by the name in a section's finishMessage, so renaming one breaks
    // the scenes that use it.
    OPERATIONS(Restart, CleanCache, AskToCleanCache, OnTextResFinish, ActiveLoader);
}

static Static<bool> requestedRetryDialog{false};

// What the patch waits for while a server or the player is asked.
struct UIPatcherPanel::WaitReplyYieldInstruction {
    // With replyAnswer still false this means "ask again": CheckVersion sends a new command and
    // AskForNetwork looks at the network once more.
    bool replied = false;
    bool replyAnswer = false;
    bool isAsked = false; // the server has answered, the player has not yet

    void SetReplied() { replied = true; }
    void SetRepliedSuccess() { replied = replyAnswer = true; }
    bool done() const { return replied; }
};

static PopupBase* notice(TextName<> text, Callback<> okHandler)
{
    return popups().ConfirmOnlyOKBtn(say(text), std::move(okHandler));
}

void UIPatcherPanel::created() { PluginManager::Instance(); }

void UIPatcherPanel::started()
{
    m_VersionText->setText(GameConfig::DisplayVersionNumber());
    // Without bundles loadRes is not run from here. loadSectionStarted then stays 0, and
    // destroyed() has nothing to free.
    if (!GameConfig::EnableAssetBundleMode) {
        start(SuccessLoadScene());
        return;
    }
    patchRestartEvent.add(this, HttpCommandExecuter::Relogin);
    progressChangedEvent.add(this,
                             [this](double progress) { m_DownloadProgresText->setText(format("{0:p2}", progress)); });
    start(loadRes());
}

void UIPatcherPanel::frame()
{
    constexpr double REFRESH = 0.2;
    // 0 means that no section has begun. After the last one the count stays at the number of
    // sections, so the display goes on refreshing until freeRes counts it down.
    const bool isLoading = loadSectionStarted >= 1 && loadSectionStarted <= int(loadSections.size());
    if (isLoading && clocks().unscaled() >= refreshProgressTime + REFRESH)
        ShowProgress(ReportProgressResult::calcProgressRate(reportProgressSet.totalProgress(), sumFileSize));
}

void UIPatcherPanel::destroyed()
{
    // Does nothing if loadRes has already freed the preloading sections; it matters when the panel
    // goes in the middle of the patch.
    freePreloadRes();
    RegisterFreeNonPreloadRes();
}

void UIPatcherPanel::ShowProgress(float progress)
{
    m_CurrentRelativeProgress = progress;
    progressChangedEvent(progress);
    // Stamped on every draw, so a value shown by LoadSections also puts off the next refresh in
    // frame().
    refreshProgressTime = clocks().unscaled();
}

// ---- the patch

// What an older build has stored may no longer fit.
static void dropOutdatedCache()
{
    static const std::string BUNDLE_VERSION_KEY = "CleanCacheBundleVersion", REPO_VERSION_KEY = "CleanCacheRepoVersion";
    Preferences& stored = device().preferences;
    // Both versions must match. A change of either one empties the cache.
    if (stored.integer(BUNDLE_VERSION_KEY) == GameConfig::BundleVersion &&
        stored.integer(REPO_VERSION_KEY) == GameConfig::RepoVersion)
        return;
    BundleCache::clear();
    // Stored after the clearing: if that is cut short, the old versions are still there and the
    // next start clears again.
    stored.set(BUNDLE_VERSION_KEY, GameConfig::BundleVersion);
    stored.set(REPO_VERSION_KEY, GameConfig::RepoVersion);
}

Task UIPatcherPanel::loadRes()
{
    // The state is reset here so that the patch can run again on the same panel.
    loadSectionStarted = 0;
    freePreloadSection = false;
    m_HasFailed = false;
    // Also ends a KeepAskingToRetry that is still running from an earlier patch.
    requestedRetryDialog = false;
    ShowProgress(0);
    m_Prefixes = GameConfig::AssetBundleUrls();
    m_MasterPrefix = GameConfig::masterAssetBundleUrl();
    {
        const AtEnd restore = hurryLoading();
        // Has to come before Initialize: it fills the empty places in m_Prefixes, moves
        // m_MasterPrefix to match and sets AssetBundleVersion.
        co_await CheckVersion();
        // Before the bundle manager is initialized, so that it does not begin with bundles that
        // are about to be deleted.
        dropOutdatedCache();
        LoadWait tables = Bundles::Initialize(m_Prefixes, m_MasterPrefix, GameConfig::AssetBundleVersion);
        // Static and not removed below, unlike the second responder, so a download that stalls
        // after the patch can still bring up the dialog.
        Bundles::addRetryResponser(&UIPatcherPanel::PopupRetryDialog);
        const HandlerToken suspended = Bundles::addRetryResponser([panel = Ref(this)] {
            if (panel) panel->patchSuspendRetryEvent();
        });
        if (tables)
            co_await *tables;
        else
            co_await nextFrame();
        co_await AskForNetwork();
        co_await LoadSections();
        // This responder serves the panel's own event and is needed just while the sections load.
        // Its check of the Ref covers a panel that is destroyed before this line is reached.
        Bundles::removeRetryResponser(suspended);
        freePreloadRes();
    }
    // Looked at after all sections have had their turn. The login scene is not opened then; OK
    // leads to a new sign-in from the start.
    if (m_HasFailed) {
        notice(PopupText::REQUEST_FAILED, {this, HttpCommandExecuter::Relogin});
        co_return;
    }
    patchSuccessEvent();
    co_await SuccessLoadScene();
}

Task UIPatcherPanel::CheckVersion()
{
    while (true) {
        auto cmd = std::make_shared<CmdGetPatchServer>();
        cmd->Data().ChannelId = GameConfig::GetChannelId();
        cmd->Data().BuildTarget = nameOf(*GameConfig::GameBuildTarget);
        cmd->Data().BuildVersion = GameConfig::BundleVersion;
        // A new one for each attempt, shared with the handlers, so a late click on an old dialog
        // can't answer a newer request.
        auto answer = std::make_shared<WaitReplyYieldInstruction>();
        HttpCommandExecuter::ExcuteCmd(cmd, {this, [this, cmd, answer] { OnPatchServer(*cmd, answer); }},
                                       {this, [answer](int) {
                                            answer->isAsked = true;
                                            notice(PopupText::REQUEST_FAILED, [answer] { answer->SetReplied(); });
                                        }});
        // Some replies end the command without calling a handler; then it is sent again.
        while (!answer->replied && (answer->isAsked || HttpCommandExecuter::IsRunning(*cmd))) co_await nextFrame();
        if (answer->replyAnswer) co_return;
    }
}

void UIPatcherPanel::OnPatchServer(CmdGetPatchServer& cmd, Answer answer)
{
    constexpr int MOST_REDIRECTS = 5;
    // Set first, because the command may count as finished while a dialog opened below still waits
    // for the player.
    answer->isAsked = true;
    // Redirects 1 to 5 in a row are followed at once by a new request. The sixth makes the count
    // 6, falls through to the next test and asks the player, with the count back at 0.
    if (cmd.Result().NeedRedirect && ++m_Redirects <= MOST_REDIRECTS) return answer->SetReplied();
    if (cmd.Result().NeedRedirect) {
        m_Redirects = 0;
        notice(PopupText::REQUEST_FAILED, [answer] { answer->SetReplied(); });
        return;
    }
    m_Redirects = 0;
    const ServerConfigData& server = cmd.ServerConfigResult;
    // A server with the same or a lower build version lets the game go on.
    if (server.BuildVersion > GameConfig::BundleVersion) {
        Log::error(format("my BuildVersion is {0}, but server config buildVersion is {1}", GameConfig::BundleVersion,
                          server.BuildVersion));
        // The answer is left open on purpose: isAsked is true and replied stays false, so
        // CheckVersion waits until the game quits.
        notice(PopupText::NEW_VERSION, [answer, address = server.BuildDownloadURL] {
            HttpCommandExecuter::OpenDownloadPage(address);
            device().quit();
        });
        return;
    }
    // Must be finished before SetRepliedSuccess, since loadRes then goes on with the completed
    // list.
    CompletePrefixes(server.ABSourceURL, server.ABMainfestURL);
    GameConfig::AssetBundleVersion = server.ABVersion;
    m_VersionText->setText(GameConfig::DisplayVersionNumber());
    answer->SetRepliedSuccess();
}

// The server's own locations take the empty places; the one with the manifest becomes the master.
void UIPatcherPanel::CompletePrefixes(const std::string& sourceUrl, const std::string& manifestUrl)
{
    std::vector<std::string> complete;
    int master = m_MasterPrefix;
    for (size_t i = 0; i < m_Prefixes.size(); ++i) {
        if (!m_Prefixes[i].empty())
            complete.push_back(m_Prefixes[i]);
        else {
            // If both addresses are equal, one entry is enough.
            if (sourceUrl != manifestUrl) complete.push_back(GameConfig::ExternalAssetBundleUrl(sourceUrl));
            complete.push_back(GameConfig::ExternalAssetBundleUrl(manifestUrl));
        }
        // Entries may have moved, so the master is found again by its old index. With the places
        // ["", B], master 0, source S and manifest M, the result is [S, M, B] and master 1, which
        // is M. A master place that was already filled keeps its own address.
        if (int(i) == m_MasterPrefix) master = int(complete.size()) - 1;
    }
    m_Prefixes = std::move(complete);
    m_MasterPrefix = master;
}

Task UIPatcherPanel::AskForNetwork()
{
    // Refusing does not end the patch: the network is tested again, and the question returns while
    // there is still no local network. Joining one while the dialog is open does not close it; the
    // player still has to answer.
    while (!device().isOnLocalNetwork()) {
        auto answer = std::make_shared<WaitReplyYieldInstruction>();
        popups().ConfirmOk(
            say(PopupText::NO_WIFI), [answer] { answer->SetRepliedSuccess(); }, [answer] { answer->SetReplied(); });
        while (!answer->replied) co_await nextFrame();
        if (answer->replyAnswer) co_return;
    }
}

Task UIPatcherPanel::LoadSections()
{
    // The total is taken once, before the first load, so the rate is measured against the same sum
    // for all sections.
    reportProgressSet.Clear();
    collectLoadResProgress(reportProgressSet);
    sumFileSize = reportProgressSet.totalFileSize();
    for (const LoadSection& section : loadSections) {
        // Raised before the load, so that a section that fails or is interrupted is included when
        // the sections are freed.
        ++loadSectionStarted;
        if (IStoreAssetPath* loader = section.dynResLoader()) {
            co_await loader->loadRes();
            if (!loader->isLoadResSuccess()) {
                // The loop goes on with the other sections; loadRes reports the failure at the
                // end.
                m_HasFailed = true;
                patchFailEvent();
            }
        } else
            co_await nextFrame();
        // Called after a failed load too, so an operation has to check the result itself, as
        // OnTextResFinish does. An unknown name throws, which shows a mistake in the scene data at
        // once.
        if (!section.finishMessage.empty() && !type().call(this, section.finishMessage, std::array{Argument(section)}))
            throw std::logic_error("The patcher has no operation " + section.finishMessage);
        ShowProgress(ReportProgressResult::calcProgressRate(reportProgressSet.totalProgress(), sumFileSize));
    }
}

Task UIPatcherPanel::SuccessLoadScene()
{
    NetRequestManager::DestoryInstance();
    co_await nextFrame();
    Scenes::current().open(SceneNames::Login);
}

// ---- finish messages

void UIPatcherPanel::OnTextResFinish(const LoadSection& section)
{
    const auto* loader = dynamic_cast<const DynLoadedTransform*>(section.dynloader.get());
    const SceneObject* loaded = loader && loader->isLoadResSuccess() ? loader->getResLoaded() : nullptr;
    // If the loader is of another type, has failed or holds no LanguageString, the present texts
    // stay in use.
    if (const LanguageString* texts = loaded ? loaded->get<LanguageString>() : nullptr)
        TextResLang::replaceTextResInstance(texts);
}

// Meant for sections that have a dynloader.
void UIPatcherPanel::ActiveLoader(const LoadSection& section) { section.dynloader->object().setOn(true); }

// ---- freeing

UIPatcherPanel::Members UIPatcherPanel::loadResMembers()
{
    Members members;
    for (const LoadSection& section : loadSections)
        if (IStoreAssetPath* loader = section.dynResLoader()) members.push_back(loader);
    return members;
}

void UIPatcherPanel::freePreloadRes()
{
    if (freePreloadSection) return;
    // From the last section begun back to the first: with 3 begun, the indexes are 2, 1, 0.
    // Sections not yet begun are left out.
    for (int i = loadSectionStarted - 1; i >= 0; --i)
        if (IStoreAssetPath* loader = loadSections[i].preloading ? loadSections[i].dynResLoader() : nullptr)
            loader->freeRes();
    // freeRes reads this too, so that the preloading sections are not freed twice.
    freePreloadSection = true;
}

// The rest stays loaded until the bundle manager is destroyed.
void UIPatcherPanel::RegisterFreeNonPreloadRes()
{
    for (int i = 0; i < loadSectionStarted; ++i)
        if (IStoreAssetPath* loader = loadSections[i].preloading ? nullptr : loadSections[i].dynResLoader())
            Bundles::addCleanUp(nullptr, loader->freeResLater()); // the loader goes with its scene
}

void UIPatcherPanel::freeRes()
{
    // Counts down to 0 as it frees, so a second call, or destroyed() afterwards, finds nothing
    // left to do.
    for (; loadSectionStarted > 0; --loadSectionStarted) {
        const LoadSection& section = loadSections[loadSectionStarted - 1];
        IStoreAssetPath* loader = section.dynResLoader();
        if (loader && !(section.preloading && freePreloadSection)) loader->freeRes();
    }
}

// ---- stalled and broken downloads

void UIPatcherPanel::PopupRetryDialog()
{
    Component* host = Bundles::CoroutineHost();
    // Several downloads may stall together, but the flag lets just one dialog task start. Without
    // a host the flag stays false, and a later stall can ask again.
    if (requestedRetryDialog || !host) return;
    requestedRetryDialog = true;
    host->start(KeepAskingToRetry());
}

// Shows the dialog again if its scene was closed or another dialog has replaced it, until the player answers.
Task UIPatcherPanel::KeepAskingToRetry()
{
    while (requestedRetryDialog) {
        PopupPanel* popups = PopupPanel::Instance();
        // Waits while there is no popup panel, as between scenes, and while another confirmation
        // is on display.
        if (popups && !popups->GetConfirmPanel()->IsDisplay())
            notice(PopupText::REQUEST_FAILED, &UIPatcherPanel::RetryDialogCallback);
        co_await nextFrame();
    }
}

void UIPatcherPanel::RetryDialogCallback()
{
    // Cleared before the downloads resume, so that one which stalls again at once can bring up the
    // dialog anew.
    requestedRetryDialog = false;
    Bundles::ResumeRetry();
}

void UIPatcherPanel::Restart()
{
    Bundles::ResumeRetry();
    patchRestartEvent();
}

void UIPatcherPanel::CleanCache() { BundleCache::clear(); }

void UIPatcherPanel::AskToCleanCache()
{
    // The question takes the place of one that the patch waits for.
    const bool isAsking = popups().GetConfirmPanel()->IsDisplay();
    // The cache is emptied before the restart, so the new patch downloads into an empty one.
    const Callback<> clean{this, [this] {
                               CleanCache();
                               Restart();
                           }};
    // If a dialog was open, its handlers are lost and the patch would wait for them forever.
    // Cancelling then restarts as well; otherwise it does nothing. This is why isAsking is read
    // before the question is shown.
    popups().ConfirmOk(say(PopupText::CLEAR_DOWNLOADS), clean,
                       isAsking ? Callback<>{this, &UIPatcherPanel::Restart} : Callback<>{});
}
