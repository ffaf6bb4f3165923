#include "server/world/realm_file.h"

#include "engine/crypto/digest.h"

static const std::string REALM = "realm";
static std::string pageOf(int player) { return "player " + std::to_string(player); }

// Each page stands behind its checksum, but for those of older versions.
static std::string sealed(const std::string& page) { return std::to_string(crc32(page)) + page; }
static std::string opened(std::string_view kept)
{
    return std::string(kept.substr(std::min(kept.find('{'), kept.size())));
}
static bool isSound(std::string_view kept) { return kept.starts_with('{') || kept == sealed(opened(kept)); }

RealmFile::RealmFile(Realm& realm, std::string path) : m_Realm(realm), m_File(std::move(path), isSound)
{
    read(REALM, realm);
    for (Account* player : realm.bringBackPlayers()) {
        read(pageOf(player->id), *player);
        player->tellEverything(); // to a game that has not noticed that the server was away
    }
}

template<class Kept>
void RealmFile::read(const std::string& page, Kept& kept)
{
    const std::string& text = m_Pages[page] = opened(m_File.text(page));
    if (!text.empty()) fromKept(Json::parse(text), kept);
}

bool RealmFile::save()
{
    std::map<std::string, std::string> changed;
    const auto look = [&](const std::string& page, auto& kept) {
        std::string text = toKept(kept).write();
        if (m_Pages[page] == text) return;
        changed[page] = sealed(text);
        m_Pages[page] = std::move(text);
    };
    look(REALM, m_Realm);
    for (int id : m_Realm.takeVisitors()) look(pageOf(id), *m_Realm.account(id));
    m_Realm.takeVisitors(); // looking is no visit
    if (changed.empty() && m_IsOnDisk) return true;
    m_File.set(changed);
    return m_IsOnDisk = m_File.save();
}
