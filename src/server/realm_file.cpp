/*
 * Brings a realm back from its pages and writes it down again. Each page is remembered as text, so
 * a save turns only the realm and the visited players into text, and writes just the pages that
 * differ.
 */
#include "realm_file.h"

static const std::string REALM = "realm";
static std::string pageOf(int player) { return "player " + std::to_string(player); }

RealmFile::RealmFile(Realm& realm, std::string path) : m_Realm(realm), m_File(std::move(path))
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
    // An empty page leaves `kept` as it is; as it is remembered as empty, any text found later
    // counts as a change.
    const std::string& text = m_Pages[page] = m_File.text(page);
    if (!text.empty()) fromKept(Json::parse(text), kept);
}

void RealmFile::save()
{
    std::map<std::string, std::string> changed;
    const auto look = [&](const std::string& page, auto& kept) {
        std::string text = toKept(kept).write();
        if (m_Pages[page] != text) changed[page] = m_Pages[page] = std::move(text);
    };
    look(REALM, m_Realm);
    for (int id : m_Realm.takeVisitors()) look(pageOf(id), *m_Realm.account(id));
    m_Realm.takeVisitors(); // looking is no visit
    if (changed.empty()) return;
    m_File.set(changed);
    m_File.save();
}
