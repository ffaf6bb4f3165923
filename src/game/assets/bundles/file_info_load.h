#pragma once
#include "game/assets/bundles/file_info_table.h"
#include "game/assets/bundles/load_record.h"

class AssetBundleManager;

// The file-info table of one location.
class FileInfoTableLoadRec : public LoadRecBase {
public:
    FileInfoTableLoadRec(AssetBundleManager& manager, size_t location) : m_Manager(manager), m_Location(location) {}

    LoadWait request();
    const FileInfoTable* table() const { return m_Table ? &*m_Table : nullptr; }
    const AssetBundleFileInfo* find(const std::string& bundleName) const
    {
        return m_Table ? m_Table->find(bundleName) : nullptr;
    }
    void EndLoadingStateSuccess(FileInfoTable table);
    void EndLoadingStateSuccess() override; // an error: no success without a table
    void Unload() override;

private:
    Task load();

    AssetBundleManager& m_Manager;
    const size_t m_Location;
    std::optional<FileInfoTable> m_Table;
};

// The tables of all locations: the master's must load, any other one may be missing.
class AllFileInfoTableLoadRec : public LoadRecBase {
public:
    explicit AllFileInfoTableLoadRec(AssetBundleManager& manager) : m_Manager(manager) {}
    LoadWait request();

private:
    Task load();

    AssetBundleManager& m_Manager;
};
