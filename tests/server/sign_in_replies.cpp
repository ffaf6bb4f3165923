/*
 * Answers the sign-in commands of the test server: the front end's status, the enrolment of guests
 * and the logins of guests and store players. SIGN_IN_REPLIES ties each command and method to a
 * function that takes a Turn and gives back Json. A guest goes through three steps in order:
 * enroll() hands out an identifier with its credential, loginKey() keeps a key for that identifier
 * in the realm, and guestLogin() uses that key up. Guest and store logins then both pass through
 * playerOf() and whole().
 */
#include "engine/crypto/digest.h"
#include "engine/crypto/rsa.h"
#include "replies.h"

#include <fstream>

// ---- the front end

static Json servers(Realm& realm)
{
    // The cells of a row follow the order of the column names, so a new column needs a cell in
    // both rows. Ids and names are repeated in the ServerNameList of status() and have to agree
    // with it.
    return table("Id Name Status StatusFlag OrderIndex ServerAddressURL",
                 {{"1", "Oru docks", "open", "1", "2", realm.url("/TarvexCommand.php?")},
                  {"2", "Mount Demm", "closed", "0", "1", realm.url("/TarvexCommand.php?")}});
}

static Json status(Turn& turn)
{
    return object({
        {"VersionInfo", object({{"BuildVersion", 41},
                                {"BuildDownloadURL", turn.realm.url("/download")},
                                {"ABVersion", 1},
                                {"ABMainfestURL", turn.realm.url("/bundles/{0}/")},
                                {"ABSourceURL", turn.realm.url("/bundles/{0}/")}})},
        {"ServerList", servers(turn.realm)},
        {"ServerNameList", table("Id Name", {{"1", "Oru docks"}, {"2", "Mount Demm"}})},
        {"News", turn.realm.news()},
    });
}

// ---- guests

// The private half of the key with which the game encrypts.
static const std::string& privateKeyText()
{
    // Read once and then kept. If the lambda throws, the static stays unset and the next call
    // opens the file again.
    static const std::string text = [] {
        std::ifstream file("content/development-keys.yaml");
        // The prefix is 17 characters long; starting at 18 also skips the one after it, and a
        // length of size - 19 drops the last. A line of 30 characters gives the 11 from index 18
        // to 28.
        for (std::string line; std::getline(file, line);)
            if (line.starts_with("rsa_private_key: ")) return line.substr(18, line.size() - 19);
        throw std::runtime_error("the server has no key");
    }();
    return text;
}

// Worked out anew each time: a guest of yesterday is still known to a server that has just been started.
static std::string credentialOf(const std::string& identifier) { return md5(identifier + privateKeyText()).text(); }

static Json enroll(Turn&)
{
    // Nothing is stored for the guest here, because guestLogin() works the credential out again
    // from the identifier alone.
    const std::string identifier = "guest" + Realm::anyNumber();
    return object({{"Type", "guest"}, {"LoginIdentifier", identifier}, {"LoginCredential", credentialOf(identifier)}});
}

static Json loginKey(Turn& turn)
{
    // A second request for the same identifier replaces the key, so only the latest one is
    // accepted.
    const std::string key = turn.realm.loginKeys[turn.text("LoginIdentifier")] = Realm::anyNumber();
    return object({{"LoginKey", key}});
}

