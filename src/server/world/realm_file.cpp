/*
 * Turns a realm into rows of text and back. The realm hands its named values to a visitor through
 * keep(): Reader fills them from the file, Writer looks for those that differ from what was last
 * passed on. m_Written and m_Lists hold that state between saves, so that RowFile gets little more
 * than what is new. Loading comes first, as it fills m_Lists and finds out whether the world must
 * be written anew.
 */
#include "server/world/realm_file.h"

static const std::string REALM = "realm", ACCOUNTS = "accounts", OLD = "entry";

class RealmFile::Reader {
public:
    explicit Reader(RealmFile& file) : m_File(file)
    {
        file.m_File.read(REALM, [this](const std::string& name, std::string page) { m_Pages[name] = std::move(page); });
    }
    template<class T>
    void operator()(std::string_view name, T& value)
    {
        const std::string table(name);
        // The type decides the form in the file: a container that notices its changes has a row
        // for each key, a list of numbers has one for each place, anything else is a page of the
        // realm table. Writer makes the same choice, and the two must agree.
        if constexpr (requires { value.takeNoticed(); }) {
            bool isKept = false;
            m_File.m_File.read(table, [&](const std::string& text, const std::string& page) {
                typename T::key_type key{};
                fromKept(text, key);
                page.empty() ? value.erase(key) : fromKept(Json::parse(page), value[key]);
                isKept = true;
            });
            if (isKept) value.takeNoticed();
        } else if constexpr (std::same_as<T, std::vector<int>>) {
            std::vector<int>& list = m_File.m_Lists[table];
            m_File.m_File.read(table, [&](const std::string& text, const std::string& page) {
                // The key is the index, and rows may come in any order, so the list grows as
                // needed: key 3 on an empty list makes four places, with 0 in the first three
                // until their rows come.
                const auto place = readNumber<size_t>(text).value_or(0);
                list.resize(std::max(list.size(), place + 1));
                list[place] = readNumber<int>(page).value_or(0);
            });
            if (!list.empty()) value = list;
        } else if (const auto page = m_Pages.find(table); page != m_Pages.end()) {
            fromKept(Json::parse(page->second), value);
        }
    }

private:
    RealmFile& m_File;
    std::map<std::string, std::string> m_Pages;
};

class RealmFile::Writer {
public:
    explicit Writer(RealmFile& file) : m_File(file) {}
    template<class T>
    void operator()(std::string_view name, T& value)
    {
        const std::string table(name);
        if constexpr (requires { value.takeNoticed(); }) {
            for (const auto& key : value.takeNoticed()) {
                const auto found = value.find(key);
                if (found == value.end())
                    note({table, keptKey(key)}, "");
                else
                    look({table, keptKey(key)}, found->second);
            }
        } else if constexpr (std::same_as<T, std::vector<int>>) {
            std::vector<int>& before = m_File.m_Lists[table];
            if (before == value) return;
            before.resize(value.size());
            for (size_t place = 0; place < value.size(); ++place)
                if (std::exchange(before[place], value[place]) != value[place])
                    note({table, std::to_string(place)}, std::to_string(value[place]));
        } else {
            look({REALM, table}, value);
        }
    }
    template<class T>
    void look(const RowFile::Place& place, const T& value)
    {
        std::string text;
        const size_t counting = writeKept(text, value);
        note(place, std::move(text), counting);
    }
    // The rows to write; none when only asides have changed (see kept.h).
    RowFile::Rows take()
    {
        if (!m_HasChanged) return {};
        // The sums are taken over before the disk has answered. This works because RowFile keeps
        // rows that failed and writes them with the next ones.
        for (const auto& [place, sums] : m_Sums) m_File.m_Written[place] = sums;
        return std::move(m_Rows);
    }

private:
    void note(const RowFile::Place& place, std::string text, size_t counting = std::string::npos)
    {
        constexpr std::hash<std::string_view> sum;
        const Written now{sum(std::string_view(text).substr(0, counting)), sum(text)};
        const Written before = m_File.m_Written[place];
        m_HasChanged = m_HasChanged || now.changes != before.changes;
        if (now.all != before.all) m_Rows[place] = std::move(text), m_Sums[place] = now;
    }

    RealmFile& m_File;
    RowFile::Rows m_Rows;
    std::map<RowFile::Place, Written> m_Sums;
    bool m_HasChanged = false;
};

RealmFile::RealmFile(Realm& realm, const std::string& path) : m_Realm(realm), m_File(path)
{
    std::map<std::string, std::string> old; // the pages of an older version: one of the realm, one of each player
    m_File.read(OLD, [&](const std::string& key, std::string page) { old[key] = std::move(page); });
    if (Reader reader(*this); old.contains(REALM))
        fromKept(Json::parse(old[REALM]), realm);
    else
        realm.keep(reader);
    // The pages below are given to accounts that the realm already has, so the players must be
    // back first; a page whose id finds no account is skipped.
    realm.bringBackPlayers();
    const auto bringBack = [&](const std::string& id, const std::string& page) {
        Account* account = realm.account(readNumber<int>(id).value_or(0));
        if (!account) return;
        fromKept(Json::parse(page), *account);
        if (m_File.isRestored()) account->notes.set("WorldRestored", 1); // see announcements()
        account->tellEverything(); // his game may still run and not know of the restart
    };
    static const std::string OLD_ACCOUNT = "player ";
    for (const auto& [key, page] : old)
        if (key.starts_with(OLD_ACCOUNT)) bringBack(key.substr(OLD_ACCOUNT.size()), page);
    m_File.read(ACCOUNTS, bringBack);
    // A world in the present form is in the file already, so the visits that loading caused are
    // dropped. One from old pages or from the copy is written out at once.
    if (old.empty() && !m_File.isRestored())
        realm.takeVisitors();
    else
        save();
}

void RealmFile::save(RowFile::Then then)
{
    Writer changes(*this);
    m_Realm.keep(changes);
    for (int id : m_Realm.takeVisitors())
        changes.look({ACCOUNTS, std::to_string(id)}, *std::as_const(m_Realm).account(id));
    m_File.write(changes.take(), std::move(then));
}

bool RealmFile::save()
{
    // Shared because a std::function must be copyable and a promise is not. Do not call this
    // inside a `then`: it could block the very thread that has to answer.
    const auto told = std::make_shared<std::promise<bool>>();
    save([told](bool isOnDisk) { told->set_value(isOnDisk); });
    return told->get_future().get();
}
