/*
 * Owns the locations, the table of each location and the bundle records, and ties them to the life
 * of one component. created() claims the singleton or takes the locations from the game config if
 * the authored flags say so; InitializeMethod sets new ones. It and started() share one reference
 * on the tables, which destroyed() gives back before it unloads the bundles. Failed downloads wait
 * together on one shared flag until ResumeRetryMethod sets it.
 */
#include "game/assets/bundles/asset_bundle_manager.h"

#include "engine/object/single.h"
#include "engine/object/static.h"
#include "game/core/config/game_config.h"

DESCRIBE(AssetBundleManager)
{
    OPTIONAL_FIELDS(wwwUrlPrefixes, masterUrlPrefixIndex, wwwUrlFromGameConfig, takeSingleton);
}

static Static<AssetBundleManager*> s_CleaningUp;

AssetBundleManager* AssetBundleManager::live()
{
    return *s_CleaningUp ? *s_CleaningUp : Single<AssetBundleManager>::live();
}

void AssetBundleManager::created()
{
    if (takeSingleton) {
        if (!Single<AssetBundleManager>::claim(this)) return;
        World::current().survive(object());
    }
    if (wwwUrlFromGameConfig) {
        wwwUrlPrefixes = GameConfig::AssetBundleUrls();
        masterUrlPrefixIndex = GameConfig::masterAssetBundleUrl();
    }
}

void AssetBundleManager::started()
{
    // m_HoldsTables stands for the manager's single reference, so whichever of started() and
    // InitializeMethod comes first takes it.
    if (!std::exchange(m_HoldsTables, true)) m_AllTables.request();
}

void AssetBundleManager::destroyed()
{
    if (m_IsQuitting) return; // the program ends, so nothing has to be given back
    // From here live() returns this object, so the handlers below can still reach their bundles,
    // which are unloaded only after them.
    s_CleaningUp = this;
    const AtEnd done([] { s_CleaningUp = nullptr; });
    CleanUpEvent.takeAndRaiseGuarded();
    if (std::exchange(m_HoldsTables, false)) m_AllTables.FreeReferenceCount();
    for (auto& [name, bundle] : m_Bundles) bundle.Unload();
    Single<AssetBundleManager>::release(this);
}

LoadWait AssetBundleManager::InitializeMethod(std::vector<std::string> prefixes, int masterIndex, int fileInfoVersion)
{
    wwwUrlPrefixes = std::move(prefixes);
    // With three prefixes an index of 5 becomes 2; with none it becomes 0, for which location()
    // returns an empty string.
    masterUrlPrefixIndex = std::clamp(masterIndex, 0, std::max(int(wwwUrlPrefixes.size()) - 1, 0));
    m_FileInfoVersion = fileInfoVersion;
    if (!std::exchange(m_HoldsTables, true)) return m_AllTables.request();
    return m_AllTables.join();
}

const std::string& AssetBundleManager::location(size_t index) const
{
    static const std::string none;
    return index < wwwUrlPrefixes.size() ? wwwUrlPrefixes[index] : none;
}

FileInfoTableLoadRec& AssetBundleManager::table(size_t location)
{
    // Fills the gap as well: asking for 2 in an empty list makes 0, 1 and 2. The pointers keep
    // returned references valid when the vector grows.
    while (m_Tables.size() <= location)
        m_Tables.push_back(std::make_unique<FileInfoTableLoadRec>(*this, m_Tables.size()));
    return *m_Tables[location];
}

LoadRec& AssetBundleManager::bundle(const std::string& name)
{
    return m_Bundles.try_emplace(name, *this, name).first->second;
}

LoadRec* AssetBundleManager::findBundle(const std::string& name)
{
    const auto found = m_Bundles.find(name);
    return found == m_Bundles.end() ? nullptr : &found->second;
}

std::optional<Wait> AssetBundleManager::askForRetry()
{
    if (!RetryResponsers) return {};
    if (!m_RetryAnswered) m_RetryAnswered = std::make_shared<bool>(false);
    // Copies the pointer before the event is raised: a handler may resume at once, which empties
    // m_RetryAnswered, and the wait must still see the answer.
    const auto isAnswered = [answered = m_RetryAnswered] { return *answered; };
    RetryResponsers.raiseGuarded();
    return until(isAnswered);
}

void AssetBundleManager::ResumeRetryMethod()
{
    // Clears the member too, so the next failure starts with a new, unanswered flag.
    if (m_RetryAnswered) *std::exchange(m_RetryAnswered, nullptr) = true;
}
