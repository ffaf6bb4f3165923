#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/assets/bundles/report_progress.h"
#include "game/assets/loading/multi_store_asset_path.h"

struct CmdGetPatchServer;
class UILabel;

// Updates the content before the player signs in: asks the front-end server for the versions, then loads the sections
// of its scene one after the other. They stay loaded until the game restarts. Then the login page opens.
class UIPatcherPanel : public Component, public MultiStoreAssetPath {
public:
    struct LoadSection {
        Ref<Component> dynloader; // something that can be loaded; none takes a frame
        float progress = 1;
        std::string finishMessage; // an operation of the panel that takes the section
        bool preloading = false;   // needed by the patch alone

        IStoreAssetPath* dynResLoader() const { return dynamic_cast<IStoreAssetPath*>(dynloader.get()); }
        DESCRIBED(LoadSection)
    };

    Task loadRes() override; // the patch
    void freeRes() override;
    Members loadResMembers() override;

    // ---- bound to controls
    void Restart(); // also a download that stands still
    void CleanCache();
    void AskToCleanCache(); // when a download is broken
    // ---- finish messages
    void OnTextResFinish(const LoadSection& section);
    void ActiveLoader(const LoadSection& section);

    float currentRelativeProgress() const { return m_CurrentRelativeProgress; }

    // A download has failed everywhere and waits: the player may try again. The question lives through all scenes.
    static void PopupRetryDialog();
    static void RetryDialogCallback();

protected:
    void created() override;
    void started() override;
    void frame() override;
    void destroyed() override;

private:
    struct WaitReplyYieldInstruction;
    using Answer = std::shared_ptr<WaitReplyYieldInstruction>;

    Task CheckVersion();
    void OnPatchServer(CmdGetPatchServer& cmd, Answer answer);
    Task AskForNetwork();
    Task LoadSections();
    void CompletePrefixes(const std::string& sourceUrl, const std::string& manifestUrl);
    Task SuccessLoadScene();
    static Task KeepAskingToRetry();

    void ShowProgress(float progress);
    void freePreloadRes();
    void RegisterFreeNonPreloadRes();

    std::vector<LoadSection> loadSections;
    Event<double> progressChangedEvent;
    Event<> patchFailEvent, patchSuccessEvent, patchSuspendRetryEvent, patchRestartEvent;
    Ref<UILabel> m_VersionText, m_DownloadProgresText;

    std::vector<std::string> m_Prefixes; // where bundles come from
    int m_MasterPrefix = 0;
    int m_Redirects = 0; // in a row
    ReportProgressResult reportProgressSet;
    int64_t sumFileSize = 0;
    int loadSectionStarted = 0;
    double refreshProgressTime = 0;
    bool freePreloadSection = false;
    float m_CurrentRelativeProgress = 0;
    bool m_HasFailed = false;

    DESCRIBED(UIPatcherPanel, Component)
};