static Json whole(Realm& realm, Account& account)
{
    Json all = account.everything();
    account.takeChanges();
    Json friends = Json::array(), requests = Json::array();
    // The remainder of friendCode by 4 sorts the neighbours: 5 leaves 1 and is a request, 6 and 7
    // are friends, 8 leaves 0 and appears in neither list.
    for (const Neighbour& neighbour : realm.neighbours())
        if (neighbour.friendCode % 4 != 0)
            (neighbour.friendCode % 4 == 1 ? requests : friends).append(realm.profile(neighbour));
    all.add("PlayerFriendInfo", friends);
    all.add("PlayerFriendRequestInfo", requests);
    all.add("ServerTime", std::to_string(int64_t(realm.now())));
    all.add("GameLoginSetting",
            object({{"RankSettingList", list({object({{"RankingType", "PvpRank"},
                                                      {"IsDisplay", true},
                                                      {"PrizeButton", true},
                                                      {"PrizeTitle", "Ladder"}}),
                                              object({{"RankingType", "LevelRank"}, {"IsDisplay", true}})})}}));
    all.add("ActivityData", realm.activities());
    all.add("ItemmallInfo", realm.itemmall());
    if (Guild* guild = realm.guildOf(account))
        all.add("PlayerGuildOverview", object({{"Id", guild->id}, {"Name", guild->name}, {"Level", guild->level}}));
    all.add("Token", account.token);
    return all;
}

// Whoever has no player on this server is asked for a name first.
static Account& playerOf(Turn& turn, const std::string& identifier)
{
    if (!turn.realm.hasPlayer(identifier) && !turn.number("AutoCreatePlayer")) throw Refusal{505};
    return turn.realm.player(identifier, turn.text("Nickname"));
}

static Json guestLogin(Turn& turn)
{
    const std::string identifier = turn.text("LoginIdentifier");
    // The game wraps the text before it encrypts it, and once more after that.
    static const RsaKey privateKey = *RsaKey::fromPrivateText(privateKeyText());
    // Each step hands an empty optional on, so text that can't be decoded or decrypted ends in the
    // same refusal as a wrong credential.
    const std::optional<Bytes> secret = fromBase64(turn.text("LoginCredential"));
    const std::optional<Bytes> inner = secret ? privateKey.decrypt(*secret) : std::nullopt;
    const std::optional<Bytes> opened = inner ? fromBase64(textOf(*inner)) : std::nullopt;
    // The key is taken out before anything is compared, so a failed attempt uses it up too and the
    // game must ask for a new one. An identifier without a key gives an empty string, which the
    // next line refuses.
    const std::string key = std::exchange(turn.realm.loginKeys[identifier], "");
    if (!opened || key.empty() || textOf(*opened) != credentialOf(identifier) + ";" + key) throw Refusal{504};
    return whole(turn.realm, playerOf(turn, identifier));
}

// ---- players of the stores, whom their store has checked: the first thing that it told the game tells them apart

static Json storeLogin(Turn& turn) { return whole(turn.realm, playerOf(turn, turn.method + turn.data[0].text())); }

static Json storeLoginWith(Turn& turn, std::initializer_list<std::pair<const char*, const char*>> more)
{
    // A refusal in storeLogin() leaves here before the extra fields are added.
    Json all = storeLogin(turn);
    for (const auto& [name, value] : more) all.add(name, value);
    return all;
}

const Replies SIGN_IN_REPLIES{
    {"ServerStatus getServerStatus", status},
    {"ServerStatus getServerNews",
     [](Turn& turn) {
         return object({{"News", turn.realm.news()}});
     }},
    {"ServerStatus getServerList",
     [](Turn& turn) {
         return object({{"ServerList", servers(turn.realm)}});
     }},
    {"Enroll guestEnroll", enroll},
    {"Enroll userEnroll",
     [](Turn&) {
         return object({{"Type", "User"}, {"AccountId", 1}, {"PlayerId", "1"}});
     }},
    {"Login getLoginKey", loginKey},
    {"Login guestLogin", guestLogin},
    {"Login iosLogin", guestLogin},
    {"Login *Login", storeLogin},
    {"Login qiHu360Login",
     [](Turn& turn) {
         return storeLoginWith(
             turn, {{"QiHuUserId", "360"}, {"QiHuUsername", "somebody"}, {"QiHuNotifyUrl", "http://127.0.0.1/paid"}});
     }},
    {"Login ucLogin",
     [](Turn& turn) {
         return storeLoginWith(turn, {{"UCNotifyUrl", "http://127.0.0.1/paid"}, {"UCPlayerCreateOn", "1772366400123"}});
     }},
};
