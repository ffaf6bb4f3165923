/*
 * Loads the file-info tables: one record for each location, and one record that gathers them all.
 * The single load downloads and parses a table, asking the manager about a retry after each
 * failure. The gathering load needs the master table to succeed, then requests the others in turn
 * and holds them until it is unloaded.
 */
#include "game/assets/bundles/file_info_load.h"

#include "engine/net/address.h"
#include "engine/net/transfer.h"
#include "engine/text/format.h"
#include "game/assets/bundles/asset_bundle_manager.h"
#include "game/assets/bundles/bundle_address.h"

LoadWait FileInfoTableLoadRec::request()
{
    return LoadRecBase::request(m_Manager, [this] { return load(); });
}

void FileInfoTableLoadRec::EndLoadingStateSuccess(FileInfoTable table)
{
    m_Table = std::move(table);
    LoadRecBase::EndLoadingStateSuccess();
}

void FileInfoTableLoadRec::EndLoadingStateSuccess()
{
    LoadRecBase::EndLoadingStateSuccess();
    throw std::logic_error(WITHOUT_RESULT);
}

void FileInfoTableLoadRec::Unload()
{
    m_Table.reset();
    LoadRecBase::Unload();
}

Task FileInfoTableLoadRec::load()
{
    StartLoadingState();
    const std::string prefix = m_Manager.location(m_Location);
    std::string address = FormatWWWUrl(prefix, GetFileInfoFileName());
    const int version = m_Manager.fileInfoVersion();
    // The prefix test covers http and https. Version 7 adds "v=7" to the query, so each version
    // has its own address; version 0 adds nothing.
    if (version != 0 && schemeOf(prefix).starts_with("http"))
        address = FormatWWWUrlQuery(address, "v", std::to_string(version));

    for (;;) {
        std::string reason;
        {
            Transfer transfer(
                {.address = address, .localFile = true, .silenceLimit = AssetBundleManager::LONGEST_SILENCE});
            co_await transfer;
            reason = transfer.error();
            if (reason.empty()) {
                FileInfoTable table;
                const FileInfoError errors = ReadFileInfoTable(transfer.body(), table);
                // One error flag is enough to refuse the whole table, even DUPLICATE_REFER_ID,
                // whose row the reader keeps.
                if (errors == FileInfoError::SUCCESS) co_return EndLoadingStateSuccess(std::move(table));
                reason = format("asset bundle file info invalid ({0})", textOf(errors));
            }
        }
        const std::optional<Wait> answered = m_Manager.askForRetry();
        if (loadState != LoadState::LOADING) co_return;
        if (!answered) co_return EndLoadingStateFail(reason);
        co_await *answered;
        co_await nextFrame();
    }
}

LoadWait AllFileInfoTableLoadRec::request()
{
    return LoadRecBase::request(m_Manager, [this] { return load(); });
}

Task AllFileInfoTableLoadRec::load()
{
    StartLoadingState();
    const auto use = [this](FileInfoTableLoadRec& table) {
        // Pairs each request with a release at unload, whether or not the table loads.
        unloadEvent.addFirst(nullptr, [&table] { table.FreeReferenceCount(); });
        return table.request();
    };
    FileInfoTableLoadRec& master = m_Manager.masterTable();
    if (const LoadWait wait = use(master)) co_await *wait;
    if (master.loadState != LoadState::SUCCESS)
        co_return EndLoadingStateFail("asset bundle file info table download failed");
    // The outcome is not looked at: a table that failed finds no entries, so LoadRec::fetch passes
    // over its location.
    for (size_t i = 0; i < m_Manager.locationCount(); ++i)
        if (const LoadWait wait = use(m_Manager.table(i))) co_await *wait;
    EndLoadingStateSuccess();
}
