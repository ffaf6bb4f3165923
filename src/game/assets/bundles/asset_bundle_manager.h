#pragma once
#include "game/assets/bundles/asset_path_table.h"
#include "game/assets/bundles/bundle_load.h"
#include "game/assets/bundles/file_info_load.h"

#include <map>

// Holds the bundle locations and all open bundles, also when the scene changes. When it is destroyed, it closes the
// bundles and forgets all failures. Other code uses AssetBundleManagerSingleton.
class AssetBundleManager : public Component {
public:
    // Still there while it is being destroyed, so that handlers of CleanUpEvent can free their bundles.
    static AssetBundleManager* live();

    // Sets the locations of this run, each ending in "/", and loads their tables. The master's table lists all bundles.
    LoadWait InitializeMethod(std::vector<std::string> prefixes, int masterIndex, int fileInfoVersion);

    size_t locationCount() const { return wwwUrlPrefixes.size(); }
    const std::string& location(size_t index) const;
    const std::string& masterLocation() const { return location(size_t(masterUrlPrefixIndex)); }
    int fileInfoVersion() const { return m_FileInfoVersion; }

    FileInfoTableLoadRec& table(size_t location);
    FileInfoTableLoadRec& masterTable() { return table(size_t(masterUrlPrefixIndex)); }
    AllFileInfoTableLoadRec& allTables() { return m_AllTables; }
    AssetPathTable& assetPaths() { return m_AssetPaths; }
    // The record of a bundle, made on first use.
    LoadRec& bundle(const std::string& name);
    LoadRec* findBundle(const std::string& name);

    // ---- after a failed download
    // Raises the retry event and returns what to wait for; none when the event has no handler.
    std::optional<Wait> askForRetry();
    // Lets every download that waits for an answer begin again.
    void ResumeRetryMethod();
    Event<> RetryResponsers;

    Event<> CleanUpEvent; // newest handler first

    // Timeout of a download, in seconds without any data.
    static constexpr double LONGEST_SILENCE = 30;

protected:
    void created() override;
    void started() override;
    void quitting() override { m_IsQuitting = true; }
    void destroyed() override;

private:
    std::vector<std::string> wwwUrlPrefixes;
    int masterUrlPrefixIndex = 0;
    int m_FileInfoVersion = 0; // 0 for none
    bool wwwUrlFromGameConfig = false;
    bool takeSingleton = false;

    bool m_HoldsTables = false;
    bool m_IsQuitting = false;
    std::shared_ptr<bool> m_RetryAnswered; // set while a download waits for the answer
    std::vector<std::unique_ptr<FileInfoTableLoadRec>> m_Tables;
    AllFileInfoTableLoadRec m_AllTables{*this};
    AssetPathTable m_AssetPaths{*this};
    std::map<std::string, LoadRec> m_Bundles;

    DESCRIBED(AssetBundleManager, Component)
};
