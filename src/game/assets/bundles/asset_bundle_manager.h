#pragma once
#include "game/assets/bundles/asset_path_table.h"
#include "game/assets/bundles/bundle_load.h"
#include "game/assets/bundles/file_info_load.h"

#include <map>

// Holds everything that bundles come from and all that are open, through all scenes. Destroyed, it closes them and
// forgets all failures. Others reach it through AssetBundleManagerSingleton.
class AssetBundleManager : public Component {
public:
    // The live one, also while it is being destroyed: those who clean up with it still give back what they hold.
    static AssetBundleManager* live();

    // Takes the locations of this run, each ending in "/", and loads their tables. The master's table says what exists.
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
    // Tells those who can ask the player, and answers what to wait for; none when there is nobody.
    std::optional<Wait> askForRetry();
    // Lets every download that waits for an answer begin again.
    void ResumeRetryMethod();
    Event<> RetryResponsers;

    Event<> CleanUpEvent; // newest handler first

    // A server that says nothing for so many seconds has failed.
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
    std::shared_ptr<bool> m_RetryAnswered; // while somebody waits for it
    std::vector<std::unique_ptr<FileInfoTableLoadRec>> m_Tables;
    AllFileInfoTableLoadRec m_AllTables{*this};
    AssetPathTable m_AssetPaths{*this};
    std::map<std::string, LoadRec> m_Bundles;

    DESCRIBED(AssetBundleManager, Component)
};
